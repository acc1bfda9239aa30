#pragma once

#include "engine/core/Value.h"

/// Records of what happened in the client, for the analytics service.
///
///     send_codeInfo_VL(Splunk_Type::ACTION, {{"pid", PID::network}, {"aid", 104}});

enum class Splunk_Type { ACTION, RECORD, LOG, Error, CoinError };

/// The features that write records. The numbers are stored by the service: new ones are added at the end.
enum class PID {
    network = 1,
    app_system,
    launch,
    pre_login_success,
    success_send_login,
    login_success,
    login_view_facebook,
    lobby_scene,
    open_notification,
    firebase,
    ad_track,
    enter_theme,
    theme_game,
    load_end,
    fortune_chest,
    sidebar_common,
    sidebar_click,
    activity_center,
    store_purchase,
    advertisement,
    adjust_creative_id,
    collection,
    collect_base_act_pass,
    merge_food_one_round_num,
};

/// Fields that hold secrets are masked.
void send_codeInfo_VL(Splunk_Type type, const Value& fields);

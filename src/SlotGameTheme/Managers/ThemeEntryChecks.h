#pragma once

#include "src/Common/Chain.h"
#include "src/SlotGameTheme/core/SlotDataManager.h"

/// The popups and checks that run in turn when the player enters a theme, before play starts. A feature takes
/// part by providing the port that its row calls.
class ThemeEntryChecks {
public:
    std::vector<Chain::Step> steps();
    /// Sets a function that runs once in the chain and gets a completion callback. It replaces an earlier
    /// one.
    void registerEnterThemeCallFunc(const Value& func) { extraEnterThemeFunc_ = func; }

private:
    using Next = Once<>;

    void check_big_guy_clash_result_on_enter(const Next& next);
    void check_lounge_state_on_enter(const Next& next);
    void check_spin_career_guide(const Next& next);
    void check_quest_auto_pop(const Next& next);
    void check_achievement_on_enter(const Next& next);
    void check_extra_callback(const Next& next);
    void check_e_activity_remind(const Next& next);
    void check_coin_pusher_round_select(const Next& next);
    void check_challenge_auto_pop(const Next& next);

    SlotDataManager& data_ = SlotDataManager::getInstance();
    Value extraEnterThemeFunc_;
};

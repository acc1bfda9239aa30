#pragma once

#include "src/Common/Chain.h"
#include "src/SlotGameTheme/core/SlotDataManager.h"

/// What the rest of the game shows to a player who enters a theme, one after the other, before he may play.
/// A feature takes part by providing the port that its row calls.
class ThemeEntryChecks {
public:
    std::vector<Chain::Step> steps();
    /// Runs once, in its turn, and is given what to call when it is done. The latest counts.
    void registerEnterThemeCallFunc(const Value& func) { extraEnterThemeFunc_ = func; }

private:
    using Next = Once<>;

    void check_big_guy_clash_result_on_enter(const Next& next);
    void check_lounge_state_on_enter(const Next& next);
    void check_spin_career_guide(const Next& next);
    void check_quest_auto_pop(const Next& next);
    void check_achievement_on_enter(const Next& next);
    void check_extra_callback(const Next& next);
    void check_coin_pusher_round_select(const Next& next);
    void check_challenge_auto_pop(const Next& next);

    SlotDataManager& data_ = SlotDataManager::getInstance();
    Value extraEnterThemeFunc_;
};

#pragma once

#include "src/Systems/CommonRewards/Prize.h"

/// What a row asks of the main screen while it collects. The dialog "achievement_main" implements it.
class AchievementScreen {
public:
    /// Shows the title that came with a collect, if one did, and then calls `next`.
    using TitleCheck = std::function<void(const Once<>& next)>;
    virtual ~AchievementScreen() = default;

    // Both flights return the seconds after which the row may go on.

    /// Flies experience into the private level's bar. The screen then pays a level that is reached from
    /// `prize`, runs the check, lifts its mask and makes the bar's button touchable.
    virtual double flyExp(Node& from, int count, const Prize& prize, const TitleCheck& check) = 0;
    /// Flies tokens into the store's button.
    virtual double flyTokens(Node& from, int count) = 0;
    /// Whether another row's collect is under way, after which HIDE_MASK is pushed.
    virtual bool isCollecting() const = 0;
    /// The button that opens the track of private levels.
    virtual void setLongBtnTouchable(bool isTouchable) = 0;
};

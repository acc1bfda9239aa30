#pragma once

#include "rules/CakeClimb/CakeClimbRules.h"
#include "src/Systems/Activity/ActivityBase/BaseActController.h"

/// How far the player of the cake climb has come: what the screens read from the event's state. Cream tokens
/// lead from stage to stage of the day's cake, rank tokens from one cake level to the next.
/// server/commands/CakeClimb/CakeClimb.cpp lists the state's fields.
class CakeProgress : public BaseActController {
public:
    using BaseActController::BaseActController;

    // --- Cream tokens ---
    double getActTokenCnt() const { return state()["total_token1"].number(); }
    /// The count that completes the stage, and the one at which it starts.
    double getStageTokenTarget(int stage) const;
    double getStageTokenPrevCumulative(int stage) const { return getStageTokenTarget(stage - 1); }
    double getStageTokenProgressInLevel(int stage, double count) const;
    /// The stage that a count reaches, 0 to 5.
    int deriveClimbStageByToken(double count) const;
    /// The same, or 6 on the podium.
    int getStage() const { return state()["stage"].countUpTo(CakeClimbRules::kPodiumStage); }
    bool isInCakeRankStage() const;

    // --- Rank tokens; without a level, these are about the present one ---
    double getRankTokenCnt() const { return state()["total_token2"].number(); }
    double getRankTokenCumulativeAtLevel(int level) const;
    /// The count that reaches the next level.
    double getRankTokenTarget(std::optional<int> level = {}) const;
    double getRankTokenProgressInLevel(int level, double count) const;
    /// 0 to 6.
    int getCakeLevel() const;
    bool isPlayerInRank() const;

    // --- Time, in seconds ---
    int getActDay() const;
    double getTodayRemainSeconds() const;
    /// Until the end of the seventh day.
    double getActivityRemainSeconds() const;
    double getActEndTs() const;

    // --- Bets ---
    double getBetDollar(double bet) const;
    /// In whole bet units.
    double getBetFromDollar(double dollars) const;
    /// Cream tokens that a spin at this bet is worth.
    double getTokenNum(double bet) const;

protected:
    Value state() const { return activity(getActId()); }
};

/*
 * Answers questions about the climb from the event's state, which each method that needs it
 * fetches anew through state(). Token counts are turned into stages, levels and remainders by way
 * of the cumulative sums of CakeClimbRules. Bets are converted to dollars and back with the
 * player's VIP multiplier and coin price, and from the dollars to tokens. None of the methods
 * changes the state.
 */
#include "src/Systems/Activity/Activities/CakeClimb/CakeProgress.h"

#include "rules/CakeClimb/CakeClimbRules.h"
#include "src/Common/ServerClock.h"
#include "src/Model/DataCenter.h"
#include "src/Model/User.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/VIP/VIPController.h"

double CakeProgress::getStageTokenTarget(int stage) const
{
    // Stages count from 0, hence the + 1. getStageTokenPrevCumulative(0) comes here with -1 and so
    // asks for a sum up to 0.
    return CakeClimbRules::cumulative(state()["token1_target"], stage + 1);
}

double CakeProgress::getStageTokenProgressInLevel(int stage, double count) const
{
    // A count below the stage's start gives 0. There is no upper limit: past the target, the
    // result exceeds what the stage needs.
    return std::max(0.0, count - getStageTokenPrevCumulative(stage));
}

int CakeProgress::deriveClimbStageByToken(double count) const
{
    return CakeClimbRules::stageOf(state()["token1_target"], count);
}

bool CakeProgress::isInCakeRankStage() const
{
    return getStage() == CakeClimbRules::kPodiumStage;
}

double CakeProgress::getRankTokenCumulativeAtLevel(int level) const
{
    return CakeClimbRules::cumulative(state()["token2_target"], level);
}

double CakeProgress::getRankTokenTarget(std::optional<int> level) const
{
    return getRankTokenCumulativeAtLevel(level.value_or(getCakeLevel()) + 1);
}

double CakeProgress::getRankTokenProgressInLevel(int level, double count) const
{
    return std::max(0.0, count - getRankTokenCumulativeAtLevel(level));
}

int CakeProgress::getCakeLevel() const
{
    // Once the player is in the rank, the state holds kRankLevel, which is no cake level; the
    // clamp then gives the last one. Use isPlayerInRank() to tell the two cases apart.
    return static_cast<int>(
        std::clamp<int64_t>(state()["level"].integer(), 0, CakeClimbRules::kRankLevel - 1));
}

bool CakeProgress::isPlayerInRank() const
{
    return state()["level"] == CakeClimbRules::kRankLevel;
}

int CakeProgress::getActDay() const
{
    return state()["day"].place(CakeClimbRules::kDays).value_or(1);
}

double CakeProgress::getTodayRemainSeconds() const
{
    // The server's time is brought from milliseconds to whole seconds to match getNextDayTs().
    double now = std::floor(ServerClock::getNewServerTime() / 1000);
    return std::max(0.0, User::getInstance().getNextDayTs() - now);
}

double CakeProgress::getActivityRemainSeconds() const
{
    constexpr double kDay = 86'400;
    // Whole days after today plus the rest of today: on day 5 of 7 with 3,600 seconds left, 2 *
    // 86,400 + 3,600 = 176,400.
    return (CakeClimbRules::kDays - getActDay()) * kDay + getTodayRemainSeconds();
}

double CakeProgress::getActEndTs() const
{
    return ActivityCenterControl::getInstance().getActivityEndTimeByType(getActId());
}

double CakeProgress::getBetDollar(double bet) const
{
    double perDollar = DataCenter::get("user.one_dollar_coins").number();
    if (bet <= 0 || perDollar <= 0) return 0;
    return bet / (VIPController::getInstance().getVipBoostMul() * perDollar);
}

double CakeProgress::getBetFromDollar(double dollars) const
{
    constexpr double kBetUnit = 10'000;
    double perDollar = DataCenter::get("user.one_dollar_coins").number();
    // The comparison with 0 lets NaN and infinity through, so they are refused separately.
    if (dollars <= 0 || !std::isfinite(dollars) || perDollar <= 0) return 0;
    double bet = dollars * VIPController::getInstance().getVipBoostMul() * perDollar;
    // Rounds to the nearest unit, halves upwards: 123,456 becomes 120,000 and 125,000 becomes
    // 130,000. A bet below 5,000 becomes 0, and getBetDollar() gives the dollars back only up to
    // this rounding.
    return std::floor(bet / kBetUnit + 0.5) * kBetUnit;
}

double CakeProgress::getTokenNum(double bet) const
{
    return CakeClimbRules::tokensOf(getBetDollar(bet));
}

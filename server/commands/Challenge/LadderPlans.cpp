/*
 * Builds the blocks that Ladder stores: two guides for new players and an ordinary ladder for each
 * two-day round. All three go through ladderFor(), which sets the mission, the times and the
 * prizes and then the bets by setBets(). Rounds follow from the time alone, so all players have
 * the same mission at once, while bets and difficulty depend on the player. Ladder also calls
 * targetOf() and extraPrizeOf() later, as levels are completed.
 */
#include "server/commands/Challenge/LadderPlans.h"

#include "rules/Challenge/ChallengeRules.h"
#include "server/Days.h"
#include "server/Levels.h"

namespace {

using namespace ChallengeRules;

constexpr int64_t kLadderLevels = 30, kRoundSeconds = 2 * Days::kSeconds, kStarGuideDays = 7;

Value packsOf(int tier, int64_t count)
{
    // A list that holds one pair of tier and count, so that further pairs can be added when prizes
    // are summed.
    return Value::list({Value::list({tier, count})});
}

Value ladderFor(const Player& player, int missionType, int64_t start, int64_t end, const Value& prizes)
{
    Value block{{"start_ts", start},    {"next_round_ts", end}, {"mission", {{"type", missionType}}},
                {"prize_list", prizes}, {"level", 1},           {"exp", 0}};
    LadderPlans::setBets(player, block);
    return block;
}

Value ladderPrizeOf(int64_t level)
{
    auto number = static_cast<double>(level);
    // The order of the tests decides. Level 30 would otherwise give chips, as 30 % 4 is 2, and so
    // would level 18, which gives a booster of 20.
    if (level == kLadderLevels) return {{"cash", 10}};
    if (level == 20) return {{"wild_card", 1}};
    if (level % 10 == 5) return {{"card_pack", packsOf(2, 1 + level / 10)}};
    if (level % 10 == 8) return {{"exp_booster", 10 + level / 10 * 10}};
    if (level % 4 == 2) return {{"chips", 25 * number}};
    if (level % 8 == 3) return {{"card_pack", packsOf(1, 1 + level / 8)}};
    // Level 1 pays 0.202 and level 29 pays 1.882.
    return {{"cash", (20 + number * number / 5) / 100}};
}

} // namespace

void LadderPlans::setBets(const Player& player, const Value& block)
{
    double usual = Levels::defaultBet(player);
    int64_t type = block["mission"]["type"].integer();
    Value bets = Levels::bets(player), lowest = bets[1];
    // Relies on the bets being in rising order: the last one within a quarter of the usual bet
    // stays. For a usual bet of 1,000,000 and bets of 100,000, 200,000 and 300,000 that is
    // 200,000. If none is so low, and for level-ups, it is the first bet.
    for (const Value& bet : bets.list())
        if (type != kLevelUpMission && bet.number() <= usual / 4) lowest = bet;
    block["mission"].set("target_bet", lowest);
    block.set("system_mul_1m", usual / (type == kBigWinMission ? 5 : 10));
}

Value LadderPlans::starGuide(const Player& player, int64_t now)
{
    Value prizes = Value::list({{{"coins", 1'000'000}},
                                {{"chips", 100}},
                                {{"coins", 3'000'000}},
                                {{"card_pack", packsOf(1, 1)}},
                                {{"coins", 5'000'000}},
                                {{"chips", 300}},
                                {{"card_pack", packsOf(2, 1)}},
                                {{"coins", 11'000'000}}});
    // Ends at a midnight, six to seven days from now; longestOf() allows for the full seven.
    Value block = ladderFor(player, kLevelUpMission, now,
                            Days::next(now) + (kStarGuideDays - 1) * Days::kSeconds, prizes);
    block.set("is_first", 1);
    return block;
}

Value LadderPlans::bombGuide(const Player& player, int64_t now)
{
    Value prizes = Value::list({{{"cash", 0.2}},
                                {{"chips", 100}},
                                {{"card_pack", packsOf(1, 2)}},
                                {{"cash", 0.5}},
                                {{"exp_booster", 15}},
                                {{"chips", 300}},
                                {{"card_pack", packsOf(2, 1)}},
                                {{"cash", 2}}});
    // Ladders are told apart by their ends, and all others end at midnight.
    int64_t end = Days::next(now) + Days::kSeconds + 1;
    Value block = ladderFor(player, kBigWinMission, now, end, prizes);
    block.set("is_first", 2);
    block.set("endless_prize", {{"cash", 0.2}});
    return block;
}

int64_t LadderPlans::longestOf(const Value& block)
{
    return block["is_first"] == 1 ? kStarGuideDays * Days::kSeconds : kRoundSeconds;
}

LadderPlans::Round LadderPlans::roundAt(int64_t time)
{
    // Time 2,000,000 falls into round 11, from 1,900,800 to 2,073,600. As 11 % 3 is 2 and 11 % 4
    // is 3, it asks for big wins and has no extra prizes.
    int64_t number = time / kRoundSeconds;
    return {number * kRoundSeconds, (number + 1) * kRoundSeconds,
            number % 3 == 2 ? kBigWinMission : kSpinMission, number % 4 != 3};
}

Value LadderPlans::ordinary(const Player& player, const Round& round)
{
    Value prizes = Value::table();
    for (int64_t level = 1; level <= kLadderLevels; ++level) prizes.add(ladderPrizeOf(level));
    Value block = ladderFor(player, round.missionType, round.start, round.end, prizes);
    block.set("endless_prize", {{"cash", 1}, {"chips", 200}});
    if (!round.hasExtraPrizes) return block;
    // Level 70 gives 1, level 120 gives 2, and from level 350 on it stays at 7.
    block.set("difficulty_level", std::clamp<int64_t>(player.level / 50, 1, 7));
    block.set("extra_prize", extraPrizeOf(1));
    // Zero means that the countdown has not begun; until it does, Ladder counts a completed level
    // as in time.
    block.set("extra_prize_ts", 0);
    return block;
}

int64_t LadderPlans::targetOf(const Value& block, int64_t level)
{
    // Endless levels keep the target of the last one in the list. The inner limit keeps the range
    // valid for an empty list.
    int64_t step = std::clamp<int64_t>(level, 1, std::max<int64_t>(1, block["prize_list"].length()));
    int64_t type = block["mission"]["type"].integer();
    if (type == kLevelUpMission) {
        step = std::min<int64_t>(step, std::ssize(guideRewardLevel));
        // The stars between two entries of the table. The first is counted from level 1, where a
        // player starts.
        return guideRewardLevel[step - 1] - (step > 1 ? guideRewardLevel[step - 2] : 1);
    }
    // Level 3 gives 725, which is cut to 700 for spins; for big wins it is 500 + 2 * 100, also
    // 700. At level 10 they are 3,700 and 1,700.
    int64_t crowns = 200 + 100 * step + 25 * step * step;
    return type == kBigWinMission ? 500 + crowns / 300 * 100 : crowns / 100 * 100;
}

Value LadderPlans::extraPrizeOf(int64_t level)
{
    // Comes before the test for even levels, so level 6 gives a pack. Level 9 gives one of tier 2,
    // level 4 cash of 0.18 and level 5 gives 90 chips.
    if (level % 3 == 0) return {{"card_pack", packsOf(level % 9 == 0 ? 2 : 1, 1)}};
    if (level % 2 == 0) return {{"cash", static_cast<double>(5 + level) / 50}};
    return {{"chips", 40 + 10 * level}};
}

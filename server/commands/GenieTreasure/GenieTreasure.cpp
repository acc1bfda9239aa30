// The lamp tower. The client's GenieTreasureController describes its state.

#include "rules/Games.h"
#include "rules/GenieTreasure/GenieTower.h"
#include "server/Levels.h"
#include "server/commands/FeatureTrip/FeatureTrip.h"
#include "server/commands/MiniGame/GameTurn.h"
#include "server/commands/Pass/PassMail.h"

#include <bit>
#include <cmath>

namespace {

using namespace GenieTower;

constexpr int kTower = Games::kGenieTreasure.id;

/// How often a lamp holds what, by the floor's type. Stamps have no book here to be put into.
constexpr struct {
    Reward reward;
    std::array<int, 3> weight;
} kLampOdds[] = {
    {Coins, {8, 3, 0}},    {Chips, {3, 1, 0}},        {Cards, {1, 1, 0}},    {Gem1, {4, 2, 0}},
    {Gem2, {4, 2, 0}},     {Gem3, {4, 2, 0}},         {Booster1, {1, 2, 1}}, {Booster2, {1, 2, 1}},
    {Booster3, {1, 2, 1}}, {Staff, {1, 2, 0}},        {WildGem, {0, 2, 0}},  {WildBooster, {0, 2, 0}},
    {Double, {0, 1, 0}},   {AllGem, {0, 1, 0}},       {BetRate, {0, 0, 2}},  {Staff2, {0, 0, 2}},
    {WildGem2, {0, 0, 2}}, {WildBooster2, {0, 0, 2}}, {AllGet, {0, 0, 2}},   {Replay, {0, 0, 2}},
    {Vortex, {0, 0, 1}},
};

/// Counts that a lamp adds to the state's `buff_info`: choices to be made, or floors for which it holds.
constexpr struct {
    Reward reward;
    const char* buff;
    int count;
} kBuffs[] = {{WildGem, "wild_gem", 1},
              {WildGem2, "wild_gem", 2},
              {WildBooster, "wild_booster", 1},
              {WildBooster2, "wild_booster", 2},
              {Double, "double", 3},
              {AllGem, "all_gem", 3},
              {AllGet, "all_get", 3}};

/// The rewards found that each tier of the catalogue takes, and what it pays in tokens.
constexpr struct {
    int found;
    double tokens;
} kCatalogTiers[] = {{5, 10}, {10, 25}, {14, 45}, {18, 90}};

// A key that is not there yet counts as zero. The buffs need this, since leaveTower() leaves
// `buff_info` an empty table.
void addTo(const Value& table, const Value& key, double amount)
{
    table.set(key, table[key].number() + amount);
}

// --- The tower ---

/// To its foot. What was collected for the feature has been played.
void leaveTower(const Value& state)
{
    for (const char* field : {"level", "cur_type", "is_pick", "fg_type"}) state.set(field, 0);
    for (const char* list : {"gem", "booster", "history"}) state.set(list, Value::list({0, 0, 0}));
    state.set("bet_rate", 1);
    state.set("buff_info", Value::table());
}

void beginTower(GameTurn& turn)
{
    leaveTower(turn.state);
    for (const char* list : {"catalog", "collect_limit", "collect_prize"})
        turn.state.set(list, Value::table());
    for (int reward = 1; reward <= kRewards; ++reward) turn.state["catalog"].add(0);
    for (const auto& [found, tokens] : kCatalogTiers) {
        turn.state["collect_limit"].add(found);
        turn.state["collect_prize"].add({{"cash", tokens * turn.game.tokenWorth()}}); // grows with the player
    }
    turn.state.set("collect_level", 0);
}

// Counts on from the tier already collected, so the result is `collect_level` itself when nothing
// new is due. With 10 found and tier 1 collected, tier 2 (10) is met and tier 3 (14) is not: the
// result is 2.
int catalogTierReached(const Value& state)
{
    double found = 0;
    for (const Value& flag : state["catalog"].list()) found += flag.number();
    int tier = static_cast<int>(state["collect_level"].integer());
    while (state["collect_limit"].has(tier + 1) && found >= state["collect_limit"][tier + 1].number()) ++tier;
    return tier;
}

// Tiers that were reached but not collected go out by mail; those up to `collect_level` were paid
// by collectCatalog().
void endTower(Call& call, const Value& state, const Value& mail)
{
    int reached = catalogTierReached(state);
    for (int tier = static_cast<int>(state["collect_level"].integer()) + 1; tier <= reached; ++tier)
        PassMail::add(call, mail, "prize", state["collect_prize"][tier]);
}

// The deal is empty because climb() sets up each floor through enterFloor(). Free climbs left by a
// Replay lamp are reported as saved moves.
const TokenGame
    towerGame(Games::kGenieTreasure,
              {.hasSwitch = true,
               .moves = {7, 7, 7}, // the staffs for ten floors, less those that lamps give back
               .deal = [](GameTurn&) {},
               .begin = beginTower,
               .savedMoves = [](const Value& state) { return state["buff_info"]["replay"].number(); },
               .end = endTower,
               .multipliers = {1}});

/// The vortex of a lamp brings the player back to its floor, with all that he has collected.
void finishFeature(Call& call)
{
    Value state = call.activity(kTower);
    // A `feature_from` above zero marks a feature won by a lamp: only `fg_type` is cleared, while
    // level, jars and buffs stay. Otherwise the feature was that of the top, and the climb starts
    // again from the foot.
    state["buff_info"]["feature_from"].number() > 0 ? state.set("fg_type", 0) : leaveTower(state);
}

const FeatureTrip towerTrip(Games::kGenieTreasure, {.played = finishFeature});

// Only gems and boosters can be full. Both groups must stay consecutive in the enum, as the offset
// from the first gives the place: 1-based in the state's lists, 0-based in the target arrays.
bool isFull(const Value& state, int reward)
{
    if (reward >= Gem1 && reward <= Gem3)
        return state["gem"][reward - Gem1 + 1].number() >= kGemTarget[static_cast<size_t>(reward - Gem1)];
    if (reward >= Booster1 && reward <= Booster3)
        return state["booster"][reward - Booster1 + 1].number() >=
               kBoosterTarget[static_cast<size_t>(reward - Booster1)];
    return false;
}

// Weighted draw in which a full jar or booster has weight 0. On type 0 with nothing full, Coins
// weigh 8 and Chips 3: a draw of 9 is 1 after Coins and -2 after Chips, so Chips come out. An
// entry of weight 0 can't be hit, because what is left of the draw is still above zero when its
// turn comes.
int drawReward(const GameTurn& turn, int type)
{
    auto weightOf = [&](const auto& odds) {
        return isFull(turn.state, odds.reward) ? 0 : odds.weight[static_cast<size_t>(type)];
    };
    int64_t all = 0;
    for (const auto& odds : kLampOdds) all += weightOf(odds);
    int64_t drawn = turn.call.random().whole(1, all);
    for (const auto& odds : kLampOdds)
        if ((drawn -= weightOf(odds)) <= 0) return odds.reward;
    return Coins;
}

// Also used by a Replay lamp to go down. Clearing `is_pick` and `history` here is what lets the
// lamps of the new floor be opened.
void enterFloor(const GameTurn& turn, int level)
{
    int type = floorAt(level);
    turn.state.set("level", level);
    turn.state.set("cur_type", type);
    turn.state.set("is_pick", 0);
    turn.state.set("history", Value::list({0, 0, 0}));
    if (!hasLamps(type)) return;
    Value lamps = Value::table();
    // While `all_gem` holds, the lamps get the gem kinds in random order, even those whose jar is
    // full; collect() then pays coins for the surplus. The loop below finds nothing left to fill.
    if (turn.state["buff_info"]["all_gem"].number() > 0)
        for (int gem : turn.shuffled(kLamps)) lamps.add(Gem1 + gem - 1);
    // A reward that is already in a lamp is drawn again, so the lamps of a floor all differ.
    while (lamps.length() < kLamps)
        if (int reward = drawReward(turn, type); lamps.placeOf(reward) == 0) lamps.add(reward);
    turn.secret.set("lamps", lamps);
}

/// The fullest jar always opens, and the others when they are full; each adds a row.
Value winFeature(const GameTurn& turn)
{
    Value gems = turn.state["gem"], boosters = turn.state["booster"];
    int fullest = 1, multiplier = 1;
    // One bit for each jar, the first jar being the lowest. If jar 1 is the fullest and jar 3 is
    // full too, `jars` is 1 + 4 = 5, which has two bits and so gives 3 + 2 = 5 rows.
    unsigned jars = 0;
    for (int jar = 1; jar <= std::ssize(kGemTarget); ++jar) {
        // Compares the number of gems, and on a tie the lower jar stays. With no gems at all, jar
        // 1 opens.
        if (gems[jar].number() > gems[fullest].number()) fullest = jar;
        if (isFull(turn.state, Gem1 + jar - 1)) jars |= 1U << (jar - 1);
    }
    jars |= 1U << (fullest - 1);
    // One draw, and one more for each booster of the third kind; the best counts. Two such
    // boosters give three draws.
    for (double draws = 0; draws <= boosters[3].number(); ++draws)
        multiplier = std::max(multiplier, static_cast<int>(turn.call.random().whole(1, 3)));
    double bet =
        Levels::defaultBet(turn.call.player()) * FeatureTrip::kBetShare * turn.state["bet_rate"].number(1);
    // Never zero, since the bit of the fullest jar is always set. finishFeature() puts it back to
    // 0.
    turn.state.set("fg_type", static_cast<int>(jars));
    towerTrip.award(turn.call, {.bet = std::round(bet * multiplier),
                                .games = 5 + 2 * static_cast<int>(boosters[2].integer()),
                                .rows = 3 + std::popcount(jars),
                                .hammers = 2 * static_cast<int>(boosters[1].integer()),
                                .type = static_cast<int>(jars)});
    return {{"fg_type", static_cast<int>(jars)}, {"multi", multiplier}};
}

/// The reply has `delta_feature` {fg_type, multi} when the climb ends at the top.
Value climb(Call& call)
{
    GameTurn turn(call, towerGame);
    Value buffs = turn.state["buff_info"];
    auto level = static_cast<int>(turn.state["level"].integer());
    if (FeatureTrip::waits(turn.state)) return turn.refuse("feature_waits");
    if (level > 0 && hasLamps(floorAt(level)) && turn.state["is_pick"] != 1) return turn.refuse("lamp_waits");
    // Wild gems and boosters must be placed before going on: after the feature at the top,
    // leaveTower() would wipe those still open.
    if (buffs["wild_gem"].number() + buffs["wild_booster"].number() > 0) return turn.refuse("choice_waits");
    bool isFree = buffs["replay"].number() > 0;
    if (!turn.pay(isFree ? 0 : 1)) return turn.refuse("no_tokens");
    if (isFree) addTo(buffs, "replay", -1);
    // Forgets an earlier Vortex. If its floor stayed here, finishFeature() would take the feature
    // at the top for a detour and keep the player up there.
    buffs.set("feature_from", 0);
    enterFloor(turn, level + 1);
    if (floorAt(level + 1) == Promo) turn.passLevel();
    if (floorAt(level + 1) != Feature) return turn.reply();
    return turn.reply({{"delta_feature", winFeature(turn)}});
}

// --- The lamps ---

/// Adds gems or boosters. What finds no room is paid in coins.
void collect(GameTurn& turn, int reward, double amount, const Value& told)
{
    bool isGem = reward <= Gem3;
    int place = reward - (isGem ? Gem1 : Booster1) + 1;
    // One at a time, because each may fill the jar. With room for one and an amount of 2, the
    // first goes in and the second pays coins; the reply still tells 2.
    for (double left = amount; left > 0; --left) {
        if (!isFull(turn.state, reward)) {
            addTo(turn.state[isGem ? "gem" : "booster"], place, 1);
            continue;
        }
        turn.winCoins(1);
    }
    told.set((isGem ? "delta_gem_" : "delta_booster_") + std::to_string(place), amount);
}

void noteInCatalog(const Value& state, int reward, const Value& told)
{
    if (state["catalog"][reward] == 1) return;
    state["catalog"].set(reward, 1);
    // Finds the section and place of the reward, both told from 1. A reward missing from a section
    // gives a place equal to the section's size, and nothing is told for it.
    for (int section = 1; const auto& rewards : catalog()) {
        auto place = std::ranges::find(rewards, reward) - rewards.begin();
        if (place < std::ssize(rewards)) told.set("catalog_piece", Value::list({section, place + 1}));
        ++section;
    }
}

void openLamp(GameTurn& turn, int reward, int factor, const Value& told)
{
    constexpr double kBetRaise = 0.2, kStaffs = 3, kManyStaffs = 10;
    // Grows with the floor's type: type 0 is worth 1 and type 2 is worth 3, or 6 when doubled.
    // Chips pay twice this number.
    double worth = (turn.state["cur_type"].number() + 1) * factor;
    noteInCatalog(turn.state, reward, told);
    // The factor multiplies counts too, so a doubled WildGem2 gives 4 choices and a doubled Double
    // holds for 6 picks.
    for (const auto& buff : kBuffs)
        if (buff.reward == reward) addTo(turn.state["buff_info"], buff.buff, buff.count * factor);
    if (reward >= Gem1 && reward <= Booster3) collect(turn, reward, factor, told);
    if (reward == Coins) turn.winCoins(worth);
    if (reward == Chips) turn.win({{"chips", 2 * worth}});
    if (reward == Cards) turn.win({{"card", Value::list({0, factor})}});
    if (reward == BetRate) addTo(turn.state, "bet_rate", kBetRaise * factor);
    if (reward == Staff || reward == Staff2) {
        double staffs = (reward == Staff ? kStaffs : kManyStaffs) * factor;
        turn.addTokens(staffs);
        told.set("delta_gt_staff", staffs);
    }
    if (reward == Replay) {
        // The same number of floors down and of free climbs, so the way back costs no tokens. The
        // factor has no part in it.
        auto back = turn.call.random().whole(1, 5);
        addTo(turn.state["buff_info"], "replay", static_cast<double>(back));
        enterFloor(turn, static_cast<int>(turn.state["level"].integer() - back));
        told.set("delta_replay", back);
    }
    if (reward == Vortex) {
        // Tells finishFeature() that the player returns to this floor instead of to the foot.
        turn.state["buff_info"].set("feature_from", turn.state["level"]);
        told.set("delta_feature", winFeature(turn));
    }
}

/// {index}: the lamp. The reply's `res_info` has what all three held. After a `delta_replay` the player
/// stands so many floors lower; `pre_type` is that of the lamps' floor.
Value chooseLamp(Call& call)
{
    GameTurn turn(call, towerGame);
    const Value &state = turn.state, lamps = turn.secret["lamps"], index = call.fields["index"];
    if (FeatureTrip::waits(state)) return turn.refuse("feature_waits");
    if (!state || state["level"].number() < 1 || state["is_pick"] == 1 || !lamps[index])
        return turn.refuse("no_such_lamp");

    Value buffs = state["buff_info"];
    // Uses up one floor of a buff and says whether it was active. Buffs are counted down at the
    // pick, before openLamp() adds new ones, so a Double found now keeps its full 3 for later
    // picks.
    auto useFloor = [&buffs](const char* buff) {
        if (buffs[buff].number() <= 0) return false;
        addTo(buffs, buff, -1);
        return true;
    };
    useFloor("all_gem");
    int factor = useFloor("double") ? 2 : 1;
    bool isAll = useFloor("all_get");
    std::vector<int> rewards;
    for (int lamp = 1; lamp <= kLamps; ++lamp) {
        if (!isAll && lamp != index) continue;
        state["history"].set(lamp, lamps[lamp]);
        rewards.push_back(static_cast<int>(lamps[lamp].integer()));
    }
    // Must come before openLamp(): a Replay enters another floor and clears this flag for its new
    // lamps. Set afterwards, it would mark those as already opened.
    state.set("is_pick", 1);
    // Taken before the lamps are opened, because a Replay changes `cur_type` and deals new lamps.
    Value told{{"res_info", lamps.deepCopy()}, {"pre_type", state["cur_type"]}};
    std::ranges::sort(rewards); // those that lead to another floor are the last
    for (int reward : rewards) openLamp(turn, reward, factor, told);
    return turn.reply(told);
}

/// {gem_info, booster_info}: for each kind, how many of the wild ones become it.
Value chooseWild(Call& call)
{
    GameTurn turn(call, towerGame);
    Value buffs = turn.state["buff_info"], told = Value::table();
    constexpr struct {
        const char *field, *buff;
        int first;
    } kChoices[] = {{"gem_info", "wild_gem", Gem1}, {"booster_info", "wild_booster", Booster1}};
    int64_t chosen = 0;
    for (const auto& [field, buff, first] : kChoices) {
        int64_t sum = 0;
        for (int kind = 1; kind <= 3; ++kind) {
            int64_t count = call.fields[field][kind].integer();
            // Each count is checked by itself as well as in the sum, so a negative one can't make
            // up for one too large. With 2 wild gems, 1 + 0 + 1 passes, while 2 + 0 + 1 is refused
            // by the sum.
            if (count < 0 || count > buffs[buff].integer()) return turn.refuse("no_such_choice");
            sum += count;
        }
        if (sum > buffs[buff].integer()) return turn.refuse("no_such_choice");
        chosen += sum;
    }
    if (chosen == 0) return turn.refuse("no_such_choice");
    for (const auto& [field, buff, first] : kChoices)
        for (int kind = 1; kind <= 3; ++kind)
            if (int64_t count = call.fields[field][kind].integer()) {
                addTo(buffs, buff, static_cast<double>(-count));
                collect(turn, first + kind - 1, static_cast<double>(count), told);
            }
    return turn.reply(told);
}

/// Pays all tiers that are reached.
Value collectCatalog(Call& call)
{
    GameTurn turn(call, towerGame);
    auto collected = static_cast<int>(turn.state["collect_level"].integer());
    int reached = catalogTierReached(turn.state);
    if (reached <= collected) return turn.refuse("no_prize");
    for (int tier = collected + 1; tier <= reached; ++tier) turn.win(turn.state["collect_prize"][tier]);
    // Moves the mark past the tiers just paid, so that neither another call nor endTower() pays
    // them again.
    turn.state.set("collect_level", reached);
    return turn.reply();
}

const Command towerCommands[] = {{"genie_treasure_climb", climb, Command::Grants},
                                 {"genie_treasure_choose", chooseLamp, Command::Grants},
                                 {"genie_treasure_wild_choose", chooseWild, Command::Grants},
                                 {"genie_treasure_collect_catalog", collectCatalog, Command::Grants}};

/// Each purchase brings staffs while the tower stands.
const Product::Listener staffsAtPurchase([](Call& call, Order& order, const Value&) {
    // Rounded up: a price of 4.99 gives 9.98 and so 10 staffs. They are added to any tokens of the
    // tower that the offer already has.
    constexpr double kStaffsPerDollar = 2;
    if (!call.activity(kTower) || call.player().level < towerGame.rules.level) return;
    addTo(order.offer.benefits, std::to_string(kTower) + "_token",
          std::ceil(order.offer.price * kStaffsPerDollar));
});

} // namespace

// The fishing game. The client's FishingFrenzyController describes its state. Which fish swim where is the
// client's: whatever it says that a shot has hit, the chances are such that the shot is worth its tokens. The
// secret has the prizes of the shells in an open `chest`.

#include "rules/FishingFrenzy/FishingRules.h"
#include "rules/Games.h"
#include "rules/MiniGame/GameLevels.h"
#include "rules/MiniGame/MoveRefusal.h"
#include "server/commands/MiniGame/GameTurn.h"

#include <cmath>

namespace {

using namespace FishingRules;

constexpr double kBlowWorth = 4; // in shots, on the average
/// What a catch brings: experience and the worth of a chest, in shots of its bet, and free blows.
constexpr struct Prey {
    double exp;
    int blows = 0;
    double chest = 0;

    double worth() const { return exp + blows * kBlowWorth + chest; }
} kPrey[kKinds] = {{2},  {3},  {3},  {4},  {4},     {5},     {5},     {6},     {7},     {14},       {16},
                   {18}, {24}, {27}, {30}, {12, 3}, {12, 4}, {12, 5}, {40, 6}, {40, 8}, {40, 0, 20}};
/// The bull may go mad, and then jumps more than twice as often. On the average he deals the blows above.
constexpr int kBull = kindAt(Lord, 2), kCalmBlows = 6, kMadBlows = 14;
constexpr double kMadness = 0.25;
constexpr double kCoinsOfCatch = 0.08;            // for each point of experience; the levels pay the rest
constexpr int kShells = 5, kMostFrozenShots = 36; // as many as the net gun fires
constexpr double kFrozenChance = 1.25;
constexpr const char *kDoubles = "act_wild", *kFreezes = "act_wild_2";
/// The shots of bet 1 that a charge is worth.
constexpr double kDoubleWorth = 3, kFreezeWorth = 20;

void fillSea(GameTurn& turn)
{
    turn.state.set("level", turn.level());
    turn.state.set("exp", 0);
    turn.state.set("collect_flag", Value::table());
    for (int level = 1; level <= kLevels; ++level)
        turn.state["collect_flag"].add(level < turn.level() ? 1 : 0);
    turn.state.set(kDoubles, 5);
    turn.state.set(kFreezes, 1);
    turn.state.set("frozen_until", 0);
    for (const char* open : {"chest", "blow"}) turn.state.set(open, Value::table());
}

void beginFishing(GameTurn& turn)
{
    turn.state.set("target_list", Value::table());
    for (double shots : turn.game.rules.moves) turn.state["target_list"].add(shots);
}

/// Every third level has charges for double nets, and every fourth one for the ice. So many levels would have
/// too many cards: one has them, besides the last.
void addCharges(const GameTurn& turn)
{
    constexpr int kCardLevel = 12;
    for (int level = 1; level < kLevels; ++level) {
        Value prize = turn.state["pass_level_reward"][level];
        if (level != kCardLevel) prize.set("card", {});
        if (level % 3 == 0) prize.set(kDoubles, 5);
        if (level % 4 == 0) prize.set(kFreezes, 1);
    }
}

int finishedLevels(const Value& state)
{
    return static_cast<int>(state["level"].integer(1)) - 1;
}

/// The charges end with the run, so they are left out.
std::vector<Value> uncollectedCatches(const Value& state)
{
    std::vector<Value> due;
    for (const Value& prize : TokenGame::levelPrizes(state, finishedLevels(state))) {
        due.push_back(prize.deepCopy());
        for (const char* charge : {kDoubles, kFreezes}) due.back().set(charge, {});
    }
    if (!state["chest"].empty()) due.push_back({{"coins", state["chest"]["coins"]}});
    return due;
}

/// In tokens.
double savedCharges(const Value& state)
{
    double shots = state[kDoubles].number() * kDoubleWorth + state[kFreezes].number() * kFreezeWorth +
                   state["blow"]["left"].number() * state["blow"]["bet"].number() * kBlowWorth;
    return shots * state["chosen_multi"].number(1);
}

/// The coins that a finished round pays for its charges and its open chest, beside its levels.
void tellRest(const GameTurn& turn)
{
    if (finishedLevels(turn.state) < kLevels) return;
    Value rest = turn.state.deepCopy();
    for (int level = turn.level(); level < kLevels; ++level)
        for (const char* charge : {kDoubles, kFreezes})
            rest.set(charge, rest[charge].number() + rest["pass_level_reward"][level][charge].number());
    turn.state.set("rest_coins", turn.coinsFor(savedCharges(rest)) + rest["chest"]["coins"].number());
}

const TokenGame fishingGame(Games::kFishingFrenzy,
                            {.moves = {40,  50,  60,  70,  80,  90,  100, 110, 120, 130,
                                       140, 150, 160, 170, 180, 190, 200, 220, 240, 300},
                             .deal = fillSea,
                             .levelsPerBoard = kLevels,
                             .begin = beginFishing,
                             .price = addCharges,
                             .reachedLevels = finishedLevels,
                             .prizesDue = uncollectedCatches,
                             .savedMoves = savedCharges,
                             .catalogSets = std::size(kKindsInSet),
                             .catalogSizes = {std::begin(kKindsInSet), std::end(kKindsInSet)},
                             .catalogWorths = {6, 10, 10, 14},
                             .welcomeTokens = 1000});

// --- Shots ---

/// The pick bonus: a shell for each of the prizes, which are made out in coins at the price of this moment.
void openChest(const GameTurn& turn, double bet)
{
    constexpr double kCoinsOfShells[] = {10, 20, 40};
    Value shells = Value::table();
    for (int shell : turn.shuffled(kShells)) {
        if (shell <= std::ssize(kCoinsOfShells))
            shells.add({{"coins", turn.coinsFor(kCoinsOfShells[shell - 1] * bet * turn.multiplier())}});
        else
            shells.add(shell == kShells ? Value{{kFreezes, 1}} : Value{{kDoubles, 5}});
    }
    turn.secret.set("shells", shells);
    turn.state.set("chest", {{"shells", kShells}, {"coins", turn.coinsFor(10 * bet * turn.multiplier())}});
}

void addBlows(const GameTurn& turn, int count, double bet, int kind)
{
    double left = turn.state["blow"]["left"].number(), before = left * turn.state["blow"]["bet"].number();
    turn.state.set(
        "blow", {{"left", left + count}, {"bet", (before + count * bet) / (left + count)}, {"kind", kind}});
}

void gainExperience(const GameTurn& turn, double gain)
{
    double exp = turn.state["exp"].number() + gain;
    int level = static_cast<int>(turn.state["level"].integer(1));
    for (; level <= kLevels && exp >= turn.state["target_list"][level].number(); ++level)
        exp -= turn.state["target_list"][level].number();
    turn.state.set("level", level);
    turn.state.set("exp", level > kLevels ? 0 : exp);
}

/// One shot that has hit. Everything but the kind of fish is checked.
struct Shot {
    /// A reason to refuse it, or null. Takes what it costs.
    const char* fire()
    {
        if (bullet == Blow) {
            double left = turn.state["blow"]["left"].number();
            if (!turn.isOpen() || left < 1) return "no_blow";
            bet = turn.state["blow"]["bet"].number();
            turn.state["blow"].set("left", left - 1);
            return nullptr;
        }
        if (bullet != Net && bullet != DoubleNet) return "no_such_bullet";
        if (std::ranges::find(kBets, bet) == std::end(kBets)) return "no_such_bet";
        double doubles = turn.state[kDoubles].number();
        if (bullet == DoubleNet && doubles < 1) return "no_double";
        if (!turn.pay(bet)) return "no_tokens";
        if (bullet == DoubleNet) turn.state.set(kDoubles, doubles - 1);
        return nullptr;
    }

    bool hits() const
    {
        const Prey& prey = kPrey[kind - 1];
        if (bullet == Blow) return turn.call.random().chance(kBlowWorth / prey.exp);
        double shots = turn.secret["frozen_shots"].number();
        bool isFrozen =
            shots > 0 && turn.state["frozen_until"].number() > static_cast<double>(turn.call.now());
        if (isFrozen) turn.secret.set("frozen_shots", shots - 1);
        return turn.call.random().chance((isFrozen ? kFrozenChance : 1) / prey.worth());
    }

    double haul()
    {
        const Prey& prey = kPrey[kind - 1];
        double gain = prey.exp * bet * (bullet == DoubleNet ? 2 : 1);
        gainExperience(turn, gain);
        turn.findCatalogPiece(set, position);
        isMad = kind == kBull && bullet != Blow && turn.call.random().chance(kMadness);
        int blows = kind != kBull ? prey.blows : isMad ? kMadBlows : kCalmBlows;
        if (blows > 0 && bullet != Blow) addBlows(turn, blows, bet, kind);
        if (prey.chest > 0 && turn.state["chest"].empty()) openChest(turn, bet);
        return gain;
    }

    GameTurn& turn;
    int set, position;
    int64_t bullet;
    double bet;
    int kind = kindAt(set, position);
    bool isMad = false;
};

/// {fish, bet, act_wild, uid, auto}: the kind's [set, position], the Bullet, and the number of the fish.
/// Several shots may be under way, so every reply repeats the `uid`; a refusal has no state, which would be
/// older than that of the shots that follow.
Value captureFish(Call& call)
{
    GameTurn turn(call, fishingGame);
    Value uid = call.fields["uid"], fish = call.fields["fish"];
    auto refuse = [&](const char* reason) {
        Value reply = call.refuse(reason);
        reply.set("uid", uid);
        reply.set("code", MoveNotAllowed);
        return reply;
    };
    if (!turn.state) return refuse("no_activity");
    Shot shot{turn, fish[1].whole(1, Lord).value_or(0), fish[2].whole(1, kKinds).value_or(0),
              call.fields["act_wild"].whole(Net, Blow).value_or(-1), call.fields["bet"].number()};
    if (shot.kind == 0) return refuse("no_such_fish");
    if (const char* reason = shot.fire()) return refuse(reason);
    bool isCaught = shot.hits();
    double gain = isCaught ? shot.haul() : 0;
    Value told{{"uid", uid}, {"fish", fish}, {"delta_exp", gain}};
    if (isCaught) turn.winCoins(kCoinsOfCatch * gain);
    if (shot.isMad) told.set("bull_madness", 1);
    tellRest(turn);
    return turn.reply(told);
}

Value freezeSea(Call& call)
{
    GameTurn turn(call, fishingGame);
    double freezes = turn.state[kFreezes].number();
    if (!turn.isOpen() || freezes < 1) return turn.refuse("no_freeze");
    turn.state.set(kFreezes, freezes - 1);
    turn.state.set("frozen_until", call.now() + kFreezeSeconds);
    turn.secret.set("frozen_shots", kMostFrozenShots);
    Value reply = Value::table();
    EventRules::tell(call, fishingGame.id, reply);
    return reply;
}

// --- Prizes that are collected by hand ---

/// Charges go into the state, anything else is paid.
void takePrize(GameTurn& turn, const Value& prize)
{
    for (const char* charge : {kDoubles, kFreezes}) {
        turn.state.set(charge, turn.state[charge].number() + prize[charge].number());
        prize.set(charge, {});
    }
    turn.win(prize);
}

/// {num}: the picked shell. The reply has the prizes of all `shells`, for the player to see what he missed.
Value collectShell(Call& call)
{
    GameTurn turn(call, fishingGame);
    Value shells = turn.secret["shells"].deepCopy(), prize = shells[call.fields["num"]].deepCopy();
    if (!turn.state || turn.state["chest"].empty()) return turn.refuse("no_chest");
    if (!prize) return turn.refuse("no_such_shell");
    takePrize(turn, prize);
    turn.state.set("chest", Value::table());
    turn.secret.set("shells", {});
    tellRest(turn);
    return turn.reply({{"shells", shells}});
}

void collectLevels(GameTurn& turn, int last)
{
    while (turn.level() <= last) {
        int level = turn.level();
        Value charges = Value::table(), prize = turn.state["pass_level_reward"][level];
        for (const char* charge : {kDoubles, kFreezes}) {
            charges.set(charge, prize[charge]);
            prize.set(charge, {});
        }
        takePrize(turn, charges);
        turn.state["collect_flag"].set(level, 1);
        turn.passLevel();
        if (level == kLevels) return;
    }
}

/// {type}: 2 collects every finished level. The last one's prize comes with the next round.
Value collectFishingPass(Call& call)
{
    GameTurn turn(call, fishingGame);
    int last = std::min(finishedLevels(turn.state), kLevels - 1);
    if (call.fields["type"] != GameLevels::kCollectAll) return turn.refuse("no_such_level");
    if (!turn.isOpen() || last < turn.level()) return turn.refuse("not_reached");
    collectLevels(turn, last);
    tellRest(turn);
    return turn.reply();
}

/// Pays what is left of a finished round, as its state has named it, and begins the next. Charges would be
/// worth more at a higher multiplier, so they are paid in coins.
Value resetFishing(Call& call)
{
    GameTurn turn(call, fishingGame);
    if (!turn.isOpen() || finishedLevels(turn.state) < kLevels) return turn.refuse("not_finished");
    collectLevels(turn, kLevels - 1);
    turn.win({{"coins", turn.state["rest_coins"]}});
    collectLevels(turn, kLevels);
    return turn.reply();
}

const Command captureCommand("fishing_frenzy_capture", captureFish, Command::Grants);
const Command freezeCommand("fishing_frenzy_freeze", freezeSea);
const Command shellCommand("fishing_frenzy_collect_chest", collectShell, Command::Grants);
const Command passCommand("fishing_frenzy_collect_pass", collectFishingPass, Command::Grants);
const Command resetCommand("fishing_frenzy_reset", resetFishing, Command::Grants);

} // namespace

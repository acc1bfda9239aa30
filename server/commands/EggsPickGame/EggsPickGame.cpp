// The egg hunt. The client's EggsPickGameController describes its state. The secret has the eggs with
// `chicks`, and those with `stones`.

#include "rules/EggsPickGame/EggBoard.h"
#include "rules/Games.h"
#include "server/commands/MiniGame/GameTurn.h"

namespace {

constexpr int kChicksOfLevel[] = {3, 4, 5};
constexpr int kGoldenEggs = 2, kBlueEggs = 6, kEggsWithStones = 3, kHitsOfShot = 3;
constexpr int kPlainShell = 1, kBlueShell = 2, kGoldenShell = 3; // in knocks
constexpr double kPlaysPerChick = 0.25;

/// All slots are equally likely. Coins are given in plays, chips for each step of the multiplier.
constexpr struct {
    double plays = 0, chips = 0, shots = 0;
} kEggWheel[] = {{.plays = 10}, {.shots = 1}, {.plays = 1}, {.chips = 2}, {.plays = 2},
                 {.plays = 1},  {.shots = 2}, {.plays = 3}, {.chips = 1}, {.plays = 1},
                 {.plays = 5},  {.shots = 1}, {.plays = 1}, {.chips = 3}, {.plays = 2}};
// The wheel's size has to match the slots that the shared rules count on.
static_assert(std::size(kEggWheel) == EggBoard::kWheelSlots);

void layEggs(GameTurn& turn)
{
    Value shells = Value::table(), hints = Value::table(), chicks = Value::table(), stones = Value::table();
    for (int rank : turn.shuffled(EggBoard::kEggs)) {
        // Ranks 1 and 2 are golden, since they give -1 and 0. Ranks 3 to 8 give 1 to 6 and are
        // blue, and from rank 9 on the shells are plain.
        int blueRank = rank - kGoldenEggs;
        shells.add(blueRank <= 0 ? kGoldenShell : blueRank <= kBlueEggs ? kBlueShell : kPlainShell);
        hints.add(0);
        // The first three blue ranks hold stones. The length is the place of the egg just added,
        // so this has to follow the add.
        if (blueRank > 0 && blueRank <= kEggsWithStones) stones.add(shells.length());
    }
    // A separate shuffle, so a chick can sit under any shell, also one with a bonus. Level 1 takes
    // the first 3 places, which are all different.
    std::vector<int> hideouts = turn.shuffled(EggBoard::kEggs);
    for (int i = 0; i < kChicksOfLevel[turn.level() - 1]; ++i) chicks.add(hideouts[i]);
    turn.tellCounts({"act_wild", "wheel_token"});
    // Knocks count `map` down while `shell_list` keeps the original shells, which hitEgg() needs
    // to recognise a golden egg that is already open. Sharing one table would lose that.
    turn.state.set("map", shells.deepCopy());
    turn.state.set("shell_list", shells);
    turn.state.set("hint_list", hints);
    turn.state.set("chick_list", Value::table());
    turn.state.set("chick_count", chicks.length());
    turn.secret.set("chicks", chicks);
    turn.secret.set("stones", stones);
}

void priceEggWheel(const GameTurn& turn)
{
    Value slots = Value::table();
    // Each slot has exactly one kind of prize, so the list keeps the wheel's order and length, and
    // a drawn number fits both.
    for (const auto& [plays, chips, shots] : kEggWheel) {
        if (plays > 0) slots.add({{"coins", turn.coinsFor(plays * turn.multiplier())}});
        if (chips > 0) slots.add({{"chips", chips * turn.multiplier()}});
        if (shots > 0) slots.add({{"shots", shots}});
    }
    turn.state.set("wheel_list", slots);
    Value prizes = turn.state["pass_level_reward"];
    turn.state.set("grand_reward", prizes[Value(prizes.length())].deepCopy());
}

double savedEggMoves(const Value& state)
{
    double wheelPlays = 0;
    // A shot is worth its 3 hits and chips are worth nothing here. The slots add up to 26 plays
    // and 4 shots, so a spin counts as (26 + 12) / 15, about 2.5 moves.
    for (const auto& slot : kEggWheel) wheelPlays += slot.plays + slot.shots * kHitsOfShot;
    return state["act_wild"].number() * kHitsOfShot +
           state["wheel_token"].number() * wheelPlays / std::size(kEggWheel);
}

const TokenGame
    eggHunt(Games::kEggsPickGame,
            {.moves = {10, 12, 13}, .deal = layEggs, .price = priceEggWheel, .savedMoves = savedEggMoves});

bool isEggClosed(const GameTurn& turn, int64_t egg)
{
    return turn.state["map"][Value(egg)].number() > 0;
}

bool areAllChicksFound(const GameTurn& turn)
{
    return turn.state["chick_list"].length() >= turn.secret["chicks"].length();
}

int chicksAround(const GameTurn& turn, int egg)
{
    int count = 0;
    for (const Value& chick : turn.secret["chicks"].list()) {
        int64_t hideout = chick.integer();
        // Only chicks under closed eggs count, within one row and one column of the egg. Rows and
        // columns are compared apart so that the end of one row does not touch the start of the
        // next.
        count += isEggClosed(turn, hideout) &&
                 std::abs((hideout - 1) / EggBoard::kEggsInRow - (egg - 1) / EggBoard::kEggsInRow) <= 1 &&
                 std::abs((hideout - 1) % EggBoard::kEggsInRow - (egg - 1) % EggBoard::kEggsInRow) <= 1;
    }
    return count;
}

/// {pos, level}; for an egg that opens also its `hint`, and `chick` with `coins`, or a `bonus` "shot" or
/// "spin".
Value hitEgg(GameTurn& turn, int egg)
{
    const Value& state = turn.state;
    // A blue egg goes from 2 to 1 at the first knock and returns below with that level; the second
    // knock opens it.
    state["map"].set(egg, state["map"][egg].number() - 1);
    Value hit{{"pos", egg}, {"level", state["map"][egg]}};
    if (isEggClosed(turn, egg)) return hit;

    // Opening one egg can take a chick out of the count of its open neighbours, so all hints are
    // worked out again. Closed eggs show 0.
    for (int nest = 1; nest <= EggBoard::kEggs; ++nest)
        state["hint_list"].set(nest, isEggClosed(turn, nest) ? 0 : chicksAround(turn, nest));
    hit.set("hint", state["hint_list"][egg]);
    if (turn.secret["chicks"].placeOf(egg) > 0) {
        state["chick_list"].add(egg);
        hit.set("chick", 1);
        hit.set("coins", turn.winCoins(kPlaysPerChick));
    }
    // Stones lie only under blue eggs, so the golden case never hides a shot.
    if (state["shell_list"][egg] == kGoldenShell) {
        turn.saveMoves("wheel_token", 1);
        hit.set("bonus", "spin");
    } else if (turn.secret["stones"].placeOf(egg) > 0) {
        turn.saveMoves("act_wild", 1);
        hit.set("bonus", "shot");
    }
    return hit;
}

Value replyWithHits(GameTurn& turn, const Value& hits)
{
    // Checked once after all the hits, so a shot that finds the last chick passes one level only.
    if (areAllChicksFound(turn)) turn.passLevel();
    return turn.reply({{"hit_list", hits}});
}

/// {pos}
Value knockEgg(Call& call)
{
    GameTurn turn(call, eggHunt);
    int64_t egg = call.fields["pos"].integer();
    // Comes before the payment, so that knocking an open egg costs nothing.
    if (!isEggClosed(turn, egg)) return turn.refuse("no_such_egg");
    if (!turn.pay()) return turn.refuse("no_tokens");
    Value hits = Value::table();
    hits.add(hitEgg(turn, static_cast<int>(egg)));
    return replyWithHits(turn, hits);
}

Value shootEggs(Call& call)
{
    GameTurn turn(call, eggHunt);
    if (!turn.useMove("act_wild")) return turn.refuse("no_shots");
    Value hits = Value::table();
    // The shuffle makes the targets random. Each gets one knock, and the shot ends early once the
    // last chick is found.
    for (int egg : turn.shuffled(EggBoard::kEggs))
        if (isEggClosed(turn, egg) && hits.length() < kHitsOfShot && !areAllChicksFound(turn))
            hits.add(hitEgg(turn, egg));
    return replyWithHits(turn, hits);
}

Value spinEggWheel(Call& call)
{
    GameTurn turn(call, eggHunt);
    if (!turn.useMove("wheel_token")) return turn.refuse("no_spins");
    turn.state.set("wheel_res",
                   call.random().whole(1, static_cast<int64_t>(turn.state["wheel_list"].length())));
    Value prize = turn.state["wheel_list"][turn.state["wheel_res"]];
    // Shots are saved as moves for later, while coins and chips are won at once.
    prize.has("shots") ? turn.saveMoves("act_wild", prize["shots"].number()) : turn.win(prize);
    return turn.reply();
}

const Command eggKnockCommand("eggs_pick_knock", knockEgg, Command::Grants);
const Command eggShootCommand("eggs_pick_shoot", shootEggs, Command::Grants);
const Command eggSpinCommand("eggs_pick_spin", spinEggWheel, Command::Grants);

} // namespace

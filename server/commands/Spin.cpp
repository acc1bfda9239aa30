/*
 * Decides what a spin wins before any symbol is drawn, then makes a board that shows it. The
 * request is checked first, and one that is malformed or beyond the player's coins gets an error
 * entry and changes nothing. The win and the stake then go into the player's coins, the stake is
 * counted towards levels, and the final balance is written into the result last, so that it covers
 * both steps.
 */
#include "server/Command.h"
#include "server/Levels.h"

#include <cmath>

namespace {

constexpr int kColumns = 5, kRows = 3, kBelow = 6, kSymbols = 10;

struct Prize {
    double chance, stakes;
};
// What a stake brings back on average is the sum of chance x stakes: 0.95.
constexpr Prize kPrizes[] = {{0.0082, 50}, {0.015, 10}, {0.03, 5}, {0.05, 2}, {0.08, 1}, {0.12, 0.5}};

// One random number picks at most one prize, by taking off each chance that it passes. For 0.02,
// the first prize leaves 0.0118, which is below 0.015, so the stake is paid ten times. What is
// left after the last prize wins nothing.
double drawWin(Random& random, double stake)
{
    double place = random.real();
    for (const Prize& prize : kPrizes) {
        if (place < prize.chance) return std::floor(prize.stakes * stake);
        place -= prize.chance;
    }
    return 0;
}

Value symbols(Random& random, int count)
{
    Value column = Value::table();
    for (int i = 0; i < count; ++i) column.add(random.whole(1, kSymbols));
    return column;
}

/// A board with the same symbol in the first three columns of the middle row when something was won.
Value drawBoard(Random& random, double win)
{
    Value board = Value::table(), above = Value::table(), below = Value::table();
    for (int column = 1; column <= kColumns; ++column) {
        board.add(symbols(random, kRows));
        above.add(symbols(random, 1));
        below.add(symbols(random, kBelow));
    }
    Value result{{"item_list", board}, {"item_list_up", above}, {"item_list_down", below}};
    if (win <= 0) return result;
    Value places = Value::table();
    for (int column = 1; column <= 3; ++column) {
        // Row 2 is the middle one. Copying the first column's symbol there makes the three cells
        // that `win_ways` names agree.
        board[column].set(2, board[1][2]);
        places.add(Value::list({column, 2}));
    }
    result.set("win_ways", Value::list({{{"win_pos", places}}}));
    return result;
}

Value spin(Call& call)
{
    Player& player = call.player();
    double bet = call.fields["bet"].number();
    double stake = bet * call.fields["extra_rate"].number(1);
    // A non-finite product also catches odd numbers in either field, and stake < bet rejects a
    // rate below 1.
    if (!std::isfinite(stake) || bet < 1 || stake < bet) return {{"list", Value::list({{{"cs_error", 1}}})}};
    if (stake > player.coins) return {{"list", Value::list({{{"out_of_coins", 1}}})}};

    double win = drawWin(call.random(), bet);
    Value result = drawBoard(call.random(), win);
    result.set("theme_info", {{"special_type", 0}});
    result.set("base_win", win);
    result.set("total_win", win);
    Value reply = call.reply({{"list", Value::list({result})}});

    player.coins += result["base_win"].number() - stake;
    Levels::addStake(player, stake, result);
    result.set("coins", player.coins);
    return reply;
}

const Command batchSpin("batch_spin", spin, Command::Paid);

} // namespace

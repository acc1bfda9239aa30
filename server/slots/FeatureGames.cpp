/*
 * Plays the free games of the reward themes on reels of 3 to 8 rows. The running game's block
 * steers a spin: `row` sets the height, and `hammer` is used up by one for each spin that it
 * helps. The board is drawn anew while it would let the whole feature end without a win, and the
 * win is scaled down for higher reels before it goes into the reply.
 */
#include "server/slots/FeatureGames.h"

#include "rules/Games.h"
#include "server/slots/Ways.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int64_t kFeatureThemes[] = {Games::kSpringFestivalMiniGame2026.theme, Games::kSummerMiniGame.theme,
                                      Games::kCircusCarnivalGame.theme,         Games::kJoyfulHarvest.theme,
                                      Games::kLuckyCloverMiniGame.theme,        Games::kGenieTreasure.theme,
                                      Games::kIndependenceDayMiniGame2026.theme};

/// Wild 1, and symbols 2 to 9.
const Columns kFeatureStrips = {{5, 7, 6, 4, 9, 3, 6, 8, 2, 7, 9, 5, 6, 4, 2, 8, 7, 3, 9, 8, 5, 6},
                                {8, 4, 7, 9, 2, 5, 6, 1, 7, 9, 8, 5, 6, 4, 7, 3, 5, 9, 6, 8, 2, 7, 3},
                                {4, 7, 9, 5, 6, 3, 8, 2, 7, 1, 6, 9, 4, 8, 5, 7, 3, 9, 6, 2, 8, 5, 7},
                                {6, 9, 5, 4, 8, 7, 2, 6, 3, 1, 9, 8, 5, 7, 4, 6, 9, 2, 8, 7, 3, 5, 6},
                                {8, 6, 9, 4, 7, 3, 5, 2, 9, 8, 7, 1, 6, 4, 5, 8, 3, 7, 9, 2, 6, 5, 8}};
constexpr int kFeatureWild = 1, kFeatureKeysBelow = 6; // the client's reels run through them before they stop
const Pays kFeaturePays = {{2, {1, 4, 16}},       {3, {0.8, 3, 11}},    {4, {0.6, 2.2, 8}},
                           {5, {0.5, 1.8, 6}},    {6, {0.3, 1, 3.5}},   {7, {0.3, 1, 3.5}},
                           {8, {0.25, 0.8, 2.8}}, {9, {0.25, 0.8, 2.8}}};

/// A feature never ends with nothing.
bool mustPay(const Value& freeGame)
{
    // At the last spin, with nothing won so far, a board without a win is refused.
    return freeGame["free_spins"].number() <= 1 && freeGame["total_win"].number() == 0;
}

} // namespace

bool FeatureGames::isTheme(int64_t theme)
{
    return std::ranges::count(kFeatureThemes, theme) > 0;
}

Value FeatureGames::spin(const Turn& turn) const
{
    // The clamp keeps a missing or odd `row` from making empty reels or a division by zero in the
    // share below.
    int rows = static_cast<int>(std::clamp<int64_t>(turn.freeGame["row"].integer(), kFewestRows, kMostRows));
    bool hasHammer = turn.freeGame["hammer"].number() > 0;
    // Taken before the loop, so that boards drawn again cost no further hammer.
    if (hasHammer) turn.freeGame.set("hammer", turn.freeGame["hammer"].number() - 1);
    Columns board, above, below;
    Ways ways;
    do {
        for (Columns* part : {&board, &above, &below}) part->clear();
        for (const auto& strip : kFeatureStrips) {
            auto place = static_cast<size_t>(turn.random.whole(0, std::ssize(strip) - 1));
            board.push_back(cutStrip(strip, place, rows));
            // The key before `place`: adding the length first keeps the unsigned index from going
            // below zero when `place` is 0.
            above.push_back(cutStrip(strip, place + strip.size() - 1, 1));
            below.push_back(cutStrip(strip, place + static_cast<size_t>(rows), kFeatureKeysBelow));
        }
        if (hasHammer) {
            // Columns 1 to 4 are reels 2 to 5. Reel 1 has no wild on its strip either, and
            // kFeaturePays has no entry for one.
            auto column = static_cast<size_t>(turn.random.whole(1, std::ssize(board) - 1));
            board[column][static_cast<size_t>(turn.random.whole(0, rows - 1))] = kFeatureWild;
        }
        ways = Ways::of(board, kFeaturePays, [](int key) { return key == kFeatureWild; });
    } while (ways.wins.empty() && mustPay(turn.freeGame));
    // Three reels of 6 rows have 216 ways instead of 27, so with 6 rows the share is (3 / 6)^3 =
    // 1/8, and ways worth 16 bets pay 2.
    double share = std::pow(static_cast<double>(kFewestRows) / rows, 3); // more rows have many more ways
    Value result{{"item_list", toValue(board)},
                 {"item_list_up", toValue(above)},
                 {"item_list_down", toValue(below)},
                 {"theme_info", {{"special_type", 0}}},
                 {"base_win", std::floor(ways.bets() * share * turn.bet + 1e-6)}};
    if (!ways.wins.empty()) result.set("win_ways", ways.toValue());
    return result;
}

/// The feature's bet is the only one.
void FeatureGames::welcome(const Value&, const Value& reply) const
{
    Value bet = reply["free_game"]["bet"];
    reply.set("default_bet", bet);
    for (const char* list : {"bet_per_line", "high_bet_per_line"}) reply.set(list, Value::list({bet}));
}

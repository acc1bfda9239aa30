/*
 * Plays a spin of a slot that is described by data alone: strips, pays, lines and jackpots, with
 * one board for base spins and another for free ones. A board with lines pays by them, one without
 * pays by ways; both fill in their part of the reply and return the win in bets. Scatters and
 * bonus keys are then counted anywhere on the board, whatever the lines say.
 */
#include "server/slots/Machine.h"

#include <algorithm>
#include <cmath>
#include <set>

namespace {

constexpr int kKeysBelow = 6; // the client's reels run through them before they stop

int countKey(const Columns& board, int key)
{
    int count = 0;
    for (const auto& column : board) count += static_cast<int>(std::count(column.begin(), column.end(), key));
    return count;
}

double payWays(const Machine::Board& rules, int wild, const Columns& board, const Value& result)
{
    Ways ways = Ways::of(board, rules.pays, [wild](int key) { return key == wild; });
    if (!ways.wins.empty()) result.set("win_ways", ways.toValue());
    return ways.bets();
}

double payLines(const Machine::Board& rules, int wild, const Columns& board, const Value& result)
{
    Value lines = Value::table(), places = Value::table();
    std::set<std::pair<int, int>> seen;
    double win = 0;
    int number = 0;
    for (const auto& rows : rules.lines) {
        ++number;
        // The line starts as wild and takes the first other key as its symbol. Wild, 7, 7, wild, 9
        // counts 4 of symbol 7, which pays the second entry of its list. Wilds alone pay only if
        // the wild has an entry itself.
        int symbol = wild, count = 0;
        for (size_t column = 0; column < board.size(); ++column) {
            // Rows in the lines count from 1, from the top.
            int key = board[column][static_cast<size_t>(rows[column]) - 1];
            if (key != wild && symbol == wild) symbol = key;
            if (key != wild && key != symbol) break;
            ++count;
        }
        auto pays = rules.pays.find(symbol);
        if (count < 3 || pays == rules.pays.end()) continue;
        win += pays->second[static_cast<size_t>(count) - 3];
        lines.add({{"line", number}, {"count", count}, {"symbol", symbol}});
        // Lines may cross, and `seen` lists a place that they share just once.
        for (int column = 1; column <= count; ++column)
            if (int row = rows[static_cast<size_t>(column) - 1]; seen.emplace(column, row).second)
                places.add(Value::list({column, row}));
    }
    if (lines.empty()) return 0;
    result.set("win_lines", lines);
    result.set("win_pos_list", places);
    return win;
}

} // namespace

Value Machine::spin(Random& random, double bet, bool isFree) const
{
    const Board& rules = isFree ? free : base;
    Columns board, above, below;
    for (const auto& strip : rules.strips) {
        auto place = static_cast<size_t>(random.whole(0, static_cast<int64_t>(strip.size()) - 1));
        board.push_back(cutStrip(strip, place, rules.rows));
        above.push_back(cutStrip(strip, place + strip.size() - 1, 1));
        below.push_back(cutStrip(strip, place + static_cast<size_t>(rules.rows), kKeysBelow));
    }
    Value result{
        {"item_list", toValue(board)}, {"item_list_up", toValue(above)}, {"item_list_down", toValue(below)}};
    double win =
        rules.lines.empty() ? payWays(rules, wild, board, result) : payLines(rules, wild, board, result);
    // The small addition saves products that fall just short of a whole number: 0.29 * 100 is
    // 28.999999999999996 and would become 28.
    result.set("base_win", std::floor(win * bet + 1e-6));

    // A sixth scatter counts as the fifth, since the index into freeSpins is the number less 3. In
    // free spins the gain is the same for any number from 3.
    int scatters = std::min(countKey(board, scatter), 5);
    bool isFeature = scatters >= 3;
    if (isFeature)
        result.set("free_game",
                   {{"free_spins", isFree ? moreFreeSpins : freeSpins[static_cast<size_t>(scatters) - 3]},
                    {"fg_type", 1}});
    // The bonus game can't start during free spins.
    if (!isFree && countKey(board, bonus) >= 3) {
        isFeature = true;
        result.set("bonus_game", drawBonusGame(random, bet));
    }
    result.set("theme_info", {{"special_type", isFeature && random.chance(0.5) ? 1 : 0}});
    return result;
}

Value Machine::drawBonusGame(Random& random, double bet) const
{
    double all = 0;
    for (const Jackpot& jackpot : jackpots) all += jackpot.weight;
    // With weights 5, 3 and 2, a draw of 0.7 gives 7; less 5 that is 2, which lies within the 3 of
    // the second jackpot. The last one takes whatever is left, so rounding can't lead past the
    // end. There must be at least one jackpot.
    double place = random.real() * all;
    size_t won = 0;
    while (won + 1 < jackpots.size() && place >= jackpots[won].weight) place -= jackpots[won++].weight;
    return {{"bonus_id", random.whole(1, 1'000'000'000)},
            {"broadcast_jp", Value::list({{{"jp_win", jackpots[won].bets * bet},
                                           {"jp_win_type", jackpots[won].type},
                                           {"jp_win_id", random.whole(1, 1'000'000'000)}}})}};
}

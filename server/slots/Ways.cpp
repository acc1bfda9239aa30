/*
 * Finds the wins on a board that pays by ways, and turns boards and wins into the lists of the
 * reply. Ways::of does the counting, and bets() and toValue() read the wins it has stored.
 */
#include "server/slots/Ways.h"

Ways Ways::of(const Columns& board, const Pays& pays, const std::function<bool(int key)>& isWild)
{
    Ways ways;
    for (const auto& [symbol, bets] : pays) {
        Win win{symbol, 0, {}};
        size_t columns = 0;
        int count = 1;
        for (const auto& column : board) {
            int found = 0;
            for (size_t row = 0; row < column.size(); ++row)
                if (column[row] == symbol || isWild(column[row])) {
                    win.places.emplace_back(static_cast<int>(columns) + 1, static_cast<int>(row) + 1);
                    ++found;
                }
            // A column without the symbol or a wild ends the run, before `count` could become 0.
            if (found == 0) break;
            // With 2, 1 and 3 matches in three columns there are 2 x 1 x 3 = 6 ways; at 0.4 bets
            // each they pay 2.4.
            count *= found;
            ++columns;
        }
        // Also keeps the index below from wrapping. It must not exceed 2, so a board may have five
        // columns at most.
        if (columns < 3) continue;
        win.bets = bets[columns - 3] * count;
        if (win.bets > 0) ways.wins.push_back(std::move(win));
    }
    return ways;
}

double Ways::bets() const
{
    double all = 0;
    for (const Win& win : wins) all += win.bets;
    return all;
}

Value Ways::toValue() const
{
    Value list = Value::table();
    for (const Win& win : wins) {
        Value places = Value::table();
        for (const auto& [column, row] : win.places) places.add(Value::list({column, row}));
        list.add({{"win_pos", places}, {"symbol", win.symbol}});
    }
    return list;
}

std::vector<int> cutStrip(const std::vector<int>& strip, size_t from, int count)
{
    std::vector<int> keys;
    // From 25 on a strip of 26, three symbols are those at 25, 0 and 1. The strip must not be
    // empty, as its size is the divisor.
    for (int i = 0; i < count; ++i) keys.push_back(strip[(from + static_cast<size_t>(i)) % strip.size()]);
    return keys;
}

Value toValue(const Columns& columns)
{
    Value list = Value::table();
    for (const auto& column : columns) {
        Value keys = Value::table();
        for (int key : column) keys.add(key);
        list.add(keys);
    }
    return list;
}

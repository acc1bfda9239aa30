#pragma once

#include "engine/core/Value.h"

#include <array>
#include <functional>
#include <map>
#include <vector>

/// What the reels show, by column, from the top down. Symbols are identified by their keys.
using Columns = std::vector<std::vector<int>>;
/// Each symbol's payout in bets, for 3, 4 and 5 columns.
using Pays = std::map<int, std::array<double, 3>>;

/// Wins of symbols that lie anywhere in neighbouring columns from the left on. Each combination of their
/// places pays.
struct Ways {
    struct Win {
        int symbol;
        double bets;
        std::vector<std::pair<int, int>> places; // column and row, from 1
    };
    std::vector<Win> wins;

    static Ways of(const Columns& board, const Pays& pays, const std::function<bool(int key)>& isWild);
    double bets() const;
    /// The wins in the format of the reply.
    Value toValue() const;
};

/// Returns `count` symbols of a strip, starting at `from` and wrapping around.
std::vector<int> cutStrip(const std::vector<int>& strip, size_t from, int count);
Value toValue(const Columns& columns);

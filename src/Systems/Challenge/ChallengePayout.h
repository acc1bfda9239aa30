#pragma once

#include "src/Systems/CommonRewards/Rewards.h"

/// What the prize bar shows of a list of prizes.
struct ChallengePayout {
    static constexpr size_t kPerLine = 8;

    /// The prizes of the levels that a TokenRecord's fields complete, each followed by its extra prize.
    static Value listOf(const Value& record);

    ChallengePayout() = default;
    /// `payout_list` has reward descriptors; each counts with its leading kind.
    explicit ChallengePayout(const Value& payout_list);

    size_t lineCount() const { return (prizeCount + kPerLine - 1) / kPerLine; }

    /// Also counts the entries that get no cell.
    size_t prizeCount = 0;
    /// One for each entry, in the list's order.
    Rewards cells;
    /// One for each kind. All tokens count for the event that is named last.
    Rewards totals;
    /// A kind occurs twice, so the totals take the place of the cells before they fly.
    bool needsMerge = false;
};

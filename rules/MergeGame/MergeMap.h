#pragma once

#include "engine/core/Value.h"

#include <array>
#include <optional>

/// The cells of a merge game's board, as client and server both know them. Each is a number:
///
///     0, 1                a locked cell, an empty one
///     8, 9                the Junior WILD, which raises items of levels 1 to 3, and the Advanced WILD
///     type * 10 + level   an item; types 1 to 5 are the chains, 6 pays coins and 7 catalogue cards
///     100 + item          a dimmed one, which cannot be moved until it is merged with its like
///     200 + item          one in a bubble
class MergeMap {
public:
    static constexpr int kRows = 7, kColumns = 6;
    static constexpr int kLocked = 0, kEmpty = 1, kJuniorWild = 8, kAdvancedWild = 9, kDimmed = 100,
                         kBubble = 200;
    static constexpr int kChains = 5, kCoins = 6, kPot = 7;
    static constexpr int kMostBubbles = 4, kBubbleSeconds = 120, kFirstBubbleLevel = 4;
    static constexpr int kSplitChips = 1; // for breaking an item down
    /// What is bought together, and for how many plays.
    struct Bag {
        int count, plays;
        std::array<int, 3> levels; // the chances in percent of levels 1, 2 and 3
    };
    static constexpr std::array<Bag, 2> kBags = {{{4, 1, {75, 25, 0}}, {6, 2, {45, 40, 15}}}};

    /// Rows count from the top and columns from the left, both from 1.
    struct Place {
        int row, column;
        bool operator==(const Place&) const = default;
        Value toValue() const { return Value::list({row, column}); }
        /// [row, column]; null when it lies outside the board.
        static std::optional<Place> of(const Value& pos);
    };
    /// The blocks in which the board opens, with both corners.
    struct Block {
        Place start_pos, end_pos;
    };
    static constexpr std::array<Block, 6> mapBlockConfig = {{{{1, 1}, {2, 3}},
                                                             {{1, 4}, {2, 6}},
                                                             {{3, 1}, {5, 3}},
                                                             {{3, 4}, {5, 6}},
                                                             {{6, 1}, {7, 3}},
                                                             {{6, 4}, {7, 6}}}};

    MergeMap() { cells.fill(kLocked); }
    /// Lists of rows; whatever is no cell counts as locked.
    explicit MergeMap(const Value& rows);
    Value toValue() const;
    /// The lists have the board's form, and only values that exist.
    static bool isSound(const Value& rows);

    int& at(Place place) { return cells[indexOf(place)]; }
    int at(Place place) const { return cells[indexOf(place)]; }
    static constexpr size_t indexOf(Place place)
    {
        return static_cast<size_t>((place.row - 1) * kColumns + place.column - 1);
    }
    static constexpr Place placeOf(size_t index)
    {
        return {static_cast<int>(index) / kColumns + 1, static_cast<int>(index) % kColumns + 1};
    }
    int count(int value) const;
    /// Row by row.
    std::optional<Place> firstEmpty() const;
    bool isBlockOpen(const Block& block) const;
    /// The empty cell that is nearest to this one; of equally near ones the first, row by row.
    std::optional<Place> nearestEmpty(Place to) const;
    /// Whether moves, merges and bubbles that come and go can have led from here to a later board.
    bool leadsTo(const MergeMap& later) const;

    // --- Items ---

    static bool isItem(int value) { return value > kEmpty; }
    static bool isWild(int value) { return value == kJuniorWild || value == kAdvancedWild; }
    static bool isDimmed(int value) { return value >= kDimmed && value < kBubble; }
    static bool isInBubble(int value) { return value >= kBubble; }
    /// 8 and 9 for the wilds, whose level is 0.
    static int typeOf(int value) { return isWild(value % 100) ? value % 100 : value % 100 / 10; }
    static int levelOf(int value) { return isWild(value % 100) ? 0 : value % 10; }
    static int topLevel(int type) { return type > kChains ? 3 : 7; }
    static bool canMerge(int value1, int value2);
    /// Only the chains can be broken down, into two of the level below.
    static bool canSplit(int value)
    {
        return value > 10 && value < kDimmed && typeOf(value) <= kChains && levelOf(value) > 1;
    }
    /// The price of what is in a bubble: as many chips as the tokens that it saves would cost.
    static double bubbleChips(int value, double multiplier) { return multiplier * (1 << levelOf(value)) / 4; }
    /// What two items become.
    static int merged(int value1, int value2);

    std::array<int, kRows * kColumns> cells;
};

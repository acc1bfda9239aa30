#pragma once

#include "rules/MergeGame/MergeMap.h"

#include <functional>
#include <utility>
#include <vector>

class Random;

/// One thing on the board.
struct MergeFood {
    int id = 0; // its own until it leaves the board; what a merge yields keeps that of the lower thing
    int value = MergeMap::kLocked; // of the cell, as in MergeMap
    bool selected = false;         // an order takes it
    int64_t end_ts = 0;            // of its bubble
};

/// The board of both merge games as the player has it before him, and its rules. It knows no nodes and no
/// server:
///
///     MergeBoard       moves, merges, bubbles, and the nearest pair
///     MergeOrders      what the orders take from the board, and the merges that help them
///     MergeController  base of the editions' controllers: requests, and the copy on the device
///     MergeMainDialog  the screen
///
/// rules/MergeGame/MergeMap has what the server also needs to know, and server/commands/MergeGame/ its side.
/// An edition derives from the last two; MagicMergeController is one.
class MergeBoard {
public:
    using Place = MergeMap::Place;
    using Pair = std::pair<Place, Place>; // the first is moved onto the second

    /// Called after each change that the player makes.
    std::function<void()> onChange;

    /// Takes a map and its list of [row, column, end of the bubble]. Things that stay where they were keep
    /// their ids.
    void setMapFoodList(const Value& map, const Value& bubble_list);
    void clearMapFoodListNode() { cells_ = {}; }
    bool isSet() const;
    MergeMap getNewMap() const;
    /// Null for a cell without a thing.
    const MergeFood* foodAt(Place place) const;
    std::vector<Place> places() const; // of all things, row by row
    int getMapEmptyBlocks() const { return getNewMap().count(MergeMap::kEmpty); }

    // --- Dragging ---

    enum class Drop { Back, Moved, Swapped, Merged };
    bool canMove(Place place) const;
    bool canMerge(Place from, Place to) const;
    /// Of any two things on the board.
    bool canMergeAny() const;
    Drop drop(Place from, Place to);

    void removeFoodFromBoard(Place place) { setCell(place, {.value = MergeMap::kEmpty}); }
    /// Where the second half of a thing goes that is broken down.
    std::optional<Place> findBreakDownFoodPos(Place place) const { return getNewMap().nearestEmpty(place); }
    void breakDownFood(Place place);

    // --- Bubbles. Times are in seconds ---

    /// The chance in percent that a merge to level 4, 5 or 6 leaves a copy in a bubble.
    using BubbleChances = std::array<int, 3>;
    /// Returns where the bubble is, if there is one.
    std::optional<Place> randomBubbleFood(Place merged, const BubbleChances& chances, int64_t now,
                                          Random& random);
    int getBubbleFoodNum() const;
    Value getBubbleList() const;
    /// The same for a request: with the bubbles' beginnings, and without those that have ended.
    Value getSaveSendBubbleData(int64_t now) const;
    void breakBubbleReleaseFood(Place place);

    /// The two things nearest to each other that can be merged, except those that are bound to orders.
    std::optional<Pair> getBoardCanMergeFoodRecently() const;

    /// What an order takes is bound to it: it is marked, and other like things are free. Otherwise an order
    /// is about all things of the values that it asks for.
    bool bindsOrders = true;

private:
    friend class MergeOrders;
    MergeFood& cell(Place place) { return cells_[MergeMap::indexOf(place)]; }
    const MergeFood& cell(Place place) const { return cells_[MergeMap::indexOf(place)]; }
    void setCell(Place place, const MergeFood& food);
    int64_t createBubbleTs(int64_t now) const;

    std::array<MergeFood, MergeMap::kRows * MergeMap::kColumns> cells_;
    int lastId_ = 0;
};

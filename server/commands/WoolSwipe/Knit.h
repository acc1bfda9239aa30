#pragma once

#include "engine/core/Value.h"

#include <vector>

/// The yarn puzzle's board: columns of stitches that hang from a needle, and a platform of spools. A spool
/// winds the lowest stitches of its colour, and leaves when it is full or its colour is used up.
class Knit {
public:
    static constexpr int kSpoolLength = 3; // stitches

    /// The stitches are colour ids, and fill the columns evenly.
    Knit(const std::vector<int>& stitches, int columns, int slots);
    /// From and to a state's `map`, `platform` and `total_color`.
    explicit Knit(const Value& state);
    void store(const Value& state) const;

    bool isUnravelled() const;
    bool hasFreeSlot() const;
    /// The spools of this colour that the player still has to put.
    int spoolsLeft(int color) const;
    /// True when putting the colour with most loose ends, again and again, never blocks the platform.
    bool unravelsPlainly() const;

    // Each returns what follows, in order: {slot, col, count} for a stitch that is wound, and {slot, full}
    // for a spool that leaves.

    /// Into the first free slot, which must exist.
    Value put(int color);
    /// Cuts the lowest stitch off each column.
    Value cutRow();

    /// Slots count from 1. False when there is no spool.
    bool removeSpool(int64_t slot);

private:
    struct Spool {
        int color = 0, count = 0; // colour 0: the slot is free
    };

    int stitchesOf(int color) const;
    bool windOne(const Value& steps);
    Value windAll();

    std::vector<std::vector<int>> columns_; // each from the needle down
    std::vector<Spool> platform_;
    std::vector<int> colors_;
};

#pragma once

#include "engine/core/Value.h"
#include "rules/MiniGame/GameLevels.h"

#include <algorithm>
#include <array>
#include <vector>

/// Reads the state of the bingo game, for client and server. Places on the card count from 1 to 25, row by
/// row.
struct BingoCard {
    static constexpr int kSide = 5, kPlaces = 25, kLines = 12, kNumbersPerColumn = 15;
    static constexpr int kSpins = 12, kExtraSpins = 5, kWheelSectors = 8;
    /// Results of a reel: the player marks any cell of its column, or of the whole card.
    static constexpr int kColumnWild = 101, kCardWild = 102;
    /// A cell's state. One that a wild has chosen waits for the other wilds of its spin.
    static constexpr int kOpen = 0, kMarked = 1, kChosen = -1;
    /// The `type` of a spin.
    static constexpr int kNormalSpin = 1, kGoldSpin = 2;

    static int rowOf(int place) { return (place - 1) / kSide + 1; }
    static int columnOf(int place) { return (place - 1) % kSide + 1; }
    static bool isWild(const Value& drawn) { return drawn == kColumnWild || drawn == kCardWild; }
    /// Lines 1 to 5 are the rows, 6 to 10 the columns, 11 and 12 the diagonals.
    static std::array<int, kSide> placesOf(int line)
    {
        int first = line <= 5 ? line * kSide - 4 : line <= 10 ? line - 5 : line == 11 ? 1 : 5;
        int step = line <= 5 ? 1 : line <= 10 ? 5 : line == 11 ? 6 : 4;
        return {first, first + step, first + 2 * step, first + 3 * step, first + 4 * step};
    }

    /// [number, state]
    Value cell(int place) const { return state["map"][rowOf(place)][columnOf(place)]; }
    /// Neither marked, nor drawn by the last spin.
    bool isOpen(int place) const
    {
        return cell(place)[2] == kOpen && cell(place)[1] != state["spin_res"][columnOf(place)];
    }
    int openIn(int line) const
    {
        return static_cast<int>(
            std::ranges::count_if(placesOf(line), [this](int place) { return isOpen(place); }));
    }
    /// The lines that the card has completed. A spin that waits for its wilds does not count yet.
    Value lines() const
    {
        bool isWaiting = hasWild();
        auto counts = [&](int place) { return isWaiting ? cell(place)[2] == kMarked : !isOpen(place); };
        Value complete = Value::table();
        for (int line = 1; line <= kLines; ++line)
            if (std::ranges::all_of(placesOf(line), counts)) complete.add(line);
        return complete;
    }
    std::vector<int> openPlaces() const
    {
        std::vector<int> open;
        for (int place = 1; place <= kPlaces; ++place)
            if (isOpen(place)) open.push_back(place);
        return open;
    }

    bool hasWild() const
    {
        return state["spin_res"].placeOf(kColumnWild) + state["spin_res"].placeOf(kCardWild) > 0;
    }
    /// The reel whose wild can mark the place, its own column's first; 0 for none.
    int wildFor(int place) const
    {
        if (!isOpen(place)) return 0;
        if (isWild(state["spin_res"][columnOf(place)])) return columnOf(place);
        size_t reel = state["spin_res"].placeOf(kCardWild);
        return reel <= kSide ? static_cast<int>(reel) : 0;
    }

    bool hasUsedSpins() const { return state["spin"].number() >= kSpins; }
    bool isOver() const { return state["extra_spin"].number() >= kExtraSpins || openPlaces().empty(); }
    /// The challenge's levels whose target is reached, collected or not.
    int reachedLevels() const { return GameLevels::reached(state, "bingo_count"); }

    Value state;
};

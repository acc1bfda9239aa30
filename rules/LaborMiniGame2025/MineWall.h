#pragma once

#include "engine/core/Value.h"

/// Reads the state of the brick-mining game, for client and server. Rows and columns count from 0.
struct MineWall {
    static constexpr int kRows = 8, kColumns = 7;
    /// Each wall has so many levels of the challenge. Their targets are ores of that wall.
    static constexpr int kLevels = 3;
    /// What a brick is. The first three take as many knocks; powder takes one, and opens all around it.
    static constexpr int kEarth = 1, kBrick = 2, kStone = 3, kPowder = 4;
    static constexpr int kMostOwned = 1'000'000;
    /// The `type` of a tool.
    static constexpr int kBombMan = 1, kDrill = 2;

    /// [kind, knocks left, 1 once ore has been found behind it]; null outside the wall.
    Value cell(int row, int column) const { return state["map"][row + 1][column + 1]; }
    int knocksLeft(int row, int column) const { return cell(row, column)[2].countUpTo(kStone); }
    bool isCleared() const
    {
        for (int place = 0; place < kRows * kColumns; ++place)
            if (knocksLeft(place / kColumns, place % kColumns) > 0) return false;
        return true;
    }

    int toolsLeft(int type) const { return state["tool_list"][type].countUpTo(kMostOwned); }
    bool canUseTools() const { return toolsLeft(kBombMan) + toolsLeft(kDrill) > 0 && !isCleared(); }

    /// The wall to which a level belongs, from 0.
    static int wallOf(int level) { return (level - 1) / kLevels; }
    int level() const { return state["cur_level"].place(kMostOwned).value_or(1); }
    /// The ores that count for a level.
    int oresFor(int ofLevel) const
    {
        return wallOf(ofLevel) == wallOf(level()) ? state["ore_count"].countUpTo(kMostOwned) : 0;
    }
    /// The last level whose target is reached, collected or not.
    int reachedLevels() const
    {
        int reached = level() - 1;
        while (Value target = state["target_list"][reached + 1]) {
            if (oresFor(reached + 1) < target.integer()) break;
            ++reached;
        }
        return reached;
    }

    Value state;
};

#pragma once

#include "engine/core/Value.h"
#include "rules/Pass/HolidayPassRows.h"

/// How far a player has come in a pass: now, or when he last saw it.
struct PassProgress {
    int level = 0;
    double token = 0; // towards the next level; at the last one, towards the coin box's next
    double piggy = 0; // coins
    int piggy_level = 0;

    static PassProgress of(const Value& state)
    {
        return {state["level"].countUpTo(HolidayPassRows::kLevels), state["token"].number(),
                state["piggy"].number(), state["piggy_level"].countUpTo(999)};
    }
    /// The tokens that lead from this level to the next, or to the coin box's next.
    static double targetAt(const Value& state, int level)
    {
        Value target =
            level < HolidayPassRows::kLevels ? state["level_up_token"][level + 1] : state["piggy_up_token"];
        return target.number() > 0 ? target.number() : 999;
    }

    bool isAtLastLevel() const { return level >= HolidayPassRows::kLevels; }
    bool isBeyond(const PassProgress& other) const
    {
        return level > other.level || token > other.token || piggy_level > other.piggy_level;
    }
};

/// Header and track take this long for each level that they show being gained.
inline constexpr double kPassStepSeconds = 0.5;

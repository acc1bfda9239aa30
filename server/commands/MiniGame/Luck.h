#pragma once

#include "engine/core/Value.h"

#include <algorithm>

/// The luck that a player may still have, in a game whose client has to know what is hidden from him. Chance
/// never uses it up. Who reads the hidden things soon has none left, and is then believed no guess that was
/// right until he has made others.
struct Luck {
    explicit Luck(const Value& state) : left(state["luck"].number(kMost)) {}

    /// False for a guess that cannot be believed.
    [[nodiscard]] bool guess(double chance, bool isRight)
    {
        constexpr double kSkill = 1.5;
        left = std::min(kMost, left + kSkill * chance) - isRight;
        return left >= 0;
    }
    void store(const Value& state) const { state.set("luck", left); }

    static constexpr double kMost = 15;
    double left;
};

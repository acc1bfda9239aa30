#pragma once

#include "engine/scene/Node.h"

/// A star that a player taps to choose a multiplier: "X2".
class ChooseMultiStar : public Node {
public:
    ChooseMultiStar(int multi_star_value, std::function<void()> click_func);

    void setMultiplier(int multiplier);
};

/// A die with the multiplier that an offer has: "50X".
class CommonMulNode2 : public Node {
public:
    explicit CommonMulNode2(double mul);

    /// Shakes the die, harder for a high multiplier.
    void playMulNodeAnimation(bool isHighMul);
};

#pragma once

#include "engine/draw/NineSlice.h"
#include "src/Systems/CommonRewards/Rewards.h"

/// A strip that lists what a product gives besides its coins. It hangs below the buy button, and is hidden
/// when there is nothing to list.
class BenefitsNode : public Node {
public:
    explicit BenefitsNode(const Value& benefits);
    explicit BenefitsNode(Rewards extras);

    /// Names the coins that come with something else, such as a pass: "+45M coins". Empty when there are
    /// none.
    static std::string coinsLine(const Value& benefits);

    NineSlice& bg;
    float total_width = 0;
};

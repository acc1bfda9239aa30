#pragma once

#include "engine/scene/Node.h"

class FishingFrenzyController;

/// The way through the round's levels: the experience in this one, its prize, and a chest with a count of the
/// prizes that wait.
class FishingPassBar : public Node {
public:
    FishingPassBar(const FishingFrenzyController& game, std::function<void()> tapped);

    /// The stored state. A new level is celebrated.
    void show();

private:
    const FishingFrenzyController& game_;
    int level_ = 0;
};

#pragma once

#include "engine/scene/Node.h"

class MiniGameController;

/// The strip of a GameBoard that shows the level, its prize, the way through the round and the grand prize.
class PrizeTrack : public Node {
public:
    explicit PrizeTrack(const MiniGameController& game);

    /// The stored state.
    void show();
    /// The bar grows to the end of this level.
    void showPassed(int level);

private:
    const MiniGameController& game_;
};

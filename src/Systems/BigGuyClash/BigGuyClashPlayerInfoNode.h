#pragma once

#include "engine/scene/Node.h"

class ClashRound;

/// Heads, bananas and coins of the player (blue) and the opponent (red).
class BigGuyClashPlayerInfoNode : public Node {
public:
    BigGuyClashPlayerInfoNode();

    /// These two return the bananas gained since they were last called.
    double updatePlayerBananaNode(bool withoutAnimation = false);
    double updateRobotNode();
    void updatePlayerCoinNode();
    /// Shows all present figures at once.
    void resetNode();

private:
    void updateRobotCoinNode();

    const ClashRound& clash_;
    double playerShown_, robotShown_; // bananas
};

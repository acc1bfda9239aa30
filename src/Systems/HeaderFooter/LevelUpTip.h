#pragma once

#include "engine/scene/Node.h"

class GameHeader;

/// Shows the rewards of pending level-ups one after the other, and pays their coins, even if the screen
/// closes first.
class LevelUpTip : public Node {
public:
    explicit LevelUpTip(GameHeader& header);

    /// Whether there was no level-up to show.
    bool isEmpty() const { return children().empty(); }
    /// Coins that are shown but not in the player's balance yet.
    double coinsCache() const { return coinsCache_; }
    /// Pays without waiting for the animation, and skips to the last pending level-up.
    void payAll();

protected:
    void onExit() override { pay(false); }

private:
    void next();
    void pay(bool isSeen);

    Handle<GameHeader> header_;
    double coinsCache_ = 0;
};

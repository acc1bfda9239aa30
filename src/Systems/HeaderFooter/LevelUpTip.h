#pragma once

#include "engine/scene/Node.h"

class GameHeader;

/// Tells what a level-up brought, one after the other as long as there are any, and pays the coins. They are
/// paid as well when the tip's screen closes under it.
class LevelUpTip : public Node {
public:
    explicit LevelUpTip(GameHeader& header);

    /// There was nothing to show.
    bool isEmpty() const { return children().empty(); }
    /// Shown, but not in the player's balance yet.
    double coinsCache() const { return coinsCache_; }

protected:
    void onExit() override { pay(false); }

private:
    void next();
    void pay(bool isSeen);

    Handle<GameHeader> header_;
    double coinsCache_ = 0;
};

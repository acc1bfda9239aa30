#pragma once

#include "src/UI/CoverableScene.h"

/// The scene of the coin pusher. It only shows that it loads: the game's board covers it then, and it ends
/// with that.
class XmasScene : public CoverableScene {
public:
    /// `fromInfo`: the theme that the player came from, {themeid, from, isLounge, curThemeBet}; null for the
    /// lobby.
    explicit XmasScene(Value from);

    const Value fromInfo;

    /// A row of coins grows across the screen. Nothing is called when the scene ends before.
    void load(std::function<void()> loaded);
};

#pragma once

#include "src/UI/CoverableScene.h"

/// The scene of the coin pusher. It shows nothing itself: the game's board covers it, and it ends with that.
class XmasScene : public CoverableScene {
public:
    /// `fromInfo`: the theme that the player came from, {themeid, from, isLounge, curThemeBet}; null for the
    /// lobby.
    explicit XmasScene(Value from);

    const Value fromInfo;
};

#pragma once

#include "engine/scene/Node.h"

/// A theme's large, living poster in the lobby, with its grand jackpot. A tap enters the theme. The layout is
/// "lobby/ui/poster_<id>"; its groups are placed for the size that the poster gets.
class ThemePoster : public Node {
public:
    /// True for a record of the lobby's themes that has a poster and is unlocked.
    static bool canShow(const Value& theme);

    ThemePoster(const Value& theme, Size size);

private:
    void arrange();
    void bringToLife();
};

#pragma once

#include "engine/Node.h"

/// The footer below the reels, with the spin button, the bet and the win, as a theme uses it.
class ThemeFooter : public Node {
public:
    virtual void setBetInfo(double bet) = 0;
    // Places on the screen.
    virtual Vec2 getWinWordPos() const = 0;
    virtual Vec2 getFSCntWordPos() const = 0;
    virtual Vec2 getTotalBetWorldPos() const = 0;
    virtual Vec2 getBetLabelWorldPos() const = 0;
    /// The theme is left.
    virtual void leaveTheme() = 0;
};

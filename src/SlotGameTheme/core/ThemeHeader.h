#pragma once

#include "src/Model/PlayerHeader.h"

/// The header above the reels as a theme uses it.
class ThemeHeader : public PlayerHeader {
public:
    virtual void lockHeaderButtons(bool locked) = 0;
    /// Warns when the coins run short for this bet.
    virtual void loseCoinsReminder(double bet) = 0;
};

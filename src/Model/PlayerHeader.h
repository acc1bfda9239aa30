#pragma once

#include "engine/Node.h"

/// The header of the lobby or of the running theme, as far as the player model moves it.
class PlayerHeader : public Node {
public:
    /// Shows the balance at once.
    virtual void setCoins(double coins) = 0;
    /// Counts from the balance before by a signed amount.
    virtual void addCoins(double before, double amount) = 0;
    virtual void addChips(double before, double amount) = 0;
    /// Shows the player's chips at once.
    virtual void updateChipsCount() = 0;
};

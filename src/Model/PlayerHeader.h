#pragma once

#include "engine/scene/Node.h"

#include <optional>

/// The header of the lobby or of the running theme, as far as the player model moves it.
class PlayerHeader : public Node {
public:
    /// Shows the balance at once.
    virtual void setCoins(double coins) = 0;
    /// Counts from the balance before by a signed amount.
    virtual void addCoins(double before, double amount) = 0;
    virtual void addChips(double before, double amount) = 0;
    /// Where experience boosters land, in the world.
    virtual std::optional<Vec2> levelBarPosition() const { return {}; }
    /// Flies coins or chips from a place in the world to their counter, which then counts up to the player's
    /// balance. They are drawn in `flyNode`. Returns the seconds until they have landed.
    virtual double flyCoins(Vec2 /*from*/, Node& /*flyNode*/) { return 0; }
    virtual double flyChips(Vec2 /*from*/, Node& /*flyNode*/) { return 0; }
};

#pragma once

#include "engine/core/Random.h"
#include "engine/core/Value.h"

/// The rules of a slot theme, as the spin commands ask for them.
class SlotRules {
public:
    struct Turn {
        Random& random;
        double bet;
        Value memory;        // what the theme keeps of the player, also between visits
        Value freeGame = {}; // the free games that this spin belongs to; nothing in the base game
    };

    virtual ~SlotRules() = default;
    /// What the reels show and what it pays, as the client gets it.
    virtual Value spin(const Turn& turn) const = 0;
    /// Adds what only this theme's client needs to the reply for a player who comes in.
    virtual void welcome(const Value& /*memory*/, const Value& /*reply*/) const {}

    /// Those of the theme. Outside of themes (0) nothing brings a feature.
    static const SlotRules& of(int64_t theme);
};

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
        Value freeGame = {}; // the free games that this spin belongs to; null in the base game
    };

    virtual ~SlotRules() = default;
    /// What the reels show and what it pays, as the client gets it.
    virtual Value spin(const Turn& turn) const = 0;
    /// Adds theme-specific fields to the reply when a player enters the theme.
    virtual void welcome(const Value& /*memory*/, const Value& /*reply*/) const {}

    /// The rules of a theme. Outside of themes (0), no spin triggers a feature.
    static const SlotRules& of(int64_t theme);
};

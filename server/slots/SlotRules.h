#pragma once

#include "engine/core/Random.h"
#include "engine/core/Value.h"

/// The rules of a slot theme, as the spin commands ask for them.
class SlotRules {
public:
    struct Turn {
        Random& random;
        double bet;
        Value memory;           // what the theme keeps of the player, also between visits
        Value freeGame = {};    // the free games that this spin belongs to; null in the base game
        bool isBoosted = false; // features that it wins are played with the Zezu Rerez booster
    };

    virtual ~SlotRules() = default;
    /// What the reels show and what it pays, as the client gets it.
    virtual Value spin(const Turn& turn) const = 0;
    /// Adds theme-specific fields to the reply when a player enters the theme.
    virtual void welcome(const Value& /*memory*/, const Value& /*reply*/) const {}
    /// The theme is open only while a feature waits in it.
    virtual bool needsFeature() const { return false; }

    /// Whether the server has this theme. 0, which stands for no theme, is not one.
    static bool has(int64_t theme);
    /// Throws for a theme that the server does not have.
    static const SlotRules& of(int64_t theme);

    /// A static one adds a theme to the servers of its program; game_server has none.
    struct TestTheme {
        enum Kind { WithFeatures, Plain }; // no spin of a plain one triggers a feature
        explicit TestTheme(int64_t id, Kind kind = WithFeatures);
    };
};

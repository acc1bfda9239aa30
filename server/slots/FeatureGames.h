#pragma once

#include "server/slots/SlotRules.h"

/// The rules of the reward themes, in which the free games are played that an event's board has won
/// (server/commands/FeatureTrip). Their block has, beside the usual fields, the `row` count of the reels, and
/// `hammer`: so many spins get one more wild symbol.
class FeatureGames : public SlotRules {
public:
    static constexpr int kFewestRows = 3, kMostRows = 8;
    /// What a spin with the fewest rows pays on average, in bets. With eight rows it is 6.8.
    static constexpr double kLeastReturn = 1.4;

    static bool isTheme(int64_t theme);
    Value spin(const Turn& turn) const override;
    void welcome(const Value& memory, const Value& reply) const override;
    bool needsFeature() const override { return true; }
};

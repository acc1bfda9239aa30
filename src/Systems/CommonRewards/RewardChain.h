#pragma once

#include "engine/scene/Node.h"
#include "src/Common/Once.h"

/// Shows the rewards of a reply that have screens of their own, one after the other: wild cards, card packs,
/// stamp packs, wild stamps.
namespace RewardChain {

struct Options {
    std::string from = "common_reward"; // tells the card popup who paid
    bool is_direct = false;             // wild cards are shown without opening a pack
    bool needsWildStampStock = false;   // the wild stamps' step runs only while the player has some
    Handle<Node> flyNode = {};          // stamps fly in it
    bool skipsCards = false;            // the caller has shown cards and wild cards itself
};

/// Calls `done` once, at once when there is nothing to show. Returns whether a screen has opened.
bool startHandleProcess(const Value& reply, const Options& options, const Once<>& done);

} // namespace RewardChain

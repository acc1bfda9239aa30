#pragma once

#include "rules/Collection/CollectionConfig.h"

#include <optional>

enum class RevealState {
    New = 1,
    Duplicate, // kept, and worth points
    Overflow,  // a duplicate over the cap: only its points are kept
    Wild
};

/// What one pack or gift held.
struct WonCard {
    CardInfo card;
    int extra_points = 0;
    bool is_overflow = false;
    int wild_count = 0;                  // above 0, the other fields mean nothing
    bool is_direct = false;              // shown without a pack
    bool isPackGolden = card.isGolden(); // its pack looks like the card, unless the reply names it

    /// From a reply, or an element of its `card_list_res`. Nothing without `new_card` and `delta_wild_card`.
    static std::optional<WonCard> ofReward(const Value& reward);
    /// From the list [set index, card index, extra points, overflow, wild cards, direct].
    static WonCard ofEntry(const Value& entry);

    RevealState state() const;
    /// What flies into the album when nobody opens it.
    PackKind packKind() const;
    bool hasPoints() const { return wild_count <= 0 && extra_points > 0; }
};

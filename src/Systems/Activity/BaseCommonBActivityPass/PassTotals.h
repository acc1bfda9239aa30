#pragma once

#include "engine/core/Value.h"

#include <string_view>

/// The three rewards of a level. The numbers are the server's `p_type`.
enum class PassTrack { Free = 1, Pro, Deluxe };
inline constexpr PassTrack kPassTracks[] = {PassTrack::Free, PassTrack::Pro, PassTrack::Deluxe};

/// What several rewards of a pass add up to. Packs count one for each reward that holds any.
struct PassTotals {
    double coins = 0, chips = 0, card_1 = 0, card_2 = 0, wild_card = 0;
    double stamp_2 = 0, stamp_3 = 0, stamp_4 = 0, store = 0;

    /// Stamps of a tier other than 2, 3 and 4 are left out, or else count as tier 4.
    void add(const Value& reward, bool countsOtherTiers);
    /// A total by the name of its member; 0 for another name.
    double of(std::string_view kind) const;
};

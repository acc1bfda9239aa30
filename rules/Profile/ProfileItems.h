#pragma once

#include "engine/core/Value.h"

#include <array>
#include <string>

/// What a player can wear on the profile, for client and server. Ids count from 1.
namespace ProfileItems {

struct Kind {
    const char* name;    // as popups and the token store say it
    const char* list;    // the block with the ids that the player has won
    const char* field;   // of replies: the id that is worn
    const char* request; // the same in the request "update_user_info"
    int free;            // everybody owns the ids up to this one
    int first;           // worn until another is chosen

    bool isOwned(const Value& won, int64_t id) const
    {
        return (id >= 1 && id <= free) || won.placeOf(id) > 0;
    }
};

inline constexpr Kind kAvatar{"avatar", "avatar_list", "user_icon_id", "user_icon_id", 6, 2};
inline constexpr Kind kFrame{"frame", "frame_list", "user_frame_id", "user_frame_id", 3, 2};
inline constexpr Kind kTitle{"title", "title_list", "title", "title_id", 0, 0}; // 0: no title
inline constexpr Kind kBackground{"background", "bg_list", "background_id", "background_id", 1, 1};
inline constexpr std::array kKinds{&kAvatar, &kFrame, &kTitle, &kBackground};

/// The last round of the collection's season task brings one of these, in turn.
inline constexpr int kSeasonFrames[] = {4, 5, 6, 11, 12};

inline constexpr size_t kLongestName = 16; // characters

} // namespace ProfileItems

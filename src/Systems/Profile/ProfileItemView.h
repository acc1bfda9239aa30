#pragma once

#include "engine/scene/Node.h"
#include "rules/Profile/ProfileItems.h"

/// An item as the player would wear it, around the node's origin and as large as fits: an avatar in the
/// player's frame, a frame around the player's avatar, a title or a background.
class ProfileItemView : public Node {
public:
    ProfileItemView(const ProfileItems::Kind& kind, int64_t id, Size room);
};

#pragma once

#include "engine/scene/Node.h"

/// A friend's row: portrait, name and a tick. A tap chooses the friend and pushes CLICK_FRIEND_ITEM.
class FriendItem : public Node {
public:
    /// `entry` belongs to the controller's list of friends, which marks the chosen one.
    explicit FriendItem(Value entry);

private:
    void choose() const;
    void showChoice();

    Value entry_;
    Node& root_;
};

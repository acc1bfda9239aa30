#pragma once

#include "engine/scene/Node.h"

/// The inbox's second tab: the friends, and what is left of the day's requests and sendings.
class InboxFriendsPage : public Node {
public:
    InboxFriendsPage();

private:
    struct Trade;

    void showFriends();
    void refresh();
    void showTrade(const Trade& trade);

    Node& root_;
};

#pragma once

#include "engine/scene/Node.h"

/// The bag of the pick game: how many picks are left, and a bubble with what they have won so far.
class BadgePickBag {
public:
    /// `root` is the game's layout.
    explicit BadgePickBag(Node& root);

    void refresh();
    /// Shows the prizes for some seconds, or hides them when they are shown.
    void showInfoNode(bool isBoosterPick);
    void hideInfoNode() { info_.setVisible(false); }
    /// Tells the player about the bag.
    void showSignNode() { showBubble(sign_); }

private:
    void refreshInfoOtherPrize();
    void showBubble(Node& bubble);

    Node& root_;
    Node& info_ = root_.need("bottom_node.info_node");
    Node& sign_ = root_.need("bottom_node.sign_node");
};

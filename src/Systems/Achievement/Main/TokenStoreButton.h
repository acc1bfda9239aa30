#pragma once

#include "engine/scene/Node.h"

/// The main screen's button for the token store, with the player's tokens.
class TokenStoreButton {
public:
    explicit TokenStoreButton(Node& store_node);

    /// Shows the player's balance: at once, or rolling up from 0.
    void updateStoreCount(bool animated);
    /// Rolls on by so many tokens.
    void add(int count);
    Node& getStoreFlyNode() const { return node_.need("ani_down"); }

    /// In at most five characters: "9,999", "12.3K", "123K".
    static std::string formatTokens(double tokens);

private:
    void updateLook();

    Node& node_;
    int cur_token = 0;
    bool isRich_ = false;
};

#pragma once

#include "src/Systems/Achievement/Profile/EditNode.h"

/// Any player's favourites on the profile card. A tap on a seal shows for a moment what it was earned for.
class ProfileEditNode : public Node {
public:
    /// Without `ach_level`, the strip is that of the signed-in player's next private level.
    ProfileEditNode(const EditNode::Favourites& favourites, std::optional<int> ach_level);

    /// Shows other favourites. Without `ach_level`, the private level stays.
    void setData(const EditNode::Favourites& favourites, std::optional<int> ach_level);
    /// For the signed-in player's own strip: shows the button to the editor, and follows what that saves.
    void letPlayerEdit();
    EditNode& strip() const { return *strip_; }

private:
    void describe(const Value& key);

    EditNode* strip_ = nullptr;
};

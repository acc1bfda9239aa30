#pragma once

#include "engine/scene/Node.h"

/// A player's round picture in its frame, around the node's origin. It begins as that of the signed-in
/// player.
class Avatar : public Node {
public:
    static constexpr int kPictures = 24, kFrames = 13; // ids count from 1
    static constexpr float kFrameScale = 1.12f;        // a frame is so much wider than the picture

    explicit Avatar(float size);
    /// An unknown picture shows as the first. A frame without art, as 0, is hidden.
    void updateHead(int64_t user_icon_id, int64_t frame_id);
    /// Shows the signed-in player's picture anew at each PROFILE::EDIT_HEADER.
    void followPlayer();

private:
    void showPlayer();
    void addPicture(const std::string& picture, float size);

    float diameter_;
    Node& pictures_; // beside them lies what others have added, such as a sign
};

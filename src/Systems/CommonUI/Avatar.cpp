/*
 * Draws a player's picture and its frame as children of one inner node, which is emptied and
 * refilled at each change, so that nodes added to the avatar itself stay.
 */
#include "src/Systems/CommonUI/Avatar.h"

#include "engine/draw/Sprite.h"
#include "src/Event/EventCenter.h"
#include "src/Model/User.h"
#include "src/Ports/Profile.h"
#include "src/Systems/CommonUI/ProfilePicture.h"

Avatar::Avatar(float size) : diameter_(size), pictures_(add(std::make_shared<Node>()))
{
    showPlayer();
}

void Avatar::followPlayer()
{
    EventCenter::registerObjectEvent(
        EVENTNAMES::PROFILE::EDIT_HEADER, [this](const Value&) { showPlayer(); }, *this);
}

void Avatar::showPlayer()
{
    updateHead(User::getInstance().getUserIcon().integer(), User::getInstance().getUserFrame().integer());
}

void Avatar::updateHead(int64_t user_icon_id, int64_t frame_id)
{
    pictures_.removeAllChildren();
    // Ids outside 1 to 24, such as 0 or 25, show picture 1.
    bool isKnown = user_icon_id >= 1 && user_icon_id <= kPictures;
    addPicture(profilePicture(ProfileItems::kAvatar, isKnown ? user_icon_id : 1), diameter_);
    // At a size of 100 the frame is 112 across; id 0 or 14 adds none.
    if (frame_id >= 1 && frame_id <= kFrames)
        addPicture(profilePicture(ProfileItems::kFrame, frame_id), diameter_ * kFrameScale);
}

void Avatar::addPicture(const std::string& picture, float size)
{
    pictures_.add(std::make_shared<Sprite>(picture)).setSize({size, size});
}

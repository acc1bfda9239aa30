/*
 * Draws one profile item scaled to the room it is given. Avatar draws avatars and frames, with the
 * other of the two taken from what the player wears; titles and backgrounds are pictures, and the
 * node stays empty when the picture's file is missing.
 */
#include "src/Systems/Profile/ProfileItemView.h"

#include "engine/draw/Sprite.h"
#include "engine/io/Files.h"
#include "src/Systems/CommonUI/Avatar.h"
#include "src/Systems/CommonUI/ProfilePicture.h"
#include "src/Systems/Profile/ProfileControl.h"

#include <algorithm>

ProfileItemView::ProfileItemView(const ProfileItems::Kind& kind, int64_t id, Size room)
{
    using namespace ProfileItems;
    if (&kind == &kAvatar || &kind == &kFrame) {
        auto shown = [&](const Kind& part) {
            return &part == &kind ? id : ProfileControl::getInstance().getWorn(part);
        };
        add(std::make_shared<Avatar>(std::min(room.width, room.height) / Avatar::kFrameScale))
            .updateHead(shown(kAvatar), shown(kFrame));
    } else if (Files::exists(profilePicture(kind, id))) {
        Sprite& sprite = add(std::make_shared<Sprite>(profilePicture(kind, id)));
        // The smaller ratio keeps the whole picture inside: 660 x 190 in a room of 330 x 76 is
        // scaled by min(0.5, 0.4) = 0.4.
        sprite.setScale(std::min(room.width / sprite.size().width, room.height / sprite.size().height));
    }
}

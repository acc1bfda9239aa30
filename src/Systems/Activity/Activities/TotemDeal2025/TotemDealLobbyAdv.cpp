/*
 * Builds the deal's advert for the lobby from the size of its slot. The proportions decide the
 * layout: in a wide slot the totems stand left and the title right, otherwise the title is above
 * them. Sizes and places are mostly fractions of the slot, and things are added from back to
 * front: the night, the totems, the frame, then title and clock.
 */
#include "engine/draw/ClipNode.h"
#include "engine/draw/NineSlice.h"
#include "engine/draw/Sprite.h"
#include "rules/TotemDeal2025/TotemDealBoard.h"
#include "src/Common/ClassRegistry.h"
#include "src/Systems/Activity/Activities/TotemDeal2025/TotemDealActController.h"
#include "src/Systems/Activity/Activities/TotemDeal2025/TotemPictures.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Activity/Boards/BoardKit.h"
#include "src/Systems/Activity/Generic/ActivityDress.h"
#include "src/Systems/CommonUI/CommonCountDownNode.h"

#include <cmath>

namespace {

/// The deal's advert for a slot of any size: the totems in the moonlight, with glowing eyes.
class TotemDealLobbyAdv : public Node {
public:
    explicit TotemDealLobbyAdv(Size size)
    {
        constexpr float kRim = 8, kMoonBelowTop = 360;
        float w = size.width, h = size.height;
        setName("totem_deal");
        // At 255 high, a slot is wide from above 408, and has room for three totems again from
        // above 714. A width of 321 is thus upright with three totems, and 600 is wide with one.
        bool isWide = w > 1.6f * h, hasRoomForAll = !isWide || w > 2.8f * h;
        Vec2 totems = isWide ? Vec2{-0.24f * w, 0} : Vec2{0, -0.12f * h};

        auto& view = add(std::make_shared<ClipNode>());
        view.setSize({w - 2 * kRim, h - 2 * kRim});
        view.setAnchor(0.5f, 0.5f);
        view.clipToBox();
        Node& night = view.add(std::make_shared<Sprite>(picture("background")));
        // The picture is centred on the totems, which may stand off the middle. Adding twice their
        // offset to the width lets it still reach the far edge. The scale does not go below a
        // half.
        float scale = std::max((w + 2 * std::abs(totems.x)) / night.width(), 0.5f);
        // The anchor is the point 360 below the picture's top, so that the moon, and not the
        // picture's middle, is placed behind the totems.
        night.setAnchor(0.5f, 1 - kMoonBelowTop / night.height());
        night.setScale(scale);
        // The clipped view is smaller by the rim on both sides, and its origin is its lower left
        // corner. Hence w / 2 - kRim is its middle.
        night.setPosition(w / 2 - kRim + totems.x, h / 2 - kRim + totems.y + 0.1f * h);

        float side = isWide ? 0.66f * h : 0.5f * h;
        // The elephant comes last and so stands in front of its neighbours. Its x of 0 also marks
        // it as the one that remains when room is short.
        for (auto [type, x] : {std::pair{TotemDealBoard::Caiman, -0.62f},
                               {TotemDealBoard::Panther, 0.62f},
                               {TotemDealBoard::Elephant, 0.f}}) {
            if (x != 0 && !hasRoomForAll) continue;
            Node& totem =
                BoardKit::fitInto(TotemPictures::addTotem(*this, type), x == 0 ? side * 1.15f : side);
            totem.setPosition(totems + Vec2{x * side, x == 0 ? 0.05f * h : 0});
        }
        // Added after the totems, so that the frame lies over their edges.
        add(std::make_shared<NineSlice>("activity_common/nopack/poster_frame.png")).setSize(size);
        ActivityDress::addTitle(*this, ActivityLook::of(TotemDealActController::kName),
                                isWide ? Vec2{0.235f * w, 0.06f * h} : Vec2{0, 0.32f * h},
                                isWide ? Size{0.41f * w, 0.6f * h} : Size{w - 44, 0.26f * h});
        auto& time = add(std::make_shared<CommonCountDownNode>());
        time.setPosition(isWide ? 0.24f * w : 0, 32 - h / 2);
        time.setScale(0.8f);
        time.updateWithTime([] {
            return ActivityCenterControl::getInstance().getActivityLeftTime(TotemDealActController::kName);
        });
    }

private:
    static std::string picture(const char* name)
    {
        return TotemDealActController::getInstance().getPicturePath(name);
    }
};

// A slot that tells no size gets 321 by 255.
const ClassRegistry::Entry totemDealLobbyAdv("totem_deal_2025/TotemDealLobbyAdv", [](const Value& slot,
                                                                                     const Once<>&) {
    return std::make_shared<TotemDealLobbyAdv>(
        Size{static_cast<float>(slot["width"].number(321)), static_cast<float>(slot["height"].number(255))});
});

} // namespace

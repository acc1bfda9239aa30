/*
 * Builds one screen from a hard-coded reward table, with a reward row, two buttons and four red
 * points. The constructor does the work: it parses the table, fills the row, and gives both
 * buttons the same closure, which plays the collecting flight for the rewards from that row. Each
 * part hangs on a node of its own, so it can be moved without touching the others. The last
 * declaration registers the screen under a name.
 */
#include "engine/core/Json.h"
#include "engine/draw/ColorLayer.h"
#include "src/Common/ClassRegistry.h"
#include "src/Common/ScreenControl.h"
#include "src/Systems/CommonRewards/BenefitsNode.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/Systems/CommonRewards/PurchaseBtn.h"
#include "src/Systems/CommonRewards/RewardFlight.h"
#include "src/UI/RedPointTools.h"

namespace {

constexpr const char* kEveryReward = R"({"cash": 10, "chips": 40, "bucks": 5, "wild_card": 1,
    "card_pack": [[1, 3], [2, 1]], "stamp_list": [[2, 2], [5, 1], [7, 1]], "wild_stamp": 1, "wild_stamp_frag": 4,
    "quest_skip": 2, "50028_token": 25, "pass": 120, "50028_point": 300, "dice": 3, "act_wild": 1, "crown": 8,
    "exp_booster": 30, "ach_token": 50, "ach_exp": 200, "vboost": 3, "head": 4, "frame": 2, "background": 1,
    "title": 6, "jp_boost": 1, "gift_box_list": [[1, 1]], "mp_points": 500})";

/// Shows a reward of every kind, the strip of benefits, a price button and the red points. The buttons fly
/// them.
class RewardGallery : public Node {
public:
    RewardGallery()
    {
        add(std::make_shared<ColorLayer>(Color{36, 18, 78}, Size{4000, 4000}, 255));
        setScale(ScreenControl::SHRINKSCALE_H());
        Rewards all = Rewards::described(json::parse(kEveryReward).value);
        auto& row = CommonRewardLayout::fill(
            place(0, 190), all,
            {.cell = {.size = 128, .common_item_btn = true}, .spacing = 10, .perLine = 5, .maxWidth = 690});
        // The rewards are copied because a tap comes long after the constructor has returned. The
        // row is a reference to an object in the scene, so the handler needs that object to stay
        // in place.
        auto fly = [all, &row] { RewardFlight::playCommonCollectPrizesAni(all, row); };

        Node& buy = place(-170, -380);
        UICommonButton::create(buy, {.label_str = "$4.99", .touchFunc = fly, .btn_size = 2});
        Value benefits{{"coins", 1}, {"chips", 40}, {"vboost", 1}, {"wild_card", 1}};
        // The strip is a child of the buy button's node, so its position counts from there: 53
        // below (-170, -380) is (-170, -433) in the gallery.
        buy.add(std::make_shared<BenefitsNode>(benefits), -1).setPosition(0, -53);
        PurchaseBtn::createLargeBtn(place(170, -380), {RewardKind::AchievementToken, 1200},
                                    {.touchFunc = fly, .btn_size = 2});

        float x = -120;
        // exchange hands out the old x and stores the next, so the three counts stand at -120, -40
        // and 40, and x is left at 120 for the spine below.
        for (int count : {3, 120, RedPointTools::kExclamation})
            RedPointTools::updateCommonRedCount(place(std::exchange(x, x + 80), -600), count);
        RedPointTools::updateCommonRedSpine(place(x, -600), true);
    }

private:
    Node& place(float x, float y)
    {
        Node& node = add(std::make_shared<Node>());
        node.setPosition(x, y);
        return node;
    }
};

const auto rewardGalleryEntry = ClassRegistry::entryOf<RewardGallery>("gallery/rewards");

} // namespace

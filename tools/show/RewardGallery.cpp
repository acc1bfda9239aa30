/*
 * Lays out one sample of each reward kind, with a price button, a purchase button, a strip of
 * benefits and red points around it. everyReward() builds a table of sample values from the rows
 * of RewardKinds, Rewards::described() turns it into rewards, and the constructor places them.
 * Both buttons share one callback that flies those rewards from the row.
 */
#include "engine/core/Text.h"
#include "engine/draw/ColorLayer.h"
#include "src/Common/ClassRegistry.h"
#include "src/Common/ScreenControl.h"
#include "src/Systems/CommonRewards/BenefitsNode.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/Systems/CommonRewards/PurchaseBtn.h"
#include "src/Systems/CommonRewards/RewardFlight.h"
#include "src/Systems/CommonRewards/RewardKinds.h"
#include "src/UI/RedPointTools.h"

namespace {

Value sampleOf(RewardKinds::Shape shape)
{
    using enum RewardKinds::Shape;
    // The value has to match the form in which a kind is described: a single number, a list, or a
    // list of pairs. Shapes not named here get a plain amount of 25.
    if (shape == Id) return 4;
    if (shape == Pack) return Value::list({0, 2});
    if (shape == TierCounts) return Value::list({Value::list({1, 3}), Value::list({2, 1})});
    return 25;
}

Value everyReward()
{
    Value all = Value::table();
    // The first described key stands for the kind. A "*" in it is replaced by a sample id, and a
    // key without one stays as it is.
    for (const RewardKinds::Row& row : RewardKinds::all())
        all.set(replaceAll(row.described.front().key, "*", "50028"), sampleOf(row.described.front().shape));
    return all;
}

/// Shows a reward of every kind, the strip of benefits, a price button and the red points. The buttons fly
/// them.
class RewardGallery : public Node {
public:
    RewardGallery()
    {
        add(std::make_shared<ColorLayer>(Color{36, 18, 78}, Size{4000, 4000}, 255));
        setScale(ScreenControl::SHRINKSCALE_H());
        Rewards all = Rewards::described(everyReward());
        // Five cells of 128 with four gaps of 10 take 680, which fits the width of 690.
        auto& row = CommonRewardLayout::fill(
            place(0, 190), all,
            {.cell = {.size = 128, .common_item_btn = true}, .spacing = 10, .perLine = 5, .maxWidth = 690});
        // The rewards are copied because the local ends with the constructor, while the buttons
        // call this later. The row is held by reference, so it must live as long as the buttons
        // can be touched.
        auto fly = [all, &row] { RewardFlight::playCommonCollectPrizesAni(all, row); };

        Node& buy = place(-170, -380);
        UICommonButton::create(buy, {.label_str = "$4.99", .touchFunc = fly, .btn_size = 2});
        Value benefits{{"coins", 1}, {"chips", 40}, {"vboost", 1}, {"wild_card", 1}};
        buy.add(std::make_shared<BenefitsNode>(benefits), -1).setPosition(0, -53);
        PurchaseBtn::createLargeBtn(place(170, -380), {RewardKind::AchievementToken, 1200},
                                    {.touchFunc = fly, .btn_size = 2});

        float x = -120;
        // std::exchange hands out the old x and moves on by 80: the counts sit at -120, -40 and
        // 40, which leaves 120 for the spine below.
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

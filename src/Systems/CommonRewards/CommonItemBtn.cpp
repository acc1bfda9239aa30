/*
 * Makes a node answer a tap with an explanation of its reward. The reward comes from the layout's
 * settings through reload(), or from code through setReward(). The first one lays a button over
 * the node, and later ones only replace what that button shows. A tap hands the current reward to
 * showTip(), which opens a dialog filled from the reward and from the row of its kind.
 */
#include "src/Systems/CommonRewards/CommonItemBtn.h"

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "src/Common/ClassRegistry.h"
#include "src/Systems/CommonRewards/RewardKinds.h"
#include "src/UI/Popup/CreatorNode.h"

#include <algorithm>

namespace {

constexpr const char* kItemButton = "UI/CreatorUI/CommonItemBtn";
const auto itemButtonEntry = ClassRegistry::entryOf<CommonItemBtn>(kItemButton);

/// Says what a reward is good for. A tap anywhere closes it.
class RewardInfoDialog : public CreatorNode {
public:
    explicit RewardInfoDialog(const Reward& reward) : CreatorNode("commonUi/ui/common_reward_info")
    {
        constexpr float kIcon = 214, kMiddle = 140;
        const RewardKinds::Row& row = RewardKinds::of(reward.kind);
        root().setPosition(0, -kMiddle);
        // The background goes up by as much as the root goes down, so it stays centred while the
        // rest sits 140 lower.
        root().need("bg").setPosition(0, kMiddle);
        Sprite picture(reward.picture());
        auto& icon = root().need<Sprite>("icon");
        icon.setPicture(reward.picture());
        icon.setSize(picture.size());
        // Brings the picture to a height of 214 in its own proportions: one that is 107 high gets
        // scale 2. The lower bound of 1 avoids a division by zero.
        icon.setScale(kIcon / std::max(picture.height(), 1.0f));
        root().need<Label>("num").setText(reward.amountText());
        root().need<Label>("tittle").setText(row.title);
        root().need<Label>("desc").setText(row.about);
        auto& hint = root().add(std::make_shared<Label>("commonfonts/Glober-Bold.ttf", 28.f));
        hint.setText("Tap to close");
        hint.setOpacity(170);
        hint.setPosition(0, -135);
    }
};

} // namespace

CommonItemBtn& CommonItemBtn::on(Node& node)
{
    auto* attached = node.component<CommonItemBtn>();
    // The cast holds only as long as kItemButton is registered for this very class, as above.
    return attached ? *attached : static_cast<CommonItemBtn&>(addController(node, kItemButton));
}

void CommonItemBtn::showTip(const Reward& reward)
{
    std::make_shared<RewardInfoDialog>(reward)->show();
}

void CommonItemBtn::reload()
{
    Value amount = getConfig()["item_num"];
    Rewards named =
        Rewards::described({{getConfig()["item_name"].text(), amount.exists() ? amount : Value(1)}});
    // Settings that yield no reward leave an earlier one in place.
    if (!named.empty()) setReward(named.front());
}

void CommonItemBtn::setReward(const Reward& reward)
{
    // Stores the new reward and tells whether there was one before, in which case the button
    // exists. Its handler reads reward_ at the tap, so it shows the latest.
    if (std::exchange(reward_, reward)) return;
    auto& button = node().add(std::make_shared<Button>());
    button.setName("item_btn");
    button.setSize(node().size());
    button.setPosition(node().width() / 2, node().height() / 2);
    button.setPressedNode(node());
    button.onClick([this] { showTip(*reward_); });
}

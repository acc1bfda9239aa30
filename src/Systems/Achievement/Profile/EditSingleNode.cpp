#include "src/Systems/Achievement/Profile/EditSingleNode.h"

#include "engine/draw/Sprite.h"
#include "engine/widgets/Button.h"
#include "src/Systems/Achievement/AchievementController.h"
#include "src/Systems/Achievement/Profile/Highlights.h"
#include "src/UI/CreatorUITools.h"

EditSingleNode::EditSingleNode(bool isLocked, std::function<void()> tapped) : isLocked_(isLocked)
{
    constexpr float kBackgroundScale = 0.9f; // neighbours just do not touch
    CreatorUITools::getInstance().createUi("achievement_packs/profile_card/ui/edit_single_node", *this);
    need("root.bg").setScale(kBackgroundScale);
    need("root.lock").setVisible(isLocked);
    need("root.icon_node").setVisible(!isLocked);
    auto& button = need<Button>("root.btn");
    button.setSwallows(false);
    button.setPressedNode(need("root"));
    button.onClick(std::move(tapped));
    setSelected(false);
}

void EditSingleNode::fillIcon(const std::optional<FavouriteKey>& seal)
{
    std::string background = isLocked_ ? "dim" : "normal";
    if (const AchievementLevel* level = seal ? Highlights::levelOf(*seal) : nullptr)
        background = std::to_string(Highlights::isFinalMark(*seal) ? 6 : level->star);
    need<Sprite>("root.bg").setPicture("#achievement_packs/profile_card/textures/edit/ach_bg_" + background +
                                       ".png");
    showSeal(need("root.icon_node"), seal);
}

void EditSingleNode::setSelected(bool isSelected)
{
    Node& ring = need("root.click_node");
    ring.setVisible(isSelected);
    ring.stopAll();
    if (isSelected) ring.run(forever(sequence(fadeTo(0.6, 150), fadeTo(0.6, 255))));
}

void EditSingleNode::showSeal(Node& holder, const std::optional<FavouriteKey>& seal)
{
    holder.removeAllChildren();
    if (!seal) return;
    const AchievementLevel* level = Highlights::levelOf(*seal);
    Sprite& icon = holder.add(std::make_shared<Sprite>());
    icon.setName("seal_" + seal->text());
    AchievementController::getInstance().bindAchievementIcon(icon, seal->id, seal->level,
                                                             {.scale = 0.6f,
                                                              .color_level = level ? level->star : 0,
                                                              .tint_ready = !Highlights::isFinalMark(*seal)});
}

/*
 * Draws one slot from three stored facts: whether it is locked, whether it is selected, and the
 * number of its seal's background. fillIcon sets that number and the icon, while setLocked and
 * setSelected change a flag and let updateState redraw the rest. The flags do not alter each
 * other, so they may be set in any order. showSeal needs no slot, and the backpack cells draw
 * their seals with it too.
 */
#include "src/Systems/Achievement/Profile/EditSingleNode.h"

#include "engine/draw/Sprite.h"
#include "engine/widgets/Button.h"
#include "src/Systems/Achievement/AchievementController.h"
#include "src/Systems/Achievement/Profile/Highlights.h"
#include "src/UI/CreatorUITools.h"

namespace {
constexpr float kSlotIconScale = 0.6f;
}

EditSingleNode::EditSingleNode(std::function<void()> tapped)
{
    constexpr float kBackgroundScale = 0.9f; // neighbours just do not touch
    CreatorUITools::getInstance().createUi("achievement_packs/profile_card/ui/edit_single_node", *this);
    need("root.bg").setScale(kBackgroundScale);
    auto& button = need<Button>("root.btn");
    button.setSwallows(false);
    button.setPressedNode(need("root"));
    button.onClick(std::move(tapped));
    // Brings the lock, the icon and the ring from the layout in line with the flags, which start
    // as open and not selected.
    updateState();
}

void EditSingleNode::fillIcon(const std::optional<FavouriteKey>& seal)
{
    const AchievementLevel* level = seal ? Highlights::levelOf(*seal) : nullptr;
    // An unknown seal gives 0 and so the plain background. A final mark always takes 6, whatever
    // its star; other seals take their star. The level is tested first because without a seal
    // there is nothing to dereference.
    fill_level = !level ? 0 : Highlights::isFinalMark(*seal) ? 6 : level->star;
    showBackground(isLocked_ && !fill_level);
    showSeal(need("root.icon_node"), seal);
}

// The background stays that of the last seal given to fillIcon, as fill_level is not touched.
void EditSingleNode::setIcon(std::string_view path)
{
    if (!Sheets::picture(path)) return;
    Node& holder = need("root.icon_node");
    holder.removeAllChildren();
    holder.add(std::make_shared<Sprite>(path)).setScale(kSlotIconScale);
}

void EditSingleNode::setLocked(bool isLocked)
{
    isLocked_ = isLocked;
    updateState();
}

void EditSingleNode::setSelected(bool isSelected)
{
    isSelected_ = isSelected;
    updateState();
}

void EditSingleNode::updateState()
{
    showBackground(isLocked_);
    need("root.lock").setVisible(isLocked_);
    need("root.icon_node").setVisible(!isLocked_);
    Node& ring = need("root.click_node");
    ring.setVisible(isSelected_ && !isLocked_);
    // Stopped each time, because every call would otherwise add another endless fade to the ring.
    ring.stopAll();
    if (ring.isVisible()) ring.run(forever(sequence(fadeTo(0.6, 150), fadeTo(0.6, 255))));
}

void EditSingleNode::showBackground(bool isDim)
{
    // Dim wins over the seal's number: 3 gives ach_bg_3.png, 0 gives ach_bg_normal.png, and a dim
    // slot ach_bg_dim.png.
    std::string name = isDim ? "dim" : fill_level ? std::to_string(fill_level) : "normal";
    need<Sprite>("root.bg").setPicture("#achievement_packs/profile_card/textures/edit/ach_bg_" + name +
                                       ".png");
}

void EditSingleNode::showSeal(Node& holder, const std::optional<FavouriteKey>& seal)
{
    holder.removeAllChildren();
    if (!seal) return;
    const AchievementLevel* level = Highlights::levelOf(*seal);
    Sprite& icon = holder.add(std::make_shared<Sprite>());
    icon.setName("seal_" + seal->text());
    // A seal whose level is unknown is still bound, with colour level 0.
    AchievementController::getInstance().bindAchievementIcon(icon, seal->id, seal->level,
                                                             {.scale = kSlotIconScale,
                                                              .color_level = level ? level->star : 0,
                                                              .tint_ready = !Highlights::isFinalMark(*seal)});
}

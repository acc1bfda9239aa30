/*
 * Builds the booster's tag from a layout chosen by style and ties it to the time left. The
 * countdown asks AdvantisementControl for that time, and the tag removes itself when it runs out.
 */
#include "src/Systems/Advantisement/DoubleAdCountDown.h"

#include "src/Systems/Advantisement/AdvantisementControl.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Labels/CountDownLabel.h"
#include "src/UI/Popup/PopupController.h"

namespace {

std::shared_ptr<Node> boosterTagLayout(DoubleAdCountDown::Style style)
{
    // The style's number completes the layout's name, so Style::Dialog loads count_down2.
    return CreatorUITools::getInstance().createUi("advantisement/double_ad_rewards/ui/count_down" +
                                                  std::to_string(static_cast<int>(style)));
}

} // namespace

// icon_ is looked up inside root_, so root_ must stay declared before it.
DoubleAdCountDown::DoubleAdCountDown(Style style)
    : root_(add(boosterTagLayout(style)).need("root")), icon_(root_.need("Sprite_Icon"))
{
    setName("double_ad_tag");
    CountDownLabel::start(
        root_.need<Label>("lbl"),
        [] { return AdvantisementControl::getInstance().getDoubleAdRewardsLeftTime(); },
        [this] { run(removeSelf()); },
        {style == Style::Icon ? CountDownStyle::OneUnit : CountDownStyle::Full});
    root_.need<Button>("Btn").onClick([this] {
        closeHostDialog();
        PopupController::getInstance().popupDialogDirectly("double_ad_rewards_popup");
    });
}

void DoubleAdCountDown::setBtnEnabled(bool enabled)
{
    root_.need<Button>("Btn").setTouchable(enabled);
}

void DoubleAdCountDown::showOnlyIcon()
{
    // Compares addresses among the direct children, so the icon must be one of them to stay
    // visible.
    for (const auto& child : root_.children()) child->setVisible(child.get() == &icon_);
}

void DoubleAdCountDown::closeHostDialog()
{
    // Hides the nearest CreatorNode above the tag and stops there; without one, nothing is closed.
    for (Node* above = parent(); above; above = above->parent())
        if (auto* dialog = dynamic_cast<CreatorNode*>(above)) return dialog->hide();
}

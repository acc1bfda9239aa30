/*
 * Draws the Bonus Bank and animates its changes. refreshBox() sets every part at once from a
 * snapshot; afterwards showFooter(), createFlyLizi() and playBoxUnlockAni() each move one part on.
 * The member piggy holds the coins that the bar has been given so far, and it climbs towards the
 * state's amount with each trail that reaches the chest.
 */
#include "src/Systems/Activity/BaseCommonBActivityPass/MainDialog/PassCoinBox.h"

#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Gauge.h"
#include "src/Common/FONTS.h"
#include "src/HControllers/Jukebox.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/PassEnd.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/SpineTools.h"

#include <algorithm>

namespace {

// Where text and chest stand once the bar is visible. refreshBox() places them there and
// showFooter() moves them there, so both must use the same values.
constexpr float kRaisedTextY = 18, kRaisedChestY = 23;
constexpr double kBoxBlink = 5 / 30.0;

std::string boxCoinsText(double coins)
{
    return FONTS::formatByCount4(coins, 5, true, true);
}

// Being full counts just for a buyer: without a purchase, a full box still gets the text that asks
// for one. For a buyer it goes before the level.
const char* boxDescription(bool isBought, bool isAtLastLevel, bool isFull)
{
    if (isBought && isFull) return "Open your Bonus Bank in\nInbox when the event ends!";
    if (isBought)
        return isAtLastLevel
                   ? "Save more Pass Token\nto get more extra\nrewards in Inbox when\nthe event ends!"
                   : "Reach Lv. 15 to progress\nthe Bonus Bank and collect\nextra rewards in Inbox\n"
                     "when the event ends!";
    return isAtLastLevel
               ? "Activate Pro Pass or\nDeluxe Pass to collect\nextra rewards in Inbox\nwhen the event ends!"
               : "Purchase Pro Pass\nor Deluxe Pass to unlock\nand reach Pass LV.15\nto progress!";
}

} // namespace

PassCoinBox::PassCoinBox(Node& track, BasePassControl& ctl, const Value& state)
    : pCtl(ctl), state_(state),
      box_node(track.add(CreatorUITools::getInstance().createUi("holiday_pass/ui/bonus_bank_node"), 1)),
      chest_node(box_node.need("chest_node")), footer_node(box_node.need("footer_node")),
      zjm(chest_node.need<Skeleton>("zjm"))
{
    // The track's origin is at its top edge and y grows upwards, so this is 180 above the lower
    // end: with a height of 2800, y is -2620.
    box_node.setPosition(0, 180 - track.parent()->height());
    auto& button = chest_node.need<Button>("kong_btn");
    // The chest lies within the scrolling content, so its button must not keep the touches to
    // itself.
    button.setSwallows(false);
    button.setClickRange(5);
    button.onClick([this] {
        // The end of the pass is checked first, so a buyer too is told about it. While the pass
        // runs, a buyer's tap does nothing.
        if (!tellIfPassHasEnded(pCtl) && !pCtl.getIsBuyPass()) pCtl.openPopup("_sale");
    });
}

void PassCoinBox::refreshBox(const PassProgress& shown)
{
    isAtLastLevel_ = shown.isAtLastLevel();
    is_unlock_box = pCtl.getIsBuyPass();
    // Below the last level the bar is hidden and starts from 0, which is what chestAddProgress()
    // then adds to. This and both flags must be set before the label and the coins are drawn.
    piggy = isAtLastLevel_ ? shown.piggy : 0;
    refreshBoxLbl();
    Node& text = box_node.need("describe_lbl");
    text.setPosition(text.x(), isAtLastLevel_ ? kRaisedTextY : 0);
    chest_node.setPosition(chest_node.x(), isAtLastLevel_ ? kRaisedChestY : -5);

    showCoins(piggy);
    footer_node.need<Label>("r_reward.lbl").setText(boxCoinsText(state_["max_piggy"].number()));
    footer_node.setVisible(isAtLastLevel_);

    SpineTools::spChangeAnimation(zjm, is_unlock_box ? "jingzhen_jiesuo" : "jingzhen_shangsuo", true);
    Node& lock = chest_node.need("lock_node");
    // The old lock goes first, so a repeated refresh does not stack locks, and an unlocked box
    // ends up with none.
    lock.removeAllChildren();
    lock.setScale(1.5f);
    if (!is_unlock_box)
        SpineTools::addSpineAnimation(
            lock, {.file = "holiday_pass/spines/main/suo", .animateName = "ani_huangdong", .isLoop = true});
}

void PassCoinBox::refreshBoxLbl()
{
    box_node.need<Label>("describe_lbl")
        .setText(boxDescription(is_unlock_box, isAtLastLevel_, pCtl.getBoxIsMax()));
}

void PassCoinBox::showCoins(double coins)
{
    double capacity = state_["max_piggy"].number();
    // A missing or zero capacity gives an empty bar instead of a division by zero. 250000 of
    // 1000000 coins give 25.
    footer_node.need<Gauge>("progress_node.bar").setPercentage(capacity > 0 ? 100 * coins / capacity : 0);
    footer_node.need<Label>("progress_node.lbl").setText(boxCoinsText(coins) + "/" + boxCoinsText(capacity));
}

void PassCoinBox::showFooter()
{
    // The label's text depends on this flag, so it is set first. The coins are not touched: the
    // bar appears with what showCoins() drew last.
    isAtLastLevel_ = true;
    refreshBoxLbl();
    footer_node.setVisible(true);
    footer_node.setScale(0);
    footer_node.run(scaleTo(kBoxBlink, 1));
    Node& text = box_node.need("describe_lbl");
    text.run(eased(ease::sineInOut, moveTo(0.3, {text.x(), kRaisedTextY})));
    chest_node.run(eased(ease::sineInOut, moveTo(0.3, {chest_node.x(), kRaisedChestY})));
}

void PassCoinBox::createFlyLizi(const Node& from, Node& fly_node)
{
    Node& trail =
        fly_node.add(CreatorUITools::getInstance().createUi("holiday_pass/ui/jintutiao_trail"), 101);
    // Start and target hang under different parents, so both go through world coordinates into
    // those of fly_node. The coins are added on arrival, and then the trail fades and removes
    // itself.
    trail.setPosition(fly_node.fromWorld(from.worldCenter()));
    trail.run(sequence(moveTo(kPassStepSeconds, fly_node.fromWorld(chest_node.worldCenter())),
                       call([this] { chestAddProgress(); }), fadeOut(kBoxBlink), removeSelf()));
}

void PassCoinBox::chestAddProgress()
{
    double before = piggy;
    // Stops at the state's amount: from 250000 with a step of 100000 and a state of 320000 it goes
    // to 320000, not 350000. The member changes at once, so a trail that lands during the
    // animation adds to the new total.
    piggy = std::min(piggy + state_["piggy_level_up_coins"].number(100000), state_["piggy"].number());
    footer_node.run(progress(kBoxBlink, before, piggy, [this](double coins) { showCoins(coins); }));
    chest_node.run(sequence(scaleTo(0.08, 1.12f), scaleTo(0.15, 1)));
    Jukebox::playMusic("Accept", {.resPath = "holiday_pass/sounds/"});
}

void PassCoinBox::playBoxUnlockAni()
{
    // Set at once, because the label reads it and isUnlocked() uses it to tell the dialog that the
    // unlocking has been shown.
    is_unlock_box = true;
    refreshBoxLbl();
    zjm.play("jiesuo", false);
    zjm.queue("jingzhen_jiesuo", true);
    // The cast relies on lock_node holding nothing but the skeletons that refreshBox() puts there.
    for (const auto& lock : chest_node.need("lock_node").children())
        static_cast<Skeleton&>(*lock).play("ani_jiesuo", false);
}

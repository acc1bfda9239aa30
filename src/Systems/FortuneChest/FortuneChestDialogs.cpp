/*
 * Provides the fortune chest's dialogs and registers them under the names by which they are asked
 * for. An opened chest goes from ChestDialog through FortuneChestController::collect() to the
 * ChestWheel, and then to CollectRewards, from where the prize flies off. The close callback is
 * handed on along this path, so whoever queued the chest hears of the end only when the rewards
 * are closed. If no prize comes, ChestDialog hides with its callback still in place.
 */
#include "engine/core/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "rules/FortuneChest/ChestRules.h"
#include "src/Model/libMM.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/Systems/CommonUI/PrizesAhead.h"
#include "src/Systems/CommonUI/RulesDialog.h"
#include "src/Systems/FortuneChest/ChestWheel.h"
#include "src/Systems/FortuneChest/FortuneChestController.h"
#include "src/UI/ActionTools.h"
#include "src/UI/BackKey.h"
#include "src/UI/CreatorUI/Animation.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Popup/HandsFree.h"
#include "src/UI/Popup/Popup.h"
#include "src/UI/PopupMusic.h"

#include <algorithm>

namespace {

std::string chestPicture(const Value& chest)
{
    return FortuneChestController::picture(chest["quality"].integer());
}

// Only the frame of the reward layout is wanted behind a cell, so the parts that would show a
// reward of their own are hidden.
void addChestFrame(Node& behind)
{
    Node& frame =
        behind.add(CreatorUITools::getInstance().createUi("fortune_chest/ui/reward_item")).need("root");
    for (const char* placeholder : {"icon_node", "ball_max_node", "num_label"})
        frame.need(placeholder).setVisible(false);
}

/// Shows what lay in the chest. A tap anywhere collects it.
class CollectRewards : public CreatorNode {
public:
    // Fills the cells with the rewards and puts a row of factors in the power-up node. `cells` can
    // be captured by reference because it belongs to this dialog's own tree, while the prize is
    // captured by value and outlives the constructor's argument.
    CollectRewards(const Value& chest, const Prize& prize) : CreatorNode("fortune_chest/ui/collect_rewards")
    {
        PopupMusic::playInTheme(*this);
        for (int i = 1; i <= 4; ++i) root().need("logo_node.logo_" + std::to_string(i)).setVisible(false);
        root().need("chest_node").add(std::make_shared<Sprite>(chestPicture(chest)));
        Node& cells = root().need("reward_items_node.layout_node");
        cells.setScale(1.4f);
        CommonRewardLayout::fill(cells, prize.rewards(),
                                 {.cell = {.decorate = addChestFrame}, .spacing = 40, .maxWidth = 470});
        showPowerUp(prize);
        BackKey::taps(onClick("root.btn_collect", [this, &cells, prize] {
            // The buttons go off before the flight starts, so a second tap can't send the same
            // prize flying again. The dialog hides only when the flight reports its end.
            enableButtons(false);
            prize.flyFrom(cells, [this] { hide(); });
        }));
    }

private:
    void showPowerUp(const Prize& prize)
    {
        constexpr float kPitch = 120;
        // Centers the row on 0: two rewards stand at -60 and 60, three at -120, 0 and 120. The
        // size becomes a float before 1 is subtracted, so an empty list can't wrap around.
        float x = -kPitch * (static_cast<float>(prize.rewards().size()) - 1) / 2;
        for (const Reward& reward : prize.rewards()) {
            Node& item =
                root()
                    .need("power_up_node")
                    .add(CreatorUITools::getInstance().createUi("fortune_chest/ui/extra_benefit_item"));
            item.setPosition(std::exchange(x, x + kPitch), 0);
            item.need<Sprite>("icon").setPicture(reward.picture());
            // The wheel gives one factor for the whole chest, so each reward shows the same
            // number.
            item.need<Label>("mul").setText(numberText(prize.reply()["power_up"].number()) + "X");
        }
    }
};

/// The chest that was won. Closing the dialog keeps it for later.
class ChestDialog : public CreatorNode {
public:
    // Sets up the chest, its possible contents and the finer chests before the guide, which has to
    // lie over them. The keep and close buttons both just hide the dialog; the chest stays because
    // nothing has asked the server to open it.
    explicit ChestDialog(const Value& chest) : CreatorNode("fortune_chest/ui/get_chest_dialog"), chest_(chest)
    {
        PopupMusic::playInTheme(*this);
        root().need<Sprite>("effect_node.chest_node.chest").setPicture(chestPicture(chest));
        HandsFree::taps(onClick("root.effect_node.footer_node.left_node.open_btn", [this] { open(); }));
        onClick("root.effect_node.footer_node.right_node.btn",
                [] { PopupController::getInstance().popupDialogDirectly("fortune_chest_rules"); });
        onClick("root.effect_node.footer_node.keep_btn", [this] { hide(); });
        onClick("root.effect_node.btn_close", [this] { hide(); }).setVisible(true);
        showContents();
        showFinerChests();
        // The key reads 0 until showGuide() writes 1, so the guide comes up once.
        if (libMM::getIntegerForKey(kGuideSeen) == 0) showGuide();
    }

protected:
    void playShow() override { root().need("effect_node").component<Animation>()->playCurrent(); }
    void onShow() override { showMask(true, 0.3, 225); } // darker than usual, since there is no panel

private:
    static constexpr const char* kGuideSeen = "fortune_chest_guide";

    void showContents()
    {
        constexpr float kPitch = 200;
        Rewards contents = Rewards::described(chest_);
        // The wheel has not been spun yet, so the amounts shown are the most it can give. If the
        // best factor were 5, a reward of 10 would appear as 50.
        for (Reward& reward : contents) reward.amount *= std::ranges::max(ChestRules::kPowerUps);
        // The row is centered on 0, so two rewards stand at -100 and 100.
        float x = -kPitch * (static_cast<float>(contents.size()) - 1) / 2;
        for (const Reward& reward : contents) {
            Node& cell =
                root()
                    .need("effect_node.footer_node")
                    .add(CreatorUITools::getInstance().createUi("fortune_chest/ui/info_rewards_item"));
            cell.setPosition(std::exchange(x, x + kPitch), 142);
            cell.need<Sprite>("root.rewards_icon.icon").setPicture(reward.picture());
            cell.need<Label>("root.label_node.num_label").setText(reward.amountText());
        }
    }

    void showFinerChests()
    {
        constexpr int kBest = ChestRules::kBestQuality;
        PrizesAhead::Things chests;
        // The list starts one above the chest's own quality. A chest one step below the best shows
        // a single picture, and the best shows none, so the row is left out.
        for (int quality = chest_["quality"].countUpTo(kBest) + 1; quality <= kBest; ++quality) {
            chests.push_back(std::make_shared<Sprite>(FortuneChestController::picture(quality)));
            chests.back()->setScale(0.3f);
        }
        if (chests.empty()) return;
        root()
            .need("effect_node.footer_node.ahead_node")
            .add(std::make_shared<PrizesAhead>("Win more in one spin for a finer chest!", chests,
                                               Size{130, 92}, chests.size()));
    }

    /// For the player's first chest: darkens all but the chest and the buttons, until a tap elsewhere.
    void showGuide()
    {
        // The key is written as soon as the guide is built, so closing the dialog without
        // dismissing the guide doesn't bring it back.
        libMM::setIntegerForKey(kGuideSeen, 1);
        Node& stage = root().need("effect_node");
        Node& guide = stage.add(CreatorUITools::getInstance().createUi("fortune_chest/ui/guide_dialog"));
        // Taking off the stage's own height puts the guide level with the stage's parent, so its
        // mask isn't shifted along with the stage.
        guide.setPosition(0, -stage.y());
        Node& bubble =
            guide.need("root.content").add(CreatorUITools::getInstance().createUi("fortune_chest/ui/guide1"));
        bubble.setPosition(0, 464);
        bubble.setScale(1.45f);
        guide.need("root.guide_1").setPosition(0, -42);
        // Both the mask and the hint dismiss the guide. Press feedback is off, since these are
        // areas to tap and not buttons to the eye.
        for (const char* path : {"root.mask", "root.next_guide"}) {
            guide.need<Button>(path).setFeedback(Button::Feedback::None);
            guide.need<Button>(path).onClick([&guide] { ActionTools::graduallyHide(guide); });
        }
        // The guide was added last and covers its siblings. Bringing these to the front afterwards
        // lifts them above the mask, where they stay bright and can be tapped.
        for (const char* bright : {"chest_node", "footer_node", "btn_close"})
            stage.need(bright).bringToFront();
        ActionTools::graduallyShow(guide);
    }

    void open()
    {
        // The buttons stay off while the request is under way, so the chest can't be opened twice
        // or kept in the meantime.
        enableButtons(false);
        // The answer may come after the dialog has gone. The callbacks therefore hold a Handle and
        // check it, where a plain `this` could point to a destroyed dialog.
        auto opened = [self = Handle<ChestDialog>(*this)](const Prize& prize) {
            if (self) self->showPrize(prize);
        };
        auto unanswered = [self = Handle<ChestDialog>(*this)] {
            if (self) self->hide(); // a chest that is still closed waits above the reels
        };
        FortuneChestController::getInstance().collect({opened, unanswered});
    }

    void showPrize(const Prize& prize)
    {
        // An empty prize leaves nothing to multiply or collect, so the wheel is skipped.
        if (prize.empty()) return hide();
        ActionTools::graduallyHide(root().need("effect_node"));
        // The prize is captured by value because the wheel stops long after this call has
        // returned. If the dialog is already hiding by then, no rewards dialog is opened.
        root().add(std::make_shared<ChestWheel>(prize.reply()["power_up"].number(), [this, prize] {
            if (!isHiding()) showRewards(prize);
        }));
    }

    /// The close callback goes on to the dialog of the rewards.
    void showRewards(const Prize& prize)
    {
        auto rewards = std::make_shared<CollectRewards>(chest_, prize);
        // The callback is taken before hide(). Left in place, it would run when this dialog
        // closes, while the rewards are still on the screen.
        rewards->onClosed(takeClosed());
        rewards->show();
        hide();
    }

    Value chest_;
};

// Fills the rules pages with numbers from ChestRules, so the text follows a change of the
// constants. Bets and chips grow in proportion to quality: the third chest needs 3 * kBetsPerStep
// bets and holds 3 * kBets bets. The picture names are fixed, so chest_6.png for the finest does
// not follow kBestQuality.
std::shared_ptr<CreatorNode> makeChestRules(const Value&)
{
    using namespace ChestRules;
    const std::string rewards = "commonpics/commonRewards/";
    return std::make_shared<RulesDialog>(std::vector<RulesPages::Page>{
        {"HOW TO PLAY",
         {{rewards + "chest_1.png",
           format("Win %d times your bet in one spin to get a Fortune Chest.", kBetsPerStep)},
          {"seven", "The bar above the reels shows how close your last spin came."},
          {"wheel", format("Opening a chest spins a wheel that multiplies all that is in it, by up to %g.",
                           std::ranges::max(kPowerUps))}}},
        {"THE CHESTS",
         {{rewards + "chest_2.png",
           format("The first chest holds %d bets and %d chips. Each further %d times your bet adds as much.",
                  kBets, kChips, kBetsPerStep)},
          {rewards + "chest_6.png",
           format("The finest comes at %d times your bet, with %d bets and %d chips.",
                  kBestQuality * kBetsPerStep, kBestQuality * kBets, kBestQuality * kChips)},
          {"chest",
           "Open a chest at once, or keep it and tap it above the reels. New ones are added to it."}}}});
}

// FortuneChestController asks for both dialogs by these names, and also looks for the first one in
// the popup list before it offers a chest again. A name has to be changed in both places.
const Popup<ChestDialog> chestPopup("fortune_chest_collect", {"fortune_chest"});
const Popup<RulesDialog> chestRulesPopup("fortune_chest_rules",
                                         {"fortune_chest", "game_boards", "activity_common"}, makeChestRules);

} // namespace

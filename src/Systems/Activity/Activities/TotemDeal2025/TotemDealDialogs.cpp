// The totem deal's smaller dialogs: the rules, and before and after the board's reels.

#include "engine/draw/Particles.h"
#include "engine/text/Label.h"
#include "src/Common/ClassRegistry.h"
#include "src/Common/FONTS.h"
#include "src/Systems/Activity/Activities/TotemDeal2025/TotemDealActController.h"
#include "src/Systems/Activity/Activities/TotemDeal2025/TotemPictures.h"
#include "src/Systems/Activity/ActivityBase/EventLayout.h"
#include "src/Systems/Activity/Boards/BoardKit.h"
#include "src/UI/ActionTools.h"
#include "src/UI/Labels/LabelNumRoll.h"
#include "src/UI/Popup/Popup.h"
#include "src/UI/UICommonButton.h"

#include <cmath>

namespace {

// Closes with its one button, and changes nothing in the deal's state. Both the main dialog's
// rules button and the first visit to a run open it.
class TotemDealRuleDialog : public CreatorNode {
public:
    TotemDealRuleDialog() : CreatorNode("activities/totem_deal_2025/ui/rule_dialog")
    {
        UICommonButton::create(root().need("ok_node"), {"GOT IT", [this] { hide(); }});
    }
};

/// Shows the totems that the wheel has woken. It goes on by itself.
class TotemDealRespinStartDialog : public CreatorNode {
public:
    explicit TotemDealRespinStartDialog(const Value& data)
        : CreatorNode("activities/totem_deal_2025/ui/respin_start_dialog")
    {
        constexpr double kPatience = 5;
        constexpr float kPitch = 200;
        // `place` counts the totems already set, and the row is centred on its holder. Three
        // totems stand at -200, 0 and 200, two at -100 and 100. It is a float so that the halves
        // are kept.
        float count = static_cast<float>(data["totems"].length()), place = 0;
        for (const Value& type : data["totems"].list()) {
            Node& holder = root().need("totems").add(std::make_shared<Node>());
            holder.setPosition(kPitch * (place++ - (count - 1) / 2), 0);
            BoardKit::fitInto(TotemPictures::addTotem(holder, static_cast<int>(type.integer())), 210);
            // `place` was raised two lines above, so the first totem gets 0.2 and the second 0.4,
            // which lets them appear in turn.
            ActionTools::scaleShow(holder, 0.2 * place);
        }
        root().need("rays").run(forever(rotateBy(12, 360)));
        // The button carries a progress bar of five seconds. Hiding the dialog is what makes the
        // main dialog go on to the board.
        UICommonButton::create(
            root().need("start_node"),
            {.label_str = "START", .touchFunc = [this] { hide(); }, .ProgressBarRunTime = kPatience});
        TotemPictures::playSound("awake");
    }

private:
    // The back key is ignored, since the way on to the reels leads through the start button.
    bool closesOnBack() const override { return false; }
};

/// Pays the reveal.
class TotemDealRespinCollectDialog : public CreatorNode {
public:
    explicit TotemDealRespinCollectDialog(const Value& data)
        : CreatorNode("activities/totem_deal_2025/ui/respin_collect_dialog"),
          button_(UICommonButton::create(root().need("collect_node"), {"COLLECT", [this] { collect(); }})),
          coins_(LabelNumRoll::of(root().need<Label>("coins")))
    {
        root().need("rays").run(forever(rotateBy(12, 360)));
        root().need("fountain").add(std::make_shared<Particles>(TotemPictures::particles("coins")));
        // The roll passes through fractions, which are cut off so that whole coins are shown.
        coins_.nrInit(0, 25, [](double count) { return FONTS::format(std::floor(count), true); });
        coins_.nrStartRoll(0, data["coins"].number(), 1.5);
        root().need("coins").setVisible(data["coins"].number() > 0); // else the reply tells them
        TotemPictures::playSound("treasure");
    }

private:
    // Leaving by the back key would skip the request that pays the reveal.
    bool closesOnBack() const override { return false; }

    void collect()
    {
        // Disabled before the request goes out, so that a second tap can't send another one while
        // the first is under way.
        button_.setEnabled(false);
        // The reply may come when the dialog is gone. The callbacks hold this handle and test it
        // before they touch a member.
        Handle self(*this);
        auto answered = [self](const Prize& prize) {
            if (!self) return;
            // A refusal pays nothing, so the dialog closes without flying coins. The main dialog
            // then shows what the state still holds.
            if (prize.isRefused()) return self->hide();
            // When the event has ended meanwhile, all bought reveals are paid together.
            self->coins_.nrSetCurValue(prize.rewards().amountOf(RewardKind::Coins));
            self->root().need("coins").setVisible(true);
            // The dialog stays until the coins have flown, as they start from its label.
            prize.flyFrom(self->root().need("coins"), [self] {
                if (self) self->hide();
            });
        };
        // Without an answer, it is open whether the server has paid. If the state still has a
        // reveal, the button works again for another try; otherwise there is nothing left to
        // collect here.
        auto unanswered = [self] {
            if (!self) return;
            TotemDealActController::getInstance().hasReveal() ? self->button_.setEnabled(true) : self->hide();
        };
        TotemDealActController::getInstance().requestCollectActivity(1, {answered, unanswered});
    }

    Button& button_;
    LabelNumRoll& coins_;
};

constexpr const char* kPackage = TotemDealActController::kName;
const Popup<TotemDealRuleDialog> totemRulePopup(TotemDealActController::kRuleDialog,
                                                {kPackage, "game_boards"});
const Popup<TotemDealRespinStartDialog> totemStartPopup(TotemDealActController::kRespinStartDialog,
                                                        {kPackage, "game_boards"});
const Popup<TotemDealRespinCollectDialog> totemCollectPopup(TotemDealActController::kRespinCollectDialog,
                                                            {kPackage, "game_boards"});

} // namespace

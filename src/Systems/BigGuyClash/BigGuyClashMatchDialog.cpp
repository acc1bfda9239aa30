/*
 * Takes one offer from its buttons to its close, with `step_` deciding what a tap, a timer or the
 * closing may still do. Accepting locks the buttons, asks the control for a round and starts two
 * loops on the opponent's side: one flickers heads, the other polls the round for the opponent's
 * record. It is the poll that ends a search with a match, while a MATCH_FAILED event, a dropped
 * request or a last wait ends it without one. What onShow lifts above the mask, onClose puts back.
 */
#include "engine/core/Random.h"
#include "engine/text/Label.h"
#include "engine/widgets/ProgressBar.h"
#include "src/Common/FONTS.h"
#include "src/Event/EventCenter.h"
#include "src/Model/User.h"
#include "src/Systems/BigGuyClash/BigGuyClashControl.h"
#include "src/Systems/BigGuyClash/ClashEvents.h"
#include "src/Systems/BigGuyClash/ClashLook.h"
#include "src/Systems/BigGuyClash/MatchCoins.h"
#include "src/Systems/Challenge/ChallengeControl.h"
#include "src/Systems/CommonUI/Avatar.h"
#include "src/Systems/HeaderFooter/HeaderFooterControl.h"
#include "src/Systems/ThemeSuspensionHeader/SuspensionHeaderControl.h"
#include "src/UI/Banner.h"
#include "src/UI/Labels/LabelTools.h"
#include "src/UI/LiftedNodes.h"
#include "src/UI/NodeTools.h"
#include "src/UI/Popup/HandsFree.h"
#include "src/UI/Popup/Popup.h"
#include "src/UI/Popup/PopupAnimation.h"
#include "src/UI/SpineTools.h"

#include <cmath>

namespace {

/// Offers a clash after a spin, and shows the search for an opponent. The checks after the spin wait for it,
/// so every search ends: with an opponent, or when the server starts no round or does not answer.
class BigGuyClashMatchDialog : public CreatorNode {
public:
    BigGuyClashMatchDialog() : CreatorNode("big_guy_clash/ui/match_dialog")
    {
        NodeTools::setEnableRecursiveCascading(root(), true); // a grey button has a grey caption
        showStakes();
        showSides();
        btn_in_.need("lbl").setZ(50); // above the fill
        btn_in_.onClick([this] { onBtnInClicked(); });
        btn_out_.onClick([this] { hide(); });
        // The fill draws the bright picture across the button as time runs; without a fill the
        // button wears that picture itself, and the offer waits for a tap.
        clash_.hasClashParticipated() ? startAutoImInFill() : btn_in_.setPictures(kBrightButton);
        EventCenter::registerObjectEvent(
            EVENTNAMES::BIG_GUY_CLASH::MATCH_FAILED, [this](const Value&) { onMatchFailed(); }, *this);
    }

protected:
    void onShow() override
    {
        // MATCH_FAILED is heard from the constructor on, so the offer can have failed before it is
        // shown. Nothing is lifted then.
        if (step_ != Step::Failed) liftHeaders();
    }

    // Once the player has accepted, the back key no longer closes the dialog: the round has been
    // asked for and the search must reach its own end.
    bool closesOnBack() const override { return step_ == Step::Offered; }

    /// Closing the offer in any way declines it.
    void onClose() override
    {
        // A search, a match or a failure has moved the step on by now, so the server is not sent a
        // refusal after an acceptance. Locking removes the fill and changes the step, so neither
        // can still accept during the closing.
        if (step_ == Step::Offered) {
            lockButtons(Step::Declined);
            clash_.startNewClash(false);
        }
        // Ends the flicker and the poll, which both run on this node, so no opponent is matched
        // during the closing.
        opponent_.stopAll();
        lifted_.putBack();
        if (coinsCopy_) coinsCopy_->removeFromParent();
        hideMask(0.1);
    }

    double playHide() override
    {
        if (step_ != Step::Matched) return CreatorNode::playHide();
        // Wraps the closing callback so that the caller's own part runs first and the two events
        // follow. On the second one the theme's header slides out its expanded view.
        onClosed([closed = takeClosed()](const Value& result) {
            closed(result);
            EventCenter::pushEvent(EVENTNAMES::HEADER::UPDATE_SUSPENSION_HEADER);
            EventCenter::pushEvent(EVENTNAMES::BIG_GUY_CLASH::MATCH_DIALOG_CLOSED);
        });
        if (!challengeNode_) return CreatorNode::playHide();
        return PopupAnimation::popExitEase(
            root(), {.delay = 0.5, .speed = 1.2, .targetNode = challengeNode_, .diff_pos = {0, -50}});
    }

private:
    enum class Step { Offered, Declined, Searching, Matched, Failed };
    static constexpr const char* kBrightButton = "#big_guy_clash/textures/match_dialog/img2.png";
    static constexpr double AUTO_IM_IN_DELAY = 30;
    static constexpr double OPPONENT_SCROLL_MIN = 2, OPPONENT_SCROLL_MAX = 4,
                            OPPONENT_SCROLL_POLL_INTERVAL = 0.25;
    static constexpr float kAvatarSize = 122;

    void showStakes()
    {
        int type = clash_.getChallengeType();
        root().need<Skeleton>("title").play(type == 1 ? "animation2" : "animation1", true);
        Node& tokens = root().need("token_node");
        // `3 - type` is the other of the two types: for type 1 this hides jar_2 and token_2.
        for (const char* name : {"jar_", "token_"})
            tokens.need(name + std::to_string(3 - type)).setVisible(false);
        tokens.need<Label>("token_label")
            .setText(FONTS::formatByCount4(clash_.getTriggerCrown(), 5, false, true));
        double bet = BigGuyClashControl::shownBet(clash_.getTriggerBet());
        Node& limit = root().need("bet_limit_node");
        limit.need<Label>("bet_lbl").setText(FONTS::formatByCount4(bet, 12, true, true));
        LabelTools::adaptForTwoElement(limit.need("from"), limit.need<Label>("bet_lbl"), 600);
    }

    void showSides()
    {
        Node& player = root().need("player_node.player_self");
        player.need("head_node").add(std::make_shared<Avatar>(kAvatarSize));
        player.need<Label>("coin_node.lbl").setText(MatchCoins::formatMatchCoinsPlayer(coins_));
        // Until a match the opponent's coins are a range of a tenth either way: for a player with
        // 1,000,000 it runs from 900,000 to 1,100,000.
        opponent_.need<Label>("coin_node.lbl")
            .setText(opponentCoins(std::floor(coins_ * 0.9)) + " - " +
                     opponentCoins(std::floor(coins_ * 1.1)));
    }

    std::string opponentCoins(double coins) const
    {
        // The player's own text is passed along as the model. `coins_` is read once, when the
        // dialog is built, so both sides keep to the same balance during the search.
        return MatchCoins::formatMatchCoinsRobot(coins, MatchCoins::formatMatchCoinsPlayer(coins_));
    }

    /// The player's coins and the ladder stay bright above the mask, but cannot be touched.
    void liftHeaders()
    {
        Node& slot = node().need("slot_node");
        // The coins are a copy, which onClose removes, but the ladder is the real node, which has
        // to go back to its place.
        if (auto header = HeaderFooterControl::getInstance().getCurHeader())
            coinsCopy_ = Handle<Node>(header->createDisplayOnlyCoinsNode(slot));
        if (Node* ladder = ChallengeControl::getInstance().getChallengeNode()) {
            challengeNode_ = Handle<Node>(*ladder);
            lifted_.lift(*ladder, slot);
        }
        slot.add(PopupAnimation::touchShield(), 99);
    }

    /// A player who has played a clash before takes part unless he declines in time.
    void startAutoImInFill()
    {
        HandsFree::taps(btn_in_);
        fill_ = Handle<ProgressBar>(btn_in_.add(std::make_shared<ProgressBar>(kBrightButton), 1));
        fill_->setPosition(btn_in_.width() / 2, btn_in_.height() / 2);
        // A full fill calls the same handler as a tap. Whichever comes first changes the step, and
        // the other then does nothing.
        fill_->progressTo(HandsFree::patience(*this, AUTO_IM_IN_DELAY), 100, [this] { onBtnInClicked(); });
    }

    void lockButtons(Step next)
    {
        step_ = next;
        enableButtons(false);
        // A search that fails locks a second time, and a first offer has no fill, hence the check.
        if (fill_) fill_->removeFromParent();
        for (Button* button : {&btn_in_, &btn_out_}) NodeTools::dimNode(*button, true);
    }

    void onBtnInClicked()
    {
        if (step_ != Step::Offered) return;
        lockButtons(Step::Searching);
        // The answer may come after the dialog has gone, so the callback holds a handle instead of
        // `this`.
        auto failed = [self = Handle<BigGuyClashMatchDialog>(*this)] {
            if (self) self->onNoOpponentYet();
        };
        // A started round needs no action here, because the poll finds its opponent; only the
        // dropped request is handled.
        clash_.startNewClash(true, {[] {}, failed});
        opponentScroll();
    }

    /// When the round runs all the same, its opponent may be named a little later.
    void onNoOpponentYet()
    {
        constexpr double kPatience = 10;
        // With an opponent known the poll will finish the search, and with no round running it has
        // failed. Otherwise the round gets ten more seconds, after which the dialog closes without
        // a banner, unless a match has changed the step.
        if (!clash_.getRobotInfo().empty()) return;
        if (!clash_.isInClash()) return onMatchFailed();
        run(sequence(delay(kPatience), call([this] {
                         if (step_ == Step::Searching) hide();
                     })));
    }

    void opponentScroll()
    {
        opponent_.need("default_img").setVisible(false);
        opponent_.need<Label>("name_lbl").setText("Searching...");
        Avatar& head = opponent_.need("head_node").add(std::make_shared<Avatar>(kAvatarSize));
        auto often = [](std::function<void()> step) {
            return forever(sequence(call(std::move(step)), delay(OPPONENT_SCROLL_POLL_INTERVAL)));
        };
        auto poll = [this, &head] {
            if (!clash_.getRobotInfo().empty()) onMatchOpponentReady(head);
        };
        opponent_.run(often([&head] {
            showHead(head, {});
            ClashLook::playSound("search");
        }));
        // The first look comes after 2 to 4 seconds, so the search is seen even if the server
        // answers at once. From then on the poll looks four times a second.
        opponent_.run(
            sequence(delay(Random::shared().between(OPPONENT_SCROLL_MIN, OPPONENT_SCROLL_MAX)), often(poll)));
    }

    /// What the record lacks is drawn by chance.
    static void showHead(Avatar& head, const Value& info)
    {
        head.updateHead(info["icon"].integer(Random::shared().whole(2, Avatar::kPictures)),
                        info["frame"].integer(Random::shared().whole(1, Avatar::kFrames)));
    }

    void onMatchOpponentReady(Avatar& head)
    {
        constexpr double kReveal = 37.0 / 30;
        // Besides choosing the exit toward the ladder, this step disarms the wait in
        // onNoOpponentYet.
        step_ = Step::Matched;
        // The flicker has to stop before the real head is drawn, or its next turn would replace
        // it.
        opponent_.stopAll();
        showHead(head, clash_.getRobotInfo());
        ClashLook::playSound("found");
        SpineTools::addSpineAnimation(opponent_,
                                      {.file = "big_guy_clash/spines/match_popup/locking", .zOrder = 10});
        opponent_.need<Label>("name_lbl").setText(clash_.getRobotName());
        Value balance = clash_.getData()["robot_balance"];
        // Without a balance in the data the label is emptied, so the estimated range does not stay
        // beside a known opponent.
        opponent_.need<Label>("coin_node.lbl")
            .setText(balance.isNumber() ? opponentCoins(balance.number()) : "");
        root().need<Skeleton>("role_red").play("shock_red", false);
        // Only a match counts as having taken part. A failed search does not make the next offer
        // accept by itself.
        clash_.setClashParticipated();
        run(sequence(delay(kReveal), call([this] { hide(); })));
    }

    void onMatchFailed()
    {
        // The event and the dropped request can both report the same failure; the second finds the
        // dialog hiding and shows no further banner.
        if (isHiding()) return;
        lockButtons(Step::Failed);
        Banner::show("No opponent was found.");
        hide();
    }

    BigGuyClashControl& clash_ = BigGuyClashControl::getInstance();
    Node& opponent_ = root().need("player_node.player_opponent");
    Button& btn_in_ = root().need<Button>("btn_in");
    Button& btn_out_ = root().need<Button>("btn_out");
    const double coins_ = User::getInstance().getCoins();
    Step step_ = Step::Offered;
    Handle<ProgressBar> fill_;
    Handle<Node> challengeNode_, coinsCopy_;
    LiftedNodes lifted_;
};

const Popup<BigGuyClashMatchDialog> clashMatchPopup(BigGuyClashControl::MATCH_DIALOG,
                                                    {BigGuyClashControl::kPackage});

} // namespace

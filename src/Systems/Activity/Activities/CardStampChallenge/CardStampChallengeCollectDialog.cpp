/*
 * Shows the prizes that wait in the card-stamp challenge and collects them with one button. The
 * popup asks the controller for one of two registered classes, and that choice decides on the
 * layout and the deluxe offer. The prizes come from the challenge's state or, once it has ended,
 * from the inbox. From the press of the button on, isCollecting_ keeps events from changing or
 * closing the dialog before its own answer is dealt with.
 */
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Event/EventCenter.h"
#include "src/Model/DataCenter.h"
#include "src/Systems/Activity/Activities/CardStampChallenge/CardStampChallengeController.h"
#include "src/Systems/Activity/ActivityEvents.h"
#include "src/Systems/Activity/Generic/ActivityDress.h"
#include "src/Systems/CommonRewards/BenefitsNode.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/Systems/CommonRewards/PurchaseBtn.h"
#include "src/UI/Popup/Popup.h"
#include "src/UI/UICommonButton.h"

namespace {

/// Collects all that waits, or with `is_disconnection` what an ended challenge has left. Its taller form also
/// shows what the deluxe track would add.
class CardStampChallengeCollectDialog : public CreatorNode {
public:
    using Challenge = CardStampChallengeController;

    CardStampChallengeCollectDialog(const Value& data, bool offersDeluxe)
        : CreatorNode(Challenge::getUiPath(offersDeluxe ? "collect_deluxe" : "collect_all")),
          isExpired_(data["is_disconnection"])
    {
        Size frame = root().need("frame").size();
        ActivityDress::addBackdrop(root().need("dress"), ActivityLook::of(Challenge::kName),
                                   {frame.width - 28, frame.height - 28}, root().need("items").position(),
                                   420);
        showPrizes();
        UICommonButton::create(root().need("collect_btn"), {"COLLECT", [this] { collect(); }});
        if (offersDeluxe) offerDeluxe();
        // What follows concerns an ended challenge only, whose prizes lie in the inbox and can be
        // collected there as well.
        if (!isExpired_) return;
        root().need<Label>("line").setText("The challenge is over. These prizes were kept for you!");
        // The keepalive that opens this dialog may reach the inbox only afterwards.
        EventCenter::registerObjectEvent(
            EVENTNAMES::INBOX::UPDATE_DATA,
            [this](const Value&) {
                // An inbox update during the collection must not replace the items from which the
                // prizes are about to fly.
                if (!isCollecting_) showPrizes();
            },
            *this);
        auto collectedElsewhere = [this](const Value& reply) {
            // The event comes for whichever expired prize was collected, so the id is compared; a
            // reply without one counts as this challenge's. If the dialog sent the request itself,
            // collect() hides it after the flight, and hiding it here would cut that short.
            if (!isCollecting_ && reply["id"].integer(Challenge::kId) == Challenge::kId) hide();
        };
        EventCenter::registerObjectEvent(EVENTNAMES::CARD_STAMP_CHALLENGE::COLLECT_PASS, collectedElsewhere,
                                         *this);
    }

private:
    void showPrizes()
    {
        Value mail = DataCenter::get("user.inbox_expired_prize")[std::to_string(Challenge::kId)];
        // A kept prize is described as it came, while a running challenge has the waiting levels
        // of its owned tracks added up first.
        fill("items", isExpired_ ? Rewards::described(mail["prize"])
                                 : Challenge::rewardsOf(challenge_.getLBCanCollectPrize()));
    }

    void fill(const char* holder, const Rewards& rewards)
    {
        CommonRewardLayout::fill(root().need(holder), rewards,
                                 {.cell = {.size = 132}, .spacing = 6, .perLine = 8, .maxWidth = 540});
    }

    /// The purchase goes on above the pass, which then shows the track unlocked.
    void offerDeluxe()
    {
        // Counts the deluxe levels that are reached already. This form is chosen only while the
        // track is not bought, so these are the prizes that the purchase would open at once.
        fill("deluxe_items", Challenge::rewardsOf(challenge_.getTotals(Challenge::Track::Deluxe, true)));
        auto buy = [this] {
            hide();
            challenge_.buyDeluxe();
        };
        Value offer = challenge_.getData()["product"];
        root().need<Label>("more").setText(BenefitsNode::coinsLine(offer["benefits"]));
        PurchaseBtn::sell(root().need("buy_btn"), offer,
                          {.touchFunc = buy, .btn_size = 2, .btn_color = "blue"});
    }

    void collect()
    {
        // Set before the request goes out, because both event handlers check it. It is not set
        // back, as either answer ends in hiding the dialog.
        isCollecting_ = true;
        enableButtons(false);
        // The answer may come when the dialog is gone, so a handle is captured and tested instead
        // of `this`.
        auto answered = [self = Handle(*this)](const Prize& prize) {
            if (!self) return;
            if (prize.isRefused()) return self->hide();
            prize.flyFrom(self->root().need("items"), [self] { self->hide(); });
        };
        // The second callback brings no prize and hands an empty one to the same lambda, so that
        // both endings are dealt with in one place.
        challenge_.sendCollectPass(Challenge::Scope::All, {}, isExpired_, {},
                                   {answered, [answered] { answered({}); }});
    }

    Challenge& challenge_ = Challenge::getInstance();
    const bool isExpired_;
    bool isCollecting_ = false;
};

// The flag is a template argument, so that each registered name gets a function of its own with
// the same signature.
template <bool offersDeluxe>
std::shared_ptr<Object> makeStampCollect(const Value& data, const Once<>&)
{
    return std::make_shared<CardStampChallengeCollectDialog>(data, offersDeluxe);
}

/// Each keepalive asks for it while prizes are kept, also when it is open already.
std::shared_ptr<CreatorNode> openStampCollect(const Value& data)
{
    auto& challenge = CardStampChallengeController::getInstance();
    if (PopupController::getInstance().getDialogByKey(challenge.kCollectAllPopup)) return nullptr;
    // The factory may be empty, in which case no popup opens. It returns a plain Object, hence the
    // cast to the node that the popup needs.
    auto create = challenge.getCollectAllDialog(data);
    return create ? std::dynamic_pointer_cast<CreatorNode>(create(data, {})) : nullptr;
}

const ClassRegistry::Entry stampCollectClasses[] = {
    {"card_stamp_challenge", "CardStampChallengeCollectAllDialog", makeStampCollect<false>},
    {"card_stamp_challenge", "CardStampChallengeCollectDialog2", makeStampCollect<true>}};
const Popup<CardStampChallengeCollectDialog> stampCollectPopup(CardStampChallengeController::kCollectAllPopup,
                                                               {"card_stamp_challenge", "activity_common"},
                                                               openStampCollect);

} // namespace

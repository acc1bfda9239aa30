/*
 * Runs two buttons that share one place. updateRushSale() decides which of them shows and starts
 * or ends their taking turns, while updateAd() only switches the advert's button between its free
 * mark and a countdown. A tap on the advert leads through the ads dialog to haveLookedAd(), which
 * asks for the reward, and on to collectAdCard(), which lets the prize fly and then has the album
 * updated. The constructor builds both layouts first, since the updates find their labels by path.
 */
#include "src/Systems/Collection/Header/AlbumAdvertSlot.h"

#include "src/Common/ServerClock.h"
#include "src/Event/EventCenter.h"
#include "src/Model/DataCenter.h"
#include "src/Model/User.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Advantisement/AdvantisementControl.h"
#include "src/Systems/Advantisement/DoubleAdTagPlace.h"
#include "src/Systems/Collection/Album/AlbumSkin.h"
#include "src/Systems/Collection/CollectionEvents.h"
#include "src/Systems/Collection/Header/AlbumHeaderTools.h"
#include "src/Systems/CommonUI/CommonCountDownNode.h"
#include "src/UI/Banner.h"
#include "src/UI/Labels/CountDownLabel.h"
#include "src/UI/Popup/PopupController.h"

namespace {

constexpr const char* kRushSale = "card_rush_sale";

Value rushSaleState()
{
    return DataCenter::get("user.activity_data.40012");
}

// Held at 0 once the next day's start has passed, so no negative time reaches a label or the
// banner.
double secondsToNextCardAd()
{
    return std::max(0.0, ServerClock::getTsLeftTime(User::getInstance().getNextDayTs()));
}

/// The popup queue fetches the sale's package behind the loading mark.
void onClickSale()
{
    constexpr const char* kPopup = "card_rush_sale_popup";
    // The sale may have ended or sold out since the button was last updated. The tap then does
    // nothing.
    if (!AlbumAdvertSlot::checkCanPlayRushSale()) return;
    ActivityCenterControl::getInstance().preparePopup(kRushSale, kPopup);
    PopupController::getInstance().popupDialogDirectly(kPopup, {{"from", "collection_main"}});
}

// The leaving button narrows to nothing in 0.3 seconds and hides. The coming one is shown at once
// but with zero width, and waits those 0.3 seconds before it widens, so the two are not seen
// together and a flip takes 0.6 seconds.
void flipSlotButtons(Node& leaving, Node& coming)
{
    constexpr double kHalf = 0.3;
    leaving.run(sequence(scaleTo(kHalf, 0, 1), hide()));
    coming.setScale(0, 1);
    coming.run(sequence(show(), delay(kHalf), scaleTo(kHalf, 1)));
}

} // namespace

AlbumAdvertSlot::AlbumAdvertSlot(CreatorNode& album, Node& adNode, Node& saleNode)
    : album_(album), adNode_(adNode), saleNode_(saleNode)
{
    using AlbumHeaderTools::bindButton;
    AlbumSkin::buildLayout("node_ad", adNode);
    AlbumSkin::buildLayout("node_sale", saleNode);
    Node &ad = adNode.need("root"), &sale = saleNode.need("root");
    bindButton(ad.need<Button>("btn_ad"), ad, Button::Feedback::Zoom, [this] { onClickAd(); });
    bindButton(sale.need<Button>("btn_ad"), sale, Button::Feedback::Zoom, onClickSale);
    DoubleAdTagPlace::create(ad, {45, 48}, DoubleAdCountDown::Style::Icon);
    updateAd();
    updateRushSale();
}

bool AlbumAdvertSlot::isInUse()
{
    return AdvantisementControl::getInstance().checkWatchAds() || checkCanPlayRushSale();
}

bool AlbumAdvertSlot::checkCanPlayRushSale()
{
    Value state = rushSaleState(), bought = state["purchase_flag"];
    // Sold out takes all three flags: 1, 1, 0 still leaves an offer. A state without product_info
    // counts as sold out too.
    bool isSoldOut = state["product_info"].empty() || (bought[1] == 1 && bought[2] == 1 && bought[3] == 1);
    return !isSoldOut && ActivityCenterControl::getInstance().canPlay(kRushSale);
}

// --- Sharing the place ---

void AlbumAdvertSlot::updateRushSale()
{
    bool hasAd = AdvantisementControl::getInstance().checkWatchAds(), hasSale = checkCanPlayRushSale();
    auto& time = saleNode_.need<Label>("root.label_countdown");
    // Stopped before the check, so that a sale that is over leaves no old countdown running.
    CountDownLabel::stop(time);
    // One second after the countdown runs out everything is decided again, which takes the ended
    // sale off the place. With no time left, that pass starts no new countdown.
    if (double end = rushSaleState()["end_ts"].number(); hasSale && ServerClock::getTsLeftTime(end) > 0)
        CountDownLabel::start(
            time, [end] { return ServerClock::getTsLeftTime(end); },
            [this] { album_.run(sequence(delay(1), call([this] { updateRushSale(); }))); });
    // exchange() stores the new state and returns the old one. If the buttons took turns before
    // and still do, the running loop is left alone, as a restart would jump back to the sale in
    // the middle of a turn. Every other change goes on below.
    if (std::exchange(isAlternating_, hasAd && hasSale) && isAlternating_) return;

    // The loop runs on adNode_ and the flips on both buttons, so both are stopped. A flip that is
    // cut short can leave a width of 0, hence the scale.
    for (Node* button : {&adNode_, &saleNode_}) {
        button->stopAll();
        button->setScale(1);
    }
    saleNode_.setVisible(hasSale);
    // With both on offer the sale has the first turn, and the loop's first flip brings in the
    // advert.
    adNode_.setVisible(hasAd && !hasSale);
    if (isAlternating_) showAdAndSaleReqeat();
}

void AlbumAdvertSlot::showAdAndSaleReqeat()
{
    constexpr double kTurn = 5;
    // A flip starts every 5 seconds, at 5 to the advert, at 10 to the sale, and so on. The 0.6
    // seconds of the flip are part of the turn.
    adNode_.run(forever(sequence(delay(kTurn), call([this] { flipSlotButtons(saleNode_, adNode_); }),
                                 delay(kTurn), call([this] { flipSlotButtons(adNode_, saleNode_); }))));
}

// --- The advert ---

void AlbumAdvertSlot::updateAd()
{
    bool isUsed = AdvantisementControl::getInstance().getCollectionAdCount() > 0;
    Node& wait = adNode_.need("root.lbl_7");
    adNode_.need("root.free").setVisible(!isUsed);
    wait.setVisible(isUsed);
    // Each call adds a new countdown node, so the one of an earlier call has to go first.
    wait.removeAllChildren();
    if (!isUsed) return;
    auto& countdown = wait.add(std::make_shared<CommonCountDownNode>());
    countdown.setScale(0.7f);
    countdown.setPosition(5, 0);
    countdown.time_label().setPosition(5, countdown.time_label().y());
    countdown.bg().setOpacity(0);
    countdown.updateWithTime(secondsToNextCardAd);
}

void AlbumAdvertSlot::onClickAd()
{
    AdvantisementControl& ads = AdvantisementControl::getInstance();
    if (ads.getCollectionAdCount() > 0)
        return Banner::show("More chances in " + ServerClock::formatTime(secondsToNextCardAd()) + "!");
    // From the request to its answer no second dialog opens, and so no second reward is asked for.
    if (isRewardAwaited_) return;
    // The dialog may outlast the slot. The handle is then empty and the answer is false.
    ads.openAdsDialog("card",
                      [slot = Handle<AlbumAdvertSlot>(*this)] { return slot && slot->haveLookedAd(); });
}

bool AlbumAdvertSlot::haveLookedAd()
{
    // An album that is closing asks for no reward, and the dialog is told so by false.
    if (album_.isHiding()) return false;
    isRewardAwaited_ = true;
    // Also serves the failure path, with an empty AdReward, so the awaiting flag is cleared
    // whether or not a reply comes.
    auto answered = [slot = Handle<AlbumAdvertSlot>(*this)](const AdReward& reward) {
        if (slot) slot->isRewardAwaited_ = false;
        if (slot) slot->collectAdCard(reward);
    };
    AdvantisementControl::getInstance().sendDialogTypeToWin("card", {answered, [answered] { answered({}); }});
    return true;
}

void AlbumAdvertSlot::collectAdCard(const AdReward& reward)
{
    // Only a refusal that came with a reply shows the banner. An empty reply proves nothing about
    // the day's limit, so it goes on to flyFrom().
    bool isUnanswered = reward.prize.reply().empty();
    if (reward.prize.isRefused() && !isUnanswered) return Banner::show("No more advert rewards today.");
    // stepPrize is copied because `reward` may be gone when the first prize has landed. The album
    // is updated even if the button no longer exists; only the second flight needs it as its
    // start.
    reward.prize.flyFrom(adNode_, [from = Handle<Node>(adNode_), stepPrize = reward.stepPrize] {
        EventCenter::pushEvent(EVENTNAMES::COLLECTION::UPDATE_MAIN, Value::table());
        if (from) stepPrize.flyFrom(*from);
    });
}

/*
 * Leads a player who is short of coins through a chain of dialogs, one at a time, until he has
 * bought something, has been helped or no step is left. `outOfCoins` gathers the steps that apply
 * in `rets_`; `handleOutOfCoins` takes out the next one and runs it, and the callback given to its
 * dialog usually leads back there. A purchase ends the chain through `stop`, which also raises
 * `chainNumber_`, so that callbacks left over from the old chain do nothing.
 */
#include "src/Systems/OutOfCoins/DialogControl.h"

#include "src/Common/CurrentScene.h"
#include "src/Common/Feature.h"
#include "src/Event/EventNames.h"
#include "src/Model/DataCenter.h"
#include "src/Model/User.h"
#include "src/Model/libMM.h"
#include "src/Ports/Ads.h"
#include "src/Ports/OutOfCoins.h"
#include "src/Ports/Services.h"
#include "src/Systems/CommonRewards/Balance.h"
#include "src/Systems/Community/CommunityController.h"
#include "src/Systems/HeaderFooter/HeaderFooterControl.h"
#include "src/Systems/OutOfCoins/HotDeals.h"
#include "src/Systems/OutOfCoins/LowestFreeControl.h"
#include "src/Systems/Store/PromotionControl.h"
#include "src/UI/Popup/OnScreen.h"
#include "src/UI/Popup/PopupController.h"

#include <algorithm>

namespace {

constexpr const char* kPurchasesInStore = "popup_purchase_success_count"; // the store raises it
constexpr const char* kChains = "ooc_chain_count";

Value fromOutOfCoins()
{
    return {{"from", "ooc"}};
}

void queueOffer(const std::string& key, const Value& data, Once<Value> closed)
{
    PopupController::getInstance().addDialogToPopupTail(key, data, std::move(closed));
}

} // namespace

const Feature<DialogControl> dialogControlFeature;

DialogControl::DialogControl() : Controller(ResetTurn::DialogControl)
{
    for (const char* bought : {EVENTNAMES::STORE::COLLECT_STORE, EVENTNAMES::PURCHASE::PURCHASE_SUCCESS})
        onEvent(bought, [this](const Value&) { stop(); });
    Ports::OutOfCoins::outOfCoins.provide(*this, &DialogControl::outOfCoins);
}

void DialogControl::reset()
{
    rets_.clear();
    lowestFreeMarker_ = {};
}

void DialogControl::stop()
{
    reset();
    inProcess_ = false;
    ++chainNumber_;
}

bool DialogControl::isABTest() const
{
    // User 160 gives 160 % 159 = 1, an odd rest, and is in the test; user 161 gives 2 and is not.
    return User::getInstance().getUserID() % 159 % 2 == 1;
}

void DialogControl::outOfCoins(std::optional<double> minBet)
{
    if (inProcess_ || LowestFreeControl::getInstance().isFreeSpinDue()) return;
    reset();
    inProcess_ = true;
    minBet_ = minBet;
    DataCenter::set("config.oocTag", 1);

    const User& user = User::getInstance();
    rets_ = {Step::OutOfCoins, Step::Store, Step::AdFreeCoins};
    rets_.insert(PromotionControl::getInstance().isCanBuyStarterPack() ? Step::StarterPack : Step::HotDeal);
    if (Ports::Ads::hasDoubleAdRewards() && user.isFirstPurchase()) rets_.insert(Step::DoubleAdRewards);
    if (CommunityController::getInstance().checkIsPopup()) rets_.insert(Step::CommunityPop);
    // Has to follow the sales above, since it chooses among what `rets_` holds by now; the free
    // steps below are added after the choice.
    keepOneSale();
    double coins = user.getCoins();
    // With 50 coins and a `minBet` of 80 the wheel is added; with no coins left, the free coins.
    // Without `minBet` the first test fails for any balance.
    if (coins > 0 && coins < minBet.value_or(0))
        rets_.insert(Step::LowestFreeWheel);
    else if (coins <= 0 || LowestFreeControl::getInstance().areFreeCoinsDue())
        rets_.insert(Step::LowestFree);
    handleOutOfCoins();
}

/// Who has run out of coins stops playing when he has to decline one sale after the other before he is
/// helped. So each chain has a single one, and the next chain the next.
void DialogControl::keepOneSale()
{
    std::vector<Step> sales;
    for (const auto& [step, run] : stepsInTurn())
        if (step < Step::CommunityPop && rets_.contains(step)) sales.push_back(step);
    int64_t chains = libMM::getIntegerForKey(kChains);
    libMM::setIntegerForKey(kChains, static_cast<double>(chains + 1));
    // The stored count goes through the sales in turn: with three of them, a count of 4 keeps
    // index 4 % 3 = 1, the second. If there are none, the loop does not run and nothing is divided
    // by zero.
    for (Step sale : sales)
        if (sale != sales[static_cast<size_t>(chains) % sales.size()]) rets_.erase(sale);
}

void DialogControl::setLowestFreeSpinCoins(const Value& marker)
{
    if (!inProcess_) return; // a prize in the marker is credited when its last holder drops it
    // Lets the chain go on to `lowest_free` after the wheel, whose callback stops it otherwise.
    rets_.insert(Step::LowestFree);
    lowestFreeMarker_ = marker;
}

DialogControl::Steps DialogControl::stepsInTurn() const
{
    using Self = DialogControl;
    Steps order = {
        {Step::StarterPack, &Self::starter_pack},
        {Step::DoubleAdRewards, &Self::double_ad_rewards},
        {Step::OutOfCoins, &Self::out_of_coins},
        {Step::HotDeal, &Self::hot_deal},
        {Step::Store, &Self::store},
        {Step::CommunityPop, &Self::community_pop},
        {Step::AdFreeCoins, &Self::ad_free_coins},
        {Step::LowestFreeWheel, &Self::lowest_free_wheel},
        {Step::LowestFree, &Self::lowest_free},
    };
    // The first three turn from starter pack, ads, out of coins into out of coins, starter pack,
    // ads; the rest keeps its order.
    if (!isABTest()) std::rotate(order.begin(), order.begin() + 2, order.begin() + 3); // OutOfCoins is first
    return order;
}

void DialogControl::handleOutOfCoins()
{
    // `erase` both asks and removes, so a step with nothing to show can simply call this method
    // again without being met a second time.
    for (const auto& [step, run] : stepsInTurn())
        if (rets_.erase(step)) return (this->*run)();
    goOnPlaying();
}

/// With a bet for which the coins last.
void DialogControl::goOnPlaying()
{
    if (auto footer = HeaderFooterControl::getInstance().getCurFooter()) footer->goOnWithSmallerBet();
    stop();
}

Once<Value> DialogControl::whenClosed(std::function<void(const Value&)> closed)
{
    // Remembers the chain in which the callback was made; once that chain has been stopped the
    // numbers differ, and the callback is ignored.
    auto isCurrent = [self = Handle(*this), number = chainNumber_] {
        return self && self->chainNumber_ == number;
    };
    return {[isCurrent, closed = std::move(closed)](const Value& result) {
                if (isCurrent()) closed(result);
            },
            [this, isCurrent] {
                if (isCurrent()) stop();
            }};
}

Once<Value> DialogControl::continuation()
{
    return whenClosed([this](const Value&) { handleOutOfCoins(); });
}

// --- The steps ---

void DialogControl::starter_pack()
{
    PromotionControl::getInstance().popupStarterPackDialog(OpenStyle::Tail, fromOutOfCoins(), continuation());
}

void DialogControl::double_ad_rewards()
{
    queueOffer("double_ad_rewards_popup", fromOutOfCoins(), continuation());
}

void DialogControl::out_of_coins()
{
    libMM::setIntegerForKey(kPurchasesInStore, 0);
    PromotionControl::getInstance().popupOOCDialog(OpenStyle::Tail, Value::table(), continuation());
}

void DialogControl::hot_deal()
{
    // The first that applies wins: the money bank, then a popup that `HotDeals` picks, then the
    // general deal.
    if (Services::isTrue("moneyBankCtl.getBoxHalfState"))
        Services::ask("moneyBankCtl.openMoneyBankMainDialog", {{"style", 2}, {"from", "ooc"}},
                      continuation());
    else if (const char* popup = HotDeals::choosePopup())
        queueOffer(popup, fromOutOfCoins(), continuation());
    else
        PromotionControl::getInstance().popupDealDialog(OpenStyle::Tail, fromOutOfCoins(), continuation());
}

void DialogControl::store()
{
    // Set to zero before the store opens, so that any other value at its closing means a purchase,
    // after which the chain ends.
    libMM::setIntegerForKey(kPurchasesInStore, 0);
    auto closed = whenClosed([this](const Value& tookFreeCoins) {
        if (libMM::getIntegerForKey(kPurchasesInStore) != 0) return stop();
        tookFreeCoins.boolean() ? goOnPlaying() : handleOutOfCoins();
    });
    PromotionControl::getInstance().popupStoreDialog(OpenStyle::Tail, {{"index", 1}, {"from", "ooc"}},
                                                     closed);
}

void DialogControl::community_pop()
{
    queueOffer("community_dialog", fromOutOfCoins(),
               whenClosed([this](const Value&) { goOnWhenPaid(continuation()); }));
}

/// A card may lead to a dialog that pays, and its prize be on the way. The next steps look at the coins.
void DialogControl::goOnWhenPaid(const Once<Value>& next)
{
    OnScreen::await(Layer::Win, [next] { Balance::getInstance().whenAnswered([next] { next({}); }); });
}

void DialogControl::ad_free_coins()
{
    if (!Ports::Ads::checkCanPopupEnterLobby()) return handleOutOfCoins();
    queueOffer("ad_free_coins", {{"type", "ooc"}}, continuation());
}

void DialogControl::lowest_free_wheel()
{
    // The coins are looked at again, since an earlier step may have paid some. `isShort` also
    // proves that `minBet_` has a value, which is needed below.
    bool isShort = minBet_ && User::getInstance().getCoins() < *minBet_;
    if (!isShort || !CurrentScene::inTheme()) return handleOutOfCoins();
    queueOffer(
        "lowest_free_wheel", {{"isPlayMusic", true}, {"minBet", *minBet_}},
        whenClosed([this](const Value&) { rets_.contains(Step::LowestFree) ? handleOutOfCoins() : stop(); }));
}

void DialogControl::lowest_free()
{
    // The marker is moved out, so that the controller holds it no longer and its prize does not
    // have to wait for the next `reset`.
    Value data = lowestFreeMarker_.isTable() ? std::exchange(lowestFreeMarker_, {}) : Value::table();
    data.set("isPlayMusic", true);
    if (minBet_) data.set("minBet", *minBet_);
    queueOffer("lowest_free", data, whenClosed([this](const Value&) { goOnPlaying(); }));
}

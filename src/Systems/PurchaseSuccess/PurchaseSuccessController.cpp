#include "src/Systems/PurchaseSuccess/PurchaseSuccessController.h"

#include "engine/core/Log.h"
#include "src/Common/Feature.h"
#include "src/Controllers/Purchase/PurchaseProtocol.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/DataCenter.h"
#include "src/Ports/Activities.h"
#include "src/Ports/ChargeBonus.h"
#include "src/Systems/CommonRewards/PrizeParcel.h"
#include "src/UI/Popup/OnScreen.h"

namespace {

/// The pass's dialog plays its unlocking and calls back. Without a dialog the callback is dropped.
bool unlockPass(const Value&, const Value& collected, const Once<>& next)
{
    return EventCenter::pushEvent(
        EVENTNAMES::STORE::UNLOCK_PASS,
        {{"type", "holiday_pass"}, {"id", collected["act_id"]}, {"callback", callable(next)}});
}

/// What a purchase has to tell opens over the dialogs, but neither over a loading screen nor a celebration.
Chain::Step inTurn(const std::string& name, const std::function<void(const Once<>& next)>& run)
{
    return {name, [run](const Once<>& next) { OnScreen::await(Layer::Dialog, [run, next] { run(next); }); }};
}

/// The buyer's line for the popup. That of an ended event's goods would promise what has not come: the server
/// pays something else in their place.
Value tipOf(const Value& extraParams)
{
    bool isOver = extraParams["event"] && !Ports::Activities::canPlay(extraParams["event"].text());
    return isOver ? Value("The event has ended. This comes in its place.") : extraParams["tip"];
}

} // namespace

const Feature<PurchaseSuccessController> purchaseSuccessFeature;

PurchaseSuccessController::PurchaseSuccessController()
{
    using Self = PurchaseSuccessController;
    Ports::Purchase::resetSuccess.provide(*this, &Self::reset);
    Ports::Purchase::batchActivateCheckItems.provide(*this, &Self::batchActivateCheckItems);
    Ports::Purchase::registerDynamicFunctions.provide(*this, &Self::registerDynamicFunctions);
    Ports::Purchase::registerExtraParams.provide(*this, &Self::registerExtraParams);
    Ports::Purchase::handlePurchaseSuccess.provide(*this, &Self::handlePurchaseSuccess);
    Ports::Purchase::collectHeldPurchase.provide(*this, [this](const Value& reply, OpenStyle openStyle) {
        add({reply.deepCopy(), openStyle, {}});
    });
    Ports::Purchase::isProcessingSuccess.provide(*this, &Self::isProcessing);
    Ports::Purchase::afterSuccess.provide(*this, &Self::registerCallback);
}

void PurchaseSuccessController::batchActivateCheckItems(const std::vector<std::string>& keys)
{
    for (const std::string& key : keys)
        if (std::ranges::count(next_.keys, key) == 0) next_.keys.push_back(key);
}

void PurchaseSuccessController::registerDynamicFunctions(const std::map<std::string, CheckFunc>& functions)
{
    for (const auto& [key, function] : functions) next_.functions[key] = function;
}

void PurchaseSuccessController::registerExtraParams(const Value& params)
{
    if (!params.empty()) next_.extraParams = params;
}

void PurchaseSuccessController::registerCallback(const Once<>& done)
{
    if (!isProcessing()) return done();
    callbacks_.push_back(done);
}

void PurchaseSuccessController::handlePurchaseSuccess(const Value& reply, OpenStyle openStyle)
{
    next_.functions.emplace("unlock_pass", unlockPass);
    add({reply.deepCopy(), openStyle, std::exchange(next_, {})});
}

void PurchaseSuccessController::add(Purchase purchase)
{
    auto isSame = [&](const Purchase& other) { return other.reply["orderId"] == purchase.reply["orderId"]; };
    if (std::ranges::any_of(purchases_, isSame)) return;
    purchases_.push_back(std::move(purchase));
    if (purchases_.size() == 1) collect();
}

/// Without a reply, the refreshed balance has brought either the rewards or the purchase, to be collected
/// again.
void PurchaseSuccessController::collect()
{
    collect_.send({{"order_id", purchases_.front().reply["orderId"]}},
                  {[this](const Prize& prize) { show(prize); }, [this] { show({}); }});
}

void PurchaseSuccessController::onCollected(const Value& reply)
{
    DataCenter::set(PurchaseProtocol::kStoredReply, reply.at("disconnections.store").deepCopy());
    Ports::Activities::updateActivityData(reply);
}

void PurchaseSuccessController::show(const Prize& prize)
{
    const Purchase& purchase = purchases_.front();
    Value collected = prize.isRefused() ? Value::table() : prize.reply();
    if (!prize.isRefused())
        errors::guard("purchase",
                      [&] { EventCenter::pushEvent(EVENTNAMES::STORE::COLLECT_STORE, collected); });

    // The popup alone holds the prize, so that it is credited as soon as the popup is gone.
    Value data{{"prize", PrizeParcel::wrap(prize)}, {"tip", tipOf(purchase.checks.extraParams)}};
    auto popup = [data, openStyle = purchase.openStyle](const Once<>& next) {
        Value own = data.deepCopy();
        data.removeAll();
        if (PrizeParcel::unwrap(own["prize"]).empty()) return next();
        PopupController::getInstance().open(openStyle, "purchase_success", own,
                                            [next](const Value&) { next(); });
    };
    std::vector<Chain::Step> steps{inTurn("purchase rewards", popup)};
    for (const std::string& key : purchase.checks.keys)
        if (auto check = purchase.checks.functions.find(key); check != purchase.checks.functions.end())
            steps.push_back(
                inTurn(key, [run = check->second, reply = purchase.reply, collected](const Once<>& next) {
                    if (!run(reply, collected, next)) next();
                }));
    // After a failed collect the boosters would hold up its retry. The lobby offers them too.
    if (!prize.isRefused())
        steps.push_back(inTurn("first purchase", std::cref(Ports::ChargeBonus::createChargeBonusDialog)));
    chain_.start(std::move(steps), [this] { finish(); });
}

void PurchaseSuccessController::finish()
{
    purchases_.pop_front();
    if (isProcessing()) collect();
    EventCenter::pushEvent(EVENTNAMES::STORE::CLOSE_PURCHASE_SUCCESS_DIALOG);
    if (isProcessing()) return;
    for (const Once<>& done : std::exchange(callbacks_, {})) errors::guard("purchase", done);
}

/*
 * Pays for purchases with the player's bucks and sends the player to the web shop to get more.
 * consume() sends the item and coupon and leaves a request waiting; the reply comes to
 * onConsumed(), which either opens the failure dialog or hands the purchase to PurchaseControl.
 * openWebShopWeb() notes in isInWebShop_ that the player has left, and the next return to the
 * foreground reads and clears that note to reconnect.
 */
#include "src/Systems/PaymentChoice/TicketControl.h"

#include "rules/Store/StoreItems.h"
#include "src/Common/Feature.h"
#include "src/Common/Links.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Controllers/Purchase/PurchaseProtocol.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/DataCenter.h"
#include "src/Model/User.h"
#include "src/Network/Keeper.h"
#include "src/Ports/Balance.h"
#include "src/Ports/Store.h"
#include "src/Ports/Tickets.h"

const Feature<TicketControl> ticketFeature;
const KeptBlock bucksBlock{"bucks"};

TicketControl::TicketControl()
{
    on(CONSUME_USER_BUCKS, [this](const Value& reply) { onConsumed(reply, Refusal::usual(reply)); });
    onEvent(EVENTNAMES::SYSTEM::ENTER_FOREGROUND, [this](const Value&) {
        constexpr double kTimeToBook = 1; // until the server has heard of the payment
        // The flag is cleared as it is read, so one visit to the shop causes one reconnect and
        // other returns to the foreground cause none.
        if (!std::exchange(isInWebShop_, false)) return;
        // Each new connection is told what was bought.
        TimerCallFunc::addCallFunc([] { Socket::getInstance().reconnect(); }, kTimeToBook, *this);
    });
    Ports::Tickets::canUseForPayment.provide(*this, canUseForPayment);
    Ports::Tickets::openWebShopWeb.provide(*this, &TicketControl::openWebShopWeb);
    Ports::Tickets::isConversionTargetUser.provide(*this, [] { return false; }); // bucks have no adverts
}

double TicketControl::getBucks()
{
    return DataCenter::get("user.bucks").number();
}

bool TicketControl::canUseForPayment(int64_t, double price)
{
    // A price of 0 or less is turned down before the balance is looked at, so free goods do not
    // count as payable in bucks.
    return price > 0 && getBucks() >= STORE_ITEMS::bucksFor(price);
}

void TicketControl::consume(const Value& storeId, const Value& couponId)
{
    // When the server has charged, its blocks have brought the purchase by then.
    auto unanswered = [] { EventCenter::pushEvent(EVENTNAMES::PURCHASE::PURCHASE_FAILED); };
    consume_.send(CONSUME_USER_BUCKS,
                  {{"item_id", storeId}, {"coupon_id", couponId == 0 ? Value() : couponId}},
                  {[] {}, unanswered});
}

void TicketControl::onConsumed(const Value& reply, bool isRefused)
{
    // A reply that no request waits for is ignored, so a purchase is not reported twice.
    if (!consume_.waiting()) return;
    if (isRefused)
        return Ports::Store::openPurchaseFailDialog({{"can_not_buy", true}, {"msg", "can_not_buy"}});
    consume_.finish();
    if (!reply["bucks"].exists()) Ports::Balance::awaitState([] {}); // the refreshed blocks have them
    PurchaseControl::getInstance().onNewPaySuccess(reply, CONSUME_USER_BUCKS);
}

void TicketControl::openWebShopWeb(const std::string& from)
{
    isInWebShop_ = Links::openUrl(Links::table()["webShop"].text() + "?account=" +
                                  std::to_string(User::getInstance().getUserID()) + "&from=" + from);
}

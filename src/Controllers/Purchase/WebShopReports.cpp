/*
 * Collects web shop items from a login, a reconnect or the gift list, tracks each as a purchase
 * and confirms the batch to the server with its highest id. While a confirmation is awaited, items
 * from the gift list wait in the queue, and the server's answer releases them.
 */
#include "src/Controllers/Purchase/WebShopReports.h"

#include "src/Common/Feature.h"
#include "src/Controllers/Purchase/PurchaseAnalytics.h"
#include "src/Model/User.h"
#include "src/Network/Socket.h"

namespace {

constexpr const char* kConfirmReports = "confirm_adjust_web_pay";

} // namespace

const Feature<WebShopReports> webShopReportsFeature;

WebShopReports::WebShopReports() : Controller(ResetTurn::PurchaseControl)
{
    for (const char* command : {"login", "reconnect"}) on(command, &WebShopReports::onLoginWebShopAdjust);
    on("get_gift_list", [this](const Value& reply) { onWebShopAdjustNewFromInbox(reply["web_adjust_new"]); });
    on(kConfirmReports, [this](const Value&) {
        isReporting_ = false;
        processWebShopAdjustQueue();
    });
}

void WebShopReports::reset()
{
    queue_.clear();
    isReporting_ = false;
}

void WebShopReports::onLoginWebShopAdjust(const Value& reply)
{
    if (!reply["web_adjust_upload"].isTable()) return;
    // Items up to `web_adjust_id` are left out: with 7, of the ids 6, 7 and 8 only 8 is queued.
    for (const Value& item : reply["web_adjust_upload"].list())
        if (item[1].toNumber() > reply["web_adjust_id"].toNumber()) queue_.push_back(item);
    // Not held back by `isReporting_`, so an answer lost with the old connection cannot block
    // these reports.
    processWebShopAdjustQueue();
}

void WebShopReports::onWebShopAdjustNewFromInbox(const Value& items)
{
    for (const Value& item : items.list()) queue_.push_back(item);
    if (!isReporting_) processWebShopAdjustQueue();
}

void WebShopReports::processWebShopAdjustQueue()
{
    double highestId = 0;
    for (const Value& item : std::exchange(queue_, {})) {
        PurchaseAnalytics::trackPurchaseSuccessAnalytics(
            {}, item[2].toNumber(),
            {{"price", item[2].toText()},
             {"user_id", std::to_string(User::getInstance().getUserID())},
             {"estimatedPublisherNetAmount", item[3].toNumber()},
             {"is_token", 1}});
        highestId = std::max(highestId, item[1].toNumber());
    }
    // An empty queue ends here, so the answer to the last confirmation does not set off another.
    if (highestId <= 0) return;
    isReporting_ = true;
    Socket::getInstance().send(kConfirmReports, {{"id", highestId}});
}

#include "server/commands/Purchase/WebPayment.h"

#include "engine/core/Text.h"
#include "platform/sdk/BrowserSimulator.h"
#include "rules/Store/StoreItems.h"
#include "server/commands/Purchase/Orders.h"

namespace {

/// The player's latest payment link: {id, item, request, state}. It is "open", "paid" or "cancelled".
Value linkOrder(Call& call)
{
    return Orders::ledger(call, "link");
}

Value acceptLinkOrder(Call& call)
{
    Value order = linkOrder(call);
    return Orders::accept(call, order["id"].text(), order["item"].integer(), Order::Payment::Link,
                          order["request"]);
}

/// The client reports the revenue of such a purchase, and confirms that by its number.
void acceptShopOrder(Call& call, const Receipt& receipt)
{
    constexpr double kNetShare = 0.95;
    double price =
        Orders::accept(call, receipt.orderId, receipt.item, Order::Payment::WebShop, {})["price"].number();
    Value unreported = Orders::ledger(call, "unreported");
    unreported.add(Value::list(
        {Orders::ledger(call, "paid").count(), price, std::round(price * kNetShare * 100) / 100}));
}

/// The payment service's notice. It gets no reply. A page stays open in the browser, so its order may have
/// been cancelled or replaced meanwhile; the money is taken all the same, and the item is delivered.
Value webPayment(Call& call)
{
    auto receipt = Orders::readReceipt(call);
    if (!receipt || receipt->platform != "web" || Orders::ledger(call, "paid").has(receipt->orderId))
        return {};
    const Product* product = Product::ofItem(receipt->item);
    Value order = linkOrder(call);
    if (product && product->number == STORE_ITEMS::kBucksProduct) {
        acceptShopOrder(call, *receipt);
    } else if (order["id"] == receipt->orderId && order["item"] == receipt->item) {
        order.set("state", "paid");
        call.push("payment_link_check", acceptLinkOrder(call));
    } else {
        call.push("payment_link_check",
                  Orders::accept(call, receipt->orderId, receipt->item, Order::Payment::Link, {}));
    }
    return {};
}

Value cancelLink(Call& call)
{
    constexpr int kNoOrder = 3, kPaid = 4;
    Value order = linkOrder(call);
    if (!order["state"]) return {{"err_code", kNoOrder}};
    if (order["state"] == "paid") return {{"err_code", kPaid}};
    order.set("state", "cancelled");
    return {{"isOrderCancelled", 1}};
}

Value checkLink(Call& call)
{
    constexpr int kNoOrder = 8, kNoResult = 9, kNotPaid = 10;
    Value state = linkOrder(call)["state"];
    if (state != "paid") return {{"err_code", state == "open" ? kNotPaid : kNoOrder}};
    Value reply = acceptLinkOrder(call);
    return reply["order_status"] == Orders::Verified ? reply : Value{{"err_code", kNoResult}};
}

Value confirmReports(Call& call)
{
    Value unreported = Orders::ledger(call, "unreported");
    while (unreported.length() > 0 && unreported[1][1].number() <= call.fields["id"].number())
        unreported.removeItem(1);
    return Value::table();
}

/// A login or a reconnect lists all that is not confirmed; the inbox only what the client was never told of.
void tellUnreported(Call& call, const Value& reply)
{
    if (call.command == "enter_lobby") return; // a refreshed balance reports nothing
    bool isInbox = call.command == "get_gift_list";
    Value history = Orders::ledger(call, "history"), items = Value::table();
    for (const Value& item : Orders::ledger(call, "unreported").list())
        if (!isInbox || item[1].number() > history["told"].number()) items.add(item);
    if (items.empty()) return;
    history.set("told", items[static_cast<int>(items.length())][1]);
    reply.set(isInbox ? "web_adjust_new" : "web_adjust_upload", items);
}

const Addition unreportedAdditions[] = {{"login", tellUnreported}, {"get_gift_list", tellUnreported}};
const Command webPaymentCommands[] = {
    {"web_payment", webPayment},
    {"payment_link_cancel", cancelLink},
    {"payment_link_check", checkLink},
    {"confirm_adjust_web_pay", confirmReports},
};

} // namespace

Value WebPayment::openOrder(Call& call, int64_t item)
{
    STORE_ITEMS::Item product = STORE_ITEMS::find(item).value();
    Value terms = Orders::webTerms(call), order = linkOrder(call);
    if (terms["open"] != 1 || product.price < terms["min_price"].number()) return {};
    order.set("id", Orders::newId(call));
    order.set("item", item);
    order.set("request", {{"coupon_id", call.fields["coupon_id"]}, {"pay_tag", call.fields["product_name"]}});
    order.set("state", "open");
    std::string address = std::string(BrowserSimulator::kPaymentPage) +
                          "checkout?order=" + order["id"].text() +
                          "&account=" + std::to_string(call.player().id) + "&item=" + std::to_string(item) +
                          "&product=" + product.productId() + format("&price=%.2f", product.price);
    return {{"checkoutUrl", address}, {"bi_url", address}};
}

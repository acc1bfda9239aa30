/*
 * Shows the address of an openURL to the player, or opens a PaymentSheet if it is the payment page
 * with an item. When the sheet ends, leavePaymentPage acts for the page: it sends the receipt of a
 * paid order and prepares the link of a failed one. Only then does it tell the game that it left
 * and came back, so that the game finds these in place on its return.
 */
#include "platform/sdk/BrowserSimulator.h"

#include "engine/core/Text.h"
#include "platform/SocketBridge.h"
#include "platform/sdk/PaymentSheet.h"
#include "platform/sdk/Receipt.h"

namespace {

Value queryOf(const std::string& address)
{
    Value query = Value::table();
    // From "?item=7&price=5&x" this takes item and price; a part without exactly one "=" is left
    // out.
    for (const std::string& pair : split(address.substr(address.find('?') + 1), '&'))
        if (auto parts = split(pair, '='); parts.size() == 2) query.set(parts[0], parts[1]);
    return query;
}

void leavePaymentPage(const Value& query, PaymentSheet::Outcome outcome)
{
    using enum PaymentSheet::Outcome;
    SocketBridge& game = SocketBridge::getInstance();
    if (outcome == Succeed || outcome == Silent) {
        Receipt receipt{"web", query["product"].text(),
                        query.has("order") ? query["order"].text() : Receipt::newOrderId(),
                        Value(query["account"].toNumber()).integer(),
                        Value(query["item"].toNumber()).integer()};
        game.sendTable(Value::list({"web_payment", {{"data", receipt.write()}}}));
    }
    if (outcome == Fail)
        SdkSimulator::of(Sdk::Kind::Attribution).setReplyOnce("takeDeepLink", "PAYMENT_LINK");
    if (outcome == Silent) return;
    game.enterBackground();
    game.enterForeground();
}

} // namespace

Value BrowserSimulator::ask(const std::string& operation, const Value& arguments)
{
    std::string address = arguments["url"].text();
    Value query = queryOf(address);
    if (operation == "openURL" && address.starts_with(kPaymentPage) && query.has("item")) {
        // A query writes a space as "+", so "Gold+bag" is shown as "Gold bag".
        PaymentSheet{"Test web shop", replaceAll(query["name"].text("In-game purchase"), "+", " "),
                     "$" + query["price"].text(), [query](auto outcome) { leavePaymentPage(query, outcome); }}
            .open();
    } else if (operation == "openURL" && show) {
        show(address);
    }
    return SdkSimulator::ask(operation, arguments);
}

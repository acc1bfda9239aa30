/*
 * Builds the analytics records of the purchase flow and its debug lines. A log line copies a fixed
 * list of fields and shortens tokens and receipts, so a new field stays out of the log until its
 * name is listed here.
 */
#include "src/Controllers/Purchase/PurchaseProtocol.h"

#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "src/Config/ClientRecord.h"

namespace {

std::string maskToken(const std::string& token)
{
    // Up to this length nothing is shown. A token of 13 characters shows its first 6 and last 4,
    // which leaves 3 hidden.
    constexpr size_t kLongestHidden = 12;
    if (token.size() <= kLongestHidden) return "***";
    return token.substr(0, 6) + "..." + token.substr(token.size() - 4);
}

Value summaryOf(const Value& fields)
{
    Value summary = Value::table();
    for (const char* name : {"cmd", "item_id", "count", "coupon_id", "where", PAYTAG, "buy_status",
                             "order_status", "status", "type", "price", "productId", "product_id", "orderId",
                             "order_id", "platform", "purchaseState", "acknowledged"})
        summary.set(name, fields[name]);
    for (const char* name : {"purchaseToken", "purchase_token", "token"})
        if (fields.has(name)) summary.set("purchaseToken", maskToken(fields[name].toText()));
    // A receipt in JSON is summed up by the same rules; other text is masked like a token.
    if (fields["data"].isText()) {
        Value payload = json::parse(fields["data"].text()).value;
        summary.set("data", payload.isTable() ? summaryOf(payload) : Value(maskToken(fields["data"].text())));
    }
    return summary;
}

} // namespace

void PurchaseProtocol::record(int aid, const Value& fields)
{
    // Set first, so a field of the caller with the same name replaces the default.
    Value all{{"pid", PID::store_purchase}, {"aid", aid}, {"action", "store_buy"}};
    for (const auto& [name, value] : fields.fields()) all.set(name, value);
    send_codeInfo_VL(Splunk_Type::ACTION, all);
}

void PurchaseProtocol::print(const std::string& what, const Value& fields)
{
    logs::debug("PurchaseProtocol: " + what + " " + json::write(summaryOf(fields)));
}

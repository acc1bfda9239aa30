/*
 * Writes and reads the JSON receipt of a simulated payment. Its purchaseToken is the SHA-256 of
 * the other fields, and read computes it again to compare. Order ids come from a count in the
 * Store.
 */
#include "platform/sdk/Receipt.h"

#include "engine/core/Digest.h"
#include "engine/core/Json.h"
#include "engine/io/Store.h"
#include "platform/Device.h"

namespace {

std::string tokenOf(const Receipt& receipt)
{
    // The order of this list is part of the token: after a change, receipts written before would
    // no longer be read.
    return Digest::sha256(json::write(
        Value::list({receipt.platform, receipt.productId, receipt.orderId, receipt.account, receipt.item})));
}

} // namespace

std::string Receipt::write() const
{
    return json::write({{"platform", platform},
                        {"productId", productId},
                        {"orderId", orderId},
                        {"account", account},
                        {"item", item},
                        {"purchaseToken", tokenOf(*this)}});
}

std::optional<Receipt> Receipt::read(const std::string& text)
{
    Value fields = json::parse(text).value;
    Receipt receipt{fields["platform"].text(), fields["productId"].text(), fields["orderId"].text(),
                    fields["account"].integer(), fields["item"].integer()};
    if (fields["purchaseToken"].text() != tokenOf(receipt)) return std::nullopt;
    return receipt;
}

std::string Receipt::newOrderId()
{
    constexpr const char* kCount = "simulated_orders";
    int64_t count = Store::shared().integer(kCount) + 1;
    Store::shared().set(kCount, count);
    // The count tells the orders of one device apart, and the digest those of different devices;
    // the third order ends in "-3".
    return Digest::sha256(Device::shared().id()).substr(0, 8) + "-" + std::to_string(count);
}

#include "engine/core/Digest.h"
#include "platform/Secrets.h"
#include "rules/Store/StoreItems.h"
#include "server/commands/Purchase/Orders.h"
#include "server/commands/Purchase/WebPayment.h"

namespace {

enum Availability { Allowed = 0, PurchaseHeld = 2, NotOnSale = 3, NoSuchItem = 5, NoWebOrder = 6 };

Value checkNewPay(Call& call)
{
    if (Value held = Orders::disconnections(call); held["store"])
        return {{"err_code", PurchaseHeld}, {"disconnections", held}};
    int64_t item = call.fields["item_id"].integer();
    const Product* product = Product::ofItem(item);
    if (!product || product->number == STORE_ITEMS::kBucksProduct) return {{"err_code", NoSuchItem}};
    auto offer = product->offerOf(call, item);
    if (!offer) return {{"err_code", NotOnSale}};
    Orders::promise(call, item, *offer);
    if (call.fields["payment_link_flag"] != 1) return {{"err_code", Allowed}};
    Value link = WebPayment::openOrder(call, item);
    return {{"err_code", link ? Allowed : NoWebOrder}, {"payment_link_info", link}};
}

/// The receipt alone says what was bought: the client's `item_id` is only its guess from the product.
Value newPay(Call& call)
{
    auto receipt = Orders::readReceipt(call);
    if (!receipt) return {{"order_status", Orders::Refused}, {"status", 1}};
    call.fields.set("data", {});
    return Orders::accept(call, receipt->orderId, receipt->item, Order::Payment::Store, call.fields);
}

/// The developer build's purchase. Its verification follows as a "new_pay".
Value testNewPay(Call& call)
{
    int64_t item = call.fields["pid"].integer();
    std::string key = testPurchaseKey();
    bool isAllowed = !key.empty() && call.fields["key"].text() == key && Orders::isPromised(call, item);
    call.push("new_pay", isAllowed ? Orders::accept(call, Orders::newId(call), item, Order::Payment::Store,
                                                    {{"coupon_id", call.fields["coupon_id"]}})
                                   : Value{{"order_status", Orders::Refused}, {"status", 1}});
    return Value::table();
}

/// The simulated store accepts any token.
Value getWindowsToken(Call& call)
{
    return {{"windows_token", Digest::sha256(std::to_string(call.player().id))}};
}

/// At home the unfinished orders are known to the device, which asks its store on this reply.
Value searchWindowsOrders(Call&)
{
    return Value::table();
}

const Command storePaymentCommands[] = {
    {"check_new_pay", checkNewPay},
    {"new_pay", newPay},
    {"test_new_pay", testNewPay},
    {"get_windows_token", getWindowsToken},
    {"search_all_windows_product_ids", searchWindowsOrders},
};

} // namespace

/*
 * Handles purchases for the one store that matches the device and passes the results to a single
 * payment callback. A purchase started by buy is reported as paid, cancelled, failed or deferred;
 * purchases found by queryPurchases are reported as paid through the same callback. The receipt
 * goes with the report, and backgroundConsume later tells the billing service to finish the order.
 */
#include "src/Controllers/Purchase/BillingPlugin.h"

#include "engine/core/Text.h"
#include "engine/io/Store.h"
#include "platform/Device.h"
#include "platform/sdk/Sdk.h"
#include "rules/Store/StoreItems.h"
#include "src/Config/Config.h"
#include "src/Controllers/Purchase/PurchaseProtocol.h"
#include "src/Network/Socket.h"

struct BillingPlugin::StoreBuild {
    const char* name;
    const char* verifyCommand;
    bool (*isBuild)(const Device&);
    bool queriesAtStart = false;
};

namespace {

// clang-format off
/// The first that matches is the build's.
const BillingPlugin::StoreBuild kStoreBuilds[] = {
    {"Aptoide", "aptoide_verify", [](const Device& device) { return device.isAptoide(); }},
    {"AmazonIAP", "iab_verify", [](const Device& device) { return device.isAmazon(); }, true},
    {"FacebookIAP", "facebook_verify", [](const Device& device) { return device.isFacebook(); }, true},
    {"SamsungIAP", "samsung_verify", [](const Device& device) { return device.isSamsung() || device.isSamsungCloud(); }},
    {"GooglePlay", "iab_verify", [](const Device& device) { return device.isAndroidPlatform(); }},
    {"AppleIAP", "ios_verify", [](const Device& device) { return device.isIOS(); }},
    {"MicrosoftIAP", "microsoft_verify", [](const Device& device) { return device.isWinRT(); }},
};
// clang-format on

Sdk& billingService()
{
    return Sdk::of(Sdk::Kind::Billing);
}

/// The player of the latest login, also before this run's.
Value payingAccount()
{
    // Read from the store, not from User, so purchases can be queried before this run's login is
    // through.
    return Value(Store::shared().text("user_id")).toNumber();
}

} // namespace

std::shared_ptr<BillingPlugin> BillingPlugin::create(PaymentCallback report)
{
    // Order decides where several tests hold: a device that is both Amazon and Android must meet
    // the Amazon entry before the general Android one. Without a match there is no plugin, and
    // callers get null.
    for (const StoreBuild& store : kStoreBuilds)
        if (store.isBuild(Device::shared())) return std::make_shared<BillingPlugin>(store, std::move(report));
    return nullptr;
}

const char* BillingPlugin::verifyCommand() const
{
    return store_.verifyCommand;
}

void BillingPlugin::start()
{
    constexpr int kLastBuildWithoutProducts = 164;
    if (store_.queriesAtStart) queryPurchases();
    // Version 164 does not ask for the products, 165 does.
    if (Device::shared().isIOS() && Config::versionCode() > kLastBuildWithoutProducts)
        billingService().call("queryAllProducts");
}

void BillingPlugin::buy(int64_t storeId, const std::string& prefix)
{
    // The id must belong to a known store item, since the order takes its product and price from
    // it. A price of 5 is sent as "$5.00".
    STORE_ITEMS::Item item = STORE_ITEMS::find(storeId).value();
    Value order{{"store", store_.name},
                {"productId", item.productId()},
                {"account", payingAccount()},
                {"item", storeId},
                {"prefix", prefix},
                {"name", "In-game purchase"},
                {"price", format("$%.2f", item.price)}};
    billingService().call(
        "buy", order, [self = Handle<BillingPlugin>(*this)](bool isPaid, const Value& result) {
            if (!self) return;
            if (isPaid) return self->report_(Paid, result["receipt"].text(), result);
            if (result["reason"] != "deferred")
                return self->report_(result["reason"] == "cancelled" ? Cancelled : Failed, "", {});
            // A deferred purchase is reported now and perhaps again later: once the approval call
            // answers, whatever it says, the store is queried and a purchase found there is
            // reported as paid.
            self->report_(Deferred, "", {});
            billingService().call("awaitApproval", {}, [self](bool, const Value&) {
                if (self) self->queryPurchases();
            });
        });
}

void BillingPlugin::backgroundConsume(const Value& orderId)
{
    billingService().call("finish", {{"orderId", orderId}});
}

void BillingPlugin::queryPurchases()
{
    billingService().call("queryPurchases", {{"account", payingAccount()}},
                          [self = Handle<BillingPlugin>(*this)](bool, const Value& transactions) {
                              for (const Value& found : transactions.list())
                                  if (self) self->report_(Paid, found["receipt"].text(), found);
                          });
}

void BillingPlugin::restorePurchase()
{
    // On Windows the server is asked for a token first; the billing service is not queried here.
    if (Device::shared().isWinRT()) return Socket::getInstance().send(GET_WINDOWS_TOKEN);
    queryPurchases();
}

void BillingPlugin::initSDK(const Value& access)
{
    billingService().call("initSDK", access);
    Socket::getInstance().send(SEARCH_ALL_WINDOWS_PRODUCT_IDS);
}

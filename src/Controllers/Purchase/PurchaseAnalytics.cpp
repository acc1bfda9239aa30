/*
 * Turns purchase replies into calls to the attribution, analytics, sign-in and support services.
 * trackVerified is the full path: it tells support of the coins, reports the revenue, adds the
 * price to the user's total and then compares that total with the thresholds.
 * trackBonusCenterLoginRecoveryAnalytics uses only the revenue step. Prices are in dollars in the
 * reports but in cents in the thresholds, with STORE_ITEMS::centsOf between them.
 */
#include "src/Controllers/Purchase/PurchaseAnalytics.h"

#include "platform/Device.h"
#include "platform/sdk/Sdk.h"
#include "rules/Store/StoreItems.h"
#include "src/Common/RunningTheme.h"
#include "src/Common/ServerClock.h"
#include "src/Common/Tracking.h"
#include "src/Config/ClientRecord.h"
#include "src/Model/DataCenter.h"
#include "src/Model/User.h"

namespace {

/// Totals of a player's first seven days, in cents. Each that is exceeded has an attribution event.
struct PayerThreshold {
    int cents;
    bool hasAnalyticsEvent = false;
};
constexpr PayerThreshold kPayerThresholds[] = {
    {3899}, {3699}, {3499}, {3299}, {2999}, {2799}, {2499, true}, {2099, true}, {1799, true}, {1199, true}};

bool isMainStore()
{
    const Device& device = Device::shared();
    return device.isAndroid() || device.isAptoide() || device.isIOS();
}

/// Nothing is sent by a build without a token for the milestone.
void tellAttribution(const char* operation, const std::string& milestone, const Value& arguments)
{
    std::string token = Tracking::attributionToken(milestone);
    if (token.empty()) return;
    arguments.set("token", token);
    Sdk::of(Sdk::Kind::Attribution).call(operation, arguments);
}

void trackEvent2(const std::string& milestone, bool isMilestone)
{
    tellAttribution("trackEvent2", milestone, {{"flag", isMilestone}});
}

void logEvent2(const std::string& name, const Value& parameters = {}, bool flag = false)
{
    Sdk::of(Sdk::Kind::Analytics)
        .call("logEvent2", {{"name", name}, {"parameters", parameters}, {"flag", flag}});
}

/// For the short-video advertising network.
void trackPurchaseEvent(const Value& values)
{
    Sdk::of(Sdk::Kind::Analytics).call("trackPurchaseEvent", values);
}

// Amounts are passed as text. The result is both the argument of the attribution call and the
// source of is_token for the other reports.
Value buildAdjustRevenueData(const Value& reply)
{
    constexpr const char* kUploadFields[] = {"upload_pay", "upload_total_pay", "original_pay",
                                             "original_total_pay"};
    Value data{{"price", reply["price"].toText()},
               {"total_purchase", reply["total_purchase"].toText()},
               {"user_id", std::to_string(User::getInstance().getUserID())}};
    bool isPhone = Device::shared().isAndroid() || Device::shared().isIOS();
    // All four fields must be present, else none is copied and the reply's own price stays.
    if (isPhone && std::ranges::all_of(kUploadFields, [&](const char* name) { return reply.has(name); })) {
        for (const char* name : kUploadFields) data.set(name, reply[name].toText());
        // From here the attribution amount is upload_pay, while the other reports go on using the
        // reply's price.
        data.set("price", data["upload_pay"]);
    }
    if (reply["payment_link_pay"] == 1) data.set("is_token", 1);
    return data;
}

void trackLtvUserAnalytics(int64_t totalCents)
{
    constexpr double kSevenDays = 7 * 86400;
    // Server time is divided by 1000 to compare it in seconds. The window is closed at exactly
    // 604800 seconds.
    if (ServerClock::getServerTime() / 1000 - DataCenter::get("user.flogin").toNumber() >= kSevenDays) return;
    trackEvent2("purchase_in_seven_days", true);
    logEvent2("GP_LtvUser_d7");
    if (!isMainStore()) return;
    for (const auto& [cents, hasAnalyticsEvent] : kPayerThresholds) {
        // The comparison is strict and the loop runs on after a hit: 2200 cents passes 2099, 1799
        // and 1199 and sends an event for each, while a total of 1199 passes none.
        if (totalCents <= cents) continue;
        trackEvent2("seven_days_above_" + std::to_string(cents), true);
        if (hasAnalyticsEvent) logEvent2("GP_Payments" + std::to_string(cents), {}, true);
    }
}

void trackNewPayerAnalytics(int64_t totalCents)
{
    trackEvent2("new_payer", false);
    if (isMainStore() || Device::shared().isSamsung() || Device::shared().isSamsungCloud())
        logEvent2("GP_NewPayer");
    // The total already holds this purchase, so a first purchase of 999 cents sends new_payer_999.
    if (totalCents == 999 || totalCents == 1999) trackEvent2("new_payer_" + std::to_string(totalCents), true);
}

void tellSupport(double boughtCoins)
{
    // Taken as the balance before the change, so this must run before the bought coins are
    // credited; otherwise balance_after_change would count them twice.
    double coins = User::getInstance().getCoins();
    auto theme = RunningTheme::get();
    Sdk::of(Sdk::Kind::Support)
        .call("send_codeInfo", {{"name", "purchase"},
                                {"balance_before_change", coins},
                                {"balance_change_amount", boughtCoins},
                                {"balance_after_change", coins + boughtCoins},
                                {"theme_id", theme ? Value(theme->getThemeId()) : Value()}});
}

} // namespace

void PurchaseAnalytics::trackBuyCallbackAnalytics(int64_t storeId, const std::string& productId,
                                                  const std::string& prizeType)
{
    tellAttribution("trackCallback2", "purchase_start", {{"parameters", {{"storeId", storeId}}}});
    if (Device::shared().isIOS())
        trackPurchaseEvent(Value::list(
            {storeId, productId, prizeType, Value(STORE_ITEMS::priceOf(storeId)).toText(), 1, 1}));
}

void PurchaseAnalytics::trackVerified(const Value& reply)
{
    if (reply["buy_coins"].exists()) tellSupport(reply["buy_coins"].toNumber());
    // A reply without a price still informs support if it has coins, but nothing else is reported
    // or added.
    if (!reply["price"].exists()) return;
    double price = reply["price"].toNumber();
    trackPurchaseSuccessAnalytics(reply, price, buildAdjustRevenueData(reply));
    // A reference into the user, so the addition below changes the stored total. It must come
    // before the two calls that read the total.
    double& total = User::getInstance().purchases.user_total_purchase;
    total += price;
    trackLtvUserAnalytics(STORE_ITEMS::centsOf(total));
    // The count must still be the one from before this purchase, or a first payer is not
    // recognised.
    if (DataCenter::get("user.store_info.purchase_count") == 0)
        trackNewPayerAnalytics(STORE_ITEMS::centsOf(total));
}

void PurchaseAnalytics::trackBonusCenterLoginRecoveryAnalytics(const Value& reply)
{
    // Nothing is added to the user's total here, unlike in trackVerified.
    if (reply["payment_link_pay"] == 1 && reply["price"].exists())
        trackPurchaseSuccessAnalytics(reply, reply["price"].toNumber(), buildAdjustRevenueData(reply));
}

void PurchaseAnalytics::trackPurchaseSuccessAnalytics(const Value& reply, double price,
                                                      const Value& revenueData)
{
    constexpr int kUnreportedRegion = 10;
    // Skips all reports of this function, the log included; trackVerified still adds the price to
    // the total afterwards.
    if (User::getInstance().loginValue("login_in_cn").toNumber() == kUnreportedRegion) return;
    if (Sdk& social = Sdk::of(Sdk::Kind::SignIn); social.ask("isInitSuccess").boolean(true))
        social.call(
            "logPurchase",
            {{"amount", price},
             {"currency", "USD"},
             {"parameters", reply["buy_coins"].exists() ? Value{{"type", reply["item_id"]}} : Value()}});

    const Device& device = Device::shared();
    Value isWeb = revenueData["is_token"], priceText = Value(price).toText();
    tellAttribution("trackRevenue2", "revenue",
                    {{"amount", revenueData["price"]}, {"currency", "USD"}, {"parameters", revenueData}});
    // iOS gets the value as a number, the other platforms as text.
    if (!device.isAmazon() && !device.isWinRT())
        logEvent2(
            "GP_Payments",
            {{"currency", "USD"}, {"value", device.isIOS() ? Value(price) : priceText}, {"is_token", isWeb}});
    // Has the same six places as the list sent on a tap; the last is 2 here and 1 there.
    if (device.isIOS())
        trackPurchaseEvent(Value::list({reply.has("item_id") ? reply["item_id"] : Value(""),
                                        isWeb ? "web" : "direct", "", priceText, 1, 2}));
    send_codeInfo_VL(Splunk_Type::LOG, {{"current", "purchase_track"},
                                        {"price", price},
                                        {"is_token", isWeb.toText("nil")},
                                        {"estimated_publisher_net_amount",
                                         revenueData["estimatedPublisherNetAmount"].toText("nil")}});
}

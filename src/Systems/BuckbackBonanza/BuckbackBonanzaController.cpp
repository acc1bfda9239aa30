/*
 * Works out the web store cashback from the figures that DataCenter holds, reading them afresh at
 * each call; the controller keeps no copy of its own. Server replies reach _refreshFromRemoteData,
 * which stores the switch and pushes EVENT_DATA_UPDATED with a lobby icon update, so that screens
 * ask the getters again. The tier getters build on each other: getRecommendList filters the
 * entries, anchorPrice picks the price to start from, and the carousel cuts the list there. Other
 * systems reach the promotion through the Cashback port.
 */
#include "src/Systems/BuckbackBonanza/BuckbackBonanzaController.h"

#include "engine/scene/Node.h"
#include "src/Common/ClassRegistry.h"
#include "src/Common/Feature.h"
#include "src/Common/ServerClock.h"
#include "src/Event/EventCenter.h"
#include "src/Model/DataCenter.h"
#include "src/Network/Keeper.h"
#include "src/Ports/Cashback.h"
#include "src/Ports/Tickets.h"
#include "src/Systems/ActivitySidebar/SidebarEvents.h"
#include "src/UI/Popup/PopupController.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr const char* kBuckbackBlock = "user.buckback";
constexpr double kCent = 0.01, kShareBack = 0.1;
// In dollars and far below a cent, so that two prices which differ by floating-point rounding
// alone count as equal.
constexpr double kPriceTolerance = 0.000001;

/// Servers have several names for one figure. The first field that holds a number counts, also a 0.
double firstFigure(std::initializer_list<const char*> fields)
{
    // A field without a number gives NAN and the loop tries the next name, while a 0 ends the
    // search: with `max_web_pay` 0 and `today_web_pay_max` 20, today's payment is 0.
    for (const char* field : fields)
        if (double figure = DataCenter::get(kBuckbackBlock)[field].toNumber(NAN); !std::isnan(figure))
            return figure;
    return 0;
}

void announceBuckback(const Value& reply)
{
    EventCenter::pushEvent(BuckbackBonanzaController::EVENT_DATA_UPDATED, reply);
    EventCenter::pushEvent(EVENTNAMES::SIDEBAR::UPDATE_LOBBY_ICON);
}

} // namespace

const Feature<BuckbackBonanzaController> buckbackBonanzaFeature;
const KeptBlock buckbackBlock{"buckback", {.wholeIn = {"keepalive", "get_gift_list"}}};

BuckbackBonanzaController::BuckbackBonanzaController()
{
    for (const char* command : {"login", "keepalive", "get_gift_list", "inbox_new_gift_spc"})
        on(command, &BuckbackBonanzaController::_refreshFromRemoteData);
    // These two have replaced the block themselves.
    on("reconnect", announceBuckback);
    onEvent(EVENTNAMES::USER::BLOCKS_REFRESHED, announceBuckback);

    Ports::Cashback::isAvailable.provide(*this, &BuckbackBonanzaController::isAvailable);
    // The item is made by its registered name, so this code needs no include of the screens.
    Ports::Cashback::createSideBar.provide(
        *this, [] { return ClassRegistry::create<Node>("buckback_bonanza/BuckbackBonanzaSideItem"); });
}

void BuckbackBonanzaController::_refreshFromRemoteData(const Value& reply)
{
    // A reply without the switch leaves the stored one as it was. One that has neither the switch
    // nor the block announces nothing.
    Value onOff = reply["bucks_switch"];
    if (onOff.exists()) DataCenter::set("user.bucks_switch", onOff.toNumber());
    if (onOff.exists() || reply["buckback"].exists()) announceBuckback(reply);
}

bool BuckbackBonanzaController::isAvailable() const
{
    return DataCenter::get("user.bucks_switch").toNumber() == 1 && !getActData().empty();
}

Value BuckbackBonanzaController::getActData() const
{
    Value block = DataCenter::get(kBuckbackBlock);
    return block.isTable() ? block : Value::table();
}

// --- Tiers ---

std::vector<BuckbackBonanzaController::Tier> BuckbackBonanzaController::getRecommendList() const
{
    std::vector<Tier> tiers;
    for (const Value& entry : getActData()["recommend"].list()) {
        // Entries without a positive pid and price are dropped. That also keeps a missing deal
        // pid, which firstFigure reads as 0, from matching a tier in getDealAnchorPrice.
        double pid = entry[1].toNumber(), price = entry[2].toNumber();
        if (pid > 0 && price > 0)
            tiers.push_back({pid, price, entry[3].toNumber(), price + kCent, calcBucksBackByPrice(price)});
    }
    return tiers;
}

// Tries a product id, then a tier number, then a bare price; a step that fits no tier falls
// through to the next.
double BuckbackBonanzaController::getDealAnchorPrice() const
{
    std::vector<Tier> tiers = getRecommendList();
    if (tiers.empty()) return 0;
    auto product =
        std::ranges::find(tiers, firstFigure({"deal_pid", "recommend_pid", "cur_pid"}), &Tier::pid);
    if (product != tiers.end()) return product->price;
    // Tier numbers count from 1, so 2 picks tiers[1]. The range is checked before the cast, as 0
    // would wrap around to a huge index.
    double number = std::floor(firstFigure({"deal_tier", "recommend_tier", "cur_tier"}));
    if (number >= 1 && number <= static_cast<double>(tiers.size()))
        return tiers[static_cast<size_t>(number) - 1].price;
    return std::max(0.0, firstFigure({"deal_price", "recommend_price", "cur_price"}));
}

double BuckbackBonanzaController::anchorPrice() const
{
    return std::max(getDealAnchorPrice(), getTodayMaxWebShopPay());
}

bool BuckbackBonanzaController::isHighestTierReached() const
{
    std::vector<Tier> tiers = getRecommendList();
    return !tiers.empty() && anchorPrice() + kPriceTolerance >= tiers.back().price;
}

std::vector<BuckbackBonanzaController::Tier> BuckbackBonanzaController::getRecommendCarouselList() const
{
    std::vector<Tier> tiers = getRecommendList();
    // Above the top price the search below would find nothing, so the top tier is returned by
    // itself. Otherwise, with tiers at 4.99, 19.99 and 49.99, an anchor of 19.99 gives the last
    // two. No tiers give an empty list.
    if (isHighestTierReached()) return {tiers.back()};
    auto isWorthOffering = [anchor = anchorPrice()](const Tier& tier) {
        return tier.price + kPriceTolerance >= anchor;
    };
    return {std::ranges::find_if(tiers, isWorthOffering), tiers.end()};
}

// --- Amounts and times ---

double BuckbackBonanzaController::calcBucksBackByPrice(double price)
{
    // The added cent turns a price of 19.99 into 20.00, so 2.00 comes back. Without the check, a
    // price of 0 would still earn a tenth of a cent.
    return price > 0 ? (price + kCent) * kShareBack : 0;
}

double BuckbackBonanzaController::getMaxWebShopPay() const
{
    return firstFigure({"max_web_pay"});
}

double BuckbackBonanzaController::getTodayMaxWebShopPay() const
{
    return std::max(
        0.0, firstFigure({"max_web_pay", "today_max_web_pay", "today_web_pay_max", "max_today_web_pay"}));
}

double BuckbackBonanzaController::getTomorrowInboxBuckback() const
{
    // A told 0 counts as not told here, and the amount is then estimated from today's highest
    // payment.
    double told = firstFigure({"tomorrow_bucks_back", "next_day_bucks_back", "inbox_bucks_back"});
    return told > 0 ? told : calcBucksBackByPrice(getTodayMaxWebShopPay());
}

double BuckbackBonanzaController::getNextCrossDayTs() const
{
    // In seconds, a time above 1e11 would lie thousands of years ahead, so it is taken as
    // milliseconds: 1,700,000,000,000 becomes 1,700,000,000. Without a told time the result is one
    // full day from now.
    constexpr double kOnlyInMilliseconds = 1e11, kDay = 86'400;
    double told = DataCenter::get("user.next_today_begin").toNumber();
    double seconds = std::floor(told > kOnlyInMilliseconds ? told / 1000 : told);
    return seconds > 0 ? seconds : std::floor(ServerClock::getServerTime() / 1000) + kDay;
}

// --- Screens ---

void BuckbackBonanzaController::openMainDialog(const Value& data, Once<Value> callback)
{
    PopupController::getInstance().popupDialogDirectly(MAIN_DIALOG, data, std::move(callback));
}

void BuckbackBonanzaController::openRulesDialog(const Value& data, Once<Value> callback)
{
    PopupController::getInstance().popupDialogDirectly(RULES_DIALOG, data, std::move(callback));
}

void BuckbackBonanzaController::openWebWithPid(double /*pid*/, const std::string& from)
{
    Ports::Tickets::openWebShopWeb(from);
}

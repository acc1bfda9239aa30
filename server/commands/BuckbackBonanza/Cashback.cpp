#include "rules/Store/StoreItems.h"
#include "server/Days.h"
#include "server/Gifts.h"
#include "server/commands/Purchase/Orders.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int kCashbackSwitch = 9001; // in the calendar

/// Only players who may pay on the web get the promotion.
bool isCashbackOn(Call& call)
{
    auto runs = call.server.calendar.runsAt(call.now());
    auto run = std::ranges::find(runs, kCashbackSwitch, &Calendar::Run::id);
    return run != runs.end() && (run->isTrial || Orders::webTerms(call)["open"] == 1);
}

/// A tenth of the price and a cent, in whole cents.
double bucksBack(double price)
{
    return price > 0 ? std::round((price + 0.01) * 10) / 100 : 0;
}

/// The player's {day, max_web_pay} of today. What an earlier day has earned goes to the inbox first, also
/// when the promotion is over.
Value cashbackOfToday(Call& call)
{
    Value state = call.player().of("buckback");
    int64_t today = Days::of(call.now());
    if (state["day"].integer() == today) return state;
    if (double bucks = bucksBack(state["max_web_pay"].number()); bucks > 0)
        Gifts::give(call, "Buckback Bonanza", {{"bucks", bucks}});
    state.set("day", today);
    state.set("max_web_pay", 0);
    return state;
}

Value figuresOf(const Value& state)
{
    return {{"max_web_pay", state["max_web_pay"]},
            {"tomorrow_bucks_back", bucksBack(state["max_web_pay"].number())}};
}

/// {product id, price, web benefit} of what the web shop sells.
Value recommendedTiers()
{
    using namespace STORE_ITEMS;
    Value tiers = Value::table();
    for (double price : kBucksPackPrices)
        tiers.add(Value::list({idOf(kBucksProduct, 1, price), price, bucksInPack(price) - bucksFor(price)}));
    return tiers;
}

void showCashback(Call& call, const Value& reply)
{
    Value state = cashbackOfToday(call), block = figuresOf(state);
    bool isOn = isCashbackOn(call);
    state.set("was_on", isOn);
    block.set("recommend", recommendedTiers());
    reply.set("bucks_switch", isOn ? 1 : 0);
    reply.set("buckback", isOn ? block : Value(false));
}

void showCashbackChange(Call& call, const Value& reply)
{
    Value state = call.player().of("buckback");
    bool hasChanged = state["day"].integer() != Days::of(call.now()) || state["was_on"] != isCashbackOn(call);
    if (hasChanged && !call.guest.isKicked) showCashback(call, reply);
}

void noteWebPayment(Call& call, Order& order, const Value&)
{
    if (!order.isPaidOnTheWeb() || !isCashbackOn(call)) return;
    Value state = cashbackOfToday(call);
    state.set("max_web_pay", std::max(order.offer.price, state["max_web_pay"].number()));
    call.push("inbox_new_gift_spc", {{"buckback", figuresOf(state)}});
}

const Product::Listener cashbackAtPurchase(noteWebPayment);
const Addition cashbackAdditions[] = {
    {"login", showCashback}, {"get_gift_list", showCashback}, {"keepalive", showCashbackChange}};

} // namespace

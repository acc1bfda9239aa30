/*
 * Takes a player's payments and hands out what they bought, in two steps. accept() records the
 * order id, settles the offer, fixes its coins and puts the order on the list `held`;
 * "collect_store" later takes it off that list and grants the benefits. Both steps work on the
 * `purchases` record through ledger(), and the reply kept with a held order is what later answers
 * are built from. An order whose event ends in between is converted into coins.
 */
#include "server/commands/Purchase/Orders.h"

#include "engine/core/Log.h"
#include "rules/Store/CashCoins.h"
#include "rules/Store/StoreItems.h"
#include "server/EventRules.h"
#include "server/Levels.h"

#include <algorithm>

namespace {

constexpr const char* kPurchases = "purchases";
constexpr const char* kConverted = "converted"; // the type of an order whose offer is gone

double storeCoins(const Player& player, double cash)
{
    // The result depends on the player's level data and VIP multiplier at the time of the call,
    // which is why accept() fixes the coins once.
    return cashCoins(cash, Levels::oneDollarCoins(player), player.data["vip"]["vip_mul"].number(1));
}

double coinsIn(const Player& player, const Value& benefits)
{
    // A `cash` amount takes precedence over `coins`; the two are not added.
    return benefits["cash"].isNumber() ? storeCoins(player, benefits["cash"].number())
                                       : benefits["coins"].number();
}

/// What is paid for an offer of an event that is over: all of it but what only the event could have used,
/// whose Grant then pays nothing. The coins make up for that.
Value converted(const Player& player, const Offer& offer)
{
    Value benefits = offer.benefits.deepCopy();
    // The larger amount counts: if the price is worth 1000 coins, an offer of 300 pays 1000 and
    // one of 1500 stays at 1500.
    double coins = std::max(coinsIn(player, benefits), storeCoins(player, packCash(offer.price)));
    // Its worth is already in `coins`, so leaving it would count it in place of them.
    benefits.set("cash", {});
    benefits.set("coins", coins);
    return benefits;
}

/// What the player was shown stands, also when its time was up while he paid. Only an event can be over.
std::optional<Offer> offerFor(Call& call, const Product* product, int64_t item, const Value& promised)
{
    constexpr int kLastWithoutEvent = 98;
    if (!product) return std::nullopt;
    std::optional<Offer> offer = product->offerOf(call, item);
    // A product numbered up to 98 can still be sold from its promise. With a higher number, or
    // without a promise, the result is empty and accept() converts the order.
    if (!offer && promised.isTable() && product->number <= kLastWithoutEvent)
        offer = Offer{STORE_ITEMS::indexOf(item), STORE_ITEMS::priceOf(item), promised};
    return offer;
}

/// The benefits with their coins fixed, so that the verification can name them.
Value fixedBenefits(const Player& player, const Order& order)
{
    Value benefits = order.offer.benefits.deepCopy();
    double coins = coinsIn(player, benefits);
    // A payment by link adds the web bonus on top of the offer's own coins.
    if (order.payment == Order::Payment::Link) coins += storeCoins(player, Product::webBonusOf(order.offer));
    benefits.set("cash", {});
    if (coins > 0) benefits.set("coins", coins);
    return benefits;
}

Value findHeld(Call& call, const Value& id)
{
    // Null means that no order with this id waits; accept() and collectStore() both branch on it.
    for (const Value& held : Orders::ledger(call, "held").list())
        if (held["reply"]["orderId"] == id) return held;
    return {};
}

Order orderOf(const Value& held)
{
    // Rebuilds the order for the `collected` hook. `is_delivered` is not carried over;
    // collectStore() reads it from the held record.
    Value reply = held["reply"];
    return {reply["orderId"].text(),
            reply["type"].text(),
            {static_cast<int>(reply["index"].integer()), reply["price"].number(), held["benefits"]},
            static_cast<Order::Payment>(held["payment"].integer()),
            held["is_first"].boolean(),
            held["request"]};
}

/// False once the run of the event that sold the order has ended.
bool isEventRunning(Call& call, const Value& held)
{
    Value event = held["reply"]["act_id"];
    // The start time tells runs of the same event apart: an order from an earlier run does not
    // count as running in a later one. An order without `act_id` gives false too, so callers who
    // mean "over" must check for the id first.
    return event && call.activity(static_cast<int>(event.integer()))["start_ts"] == held["event_start"];
}

void tellEvent(Call& call, const Value& held, const Value& reply)
{
    if (isEventRunning(call, held))
        EventRules::tell(call, static_cast<int>(held["reply"]["act_id"].integer()), reply,
                         "activity_data_updated");
}

Value verificationOf(Call& call, const Value& held)
{
    // The copy keeps the event's current state out of the stored reply, which may be sent again
    // later.
    Value reply = held["reply"].deepCopy();
    tellEvent(call, held, reply);
    return reply;
}

Value storeInfo(Call& call)
{
    Value history = Orders::ledger(call, "history");
    return {{"purchase_count", history["count"].number()}, {"last_purchase_time", history["time"]}};
}

void noteInHistory(Call& call, const Order& order, const Value& reply)
{
    Value history = Orders::ledger(call, "history");
    // accept() must have read the count for `isFirst` before this, or no order would be the first.
    history.set("count", history["count"].number() + 1);
    history.set("time", call.now());
    history.set("last", order.offer.price);
    history.set("highest", std::max(history["highest"].number(), order.offer.price));
    // Bucks orders raise the count, the last and the highest price, but not the total. Whole cents
    // keep the sum exact: 499 and 999 make 1498, told as 14.98.
    if (order.payment != Order::Payment::Bucks)
        history.set("cents", history["cents"].integer() + STORE_ITEMS::centsOf(order.offer.price));
    reply.set("last_purchase", order.offer.price);
    reply.set("total_purchase", history["cents"].number() / 100);
    reply.set("first_store_buy", 1);
    reply.set("payment_link_buy", Orders::webTerms(call));
}

Value collectStore(Call& call)
{
    Value held = findHeld(call, call.fields["order_id"]);
    if (!held) return call.refuse("no_purchase");
    Value waiting = Orders::ledger(call, "held");
    // The order leaves the list before the grant, so a second request for it finds nothing, and
    // `disconnections` below names the next one.
    waiting.removeItem(waiting.placeOf(held));

    Order order = orderOf(held);
    bool isOver = held["reply"]["act_id"] && !isEventRunning(call, held);
    // An order marked as delivered during verification keeps its fixed benefits even when its
    // event is over.
    bool isConverted = isOver && !held["is_delivered"];
    Value reply = call.grant(isConverted ? converted(call.player(), order.offer) : order.offer.benefits);
    // The grant's reply knows nothing of the order, so its identity is copied from the
    // verification. The product lookup below needs `item_id` from here.
    for (const char* field : {"orderId", "item_id", "type", "index", "price", "act_id"})
        reply.set(field, held["reply"][field]);
    const Product* product = Product::ofItem(reply["item_id"].integer());
    // The type is compared because the item may now lead to a product other than the one that sold
    // it.
    if (!isOver && product && product->type == order.type && product->hooks.collected)
        product->hooks.collected(call, order, reply);
    // Told after the hook, so that the reply has the event's state with the hook's changes.
    tellEvent(call, held, reply);
    reply.set("store_info", storeInfo(call));
    reply.set("disconnections", Orders::disconnections(call));
    return reply;
}

void tellPurchases(Call& call, const Value& reply)
{
    Value history = Orders::ledger(call, "history");
    reply.set("store_info", storeInfo(call));
    reply.set("last_purchase", history["last"]);
    reply.set("max_purchase", history["highest"]);
    reply.set("total_purchase", history["cents"].number() / 100);
    reply.set("first_store_buy", history["count"] ? 1 : 0);
    reply.set("payment_link_buy", Orders::webTerms(call));
    reply.set("disconnections", Orders::disconnections(call));
}

std::vector<Offer> plainCoinOffers(Call&)
{
    std::vector<Offer> offers;
    for (int cents : STORE_ITEMS::kCents) offers.push_back(coinOffer(0, cents / 100.0));
    return offers;
}

const Product plainCoins("coins", 0, {plainCoinOffers});
const Command collectStoreCommand("collect_store", collectStore, Command::Grants);
const Addition purchasesAtLogin("login", tellPurchases, -1); // others add to `store_info`

} // namespace

Value Orders::ledger(Call& call, const char* part)
{
    // A missing part is created even on a read, so callers can write to the result at once and
    // thereby change the player's record.
    Value purchases = call.player().of(kPurchases);
    if (!purchases[part].isTable()) purchases.set(part, Value::table());
    return purchases[part];
}

void Orders::promise(Call& call, int64_t item, const Offer& offer)
{
    // A later check of the same item replaces the earlier promise.
    ledger(call, "promised").set(std::to_string(item), {{"benefits", offer.benefits.deepCopy()}});
}

bool Orders::isPromised(Call& call, int64_t item)
{
    return ledger(call, "promised").has(std::to_string(item));
}

std::optional<Receipt> Orders::readReceipt(Call& call)
{
    auto receipt = Receipt::read(call.fields["data"].text());
    auto item = receipt ? STORE_ITEMS::find(receipt->item) : std::nullopt;
    // The product id and the account must both match, so a receipt issued to another player is
    // refused.
    if (item && item->productId() == receipt->productId && receipt->account == call.player().id)
        return receipt;
    logs::warn("a receipt is refused");
    return std::nullopt;
}

std::string Orders::newId(Call& call)
{
    Value history = ledger(call, "history");
    // The counter rises before the id is made, so no two ids of one player are alike, even if the
    // order goes no further.
    history.set("own_orders", history["own_orders"].number() + 1);
    return std::to_string(call.player().id) + "-" + history["own_orders"].toText();
}

Value Orders::accept(Call& call, const std::string& id, int64_t item, Order::Payment payment,
                     const Value& request)
{
    // Waiting orders are in `paid` as well, so this check must come first; otherwise they would be
    // answered as Repeated.
    if (Value held = findHeld(call, id)) return verificationOf(call, held);
    if (ledger(call, "paid").has(id)) return {{"order_status", Repeated}, {"status", 2}, {"orderId", id}};
    ledger(call, "paid").set(id, item);

    const Product* product = Product::ofItem(item);
    Value promised = ledger(call, "promised")[std::to_string(item)]["benefits"];
    std::optional<Offer> offer = offerFor(call, product, item, promised);
    Order order{
        id,      offer ? product->type : kConverted, offer.value_or(Offer{0, STORE_ITEMS::priceOf(item)}),
        payment, !ledger(call, "history")["count"],  request};
    // One promise covers one order. It was read above, before it is cleared here.
    ledger(call, "promised").set(std::to_string(item), {});
    // The promise outranks the benefits of the present offer, while index and price come from the
    // offer.
    Value benefits = promised ? promised : order.offer.benefits;
    order.offer.benefits = benefits.isTable() ? benefits.deepCopy() : Value::table();
    // Without an offer the coins make up for it, and the product's `verified` hook is skipped
    // below.
    if (!offer) order.offer.benefits = converted(call.player(), order.offer);

    Value event = offer ? call.activity(product->number) : Value();
    Value reply{{"order_status", Verified},  {"status", 0},        {"orderId", id},
                {"item_id", item},           {"type", order.type}, {"index", order.offer.index},
                {"price", order.offer.price}};
    if (event) reply.set("act_id", product->number);
    if (payment == Order::Payment::Link) reply.set("payment_link_pay", 1);
    if (payment == Order::Payment::Bucks) reply.set("bucks_pay", 1);
    noteInHistory(call, order, reply);
    if (offer && product->hooks.verified) product->hooks.verified(call, order, reply);
    Product::tellListeners(call, order, reply);
    // The coins are fixed after the hook and the listeners, so that changes they make to the order
    // still count. `isDelivered` is read below for the same reason.
    benefits = fixedBenefits(call.player(), order);
    reply.set("buy_coins", benefits["coins"]);

    // `event_start` marks the run of the event that sold the order; isEventRunning() compares it
    // at collection.
    Value held{{"reply", reply.deepCopy()},        {"benefits", benefits}, {"payment", payment},
               {"is_first", order.isFirst},        {"request", request},   {"event_start", event["start_ts"]},
               {"is_delivered", order.isDelivered}};
    held["reply"].set("activity_data_updated", {}); // it would be out of date when sent again
    ledger(call, "held").add(held);
    tellEvent(call, held, reply);
    return reply;
}

Value Orders::disconnections(Call& call)
{
    // New orders are added at the end, so item 1 is the oldest. With none waiting, `store` is
    // null, and "check_new_pay" goes ahead.
    return {{"store", ledger(call, "held")[1]["reply"]}};
}

Value Orders::webTerms(Call& call)
{
    constexpr int kLeastLevel = 20;
    constexpr double kLeastPrice = 4.99;
    // Both are needed: level 20 and an earlier purchase, of which one paid in bucks counts too.
    bool isOpen = call.player().level >= kLeastLevel && ledger(call, "history")["count"];
    return {{"open", isOpen ? 1 : 0}, {"min_price", kLeastPrice}};
}

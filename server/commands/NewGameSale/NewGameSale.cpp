/*
 * Sells one pack of coins and chips, and adds a cash prize for 40 paid spins on one theme. The
 * event hooks set up and price the run, the product marks the purchase, and each counted spin
 * moves the task on. The prize is paid once, either by collectSale() or by endSale() into the
 * mail.
 */
#include "server/EventRules.h"
#include "server/Product.h"
#include "server/slots/Grimvale.h"

namespace {

constexpr int kSale = 40040, kSpins = 40;

Offer saleOffer()
{
    return coinOffer(1, 4.99, 1, {{"chips", 150}});
}

// Purchase and spins may come in either order. `collect` keeps a prize that was taken by hand from
// being mailed again at the end.
bool isPrizeDue(const Value& state)
{
    return state["purchased"] == 1 && state.at("task.current").number() >= kSpins &&
           state.at("task.collect") != 1;
}

const Product
    saleProduct("new_game_sale", kSale,
                {[](Call& call) {
                     return call.activity(kSale)["purchased"] == 0 ? std::vector{saleOffer()}
                                                                   : std::vector<Offer>{};
                 },
                 [](Call& call, Order&, const Value&) { call.activity(kSale).set("purchased", 1); }});

void beginSale(Call&, const Value& state)
{
    state.set("tid", Grimvale::kTheme);
    state.set("purchased", 0);
    state.set("task", {{"current", 0}, {"target", kSpins}, {"collect", 0}});
}

/// The task's prize is a part of what is bought.
void priceSale(Call&, const Value& state)
{
    Offer offer = saleOffer();
    state.set("product", saleProduct.describe(offer));
    state.set("task_prize", {{"cash", packCash(offer.price) * 2 / 3}});
}

/// Paid spins count, also those before the purchase.
void countSaleSpin(Call& call, const Value& reply)
{
    Value state = call.activity(kSale), task = state["task"];
    // Stops at 40, so later spins neither change the task nor send updates.
    if (state["tid"] != call.stake.theme || call.stake.isFree || task["current"].number() >= kSpins) return;
    task.set("current", task["current"].number() + 1);
    EventRules::tell(call, kSale, reply["list"][1], "activity_data_updated");
}

Value collectSale(Call& call, const Value& state)
{
    if (!isPrizeDue(state)) return call.refuse("not_due");
    // Marks the task in the state itself, as state["task"] shares its table.
    state["task"].set("collect", 1);
    return call.grant(state["task_prize"]);
}

void endSale(Call&, const Value& state, const Value& mail)
{
    if (isPrizeDue(state))
        mail.set("prize", {{"cash", mail.at("prize.cash").number() + state.at("task_prize.cash").number()}});
}

// The supply leaves the task at 38 of 40, two spins short.
const EventRules
    saleRules(kSale, {.begin = beginSale,
                      .price = priceSale,
                      .end = endSale,
                      .supply = [](Call&, const Value& state) { state["task"].set("current", kSpins - 2); },
                      .collect = collectSale});
const Addition saleAtSpin("batch_spin", countSaleSpin);

} // namespace

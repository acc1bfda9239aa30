// The totem deal: each purchase buys a reveal, which is drawn when the payment is verified. Its state:
//   product     what it sells
//   least_cash  dollars that a reveal is worth at least
//   chance      reveals that the player has bought and not collected
//   feature     the one that has begun (TotemReveal.h), with the `coins` that it pays
//   end_time    the end of the run
// The player's `totem_deal` keeps the bought reveals, so that the client learns of one only when it begins.

#include "server/EventRules.h"
#include "server/Levels.h"
#include "server/Product.h"
#include "server/commands/TotemDeal2025/TotemReveal.h"

#include <cmath>

namespace {

constexpr int kTotemDeal = 40116;
constexpr double kTotemPrice = 9.99, kLeastCash = packCash(kTotemPrice);

Value boughtReveals(Call& call)
{
    Value deal = call.player().of("totem_deal");
    if (!deal["bought"].isTable()) deal.set("bought", Value::table());
    return deal["bought"];
}

std::vector<Offer> totemOffers(Call& call)
{
    return call.activity(kTotemDeal) ? std::vector<Offer>{{1, kTotemPrice, Value::table()}}
                                     : std::vector<Offer>{};
}

/// The coins are fixed now, so that what the reels show is what is paid, also after a level-up.
void addReveal(Call& call, Order& order, const Value&)
{
    const Player& player = call.player();
    Value deal = player.of("totem_deal"), bought = boughtReveals(call);
    int64_t id = std::max(call.now(), deal["last_id"].integer() + 1);
    deal.set("last_id", id);
    Value feature = TotemReveal::draw(call.random(), id, kLeastCash);
    feature.set("coins", std::round(TotemReveal::dollarsOf(feature) * Levels::oneDollarCoins(player) *
                                    player.data["vip"]["vip_mul"].number(1)));
    bought.add(feature);
    call.activity(kTotemDeal).set("chance", bought.length());
    order.isDelivered = true;
}

const Product totemDeal("totem_deal", kTotemDeal, {totemOffers, addReveal});

/// Without `choice` the next reveal begins. With it, the one that has begun is paid.
Value collectTotemDeal(Call& call, const Value& state)
{
    Value bought = boughtReveals(call);
    if (bought.empty()) return call.refuse("no_chance");
    if (!call.fields.has("choice")) {
        state.set("feature", bought[1].deepCopy());
        return Value::table();
    }
    if (!state["feature"]) return call.refuse("not_begun");
    double coins = bought[1]["coins"].number();
    bought.removeItem(1);
    state.set("chance", bought.length());
    state.set("feature", {});
    return call.grant({{"coins", coins}});
}

/// A single reveal can still be played from the inbox; several are paid as a sum.
void mailReveals(Call& call, const Value&, const Value& mail)
{
    Value bought = boughtReveals(call);
    if (bought.empty()) return;
    double coins = mail["prize"]["coins"].number();
    mail.set("feature", coins == 0 && bought.length() == 1 ? bought[1].deepCopy() : Value());
    for (const Value& feature : bought.list()) coins += feature["coins"].number();
    mail.set("prize", {{"coins", coins}});
    bought.removeAll();
}

const EventRules
    totemDealRules(kTotemDeal,
                   {.begin =
                        [](Call&, const Value& state) {
                            state.set("end_time", state["end_ts"]);
                            state.set("chance", 0);
                        },
                    .price =
                        [](Call&, const Value& state) {
                            state.set("least_cash", kLeastCash);
                            state.set("product", totemDeal.describe({1, kTotemPrice, Value::table()}));
                        },
                    .end = mailReveals,
                    .collect = collectTotemDeal,
                    .collectMail =
                        [](Call& call, const Value& mail) {
                            Value reply = EventRules::payPrize(call, mail);
                            mail.removeAll();
                            return reply;
                        }});

} // namespace

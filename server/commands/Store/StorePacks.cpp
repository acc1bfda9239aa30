#include "server/commands/Store/StorePacks.h"

#include "engine/core/StoredTime.h"
#include "server/Achievements.h"
#include "server/Days.h"
#include "server/Levels.h"
#include "server/Product.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr double kDailyCash = 0.6;

struct Pack {
    const char* shelf; // its block of `store_info`
    Offer offer;
    const char* mark = nullptr;
};

// An offer's index is part of its item's id, which is stored with purchases.
// clang-format off
const Pack kPacks[] = {
    {"coin_packs", coinOffer(6, 99.99), "best"},
    {"coin_packs", coinOffer(5, 49.99)},
    {"coin_packs", coinOffer(4, 19.99)},
    {"coin_packs", coinOffer(3, 9.99), "popular"},
    {"coin_packs", coinOffer(2, 4.99)},
    {"coin_packs", coinOffer(1, 1.99)},
    {"chip_packs", {11, 1.99, {{"chips", 400}}}},
    {"chip_packs", {12, 9.99, {{"chips", 2500}}}},
    {"chip_packs", {13, 19.99, {{"chips", 6000}}}},
    {"vip_boost", {21, 1.99, {{"vboost", 7}}}},
    {"deal", coinOffer(31, 4.99, 5 / 3.0, {{"chips", 200}, {"vboost", 1}, {"jp_boost", 1}})},
    {"ooc", coinOffer(32, 1.99, 1.8)},
};
// clang-format on

/// How many percent more an offer has than a dollar of coins, or 200 chips, for each dollar of its price.
double bonusOf(const Offer& offer)
{
    constexpr double kChipsForADollar = 200;
    double cash = offer.benefits["cash"].number(offer.benefits["chips"].number() / kChipsForADollar);
    return std::max(0.0, std::round(100 * (cash / std::ceil(offer.price) - 1)));
}

/// The private level adds to a coin pack. Each ten dollars of the price bring a card pack on top, and each
/// twenty a golden one too.
Offer offerFor(const Player& player, const Pack& pack)
{
    Offer offer = pack.offer;
    offer.benefits = offer.benefits.deepCopy();
    if (std::string_view(pack.shelf) == "coin_packs")
        offer.benefits.set("cash", offer.benefits["cash"].number() * (1 + Achievements::storeBonus(player)));
    int tens = static_cast<int>(std::round(offer.price)) / 10;
    if (tens == 0) return offer;
    offer.benefits.set("card_pack", Value::list({Value::list({1, tens}), Value::list({2, tens / 2})}));
    return offer;
}

std::vector<Offer> storeOffers(Call& call)
{
    std::vector<Offer> offers;
    for (const Pack& pack : kPacks) offers.push_back(offerFor(call.player(), pack));
    return offers;
}

const Product storePacks("store", 1, {storeOffers});

Value freeCoinsOf(const Call& call)
{
    int64_t next = call.player().data["store_free_coins"]["next_ts"].integer();
    return {{"cash", kDailyCash}, {"next_ts", storedTime(next, call.now(), Days::kSeconds)}};
}

void showStore(Call& call, const Value& reply)
{
    Value info = reply["store_info"];
    for (const char* list : {"coin_packs", "chip_packs"}) info.set(list, Value::table());
    for (const Pack& pack : kPacks) {
        Value record = storePacks.describe(offerFor(call.player(), pack));
        record.set("bonus", bonusOf(pack.offer));
        if (pack.mark) record.set("mark", pack.mark);
        if (Value list = info[pack.shelf]; list.isTable())
            list.add(record);
        else
            info.set(pack.shelf, record);
    }
    info.set("deal_special_multi", 1 + info.at("deal.bonus").number() / 100);
    info.set("free_coins", freeCoinsOf(call));
    info.set("mul_change_levels", Levels::whereDollarGrows());
}

/// The adverts of the store and of its free coins follow those of the events.
void advertiseStore(Call&, const Value& reply)
{
    Value adverts = reply.at("daily_config.lobby_advertise");
    if (!adverts.isTable()) return;
    for (int type : {100401, 100101}) adverts.add({{"type", type}, {"group", 2}});
}

Value collectFreeCoins(Call& call)
{
    bool isReady = freeCoinsOf(call)["next_ts"].integer() <= call.now();
    if (isReady) call.player().of("store_free_coins").set("next_ts", Days::next(call.now()));
    if (isReady) Achievements::count(call.player(), "store_gifts");
    Value reply = isReady ? call.grant({{"cash", kDailyCash}}) : call.refuse("too_early");
    reply.set("free_coins", freeCoinsOf(call));
    return reply;
}

const Addition storeAdditions[] = {
    {"login", showStore}, {"login", advertiseStore}, {"keepalive", advertiseStore}};
const Command freeCoinsCommand("collect_store_free_coins", collectFreeCoins, Command::Grants);

} // namespace

void StorePacks::tell(Call& call, const Value& reply)
{
    reply.set("store_info", Value::table());
    showStore(call, reply);
}

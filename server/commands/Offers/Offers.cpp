// The offers and sales of the registry that have no rules of their own.

#include "server/EventRules.h"
#include "server/Product.h"

#include <tuple>

namespace {

constexpr int kWholeBundle = 4;

/// Three packs, of which the player buys one. In a bundle he may buy each, or all three together for less.
std::vector<Offer> packsOf(bool isBundle)
{
    std::vector<Offer> packs = {
        coinOffer(1, 2.99, 2, {{"chips", 100}}),
        coinOffer(2, 5.99, 2, {{"chips", 250}}),
        coinOffer(3, 11.99, 2, {{"chips", 600}, {"jp_boost", 1}}),
    };
    if (isBundle) packs.push_back(coinOffer(kWholeBundle, 15.99, 2.5, {{"chips", 950}, {"jp_boost", 1}}));
    return packs;
}

/// The client's registry knows an offer as sold by one of these fields, depending on its family.
void markSold(const Value& state)
{
    for (const char* flag : {"purchase_flag", "purchased", "is_finish"}) state.set(flag, 1);
    for (const char* flag : {"pick_idx", "open"}) state.set(flag, -1);
    state.set("state", 2);
    state.set("prize_list", Value::table());
}

/// Sells once in each run, and a bundle each of its packs. A template, since hooks are not told which event
/// they serve.
template <int Id, bool IsBundle>
struct PackOffer {
    static std::vector<Offer> offers(Call& call)
    {
        Value state = call.activity(Id);
        if (state["purchase_flag"] != 0) return {};
        std::vector<Offer> packs = packsOf(IsBundle);
        std::erase_if(packs, [&](const Offer& pack) { return state["sold"].placeOf(pack.index) > 0; });
        return packs;
    }
    static void begin(Call&, const Value& state)
    {
        state.set("purchase_flag", 0);
        state.set("prize_list", Value::list({1}));
    }
    static void price(Call&, const Value& state)
    {
        Value products = Value::table();
        for (const Offer& pack : packsOf(IsBundle))
            products.add(Product::ofItem(Id * int64_t{10'000} + 1)->describe(pack));
        state.set("product_info", products);
    }
    static void bought(Call& call, Order& order, const Value&)
    {
        Value state = call.activity(Id);
        if (!state["sold"].isTable()) state.set("sold", Value::table());
        state["sold"].add(order.offer.index);
        bool isSoldOut = order.offer.index == kWholeBundle || state["sold"].length() == kWholeBundle - 1;
        if (!IsBundle || isSoldOut) markSold(state);
    }

    const Product product{"activity_offer", Id, {offers, bought}};
    const EventRules rules{Id, {.begin = begin, .price = price}};
};

template <int... Ids>
using Bundles = std::tuple<PackOffer<Ids, true>...>;
template <int... Ids>
using PickOnes = std::tuple<PackOffer<Ids, false>...>;

const Bundles<40048, 40055, 40058, 40061, 40065, 40076, 40079, 40082, 40089, 40132, 40142, 40147, 40153,
              40179, 40184>
    bundles;
const PickOnes<40011, 40018, 40023, 40027, 40036, 40051, 40068, 40069, 40072, 40085, 40092, 40095, 40098,
               40101, 40107, 40110, 40111, 40114, 40119, 40122, 40125, 40137, 40144, 40149, 40157, 40159,
               40163, 40165, 40169, 40171, 40174, 40176, 40181, 40186, 40189, 40191, 40197>
    picks;
const PickOnes<40109, 40148, 40164, 40138, 40170, 40185, 40090, 40108, 20019, 20005, 40002, 40003, 40017,
               40021, 40104, 40143, 40175>
    sales;

/// Between two sales or adverts that open by themselves, in seconds.
const Addition offerPauseAtLogin("login", [](Call&, const Value& reply) { reply.set("offer_pause", 600); });

} // namespace

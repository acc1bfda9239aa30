/*
 * Keeps a register of what is sold for money, and turns item ids back into products and offers. A
 * product enters two maps as it is constructed, by number and by its explicit ids. `ofItem` leads
 * from an id to the product, and `offerOf` to what the player can buy now; `list` asks the same
 * `offers` hook. The maps hold bare addresses, so a product must outlive the lookups.
 */
#include "server/Product.h"

#include "rules/Store/StoreItems.h"

#include <algorithm>
#include <stdexcept>

namespace {

// A local static exists from the first call on, so global products can register in whatever order
// the source files are initialised.
std::map<int64_t, const Product*>& productsByNumber()
{
    static std::map<int64_t, const Product*> products;
    return products;
}

std::map<int64_t, const Product*>& productsByItem()
{
    static std::map<int64_t, const Product*> products;
    return products;
}

std::vector<Product::Listener::Hear>& purchaseListeners()
{
    static std::vector<Product::Listener::Hear> listeners;
    return listeners;
}

} // namespace

Offer coinOffer(int index, double price, double packs, const Value& more)
{
    Value benefits = more.isTable() ? more.deepCopy() : Value::table();
    // Replaces a `cash` in `more`. One pack at 4.99 counts as 5 dollars, times 3 is 15.
    benefits.set("cash", packs * packCash(price));
    return {index, price, benefits};
}

Product::Listener::Listener(Hear hear)
{
    purchaseListeners().push_back(hear);
}

void Product::tellListeners(Call& call, Order& order, const Value& reply)
{
    for (Listener::Hear hear : purchaseListeners()) hear(call, order, reply);
}

Product::Product(const char* name, int id, Hooks given, std::vector<int64_t> items)
    : type(name), number(id), hooks(given), items_(std::move(items))
{
    for (int64_t item : items_) productsByItem().emplace(item, this);
    if (!productsByNumber().emplace(number, this).second)
        throw std::logic_error("two products have the number " + std::to_string(number));
}

int64_t Product::itemOf(const Offer& offer) const
{
    // Explicit ids start at index 1; for an index outside the list, `at` throws.
    return items_.empty() ? STORE_ITEMS::idOf(number, offer.index, offer.price)
                          : items_.at(static_cast<size_t>(offer.index - 1));
}

const Product* Product::ofItem(int64_t item)
{
    // Explicit ids go first, as they needn't follow from a number. Otherwise 120'020'001 leads to
    // product 12002, if the store knows the item.
    if (auto own = productsByItem().find(item); own != productsByItem().end()) return own->second;
    auto found = productsByNumber().find(item / 10'000);
    return found == productsByNumber().end() || !STORE_ITEMS::find(item) ? nullptr : found->second;
}

std::optional<Offer> Product::offerOf(Call& call, int64_t item) const
{
    for (const Offer& offer : hooks.offers(call))
        if (itemOf(offer) == item) return offer;
    return std::nullopt;
}

double Product::webBonusOf(const Offer& offer)
{
    constexpr double kShare = 0.1;
    // In whole cents: 4.99 with 15 in cash gives 1.5.
    return std::round(100 * kShare * std::max(offer.price, offer.benefits["cash"].number())) / 100;
}

Value Product::describe(const Offer& offer) const
{
    Value benefits = offer.benefits.isTable() ? offer.benefits.deepCopy() : Value::table();
    benefits.set("payment_link_coins", webBonusOf(offer));
    return {
        {"item_id", itemOf(offer)}, {"index", offer.index}, {"price", offer.price}, {"benefits", benefits}};
}

Value Product::list(Call& call) const
{
    Value offers = Value::table();
    for (const Offer& offer : hooks.offers(call)) offers.add(describe(offer));
    return offers;
}

/*
 * Keeps on the device which store item was last bought under a product id, and works back from the
 * id to the item. remember writes the entry when a purchase begins; storeIdOf reads it and
 * searches the item table only if there is none. The last two functions handle ids of the older
 * form by splitting them at the dots.
 */
#include "src/Controllers/Purchase/ProductIds.h"

#include "engine/core/Text.h"
#include "rules/Store/StoreItems.h"
#include "src/Config/ClientRecord.h"
#include "src/Controllers/Purchase/PurchaseProtocol.h"
#include "src/Model/Database.h"
#include "src/Model/libMM.h"

#include <algorithm>

namespace {

constexpr const char* kProductsFile = "dizirarar.db";

// Both ends are included, and the lowest id wins when several items share the product. Ids without
// an item are skipped.
std::optional<int64_t> firstWithProduct(const std::string& productId, int64_t first, int64_t last)
{
    for (int64_t id = first; id <= last; ++id)
        if (auto item = STORE_ITEMS::find(id); item && item->productId() == productId) return id;
    return std::nullopt;
}

/// A purchase may come back for another item than the one that was tapped last.
void reportMismatch(const std::string& productId, const Value& storeId)
{
    std::string tappedStoreId = libMM::getStringForKey("record_buy_storeId");
    std::string tappedProduct = libMM::getStringForKey("record_buy_itemId");
    // An empty note is no mismatch; one note that is filled and differs is enough for a report.
    if ((tappedStoreId.empty() || tappedStoreId == storeId.toText()) &&
        (tappedProduct.empty() || tappedProduct == productId))
        return;
    send_codeInfo_VL(Splunk_Type::Error, {{"current", "STORE_ID"},
                                          {"recordStoreId", tappedStoreId},
                                          {"recordItemId", tappedProduct},
                                          {"collectStoreId", storeId},
                                          {"collectItemId", productId}});
}

} // namespace

int64_t ProductIds::remember(const std::string& productId, int64_t storeId, double iconIdx)
{
    Database products(kProductsFile);
    products.set(productId, storeId);
    libMM::setStringForKey("record_buy_storeId", std::to_string(storeId));
    libMM::setStringForKey("record_buy_itemId", productId);
    libMM::setIntegerForKey("record_buy_iconIdx", iconIdx);
    // Read from the database again, so the caller can compare it with storeId and notice an entry
    // that did not hold.
    return products.get(productId).integer();
}

int64_t ProductIds::storeIdOf(const std::string& productId)
{
    Value known = Database(kProductsFile).get(productId);
    reportMismatch(productId, known);
    if (known.isNumber()) return known.integer();
    // Play points items are preferred. The second lookup has a fallback number, so there is a
    // result for an unknown product too.
    int64_t found = getPlayPointsIdByItemIdStr(productId).value_or(getStoreIdByItemIdStr(productId));
    PurchaseProtocol::record(114, {{"storeId", found}});
    return found;
}

std::optional<int64_t> ProductIds::getPlayPointsIdByItemIdStr(const std::string& productId)
{
    return firstWithProduct(productId, STORE_ITEMS::kFirstPlayPoints, STORE_ITEMS::kLastPlayPoints);
}

int64_t ProductIds::getStoreIdByItemIdStr(const std::string& productId)
{
    constexpr int64_t kUnknownProduct = 17;
    return firstWithProduct(productId, 1, STORE_ITEMS::kPrices).value_or(kUnknownProduct);
}

ProductIds::OlderId ProductIds::parseNewPayId(const std::string& id)
{
    auto parts = split(id, '.');
    auto numberAt = [&](size_t place) -> std::optional<double> {
        double number;
        if (place < parts.size() && parseNumber(parts[place], number)) return number;
        return std::nullopt;
    };
    // The dots of the prefix tell how many parts to skip: with three dots, parts 3 and 4, counted
    // from 0, are the coins and the price.
    auto prefixParts = static_cast<size_t>(std::ranges::count(std::string_view(PURCHASE_ITEM_PREFIX), '.'));
    return {id, numberAt(prefixParts + 1), numberAt(prefixParts)};
}

ProductIds::OlderId ProductIds::adjustIdWithNewPay(const std::string& id, bool isAdjustDB)
{
    constexpr double kLeastCoins = 10'000;
    OlderId older = parseNewPayId(id);
    // 50000 coins at 499 cents become the prefix and "499", and a price of 99 is padded to "099".
    // Exactly 10,000 coins leave the id as it is.
    if (!older.price || older.coins.value_or(0) <= kLeastCoins) return older;
    older.id = PURCHASE_ITEM_PREFIX + format("%03.0f", *older.price);
    if (isAdjustDB) Database(kProductsFile).set(older.id, *older.coins);
    return older;
}

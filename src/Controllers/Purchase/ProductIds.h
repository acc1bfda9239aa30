#pragma once

#include <cstdint>
#include <optional>
#include <string>

/// From the product that a store reports back to the item that was bought. Items of one price share a
/// product.
namespace ProductIds {

/// Notes the item of a purchase that begins. Returns what the device reads back.
int64_t remember(const std::string& productId, int64_t storeId, double iconIdx);
/// The item that was last bought as this product; when the device knows none, the first with that product.
int64_t storeIdOf(const std::string& productId);

std::optional<int64_t> getPlayPointsIdByItemIdStr(const std::string& productId);
/// 17 for an unknown product; the server decides what it pays.
int64_t getStoreIdByItemIdStr(const std::string& productId);

/// An older product id has coins and a price in cents after the prefix: "com.vexalumo.slots.50000.499".
struct OlderId {
    std::string id;
    std::optional<double> price, coins;
};
OlderId parseNewPayId(const std::string& id);
/// Gives an older id of more than 10,000 coins today's form. With `isAdjustDB` the device keeps its coins.
OlderId adjustIdWithNewPay(const std::string& id, bool isAdjustDB);

} // namespace ProductIds

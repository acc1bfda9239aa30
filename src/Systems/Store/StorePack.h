#pragma once

#include "engine/core/Value.h"

#include <functional>

class Label;
class Node;
struct Commodity;

/// One pack of `user.store_info`, as the store's page, the offer dialog and the adverts show and sell it.
class StorePack {
public:
    explicit StorePack(const Value& record) : record_(record.deepCopy()) {}

    /// In full, or in millions at high levels: all packs use one unit, so that they can be compared.
    static std::string formatCoins(double coins);

    bool isOnSale() const { return record_["item_id"].isNumber(); }
    Value benefits() const { return record_["benefits"]; }
    double price() const;
    std::string priceText() const;
    std::string coinsText() const; // empty for a pack without coins
    /// "best" or "popular" for a pack that wears a ribbon.
    std::string mark() const { return record_["mark"].text(); }

    /// Writes how much more than usual the pack holds into the seal's `label`, or hides the seal.
    void showBonus(Node& seal) const;
    /// Shows the coins that the price usually buys, struck out; hides the label when the pack has no more.
    void showUsualCoins(Label& label) const;

    /// `bought` is called when the payment has been verified, and never for one that fails.
    void buy(const Commodity& commodity, const std::string& where, std::function<void()> bought = {}) const;

private:
    Value record_;
};

/*
 * Turns one pack's record into texts, seals and a purchase. The amounts come from
 * PrizeDataGenerator and the price from PurchaseBtn, so nothing is computed here beyond the choice
 * of unit. The display methods write into nodes that the caller's layout provides, and buy() hands
 * the pack to PurchaseControl.
 */
#include "src/Systems/Store/StorePack.h"

#include "engine/text/Label.h"
#include "src/Common/FONTS.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Model/PrizeDataGenerator.h"
#include "src/Systems/CommonRewards/PurchaseBtn.h"
#include "src/Systems/Store/StoreControl.h"
#include "src/UI/ActionTools.h"

std::string StorePack::formatCoins(double coins)
{
    // The unit depends on the inflation and not on the amount, so that even a small pack changes
    // to millions. From 300 on, 2,500,000 coins are formatted as 2.5 with an M behind.
    constexpr double kLeastInflation = 300, kMillion = 1e6;
    if (FONTS::coinInflation() < kLeastInflation) return FONTS::format(coins, true);
    return FONTS::format(coins / kMillion, true) + "M";
}

double StorePack::price() const
{
    return PurchaseBtn::priceOf(record_);
}

std::string StorePack::priceText() const
{
    return PurchaseControl::getLocalizationPrice(price());
}

std::string StorePack::coinsText() const
{
    double coins = PrizeDataGenerator::getStoreCoins(benefits())["coins"].number();
    return coins > 0 ? formatCoins(coins) : "";
}

void StorePack::showBonus(Node& seal) const
{
    // A bonus of 25 reads "+25%". At 0 the label is still written, but the seal is hidden.
    int64_t percent = record_["bonus"].integer();
    seal.setVisible(percent > 0);
    seal.need<Label>("label").setText("+" + std::to_string(percent) + "%");
}

void StorePack::showUsualCoins(Label& label) const
{
    label.setVisible(record_["bonus"].number() > 0);
    // Derived from the price alone, whereas coinsText() starts from the benefits.
    label.setText(formatCoins(PrizeDataGenerator::getStoreOriginCoins(price())));
    // Drawn after the text is set, as the line has to cross the final words; a run time of 0 shows
    // it at once.
    ActionTools::drawLineOnNode(label, {.runTime = 0});
}

void StorePack::buy(const Commodity& commodity, const std::string& where, std::function<void()> bought) const
{
    int heap = StoreControl::getIconIdx(price());
    // Captures `bought` and nothing of the pack, which may therefore be gone before the payment
    // ends.
    auto verified = [bought = std::move(bought)](const Value&) {
        if (bought) bought();
    };
    // The first matching benefit names the prize: a pack with both cash and chips goes out as
    // "coins", and one with neither as "vboost".
    PurchaseControl::getInstance().betterBuy({.item_id = record_["item_id"].integer(),
                                              .callback = verified,
                                              .commodity_info = commodity,
                                              .whereTag = where,
                                              .prizeType = benefits().has("cash")    ? "coins"
                                                           : benefits().has("chips") ? "chips"
                                                                                     : "vboost",
                                              .iconIdx = static_cast<double>(heap),
                                              .payment_link_coins = benefits()["payment_link_coins"].number(),
                                              .linkIconIdx = heap});
}

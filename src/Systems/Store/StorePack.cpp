#include "src/Systems/Store/StorePack.h"

#include "engine/text/Label.h"
#include "src/Common/FONTS.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Model/PrizeDataGenerator.h"
#include "src/Systems/Store/StoreControl.h"
#include "src/UI/ActionTools.h"

namespace {

constexpr size_t kPackDigits = 17; // characters of an amount; longer ones get a unit

} // namespace

std::string StorePack::priceText() const
{
    return PurchaseControl::getLocalizationPrice(price());
}

std::string StorePack::coinsText() const
{
    return FONTS::formatByCount(PrizeDataGenerator::getStoreCoins(benefits())["coins"].number(), kPackDigits);
}

void StorePack::showBonus(Node& seal) const
{
    int64_t percent = record_["bonus"].integer();
    seal.setVisible(percent > 0);
    seal.need<Label>("label").setText("+" + std::to_string(percent) + "%");
}

void StorePack::showUsualCoins(Label& label) const
{
    label.setVisible(record_["bonus"].number() > 0);
    label.setText(FONTS::formatByCount(PrizeDataGenerator::getStoreOriginCoins(price()), kPackDigits));
    ActionTools::drawLineOnNode(label, {.runTime = 0});
}

void StorePack::buy(const Commodity& commodity, const std::string& where, std::function<void()> bought) const
{
    int heap = StoreControl::getIconIdx(price());
    auto verified = [bought = std::move(bought)](const Value&) {
        if (bought) bought();
    };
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

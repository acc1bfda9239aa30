#include "src/Systems/Activity/Activities/NewYearMiniGame2025/HotelSaleDialog.h"

#include "engine/core/Text.h"
#include "src/Common/Counted.h"
#include "src/Common/FONTS.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Systems/Activity/Activities/NewYearMiniGame2025/NewYearController.h"
#include "src/Systems/Activity/Boards/Dialogs/TokenShopDialog.h"
#include "src/Systems/CommonRewards/PurchaseBtn.h"
#include "src/UI/UICommonButton.h"

HotelSaleDialog::HotelSaleDialog(NewYearController& hotel, const Value& data)
    : GameDialog(hotel, hotel.getUiPath("sale"), data)
{
    setResult("later");
    Value offers = hotel.getData(true)["wh_token_booster_list"];
    for (int number = 0; const auto& card : root().need("cards").children()) {
        Value offer = offers[++number], benefits = offer["benefits"];
        double price = PurchaseBtn::priceOf(offer), boosters = benefits["token_booster"].number(),
               keys = Rewards::described(benefits).amountOf(RewardKind::Token),
               coins = benefits["coins"].number();
        card->setVisible(price > 0);
        card->need<Label>("keys").setText(keys > 0 ? counted("{} KEY(S)", keys) : "");
        card->need<Label>("more").setText(
            (boosters > 0 ? counted("{} booster(s)\n", boosters) : "") +
            (coins > 0 ? FONTS::formatByCount4(coins, 5, true) + " coins" : ""));
        card->need<Label>("price").setText(PurchaseControl::getLocalizationPrice(price));
        card->need<Button>("btn").setPressedNode(*card);
        Value tip = boosters > 0 ? Value(counted("Your pack has {} booster(s), too!", boosters)) : Value();
        card->need<Button>("btn").onClick([this, offer, tip] {
            auto bought = [self = Handle<Node>(*this), this](const Value&) {
                if (!self) return;
                delegateCallbackToPurchaseQueue();
                hide();
            };
            PurchaseControl::getInstance().betterBuy(
                {.item_id = offer["item_id"].integer(),
                 .callback = bought,
                 .extra_params = {{"tip", tip}, {"event", activityName}}});
        });
    }
    auto answer = [this](const char* result) {
        return [this, result] {
            setResult(result);
            hide();
        };
    };
    if (TokenShopDialog::hasOffers(hotel))
        UICommonButton::create(root().need("other_node"), {"USE CHIPS", answer("chips"), 2, "violet"});
    UICommonButton::create(root().need("main_node"), {"GO SPIN", answer("spin"), 2, "violet"});
}

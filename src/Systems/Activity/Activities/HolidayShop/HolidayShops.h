#pragma once

#include "engine/core/Singles.h"
#include "src/Systems/Activity/Activities/HolidayShop/HolidayShopController.h"
#include "src/Systems/CommonRewards/Claim.h"

/// Owns the controllers of all holiday shops, and sends their requests.
class HolidayShops : public Controller, public Single<HolidayShops> {
public:
    HolidayShops();

    /// Throws for a name that is no shop's.
    HolidayShopController& of(std::string_view key) const;

    /// Buys the good with this place in the state's `goods`. The new state is stored when `answered` runs,
    /// which ends as Spending says.
    void buy(int id, int index, const Once<Prize>& answered);
    /// Collects the daily gift, and pushes EVENTNAMES::HOLIDAY_STORE::SIGN_IN.
    static void signIn(int id, Once<Prize> answered);

    void actionOnEnterTheme(const Value& theme) override;

private:
    void tellPurchase(const Value& reply) const;

    std::vector<std::shared_ptr<HolidayShopController>> shops_;
    int boughtId_ = 0;
    Value expected_; // its state after the purchase
    Claim buy_{*this, "buy_holiday_store", [this](const Value& reply) { tellPurchase(reply); }};
};

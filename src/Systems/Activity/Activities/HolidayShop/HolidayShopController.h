#pragma once

#include "rules/HolidayShop/HolidayShopRows.h"
#include "src/Network/Controller.h"
#include "src/SlotGameTheme/Managers/SpinActivity.h"

#include <optional>

/// One holiday shop: a copy of its state for its screens, and the way of a spin's tokens to its icon.
/// server/commands/HolidayShop/HolidayShop.cpp lists the state's fields.
class HolidayShopController : public Controller {
public:
    /// What a spin or a bonus has earned, and the day's count after it.
    struct Gain {
        double delta_holiday_store_token = 0, delta_holiday_store_today_token = 0;
    };

    explicit HolidayShopController(const HolidayShopRows::Row& row);

    const int id;
    const std::string key;

    /// The copy, which is taken anew for `is_new` and after a login. Empty without a state.
    Value getData(bool is_new = false);
    /// The count that screens show; `update` takes the stored one.
    double getToken(bool update = false);
    void updateToken(double value, bool update = false);
    /// The daily gift waits, or the tokens are enough for one of the goods.
    bool hasSomethingToCollect() const;

    /// Hands the latest gain to the sidebar's icon. Without an icon it is kept.
    void onCheckSpin();

    void reset() override;

private:
    void noteGain(const Value& reply);

    SpinActivity spins_;
    Value data;
    std::optional<double> token;
    Gain gain_;
};

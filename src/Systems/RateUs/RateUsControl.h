#pragma once

#include "engine/core/Singles.h"
#include "src/Common/Once.h"
#include "src/Network/Controller.h"

/// Decides who may be asked for a rating, and sends it. The server picks the moment, with `rate_us` in the
/// reply to a spin or a collect.
class RateUsControl : public Controller, public Single<RateUsControl> {
public:
    RateUsControl();

    /// True from level 20 on.
    bool isCanShowRateUs() const;
    /// Puts the dialog at the front of the popup queue and returns true; `next` is called when it has closed.
    /// For a player who may not be asked, calls `next` at once and returns false.
    bool popup_rate_us(const Value& data, const Once<>& next) const;
    /// The coin amount that goes with a rating at the player's level. The dialog promises and pays none.
    double getRateCoinsAmount() const;

    void sendRating(int stars, const std::string& feedback) const;
};

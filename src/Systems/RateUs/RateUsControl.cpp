/*
 * Holds the level rules for the rating prompt, queues its popup and reports the answer. Two
 * methods are offered through Ports::RateUs; the dialog calls sendRating itself when it closes.
 */
#include "src/Systems/RateUs/RateUsControl.h"

#include "src/Common/Feature.h"
#include "src/Model/User.h"
#include "src/Network/Reports.h"
#include "src/Ports/RateUs.h"
#include "src/UI/Popup/PopupController.h"

const Feature<RateUsControl> rateUsFeature;

RateUsControl::RateUsControl()
{
    Ports::RateUs::isCanShowRateUs.provide(*this, &RateUsControl::isCanShowRateUs);
    Ports::RateUs::popup_rate_us.provide(*this, &RateUsControl::popup_rate_us);
}

bool RateUsControl::isCanShowRateUs() const
{
    return User::getInstance().getLevel() >= 20;
}

bool RateUsControl::popup_rate_us(const Value& data, const Once<>& next) const
{
    if (!isCanShowRateUs()) {
        next();
        return false;
    }
    // `next` is captured by value, because the dialog closes long after this call has returned.
    // Its result is dropped.
    PopupController::getInstance().addDialogToPopupFront("rate_us", data, [next](const Value&) { next(); });
    return true;
}

double RateUsControl::getRateCoinsAmount() const
{
    // Level 99 gives 500,000 and level 100 gives 1,000,000.
    return User::getInstance().getLevel() < 100 ? 500'000 : 1'000'000;
}

void RateUsControl::sendRating(int stars, const std::string& feedback) const
{
    Reports::getInstance().send("rate_us", {{"star", stars}, {"feedback", feedback}});
}

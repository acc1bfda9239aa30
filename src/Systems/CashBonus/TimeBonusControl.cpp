/*
 * Tells how long the wait for the next time bonus is and starts its collection. The times come
 * from the `user.cash_bonus` block on each call, measured against the server clock. collect()
 * either claims at once and opens the dialog with the prize, or opens it without one so that the
 * advert wheel can claim.
 */
#include "src/Systems/CashBonus/TimeBonusControl.h"

#include "src/Common/Feature.h"
#include "src/Common/ServerClock.h"
#include "src/Model/DataCenter.h"
#include "src/Network/Keeper.h"
#include "src/Ports/Ads.h"
#include "src/Systems/CommonRewards/PrizeParcel.h"
#include "src/UI/Popup/PopupController.h"

#include <algorithm>

namespace {

/// `next_ts` and `interval` in seconds, `base_coins` and their multipliers.
constexpr const char* kTimeBonus = "user.cash_bonus";
// Has to match the name under which CashBonusDialog registers its popup.
constexpr const char* kCashBonusPopup = "cash_bonus";

} // namespace

const Feature<TimeBonusControl> timeBonusFeature;
const KeptBlock timeBonusBlock{"cash_bonus"};

double TimeBonusControl::interval() const
{
    return DataCenter::get(kTimeBonus)["interval"].number();
}

double TimeBonusControl::secondsLeft() const
{
    double left = ServerClock::getTsLeftTimeNew(DataCenter::get(kTimeBonus)["next_ts"]);
    // With an interval of 3600, a remainder of 3601 is shown as 3600.
    bool isJustCollected = left == interval() + 1; // this clock may be a second behind the server's
    return isJustCollected ? interval() : std::max(0.0, left);
}

double TimeBonusControl::share() const
{
    // With 900 of 3600 seconds left the share is 0.75. An interval of 0 counts as a finished wait
    // and is never divided by.
    return interval() > 0 ? std::clamp(1 - secondsLeft() / interval(), 0.0, 1.0) : 1;
}

void TimeBonusControl::collect()
{
    // A second tap does nothing while a claim is under way or the dialog is already in the popup
    // list.
    if (collect_.waiting() || PopupController::getInstance().checkPopupListHasAct(kCashBonusPopup)) return;
    if (Ports::Ads::checkTimeBonusCanLook()) return openDialog({}); // the player chooses how to collect
    // An empty prize opens no dialog.
    claim({{"is_ads", 0}}, [this](const Prize& prize) {
        if (!prize.empty()) openDialog(prize);
    });
}

void TimeBonusControl::openDialog(const Prize& prize) const
{
    // The copy keeps the dialog's figures apart from later changes to the block.
    Value bonus = DataCenter::get(kTimeBonus).deepCopy();
    PopupController::getInstance().addDialogToPopupFront(
        kCashBonusPopup,
        {{"base_coins", bonus["base_coins"]}, {"cash_bonus", bonus}, {"prize", PrizeParcel::wrap(prize)}});
}

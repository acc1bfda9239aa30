/*
 * Opens the store, works out its free coins and keeps the progress popup in step with a purchase.
 * The constructor does the wiring: ports bring in requests from elsewhere, and purchase events
 * close the progress popup however the purchase ends. Store data is not cached here but read
 * through info() when needed, and keepFreeCoins() is the one place that writes it. The notices
 * about a purchase go through openNotice().
 */
#include "src/Systems/Store/StoreControl.h"

#include "src/Common/Feature.h"
#include "src/Common/ServerClock.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/DataCenter.h"
#include "src/Model/PrizeDataGenerator.h"
#include "src/Model/libMM.h"
#include "src/Ports/Store.h"
#include "src/UI/Banner.h"
#include "src/UI/Popup/PopupController.h"

#include <algorithm>

namespace {

constexpr const char* kProgressPopup = "purchase_progress";
constexpr const char* kPurchaseCount =
    "popup_purchase_success_count"; // the out-of-coins chain resets and reads it

} // namespace

const Feature<StoreControl> storeFeature;

StoreControl::StoreControl()
{
    // The ports take no shelf, so each lambda fixes its own.
    Ports::Store::openStore.provide(*this, [this] { openStore(Coins); });
    Ports::Store::openChipStore.provide(*this, [this] { openStore(Chips); });
    Ports::Store::isMulChangeLevel.provide(*this, &StoreControl::isMulChangeLevel);
    Ports::Store::openPurchaseProgressDialog.provide(*this, &StoreControl::openPurchaseProgressDialog);
    Ports::Store::openPurchaseFailDialog.provide(*this, &StoreControl::openPurchaseFailDialog);
    Ports::Store::openPurchaseRecoveryDialog.provide(*this, &StoreControl::openPurchaseRecoveryDialog);
    Ports::Store::openBonusCenterPurchaseFailDialog.provide(*this,
                                                            &StoreControl::openBonusCenterPurchaseFailDialog);

    using namespace EVENTNAMES::PURCHASE;
    for (const char* ending : {PURCHASE_FAILED, PURCHASE_CANCELLED, PURCHASE_RECOVERY})
        onEvent(ending, [this](const Value&) { closePurchaseProgressDialog(); });
    // A deferred purchase is neither paid nor failed yet, so the player is told to wait and
    // nothing is counted.
    onEvent(PURCHASE_DEFERRED, [this](const Value&) {
        closePurchaseProgressDialog();
        Banner::assure("Your purchase is waiting for approval.");
    });
    onEvent(PURCHASE_SUCCESS, [this](const Value&) {
        closePurchaseProgressDialog();
        libMM::setIntegerForKey(kPurchaseCount,
                                static_cast<double>(libMM::getIntegerForKey(kPurchaseCount) + 1));
    });
}

Value StoreControl::info()
{
    return DataCenter::get("user.store_info");
}

void StoreControl::openStore(Shelf shelf) const
{
    auto& popups = PopupController::getInstance();
    Value page{{"index", static_cast<int>(shelf)}};
    // A store on top only changes its shelf. One that is open further down, or not listed at all,
    // leads to a popup on top. One that is listed but not yet open is left to come by itself, and
    // the shelf is not passed on.
    if (auto open = popups.openDialogs(); !open.empty() && open.back()->popupKey() == kPopup)
        EventCenter::pushEvent(EVENTNAMES::STORE::SHOW_SHELF, page);
    else if (popups.getDialogByKey(kPopup) || !popups.checkPopupListHasAct(kPopup))
        popups.popupDialogDirectly(kPopup, page); // also above what lies over an open store
}

double StoreControl::getFreeCoins() const
{
    // Anything above 0 means that the coins can be collected now. getDailyCoins() gives the sum
    // regardless of the time left.
    return secondsToFreeCoins() > 0 ? 0 : getDailyCoins();
}

double StoreControl::getDailyCoins() const
{
    // The server names a cash value; the coins are worked out from it, not read.
    return PrizeDataGenerator::getCommonCoins({{"cash", info().at("free_coins.cash")}})["coins"].number();
}

double StoreControl::secondsToFreeCoins() const
{
    return ServerClock::getTsLeftTimeNew(info().at("free_coins.next_ts"));
}

void StoreControl::keepFreeCoins(const Value& reply)
{
    // A reply without this table leaves the stored times and sums as they are.
    if (!reply["free_coins"].isTable()) return;
    // Stored before the event goes out, so that adverts rebuilt because of it read the new time.
    DataCenter::set("user.store_info.free_coins", reply["free_coins"].deepCopy());
    EventCenter::pushEvent(EVENTNAMES::LOBBY::REFRESH_ADV);
}

int StoreControl::getIconIdx(double price)
{
    constexpr double kSteps[] = {2, 5, 10, 20, 50};
    // Counts the steps that the price exceeds, so the result runs from 1 to 6. A price of 4.99 or
    // 5 passes only the 2 and gives 2; 5.01 gives 3; 60 passes all five and gives 6.
    return 1 + static_cast<int>(std::ranges::count_if(kSteps, [price](double step) { return price > step; }));
}

bool StoreControl::isMulChangeLevel(int level) const
{
    // Places count from 1, so 0 stands for a level that is not listed.
    return info()["mul_change_levels"].placeOf(level) > 0;
}

// --- The dialogs of a purchase ---

void StoreControl::openPurchaseProgressDialog()
{
    constexpr double kPatience = 20; // seconds
    auto& popups = PopupController::getInstance();
    // Hides an earlier progress popup, so that two purchases in a row do not stack them.
    closePurchaseProgressDialog();
    popups.popupDialogDirectly(kProgressPopup);
    auto dialog = popups.getDialogByKey(kProgressPopup);
    if (!dialog) return;
    // The wait runs on the dialog itself, which is why the lambda can do with a plain pointer.
    // After 20 seconds only the waiting ends; nothing here cancels the purchase.
    dialog->run(sequence(delay(kPatience), call([shown = dialog.get()] {
                             // An ending may have begun to hide the popup just before the time is
                             // up. Without this check the banner and the recovery event would
                             // still follow it.
                             if (shown->isHiding()) return;
                             Banner::assure("What you pay for will arrive once it is confirmed.");
                             // Closes it, and gives the seller's screen back to the player.
                             EventCenter::pushEvent(EVENTNAMES::PURCHASE::PURCHASE_RECOVERY);
                         })));
}

void StoreControl::closePurchaseProgressDialog()
{
    if (auto dialog = PopupController::getInstance().getDialogByKey(kProgressPopup)) dialog->hide();
}

void StoreControl::openNotice(const char* key, const Value& data, Once<Value> closed)
{
    // The wait is over once there is a notice to show, so the progress popup must not stay beside
    // it.
    closePurchaseProgressDialog();
    PopupController::getInstance().popupDialogDirectly(key, data, std::move(closed));
}

void StoreControl::openPurchaseFailDialog(const Value& info)
{
    openNotice("purchase_fail", info);
}

void StoreControl::openPurchaseRecoveryDialog(const Value& storeData)
{
    openNotice("purchase_recovery", {}, [storeData](const Value& result) {
        // A notice that closes without a result collects nothing. The store data is copied into
        // the lambda, as the player may answer much later.
        if (result.exists()) PurchaseControl::getInstance().collectHeld(storeData);
    });
}

void StoreControl::openBonusCenterPurchaseFailDialog(const Value& data, const Once<>& payInStore)
{
    openNotice("bonus_center_purchase_fail", data, [payInStore](const Value& result) {
        // Goes on to pay in the store only on an explicit true; any other way of closing ends
        // here.
        if (result == true) payInStore();
    });
}

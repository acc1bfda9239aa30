/*
 * Decides whether an item may be paid for on the web, and opens the dialog that asks. Other code
 * reaches both through the ports provided in the constructor. The dialog gets two callbacks in its
 * data, and either one reports the choice through `chosen`.
 */
#include "src/Systems/PaymentChoice/BonusCenterControl.h"

#include "platform/Device.h"
#include "rules/Store/StoreItems.h"
#include "src/Common/Feature.h"
#include "src/Model/DataCenter.h"
#include "src/Ports/BonusCenter.h"
#include "src/UI/Popup/PopupController.h"

const Feature<BonusCenterControl> bonusCenterFeature;

BonusCenterControl::BonusCenterControl()
{
    Ports::BonusCenter::isShowBonusCenterDialog.provide(*this, &BonusCenterControl::isShowBonusCenterDialog);
    Ports::BonusCenter::openBonusCenterDialog.provide(*this, &BonusCenterControl::openBonusCenterDialog);
    // The bonus is offered with the purchase itself, and has no adverts.
    Ports::BonusCenter::isTriggerShow.provide(*this, [] { return false; });
    Ports::BonusCenter::isTriggerPaidShow.provide(*this, [] { return false; });
}

bool BonusCenterControl::isShowBonusCenterDialog(int64_t storeId) const
{
    // A missing `open` counts as 1, so only another value switches the offer off. With a
    // `min_price` of 5, an item at 4.99 is refused and one at 5 passes.
    Value terms = DataCenter::get("user.payment_link_buy"); // a server need not set any
    bool opensLinks = Device::shared().isIOS() || Device::shared().isAndroidPlatform();
    return opensLinks && terms["open"].number(1) == 1 &&
           STORE_ITEMS::priceOf(storeId) >= terms["min_price"].number();
}

void BonusCenterControl::openBonusCenterDialog(const Value& data, const Once<bool>& chosen)
{
    // Works on a copy, so that the callbacks do not end up in the caller's data.
    Value shown = data.deepCopy();
    shown.set("pay_on_web", callable([chosen] { chosen(true); }));
    shown.set("pay_in_store", callable([chosen] { chosen(false); }));
    PopupController::getInstance().popupDialogDirectly("bonus_center", shown);
}

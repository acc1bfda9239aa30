/*
 * Defines the store's four notices, which differ in their words and share one class and layout.
 * Each popup name is registered with a function that picks the words, and for a failed purchase
 * the data decides between several texts. StoreNotice fills the layout with them and turns the way
 * it was closed into the popup's result. What follows from that result is left to whoever opened
 * it.
 */
#include "engine/draw/Sprite.h"
#include "src/UI/Popup/Popup.h"
#include "src/UI/UICommonButton.h"

namespace {

// Plain pointers that own nothing, so they are given string literals. `picture` is the middle of a
// file name: "coins" leads to store/nopack/notice_coins.png.
struct NoticeWords {
    const char *picture, *title, *text, *button;
};

/// A picture, a few lines and one button. Its result is true for that button, false when the player closed it
/// in another way, and null when it ended with its scene. The data's `code` is shown for support.
class StoreNotice : public CreatorNode {
public:
    StoreNotice(const NoticeWords& words, const Value& data) : CreatorNode("store/ui/notice")
    {
        root().need<Sprite>("picture").setPicture(std::string("store/nopack/notice_") + words.picture +
                                                  ".png");
        root().need<Label>("title").setText(words.title);
        root().need<Label>("text").setText(words.text);
        // Tests for a number and not for truth, so a code of 0 is shown too.
        if (data["code"].isNumber()) root().need<Label>("code").setText("Code " + data["code"].toText());
        auto confirm = [this] {
            // Must come before hide(), as onClose() reads it for the result.
            isConfirmed_ = true;
            hide();
        };
        UICommonButton::create(root().need("button_node"), {words.button, confirm});
    }

protected:
    void onClose() override { setResult(isConfirmed_); }

private:
    bool isConfirmed_ = false;
};

using NoticePointer = std::shared_ptr<CreatorNode>;

/// {can_not_buy, code, msg}. With `can_not_buy` the payment has not begun.
NoticePointer purchaseFailNotice(const Value& info)
{
    // The words for an unknown or absent `msg`. They leave open whether money was taken, so cases
    // that know better replace them below.
    NoticeWords words{"failed", "PURCHASE FAILED",
                      "We could not confirm your payment.\nIf you were charged,\nplease contact support.",
                      "OK"};
    // `msg` is tested before `can_not_buy`: with item_transfer and can_not_buy together the player
    // reads OFFER ENDED. For recover_failed just the text changes, while title, picture and button
    // stay.
    if (info["msg"] == "repeat_order")
        words = {"coins", "ALREADY YOURS", "This order has been\ndelivered to you before.", "OK"};
    else if (info["msg"] == "recover_failed")
        words.text = "Your last purchase is still on its way.\nPlease try again in a moment.";
    else if (info["msg"] == "item_transfer")
        words = {"failed", "OFFER ENDED", "This offer has ended.\nYou have not been charged.", "OK"};
    else if (info["can_not_buy"])
        words = {"failed", "NOT AVAILABLE", "This cannot be bought right now.\nYou have not been charged.",
                 "OK"};
    return std::make_shared<StoreNotice>(words, info);
}

NoticePointer webPaymentFailNotice(const Value& data)
{
    // The button starts no payment by itself; it makes the result true. The data goes along for
    // its `code`.
    return std::make_shared<StoreNotice>(
        NoticeWords{"failed", "PAYMENT FAILED",
                    "The web payment did not go through.\nYou can pay in the app instead.", "PAY IN APP"},
        data);
}

NoticePointer purchaseRecoveryNotice(const Value&)
{
    // An empty value instead of the data, so no code appears on good news.
    return std::make_shared<StoreNotice>(NoticeWords{"gift", "STILL YOURS!",
                                                     "A purchase that you have paid for\nis waiting for you.",
                                                     "CONTINUE"},
                                         Value());
}

NoticePointer coinsSwellNotice(const Value&)
{
    return std::make_shared<StoreNotice>(
        NoticeWords{"coins", "BIGGER PACKS!", "Every coin pack in the store\nholds more coins now.", "GREAT"},
        Value());
}

// StoreNotice cannot be made from the data alone, since it needs its words; hence the function
// beside each name.
const Popup<StoreNotice> purchaseFailPopup("purchase_fail", {"store"}, purchaseFailNotice),
    webPaymentFailPopup("bonus_center_purchase_fail", {"store"}, webPaymentFailNotice),
    purchaseRecoveryPopup("purchase_recovery", {"store"}, purchaseRecoveryNotice),
    coinsSwellPopup("coins_swell_popup", {"store"}, coinsSwellNotice);

} // namespace

/*
 * Two dialogs that each offer a special way to pay beside the platform's store. The base class
 * fills the shared layout and wires both buttons through choice(), while the derived classes
 * supply the words, the price and what each button does. The payment itself runs in callbacks that
 * arrive with the popup's data.
 */
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "rules/Store/StoreItems.h"
#include "src/Common/FONTS.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Model/PrizeDataGenerator.h"
#include "src/Systems/CommonRewards/Rewards.h"
#include "src/Systems/PaymentChoice/TicketControl.h"
#include "src/UI/Labels/LabelTools.h"
#include "src/UI/Popup/Popup.h"
#include "src/UI/UICommonButton.h"

namespace {

/// Asks how to pay: in a special way, or with money in the platform's store. Its result is true when the
/// player has chosen.
class PaymentChoiceDialog : public CreatorNode {
protected:
    // `amount` stands beside the reward's icon, and the other texts go to the labels of the same
    // names.
    struct Words {
        std::string title, above, amount, below;
    };

    PaymentChoiceDialog(RewardKind shown, const char* hero, const Words& words)
        : CreatorNode("purchase/ui/choice")
    {
        root().need<Sprite>("hero").setPicture(hero);
        root().need<Label>("title").setText(words.title);
        root().need<Label>("above").setText(words.above);
        root().need<Label>("below").setText(words.below);
        root().need<Sprite>("plate_node.icon").setPicture(Reward{shown}.picture());
        auto& amount = root().need<Label>("plate_node.amount");
        amount.setText(words.amount);
        // Comes after the text is set, because the fit within 500 depends on how wide the amount
        // is.
        LabelTools::adaptForTwoElement(root().need("plate_node.icon"), amount, 500);
    }

    // `special` is a plain function, but `inStore` is a callable from the popup's data, so it is
    // wrapped before it goes to choice(). `price` is only shown on the store button.
    void addChoices(const std::string& caption, std::function<void()> special, double price,
                    const Value& inStore)
    {
        UICommonButton::create(root().need("special_node"), {caption, choice(std::move(special))});
        UICommonButton::create(root().need("store_node"),
                               {.label_str = "PAY " + PurchaseControl::getLocalizationPrice(price),
                                .touchFunc = choice([inStore] { inStore(); }),
                                .btn_size = 2,
                                .btn_color = "blue",
                                .isCommonSpine = false});
    }

private:
    std::function<void()> choice(std::function<void()> pay)
    {
        // The order matters: the result is true before the popup begins to close, and paying comes
        // last, so whatever it opens finds this dialog already on its way out. Closing without
        // either button never gets here, and the result is not set to true.
        return [this, pay = std::move(pay)] {
            setResult(true);
            hide();
            pay();
        };
    }
};

/// {storeId, payment_link_cash, pay_on_web, pay_in_store}
class BonusCenterDialog : public PaymentChoiceDialog {
public:
    explicit BonusCenterDialog(const Value& data)
        : PaymentChoiceDialog(
              RewardKind::Coins, "purchase/nopack/hero_web.png",
              {"WEB BONUS", "Pay on the web and get",
               "+" + FONTS::format(
                         PrizeDataGenerator::getStoreOriginCoins(data["payment_link_cash"].number()), true),
               "on top, for the same price."})
    {
        // Both callables are put into the data by BonusCenterControl::openBonusCenterDialog(). The
        // price is looked up by `storeId`, since this data brings none of its own.
        addChoices(
            "PAY ONLINE", [data] { data["pay_on_web"](); }, STORE_ITEMS::priceOf(data["storeId"].integer()),
            data["pay_in_store"]);
    }
};

/// {item_id, price, couponID, start_pay_func, check_new_pay_func}
class TicketConfirmDialog : public PaymentChoiceDialog {
public:
    explicit TicketConfirmDialog(const Value& data)
        : PaymentChoiceDialog(RewardKind::Bucks, "purchase/nopack/hero_bucks.png",
                              {"USE YOUR BUCKS?", "Get it without money, for",
                               FONTS::format_decimal(STORE_ITEMS::bucksFor(data["price"].number())),
                               "You have " + FONTS::format_decimal(TicketControl::getBucks()) +
                                   (TicketControl::getBucks() == 1 ? " Buck." : " Bucks.")})
    {
        // Holds the item and the coupon but not the dialog, so it can still be called after the
        // dialog has gone.
        auto consume = [item = data["item_id"], coupon = data["couponID"]] {
            TicketControl::getInstance().consume(item, coupon);
        };
        // The button does not spend the Bucks itself. It passes `consume` to `check_new_pay_func`,
        // and this dialog's Bucks are used only if that function calls it. The store button starts
        // the usual payment with `start_pay_func`.
        addChoices(
            "USE BUCKS", [data, consume] { data["check_new_pay_func"](callable(consume)); },
            data["price"].number(), data["start_pay_func"]);
    }
};

// The key must match the one that BonusCenterControl passes to the popup controller.
const Popup<BonusCenterDialog> bonusCenterPopup("bonus_center", {"purchase"});
const Popup<TicketConfirmDialog> ticketConfirmPopup("ticket_confirm_popup", {"purchase"});

} // namespace

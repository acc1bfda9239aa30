/*
 * Lays out the sale's two prizes, the one that comes with the purchase and the one that the spins
 * earn, and gives its main button one of three jobs by the state of the task. The dialog is filled
 * once, when it is built. A purchase or a collected prize is announced as an event, on which the
 * icon redraws itself, and the dialog then hides. The same class serves as a popup and as a page
 * made by name.
 */
#include "engine/core/Text.h"
#include "engine/widgets/SpriteBar.h"
#include "src/Common/ClassRegistry.h"
#include "src/Common/Counted.h"
#include "src/Config/ThemeList.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Systems/Activity/ActivityBase/ActivityCollector.h"
#include "src/Systems/Activity/ActivityDialogsCreator.h"
#include "src/Systems/Activity/Generic/ActivityDress.h"
#include "src/Systems/CommonRewards/CommonRewardLayout.h"
#include "src/Systems/CommonRewards/PurchaseBtn.h"
#include "src/Systems/CommonUI/CommonCountDownNode.h"
#include "src/Systems/NewGameSale/NewGameSaleControl.h"
#include "src/UI/Popup/Popup.h"
#include "src/UI/UICommonButton.h"

namespace {

/// What the sale gives at once and after its task. Its button buys, and later collects.
class NewGameSaleDialog : public ActivityBaseDialogCreator {
public:
    explicit NewGameSaleDialog(const Value& data)
        : ActivityBaseDialogCreator(NewGameSaleControl::kName, "common_theme/NewSaleIcon/ui/new_game_sale",
                                    data)
    {
        Value sale = NewGameSaleControl::sale();
        auto task = NewGameSaleControl::progress();
        const ThemeEntry* theme = findTheme(static_cast<int>(sale["tid"].integer()));
        dressOfferDialog(root(), ActivityLook::of(activityName));
        root()
            .need("time_node")
            .add(std::make_shared<CommonCountDownNode>())
            .updateWithTime(NewGameSaleControl::secondsLeft);

        CommonRewardLayout::Style style{
            .cell = {.size = 140, .common_item_btn = true}, .spacing = 50, .maxWidth = 540};
        CommonRewardLayout::fill(root().need("now.items"), Rewards::sold(sale.at("product.benefits")), style);
        CommonRewardLayout::fill(root().need("later.items"), Rewards::described(sale["task_prize"]), style);
        root().need("now.bought").setVisible(task.isPurchased);
        // A theme id that the list does not know leaves the heading without a name.
        root()
            .need<Label>("later.heading")
            .setText(counted("After {} spin(s)", task.target) +
                     (theme ? std::string(" in ") + theme->name : ""));
        root().need<SpriteBar>("later.bar").setPercentage(task.percent());
        root().need<Label>("later.lbl").setText(task.isCollected ? "COMPLETED" : task.text());

        Node& button = root().need("btn_main");
        // Before the purchase the button sells; after it, with 10 of 10 spins done, it collects;
        // at 3 of 10, or once the prize is taken, it merely closes.
        if (!task.isPurchased)
            PurchaseBtn::sell(button, sale["product"], {.touchFunc = [this] { buy(); }});
        else if (task.canCollect())
            UICommonButton::create(button, {"COLLECT", [this] { collect(); }});
        else
            UICommonButton::create(button, {"OK", [this] { close(); }});
    }

private:
    void buy()
    {
        Value product = NewGameSaleControl::sale()["product"];
        auto bought = [self = Handle(*this)](const Value&) {
            // Sent before the check of `self`, so that the icon hears of the purchase even when
            // the dialog is gone by then.
            EventCenter::pushEvent(EVENTNAMES::NEW_GAME_SALE::BUY_SUCCESS);
            if (!self) return;
            self->delegateCallbackToPurchaseQueue();
            self->hide();
        };
        PurchaseControl::getInstance().betterBuy(
            {.item_id = product["item_id"].integer(),
             .callback = bought,
             .commodity_info = {NewGameSaleControl::kName},
             .payment_link_coins = product.at("benefits.payment_link_coins").number()});
    }

    void collect()
    {
        // One tap, one request: the buttons rest until the outcome decides what comes next.
        enableButtons(false);
        Handle self(*this);
        auto answered = [self](const Prize& prize) {
            EventCenter::pushEvent(EVENTNAMES::ACTIVITY_C::ON_COLLECT_ACTIVITY);
            if (self) prize.flyFrom(self->root().need("later.items"), [self] { self->hide(); });
        };
        auto unanswered = [self] {
            // Without an answer the prize may still be there, and the buttons come back for
            // another try; if the data no longer allows it, the dialog hides.
            if (self) NewGameSaleControl::progress().canCollect() ? self->enableButtons(true) : self->hide();
        };
        ActivityCollector::getInstance().collect({{"id", activityID}}, {answered, unanswered});
    }
};

const Popup<NewGameSaleDialog> newGameSalePopup(NewGameSaleControl::kName,
                                                {"common_theme", "activity_common"});
// Makes the same dialog for a caller that looks the class up by its name; the callback that is
// handed in is not used.
const ClassRegistry::Entry newGameSalePage("new_game_sale/ActivityCenterDialog",
                                           [](const Value& data, const Once<>&) {
                                               return std::make_shared<NewGameSaleDialog>(data);
                                           });

} // namespace

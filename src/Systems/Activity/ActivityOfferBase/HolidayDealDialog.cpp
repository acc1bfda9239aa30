/*
 * Shows one store deal with its old and new coin amounts and sells it. The constructor takes its
 * own copy of the deal and the multiplier, fills the nodes and wires the buy button; show then
 * starts the sound, listens for the new day and hides the close button, and onShow plays the
 * entrance. A click goes from the button to onClickBuy, and a completed purchase sets the result,
 * passes the callback to the purchase queue and hides the dialog.
 */
#include "src/Systems/Activity/ActivityOfferBase/HolidayDealDialog.h"

#include "src/Common/FONTS.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/HControllers/Jukebox.h"
#include "src/Model/DataCenter.h"
#include "src/Model/PrizeDataGenerator.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Activity/Generic/ActivityDress.h"
#include "src/Systems/CommonRewards/BenefitsNode.h"
#include "src/Systems/CommonRewards/PurchaseBtn.h"
#include "src/Systems/CommonUI/CommonCountDownNode.h"
#include "src/Systems/CommonUI/Multipliers.h"
#include "src/Systems/Store/StoreControl.h"
#include "src/UI/ActionTools.h"
#include "src/UI/Labels/Known.h"
#include "src/UI/Labels/LabelTools.h"

namespace {

// Passed both to the button and to the choice of the icon, so that the two work from the same
// price.
constexpr double kUsualDealPrice = 1.99;

Value dataWithoutTimeLimit(const Value& data)
{
    // A copy keeps the flag out of the caller's data. Data that is not a table is replaced by an
    // empty one, since the flag needs a table.
    Value copy = data.isTable() ? data.deepCopy() : Value::table();
    copy.set("ignore_left_time", true);
    return copy;
}

} // namespace

HolidayDealDialog::HolidayDealDialog(const std::string& name, const Value& data, std::string_view layout,
                                     Commodity commodity_info)
    : ActivityBaseDialogCreator(name, layout, dataWithoutTimeLimit(data)),
      deal_(DataCenter::get("user.store_info.deal").deepCopy()),
      multiplier_(DataCenter::get("user.store_info.deal_special_multi").number(1)),
      commodity_(std::move(commodity_info)),
      mul_node(root().need("coins_node.mult_node").add(std::make_shared<CommonMulNode2>(multiplier_)))
{
    if (layout == kSharedLayout) dressOfferDialog(root(), ActivityLook::of(name));
    Node& buy = root().need("btn_buy");
    PurchaseBtn::sell(buy, deal_, {.touchFunc = [this] { onClickBuy(); }}, kUsualDealPrice);
    buy.add(std::make_shared<BenefitsNode>(deal_["benefits"]), -1).setPosition(0, -53);
    // An advert may open the deal while its holiday is not on.
    auto secondsLeft = [name] {
        return std::max(0.0, ActivityCenterControl::getInstance().getActivityLeftTime(name));
    };
    // The countdown is added only while time is left. It is handed secondsLeft to call later,
    // which therefore holds its own copy of the name and never falls below 0.
    if (secondsLeft() > 0)
        root().need("time_node").add(std::make_shared<CommonCountDownNode>()).updateWithTime(secondsLeft);
    initSelf();
}

void HolidayDealDialog::initSelf()
{
    Node& coins = root().need("coins_node.coins_node");
    auto &was = coins.need<Label>("label_was"), &now = coins.need<Label>("label_now.label_now");
    was.setText(FONTS::formatCoinsByCount(PrizeDataGenerator::getStoreOriginCoins(deal_["price"].number())));
    // The old amount comes from the price alone, this one from the deal's benefits; a sum of 0
    // counts as not known.
    double sum = PrizeDataGenerator::getStoreCoins(deal_["benefits"])["coins"].number();
    Known::show(now, sum > 0, FONTS::formatCoinsByCount(sum), &coins.need("label_now.icon"));
    LabelTools::adaptForTwoElement(coins.need("label_now.icon"), now, 560, 1, 20);
    ActionTools::drawLineOnNode(was, {.lineDiffLength = 5, .diff_pos = {-2.5f, 0}, .runTime = 0});
}

void HolidayDealDialog::show(double delay_)
{
    isPlayCommonMusicShow = false;
    Jukebox::playMusic("deal_open", {.resPath = "store/sounds/"});
    EventCenter::registerObjectEvent(
        EVENTNAMES::LOBBY::REFRESH_DAY, [this](const Value&) { close(); }, *this);
    // onShow fades it in again, unless the dialog came from the activity center.
    root().need("default_close").setOpacity(0);
    ActivityBaseDialogCreator::show(delay_);
}

void HolidayDealDialog::onShow()
{
    if (isFromActivityCenter()) return;
    ActionTools::scaleShow(root().need("coins_node.coins_node.label_now"), 0.3, 0.4);
    ActionTools::graduallyShow(root().need("default_close"), 0.5, 0.5);
    mul_node.playMulNodeAnimation(multiplier_ > 1);
}

void HolidayDealDialog::onClickBuy()
{
    // Without an item there is nothing to buy, so the click only closes the dialog.
    if (!deal_.has("item_id")) return close();
    // The purchase may end after the dialog is gone, so the callback holds a Handle and checks it
    // first.
    auto bought = [self = Handle(*this)](const Value&) {
        if (!self) return;
        self->setResult(true);
        self->delegateCallbackToPurchaseQueue();
        self->hide();
    };
    PurchaseControl::getInstance().betterBuy(
        {.item_id = deal_["item_id"].integer(),
         .callback = bought,
         .commodity_info = commodity_,
         .iconIdx =
             static_cast<double>(StoreControl::getIconIdx(PurchaseBtn::priceOf(deal_, kUsualDealPrice))),
         .payment_link_coins = deal_.at("benefits.payment_link_coins").number()});
}

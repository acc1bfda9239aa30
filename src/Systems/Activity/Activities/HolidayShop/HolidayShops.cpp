#include "src/Systems/Activity/Activities/HolidayShop/HolidayShops.h"

#include "src/Common/Feature.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Systems/Activity/ActivityBase/ActivityCollector.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/BaseLongPass/BaseLongPassControl.h"
#include "src/Systems/CommonRewards/Spending.h"

#include <stdexcept>

const Feature<HolidayShops> holidayShopsFeature;

HolidayShops::HolidayShops()
{
    for (const auto& row : HolidayShopRows::kAll)
        shops_.push_back(std::make_shared<HolidayShopController>(row));
    for (const char* passReward : {"collect_holiday_pass", "collect_holiday_sale"})
        on(passReward, [this](const Value& reply) { keepShopStates(reply); });
}

HolidayShopController& HolidayShops::of(std::string_view key) const
{
    for (const auto& shop : shops_)
        if (shop->key == key) return *shop;
    throw std::logic_error(std::string(key) + " is no holiday shop");
}

void HolidayShops::buy(int id, int index, const Once<Prize>& answered)
{
    // Not the tokens: spins may win more of them before a lost reply is made good.
    auto left = [id, index] { return activity(id)["goods"][index]["left"].number(); };
    Spending::getInstance().start(left, answered, [&](const Once<Prize>& bought) {
        boughtId_ = id;
        boughtIndex_ = index;
        buy_.send({{"id", id}, {"index", index}}, bought);
    });
}

void HolidayShops::signIn(int id, Once<Prize> answered)
{
    ActivityCollector::getInstance().collect({{"id", id}}, [id, answered](const Prize& prize) {
        if (!prize.isRefused()) {
            // The gift may hold tokens of the holiday's long pass.
            ActivityCenterControl::getInstance().updateActivityData(prize.reply());
            EventCenter::pushEvent(EVENTNAMES::ACTIVITY_C::UPDATE_DATA, {{"act_id", id}});
            EventCenter::pushEvent(EVENTNAMES::HOLIDAY_STORE::SIGN_IN, {{"act_id", id}});
        }
        answered(prize);
    });
}

/// Only this shop hands over, at a theme's entrance, what the last visit has left.
void HolidayShops::actionOnEnterTheme(const Value&)
{
    constexpr const char* kVeteransDay = "veterans_day_shop";
    if (SpinActivity::takesPart(kVeteransDay)) of(kVeteransDay).onCheckSpin();
}

/// A state that differs by more than the purchase is not believed, but asked for again.
void HolidayShops::keepPurchase(const Value& reply) const
{
    Value expected = activity(boughtId_).deepCopy(), good = expected["goods"][boughtIndex_];
    if (!good.isTable()) return; // the shop has closed meanwhile
    good.set("left", good["left"].number() - 1);
    expected.set("token", expected["token"].number() - good["price"].number());
    Value told = reply["activity_data_updated"][std::to_string(boughtId_)];
    expected.set("reply_no", told["reply_no"]);
    if (expected.sameAs(told))
        keepShopStates(reply);
    else
        Balance::getInstance().refresh();
}

void HolidayShops::keepShopStates(const Value& reply) const
{
    Value states = Value::table();
    for (const auto& shop : shops_) {
        std::string id = std::to_string(shop->id);
        Value state = reply["activity_data_updated"][id];
        if (state.isTable() && activity(shop->id).isTable()) states.set(id, state);
    }
    ActivityCenterControl::getInstance().updateActivityData({{"activity_data_updated", states}});
}

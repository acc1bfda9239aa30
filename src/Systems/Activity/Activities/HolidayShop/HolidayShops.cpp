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
        on(passReward,
           [](const Value& reply) { ActivityCenterControl::getInstance().updateActivityData(reply); });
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
        expected_ = activity(id).deepCopy();
        Value good = expected_["goods"][index];
        good.set("left", good["left"].number() - 1);
        expected_.set("token", expected_["token"].number() - good["price"].number());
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

/// When the state differs by more than the purchase, it is asked for again.
void HolidayShops::tellPurchase(const Value& reply) const
{
    Value bought = activity(boughtId_);
    expected_.set("reply_no", bought["reply_no"]);
    if (!expected_.sameAs(bought)) Balance::getInstance().refresh();
    ActivityCenterControl::getInstance().updateActivityData(reply);
}

/*
 * Sends earned tokens to the sidebar's icon, resets the marks of the icon's bubbles and finds the
 * running holiday shop. The earned tokens wait in `collect_point` until a flight has started.
 */
#include "src/Systems/Activity/BaseCommonBActivityPass/PassTokens.h"

#include "rules/HolidayShop/HolidayShopRows.h"
#include "src/Model/libMM.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarController.h"

void PassTokens::flyToken(const Value& data)
{
    auto source = data["parent_node"].object<Node>();
    FlyFrom from = source && data["from"] != "theme_spin" ? FlyFrom(*source) : SidebarAction::JumpIn;
    double tokens = data["token_num"].number(collect_point);
    // With 40 tokens waiting and no `token_num`, 40 fly and the count becomes 0. If fly() returns
    // 0, the 40 wait for the next call.
    if (ActivitySidebarController::getInstance().fly(getActivityName(), tokens, from) > 0) collect_point = 0;
}

void PassTokens::forgetBubbles() const
{
    for (const char* bubble : {kFirstTokens, kHalfWay, kLastLevel})
        libMM::setIntegerForKey(std::to_string(getActId()) + bubble, 0);
}

std::optional<int> PassTokens::getHolidayStoreActId()
{
    constexpr std::span kBesidePasses =
        std::span(HolidayShopRows::kAll).subspan<1>(); // the first shop's are not
    // The first playable shop in the order of the rows wins.
    for (const auto& shop : kBesidePasses)
        if (ActivityCenterControl::getInstance().canPlay(shop.id)) return shop.id;
    return {};
}

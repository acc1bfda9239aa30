/*
 * Keeps one shop's state for its screens and carries earned tokens to the sidebar. Replies to
 * spins and bonuses pass through `noteGain`, which stores the latest gain; `onCheckSpin` later
 * refreshes the copy and lets the icon fly that gain. The token count is cached apart from the
 * copy, so a screen can compare the count it shows with the stored one.
 */
#include "src/Systems/Activity/Activities/HolidayShop/HolidayShopController.h"

#include "src/Systems/Activity/Activities/HolidayShop/HolidayShopIcon.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarController.h"

HolidayShopController::HolidayShopController(const HolidayShopRows::Row& row)
    : id(row.id), key(row.name), spins_(key, [this] { onCheckSpin(); })
{
    for (const char* command : {"batch_spin", "collect_coins"}) on(command, &HolidayShopController::noteGain);
}

void HolidayShopController::reset()
{
    data = {};
    token.reset();
    gain_ = {};
}

Value HolidayShopController::getData(bool is_new)
{
    if (is_new || !data.isTable()) data = activity(id).isTable() ? activity(id).deepCopy() : Value::table();
    return data;
}

double HolidayShopController::getToken(bool update)
{
    if (update || !token) token = getData(update)["token"].number();
    return *token;
}

void HolidayShopController::updateToken(double value, bool update)
{
    // With `update` set, `value` is ignored and the stored count is taken.
    token = update ? getToken(true) : value;
}

bool HolidayShopController::hasSomethingToCollect() const
{
    Value state = activity(id);
    for (const Value& good : state["goods"].list())
        if (good["left"].number() > 0 && good["price"].number() <= state["token"].number()) return true;
    return state["is_sign"] == 0;
}

void HolidayShopController::noteGain(const Value& reply)
{
    double tokens = reply["activity_data"]["delta_holiday_store_token"].number();
    Value block = reply["activity_data"][std::to_string(id)];
    // A reply without tokens, or without this shop's block, leaves an earlier gain waiting.
    if (tokens > 0 && block.isTable()) gain_ = {tokens, block["today_token"].number()};
}

void HolidayShopController::onCheckSpin()
{
    getData(true);
    auto& sidebar = ActivitySidebarController::getInstance();
    auto* icon = dynamic_cast<HolidayShopIcon*>(sidebar.getSideBarItemNode(key));
    if (!icon || gain_.delta_holiday_store_token <= 0) return;
    // The icon needs the day's count before the flight starts. The `exchange` then empties the
    // gain, so that it does not fly twice.
    icon->prepareForFlyToken(gain_);
    sidebar.fly(key, std::exchange(gain_, {}).delta_holiday_store_token, SidebarAction::FromReels);
}

/*
 * Registers a sidebar icon under each shop's name plus "/SidebarItem", and ties its red point to
 * whether the shop has something to collect. The text of a flight uses the gain that
 * `prepareForFlyToken` has left.
 */
#include "src/Systems/Activity/Activities/HolidayShop/HolidayShopIcon.h"

#include "src/Common/ClassRegistry.h"
#include "src/Systems/Activity/Activities/HolidayShop/HolidayShops.h"

namespace {

const auto holidayShopIcons = [] {
    std::vector<ClassRegistry::Entry> entries;
    for (const auto& row : HolidayShopRows::kAll)
        entries.emplace_back(std::string(row.name) + "/SidebarItem", [&row](const Value&, const Once<>&) {
            return std::make_shared<HolidayShopIcon>(row.name);
        });
    return entries;
}();

} // namespace

HolidayShopIcon::HolidayShopIcon(const std::string& name)
    : SidebarItem(name), shop_(HolidayShops::getInstance().of(name))
{
    registerRedPoint(
        {.func = [this] { return shop_.hasSomethingToCollect() ? RedPointTools::kExclamation : 0; },
         .relate_node = &root()});
}

std::string HolidayShopIcon::gainText(double tokens)
{
    // Reading the gain also empties it, so it serves one text. With a limit of 100 and a day's
    // count of 100, "MAX" is added below the amount.
    double today = std::exchange(gain_, {}).delta_holiday_store_today_token;
    Value limit = shop_.getData()["today_limit"]; // not every server tells it
    bool isDayFull = limit && today >= limit.number();
    return SidebarItem::gainText(tokens) + (isDayFull ? "\nMAX" : "");
}

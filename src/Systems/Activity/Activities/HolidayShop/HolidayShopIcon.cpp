#include "src/Systems/Activity/Activities/HolidayShop/HolidayShopIcon.h"

#include "src/Common/ClassRegistry.h"
#include "src/Common/FONTS.h"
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

void HolidayShopIcon::prepareForFlyToken(const HolidayShopController::Gain& gain)
{
    gain_ = gain;
    prepareReelToken(HolidayShops::kTokenPicture);
}

void HolidayShopIcon::updateWithData()
{
    SidebarItem::updateWithData();
    auto gain = std::exchange(gain_, std::nullopt);
    if (!gain) return;
    bool isDayFull = gain->delta_holiday_store_today_token >= shop_.getData()["today_limit"].number();
    showGain("+" + FONTS::format(gain->delta_holiday_store_token, true) + (isDayFull ? "\nMAX" : ""));
}

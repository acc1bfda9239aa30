#pragma once

#include "src/Systems/Activity/Activities/HolidayShop/HolidayShopController.h"
#include "src/Systems/ActivitySidebar/TipItems/SidebarItem.h"

/// A holiday shop in the sidebar. It is marked while there is something to collect, and names the amount of
/// the tokens that fly in.
class HolidayShopIcon : public SidebarItem {
public:
    explicit HolidayShopIcon(const std::string& name);

    /// Keeps the gain for the icon's next action.
    void prepareForFlyToken(const HolidayShopController::Gain& gain);

protected:
    void updateWithData() override;

private:
    HolidayShopController& shop_;
    std::optional<HolidayShopController::Gain> gain_;
};

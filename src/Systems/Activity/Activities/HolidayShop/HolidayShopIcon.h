#pragma once

#include "src/Systems/Activity/Activities/HolidayShop/HolidayShopController.h"
#include "src/Systems/ActivitySidebar/TipItems/SidebarItem.h"

/// A holiday shop in the sidebar. It is marked while there is something to collect, and names the amount of
/// the tokens that fly in.
class HolidayShopIcon : public SidebarItem {
public:
    explicit HolidayShopIcon(const std::string& name);

    /// Comes before the flight of these tokens.
    void prepareForFlyToken(const HolidayShopController::Gain& gain) { gain_ = gain; }

protected:
    /// Says so when spins earn no more today.
    std::string gainText(double tokens) override;

private:
    HolidayShopController& shop_;
    HolidayShopController::Gain gain_;
};

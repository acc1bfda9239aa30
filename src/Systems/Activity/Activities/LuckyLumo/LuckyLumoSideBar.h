#pragma once

#include "src/Systems/ActivitySidebar/TipItems/SidebarItem.h"

class LuckyLumoController;

/// The raffle's icon: tickets fly into it from the reels, and bubbles beside it tell of missions and draws.
class LuckyLumoSideBar : public SidebarItem {
public:
    explicit LuckyLumoSideBar(LuckyLumoController& raffle);

    /// A spin has earned tickets, and may have completed the mission of this number.
    void onGetToken(double delta_token, const Value& completed_mission);

private:
    void showTips(double delta_token, const Value& completed_mission) const;

    LuckyLumoController& raffle_;
};

/*
 * Puts the raffle's icon in the side bar through a registered factory, and turns news from the
 * raffle into bubbles beside it. Earned tickets come in through onGetToken(), which shows the
 * bubbles and then starts the flight; a draw without a win comes as an event.
 */
#include "src/Systems/Activity/Activities/LuckyLumo/LuckyLumoSideBar.h"

#include "src/Common/ClassRegistry.h"
#include "src/Common/CurrentScene.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Activity/Activities/LuckyLumo/LuckyLumoController.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarController.h"

namespace {

const ClassRegistry::Entry luckyLumoIcon("lucky_lumo/SidebarItem", [](const Value&, const Once<>&) {
    return std::make_shared<LuckyLumoSideBar>(LuckyLumoController::getInstance());
});

void showRaffleTip(const char* key, const std::string& line, const Value& progress = Value::table())
{
    // The copy keeps "line" out of the caller's table.
    Value data = progress.deepCopy();
    data.set("line", line);
    ActivitySidebarController::getInstance().addTips(key, data);
}

} // namespace

LuckyLumoSideBar::LuckyLumoSideBar(LuckyLumoController& raffle)
    : SidebarItem(raffle.getActivityName()), raffle_(raffle)
{
    // An uncollected draw prize adds to the count, so it marks the icon even without saved
    // rewards.
    registerRedPoint(
        {.func = [&raffle] { return raffle.getSavedRewardsCount() + raffle.isExistRafflePrize(); },
         .relate_node = &root()});
    EventCenter::registerObjectEvent(
        raffle.eventName("RAFFLE_NO_WIN"),
        [](const Value&) {
            if (CurrentScene::inTheme())
                showRaffleTip("lucky_lumo_raffle_result", "A draw without luck. Your tickets stay in!");
        },
        *this);
}

void LuckyLumoSideBar::onGetToken(double delta_token, const Value& completed_mission)
{
    showTips(delta_token, completed_mission);
    ActivitySidebarController::getInstance().fly(activityName, delta_token, SidebarAction::FromReels);
}

void LuckyLumoSideBar::showTips(double delta_token, const Value& completed_mission) const
{
    double after = raffle_.getToken(), needed = raffle_.getMaxToken();
    if (completed_mission.number() > 0 || !completed_mission.empty())
        showRaffleTip("lucky_lumo_complete_mission", "Mission done! Tap to collect your prize.");
    // The total already includes the new tickets, so this is true only for the spin that crosses
    // the limit. With 500 needed, 520 after earning 50 shows the bubble; 530 after earning 10 does
    // not.
    if (after >= needed && after - delta_token < needed)
        showRaffleTip("lucky_lumo_unlock_jp", "You are in for the grand prize!",
                      {{"progress", needed}, {"target", needed}});
}

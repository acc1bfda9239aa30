/*
 * Draws a red point on the lobby icon from what the controller holds, and opens the dialog of all
 * themes on a tap. The point is updated on three badge events: a new status, a pick, and a paid
 * prize.
 */
#include "src/Systems/Badge/BadgeLobbyIcon.h"

#include "src/Event/EventCenter.h"
#include "src/Systems/Badge/BadgeController.h"
#include "src/Systems/Badge/BadgeEvents.h"

BadgeLobbyIcon::BadgeLobbyIcon() : BaseTipItem("badge/ui/lobby_icon")
{
    registerRedPoint({.func = &BadgeLobbyIcon::countWaiting, .relate_node = &root()});
    for (const char* event :
         {EVENTNAMES::BADGE::GET_BADGE_BASE_STATUS, EVENTNAMES::BADGE::PICK_BADGE_BONUS_GAME,
          EVENTNAMES::BADGE::COLLECT_BADGE_BONUS_GAME})
        EventCenter::registerObjectEvent(
            event, [this](const Value&) { updateBaseRedPoint(); }, *this);
}

/// The picks, or an exclamation mark for a prize that was not collected.
int BadgeLobbyIcon::countWaiting()
{
    auto& badges = BadgeController::getInstance();
    // Picks take precedence over the mark: with 3 picks and an uncollected prize the point shows
    // 3.
    if (badges.getPickLeft() > 0) return badges.getPickLeft();
    return badges.hasPickPrize() ? RedPointTools::kExclamation : 0;
}

void BadgeLobbyIcon::on_enter_btn_clicked()
{
    BadgeController::getInstance().showBadgeDialog();
}

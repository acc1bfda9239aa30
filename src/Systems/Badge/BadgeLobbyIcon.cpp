#include "src/Systems/Badge/BadgeLobbyIcon.h"

#include "src/Event/EventCenter.h"
#include "src/Systems/Badge/BadgeController.h"
#include "src/Systems/Badge/BadgeEvents.h"

BadgeLobbyIcon::BadgeLobbyIcon() : BaseTipItem("badge/ui/lobby_icon")
{
    registerRedPoint(
        {.func = [] { return BadgeController::getInstance().getPickLeft(); }, .relate_node = &root()});
    for (const char* event :
         {EVENTNAMES::BADGE::GET_BADGE_BASE_STATUS, EVENTNAMES::BADGE::PICK_BADGE_BONUS_GAME})
        EventCenter::registerObjectEvent(
            event, [this](const Value&) { updateBaseRedPoint(); }, *this);
}

void BadgeLobbyIcon::on_enter_btn_clicked()
{
    BadgeController::getInstance().showBadgeDialog();
}

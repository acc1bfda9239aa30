/*
 * Clears the state of the previous player in a fixed order, one ResetTurn after another. In each
 * turn the core objects handled here go first, then SystemController is told the same turn, so the
 * enum's order decides what is cleared before what.
 */
#include "src/Controllers/Login/LoginReset.h"

#include "engine/core/Log.h"
#include "src/Model/User.h"
#include "src/Network/HeartBeatControl.h"
#include "src/Network/SystemController.h"
#include "src/UI/Popup/PopupController.h"

namespace {

/// The turns that belong to no Controller.
void resetCore(ResetTurn turn)
{
    if (turn == ResetTurn::HeartBeatControl) HeartBeatControl::getInstance().reset();
    if (turn == ResetTurn::PopupController) PopupController::getInstance().reset();
    if (turn == ResetTurn::LevelListeners) User::getInstance().cancelLevelChangeEvent();
}

} // namespace

void LoginReset::resetControl()
{
    // Counting from 0 to Others inclusive needs a ResetTurn without gaps and with Others last.
    for (int place = 0; place <= static_cast<int>(ResetTurn::Others); ++place) {
        auto turn = static_cast<ResetTurn>(place);
        errors::guard("reset", [turn] { resetCore(turn); });
        SystemController::getInstance().reset(turn);
    }
}

void LoginReset::cleanAllDataInstance()
{
    SystemController::getInstance().reset(ResetTurn::LobbyFooterControl);
}

#pragma once

#include "src/Network/Socket.h"
#include "src/Ports/Achievements.h"

/// Achievements that only the client can observe, and so reports to the server.
namespace SimpleAchievements {

/// Reports the hidden achievement for a visit to the other players, unless the player has it.
inline void sendInteractionReq()
{
    if (Ports::Achievements::isHiddenAchievementUnlocked(54)) return;
    Socket::getInstance().send("update_simple_achievement", {{"ach_key", "3_54"}});
}

} // namespace SimpleAchievements

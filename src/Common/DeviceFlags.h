#pragma once

#include "engine/io/Store.h"

/// Flags on the device that hold for all accounts.
namespace DeviceFlags {

/// True once per installation: asking clears the flag.
inline bool isFirstEnterGame()
{
    if (Store::shared().integer("is_first_enter_game", 1) == 0) return false;
    Store::shared().set("is_first_enter_game", 0);
    return true;
}

/// Whether the turbo button is switched on.
inline bool get_is_open_turbo()
{
    return Store::shared().integer("is_open_turbo_btn", 1) == 1;
}
inline void set_is_open_turbo(bool isOn)
{
    Store::shared().set("is_open_turbo_btn", isOn ? 1 : 0);
}

/// Whether the player lets the game send notifications.
inline bool isOpenNotifStatus()
{
    return Store::shared().boolean("notifications_allowed");
}
inline bool hasRefusedNotif()
{
    return !Store::shared().boolean("notifications_allowed", true);
}
inline void setOpenNotifStatus(bool isOpen)
{
    Store::shared().set("notifications_allowed", isOpen);
}

} // namespace DeviceFlags

#pragma once

#include "platform/MessageType.h"
#include "src/Ports/Port.h"

/// The login controller and its dialogs about the connection.
namespace Ports::Session {

/// Opens the dialog that tells of the lost connection or the ended session.
inline const Port<void()> showConnectLost{};
inline const Port<void(MessageType type)> onConnectionState{};
/// The server has logged the player out, because the account is used on another device.
inline const Port<void()> onForcedLogout{};

} // namespace Ports::Session

#pragma once

#include "engine/core/Value.h"

#include <string>

/// The messages by which the client says who it is.
namespace LoginRequest {

/// The device's ids.
Value getSysInfo();
/// `extraData` goes before what the device has kept of the last login.
Value login(const Value& extraData, const std::string& fcmToken);
/// Tells also which theme the player is in.
Value reconnect(const std::string& fcmToken);

/// Megabytes, 0 when the device does not tell.
struct Memory {
    double all = 0, available = 0;
};
Memory memory();

} // namespace LoginRequest

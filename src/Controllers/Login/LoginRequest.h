#pragma once

#include "engine/core/Value.h"

#include <string>

/// Builds the login and reconnect messages.
namespace LoginRequest {

/// The device's ids.
Value getSysInfo();
/// The Samsung cloud's device ids, each missing when unknown: LAST_UUID of the player's earlier sessions, and
/// TEMP_UUID of this one.
Value cloudIds();
/// A credential in `extraData` takes precedence over the stored one.
Value login(const Value& extraData, const std::string& fcmToken);
/// Tells also which theme the player is in.
Value reconnect(const std::string& fcmToken);

/// Megabytes, 0 when the device does not tell.
struct Memory {
    double all = 0, available = 0;
};
Memory memory();

} // namespace LoginRequest

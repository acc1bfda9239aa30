#pragma once

#include "engine/core/Value.h"

#include <string>

/// The text by which the server knows the player's account on this device. It lives in protected storage and
/// in the messages that need it, nowhere else.
namespace LoginCredential {

/// "" when there is none.
std::string read();
/// Removes the credential from a reply before other handlers see it, and stores it. False when there is none.
bool takeFrom(const Value& reply);

} // namespace LoginCredential

#pragma once

#include "engine/core/Value.h"

#include <string>

/// What this server tells beyond what every server does. A client may use it, and must get along without it.
namespace Comforts {

/// The reply as a server without any comfort tells it.
Value leaveOut(const std::string& command, const Value& reply);

} // namespace Comforts

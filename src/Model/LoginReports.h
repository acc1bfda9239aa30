#pragma once

#include "engine/core/Value.h"

/// Tells the platform's services who has logged in.
namespace LoginReports {

void send(const Value& reply, int64_t player);

} // namespace LoginReports

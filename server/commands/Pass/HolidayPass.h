#pragma once

#include "engine/core/Value.h"

/// Other features pay a pass's tokens as the reward "<id>_token".
namespace HolidayPass {

/// Counts tokens towards the levels, and after the last one towards the coin box.
void addTokens(const Value& state, double tokens);
/// Makes level and coin box those of a player who has earned this many tokens in all.
void setTokens(const Value& state, double tokens);

} // namespace HolidayPass

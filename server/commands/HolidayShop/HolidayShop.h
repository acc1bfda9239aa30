#pragma once

#include "server/Command.h"

/// What passes need to pay a holiday shop's tokens.
namespace HolidayShop {

/// The rate at which the tokens take the place of chips in a pass, and become chips again in the inbox.
inline constexpr double kTokensPerChip = 2;

/// The player has a shop from now until this time. Safe to ask while runs begin and end.
bool isOpenUntil(Call& call, int64_t time);

} // namespace HolidayShop

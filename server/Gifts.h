#pragma once

#include "server/Command.h"

/// Gifts wait in the player's `gift_list` until they are collected from the inbox. Each is {gift_id, name,
/// time, prize}; the prize is a reward descriptor (Rewards.h).
namespace Gifts {

/// Adds a gift. A client that is already playing hears of it by the push "inbox_new_gift_spc".
void give(Call& call, std::string_view name, const Value& prize);

} // namespace Gifts

#pragma once

#include "server/Command.h"

/// What an ended pass of either kind leaves in the inbox. Each prize is a reward descriptor in coins, and is
/// collected by itself, with its name as `prize_type`:
///
///     all_pass    the rewards that were reached and not collected; with it, `purchase_flag`
///     pass_rank   the prize of the leaderboard; with it, `pass_rank_place`
///     piggy       the coin box
namespace PassMail {

/// Adds a reward to a descriptor, which gets coins in place of cash and a `card_list` in place of a `card`.
void merge(Call& call, const Value& sum, const Value& reward);
/// Adds a reward to one of the mail's prizes, with chips in place of a holiday shop's tokens.
void add(Call& call, const Value& mail, const char* prize, const Value& reward);
/// For EventRules::Hooks::collectMail.
Value collect(Call& call, const Value& mail);

} // namespace PassMail

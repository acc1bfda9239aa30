#pragma once

#include "engine/core/Random.h"
#include "engine/core/Value.h"

/// What a bought totem deal reveals. All of it is drawn at once, and the client plays it:
///
///   bonus_id             its id
///   c_bet                the dollars that 100 points of the board are worth
///   wheel                display[1]: six sectors, each {totem: [type]} or {cash: dollars}
///                        stop: the sectors, from 0, on which its spins end; wheel_cash: their dollars
///   respin_bonus         respin_cash: the dollars on the last board
///     special_type_list  the totem above each column, 0 for none
///     history            the board after each step: five columns of eight cells. A totem that has landed
///     acts
///                        after its step and becomes a coin
///     green_pos          for a caiman's column, the cells [column, row] that it doubles
///     red_pos            for a panther's column, one list: the points that it adds, and the cells for them
namespace TotemReveal {

/// Worth at least so many dollars, and on average twice as many.
Value draw(Random& random, int64_t id, double leastDollars);
double dollarsOf(const Value& feature);

} // namespace TotemReveal

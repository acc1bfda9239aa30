#pragma once

namespace BetRules {

/// A bet that is proposed can be paid so many times, if any of the list can.
inline constexpr double kLeastSpins = 100;

} // namespace BetRules

#pragma once

/// The tickets that raise a jackpot, for client and server.
namespace BoostTickets {

/// What an expired one pays, in dollars.
inline constexpr double kCashPerPercent = 2.5;

} // namespace BoostTickets

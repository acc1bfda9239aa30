#pragma once

/// The wins that are celebrated, for client and server: big, huge, massive and sensational ones.
namespace WinTiers {

/// The smallest win of each tier, in bets.
inline constexpr double kBets[] = {10, 25, 50, 100};
inline constexpr double kBig = kBets[0], kHuge = kBets[1];

} // namespace WinTiers

#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string_view>

/// What client and server agree on about the raffle.
namespace LuckyLumoConfig {

inline constexpr double kTicketsPerDollar = 50; // of a spin's bet
inline constexpr int kDays = 3;
/// The draws of a day, as clock times from the start of the server's day.
inline constexpr std::array<std::string_view, 6> scheduleConfig = {"08:30", "11:30", "14:30",
                                                                   "17:30", "20:30", "23:30"};
inline constexpr int kDraws = kDays * static_cast<int>(scheduleConfig.size());
/// The missions that are told ahead of the current one.
inline constexpr int kLockedMissions = 9;

/// The seconds after the day's start of "08:30" or "8:30"; empty for anything else.
inline std::optional<int64_t> secondsOf(std::string_view clockTime)
{
    size_t colon = clockTime.find(':');
    if (colon < 1 || colon > 2 || clockTime.size() != colon + 3) return {};
    int parts[2] = {0, 0};
    for (size_t i = 0; i < clockTime.size(); ++i) {
        if (i == colon) continue;
        if (clockTime[i] < '0' || clockTime[i] > '9') return {};
        int& part = parts[i > colon];
        part = 10 * part + (clockTime[i] - '0');
    }
    if (parts[0] > 23 || parts[1] > 59) return {};
    return parts[0] * 3600 + parts[1] * 60;
}

} // namespace LuckyLumoConfig

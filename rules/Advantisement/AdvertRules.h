#pragma once

/// The server's `user_ads_type`: whether a player sees rewarded adverts, and why.
enum class AdUserType { Observed = 0, On = 1, SwitchedOff = 2, Never = 3, SwitchedOn = 4, AlsoOn = 5 };

/// The rules of rewarded adverts that client and server share.
namespace AdvertRules {

inline constexpr int WATCH_UPPER_LIMIT = 1000;   // adverts a day
inline constexpr int MARQUEE_MAX_COUNT = 11;     // draws a day; the first needs no advert
inline constexpr int REWARD_PART[] = {3, 6, 10}; // the day's adverts that bring a prize of their own
inline constexpr int kBoosterLevel = 5;
/// The share of a big win that an advert adds, by `win_ads_type`: the place of its tier in WinTiers.
inline constexpr int kBigWinPercent[] = {75, 50, 25, 10};

inline bool canWatch(AdUserType type)
{
    return type == AdUserType::On || type == AdUserType::SwitchedOn || type == AdUserType::AlsoOn;
}
inline bool hasSwitch(AdUserType type)
{
    return type == AdUserType::SwitchedOff || type == AdUserType::SwitchedOn;
}

} // namespace AdvertRules

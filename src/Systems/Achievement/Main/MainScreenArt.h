/*
 * Builds resource paths and display names for private levels out of a level's tier and step, so
 * that callers need not assemble either.
 */
#pragma once

#include "engine/core/Text.h"
#include "rules/Achievement/AchievementDefinitions.h"

/// The files and words that the parts of the main screen share.
namespace MainScreenArt {

inline std::string file(const std::string& name)
{
    return "achievement_packs/achievement_base/" + name;
}

inline std::string progressPicture(const std::string& name)
{
    return "#achievement_packs/profile_card/textures/progress/" + name + ".png";
}

inline std::string emblemOf(const PrivateLevel& level)
{
    return progressPicture(format("private_%d", level.tier()));
}

inline std::string numeralOf(const PrivateLevel& level)
{
    // step() counts from 1 and has to stay within 1 to 5, as the index isn't checked.
    constexpr const char* kNumerals[] = {"I", "II", "III", "IV", "V"};
    return kNumerals[level.step() - 1];
}

/// "Pioneer III"
inline std::string nameOf(const PrivateLevel& level)
{
    // The trailing blank parts tier from numeral; tier() likewise has to lie within 1 to 5.
    constexpr const char* kTiers[] = {"Wanderer ", "Explorer ", "Pioneer ", "Navigator ", "Voyager "};
    return kTiers[level.tier() - 1] + numeralOf(level);
}

} // namespace MainScreenArt

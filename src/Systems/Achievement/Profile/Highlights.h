#pragma once

#include "rules/Achievement/AchievementProgress.h"

/// The texts and figures of the highlights card and of the favourites.
namespace Highlights {

/// The level that a seal stands for, as it was when it was completed. Null when there is none.
const AchievementLevel* levelOf(const FavouriteKey& seal);
bool isFinalMark(const FavouriteKey& seal);
/// What was done to earn the seal; empty for an unknown one.
std::string descriptionOf(const FavouriteKey& seal);

/// Long names are cut between characters, and end in "...".
std::string shortPlayerName(const std::string& name);
std::string shortAchievementName(const std::string& name);
/// The name for an entry of the block's `record`.
std::string getAchievementName(std::string_view recordKey, int level);
/// Achievements with a level reached, and the reached tasks of themes in which one is collected.
int getCompletedAchievements(const AchievementProgress& progress);
/// "1 day", "2 days": a day that has begun counts.
std::string durationText(double seconds);

} // namespace Highlights

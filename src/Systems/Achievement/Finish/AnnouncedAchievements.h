#pragma once

#include "engine/core/Value.h"
#include "rules/Achievement/AchievementKeys.h"

#include <vector>

/// What an announcement's data holds, a key for each page: the tasks of themes first, then each other
/// achievement at the highest level that it has reached. What has no definition is left out.
std::vector<OpenKey> announcedAchievements(const Value& data);

#pragma once

#include "engine/core/Random.h"

#include <string>
#include <vector>

/// The player whom the wanderer plays.
namespace Newcomer {

struct Tastes {
    int event = 0;           // runs instead of the calendar
    bool hunts = false;      // for achievements
    bool isSeasoned = false; // has the level for all events
};

/// The steps before the first start that give the player date, level and purse.
std::vector<std::string> draw(Random& random, uint64_t seed, const Tastes& tastes);

} // namespace Newcomer

#pragma once

#include "engine/core/Random.h"
#include "tools/wander/TouchTargets.h"

#include <string>

/// Scenario steps that keep the wanderer among the achievements, with something to collect and to spend.
namespace AchievementHunt {

/// What `--event` calls them, although they are no event.
constexpr const char* kName = "achievements";

/// The player's block, before the start: tokens, private level and the guide's step.
std::string drawBlock(Random& random);
/// A deed on the server that is as large as the target of some achievement.
std::string drawDeed(Random& random);
/// The next step towards the main screen, or within it towards a collect, the store or the editor. Empty
/// when there is none.
std::string nextStep(Random& random, const TouchTargets& targets);

/// Whether a command or a popup key belongs to the achievements.
bool owns(const std::string& name);

} // namespace AchievementHunt

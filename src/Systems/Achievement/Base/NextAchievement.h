#pragma once

#include "engine/scene/Node.h"
#include "rules/Achievement/AchievementKeys.h"

/// What the player may reach next: what it takes, and its seal in grey. The key must have a definition.
std::shared_ptr<Node> makeNextAchievement(const OpenKey& key);

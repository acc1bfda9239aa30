/*
 * Sets up one road game on the shared road rules and gives it a reset command.
 */
#include "rules/Games.h"
#include "server/commands/FeatureRoad/FeatureRoad.h"

namespace {

const FeatureRoad harborRoad(Games::kIndependenceDayMiniGame2026, FeatureRoads::kIndependenceDay);
const Command harborReset("liberty_lass_reset", [](Call& call) { return harborRoad.reset(call); });

} // namespace

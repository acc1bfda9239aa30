/*
 * Registers the command that resets the spring festival's road, which FeatureRoad carries out.
 */
#include "rules/Games.h"
#include "server/commands/FeatureRoad/FeatureRoad.h"

namespace {

const FeatureRoad springRoad(Games::kSpringFestivalMiniGame2026, FeatureRoads::kSpringFestival);
const Command springReset("spring_festival_reset", [](Call& call) { return springRoad.reset(call); });

} // namespace

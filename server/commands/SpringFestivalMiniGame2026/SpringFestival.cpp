#include "server/commands/FeatureRoad/FeatureRoad.h"
#include "src/Systems/Activity/Activities/SpringFestivalMiniGame2026/SpringFestivalConfig.h"

namespace {

const FeatureRoad springRoad(SpringFestivalConfig::kGame, {.boards = FeatureRoads::kSpringFestival});
const Command springReset("spring_festival_reset", [](Call& call) { return springRoad.reset(call); });

} // namespace

#include "server/commands/FeatureRoad/FeatureRoad.h"
#include "src/Systems/Activity/Activities/IndependenceDayMiniGame2026/IndependenceDayConfig.h"

namespace {

const FeatureRoad harborRoad(IndependenceDayConfig::kGame, {.boards = FeatureRoads::kIndependenceDay});
const Command harborReset("liberty_lass_reset", [](Call& call) { return harborRoad.reset(call); });

} // namespace

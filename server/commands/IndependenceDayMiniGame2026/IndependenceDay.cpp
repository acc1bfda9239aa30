#include "server/commands/FeatureRoad/FeatureRoad.h"

namespace {

const FeatureRoad harborRoad({.id = 5007602,
                              .theme = 30010,
                              .boards = FeatureRoads::kIndependenceDay,
                              .progressKey = "delta_lil_token",
                              .stopsKey = "delta_lil_fg_num"});
const Command harborReset("liberty_lass_reset", [](Call& call) { return harborRoad.reset(call); });

} // namespace

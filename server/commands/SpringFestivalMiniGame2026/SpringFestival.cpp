#include "server/commands/FeatureRoad/FeatureRoad.h"

namespace {

const FeatureRoad springRoad({.id = 5006102,
                              .theme = 30001,
                              .boards = FeatureRoads::kSpringFestival,
                              .progressKey = "delta_spring_token",
                              .stopsKey = "delta_spring_fg_num"});
const Command springReset("spring_festival_reset", [](Call& call) { return springRoad.reset(call); });

} // namespace

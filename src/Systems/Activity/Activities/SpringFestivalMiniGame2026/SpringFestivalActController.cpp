/*
 * Builds the spring festival's road game entirely from settings: a descriptor with its own key for
 * extra reward data, the road with its reset command, and three help pages. The rules of play come
 * from FeatureRoadController.
 */
#include "src/Systems/Activity/Activities/SpringFestivalMiniGame2026/SpringFestivalActController.h"

#include "rules/Games.h"
#include "src/Common/Feature.h"

namespace {

const Feature<SpringFestivalMiniGame2026ActController> springFestivalFeature;

FeatureBoardDescriptor describeSpringRoad()
{
    auto game =
        FeatureRoadController::describe(Games::kSpringFestivalMiniGame2026, "spring_festival_mini_game_2026",
                                        "SPRING_FESTIVAL_MINI_GAME_2026", "SpringFestival");
    game.REWARD_EXTRA_DATA_KEY = "extra.SpringFestivalMiniGame2026ActInfo";
    return game;
}

} // namespace

// The descriptor comes from a free function because no member of this object may be used before
// the base class is constructed.
SpringFestivalMiniGame2026ActController::SpringFestivalMiniGame2026ActController()
    : FeatureRoadController(describeSpringRoad(), {FeatureRoads::kSpringFestival, "spring_festival_reset"},
                            {{"hero.png", "Spin any slot: I dance along the road of lanterns."},
                             {"gift.png", "Each stop that I reach has a prize. Tap it to collect!"},
                             {"board.png", "Six stops hold free games, each better than the last."}})
{
}

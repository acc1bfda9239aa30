/*
 * Sets up a road game from data alone: the constructor hands its base a descriptor, the road with
 * its reset name, and three guide pictures with their texts. The course of the game is left to
 * `FeatureRoadController`.
 */
#include "src/Systems/Activity/Activities/IndependenceDayMiniGame2026/IndependenceDayActController.h"

#include "rules/Games.h"
#include "src/Common/Feature.h"

namespace {

const Feature<IndependenceDayMiniGame2026ActController> independenceDayFeature;

// Runs before the base class is built, as its argument, so it must not need the controller; a free
// function ensures that.
FeatureBoardDescriptor describeHarborRoad()
{
    auto game = FeatureRoadController::describe(Games::kIndependenceDayMiniGame2026,
                                                "independence_day_mini_game_2026",
                                                "INDEPENDENCE_DAY_MINI_GAME_2026", "IndependenceDay");
    game.REWARD_EXTRA_DATA_KEY = "extra.IndependenceDayMiniGame2026ActInfo";
    return game;
}

} // namespace

IndependenceDayMiniGame2026ActController::IndependenceDayMiniGame2026ActController()
    : FeatureRoadController(describeHarborRoad(), {FeatureRoads::kIndependenceDay, "liberty_lass_reset"},
                            {{"hero.png", "Spin any slot: I carry my torch through the harbor."},
                             {"gift.png", "Each stop that I reach has a prize. Tap it to collect!"},
                             {"board.png", "Six stops hold free games, each better than the last."}})
{
}

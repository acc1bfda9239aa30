#include "src/Event/EventCenter.h"
#include "src/Systems/Activity/Activities/EggsPickGame/EggsPickGameController.h"
#include "src/UI/RedPointTools.h"
#include "tests/activity/Events.h"
#include "tests/games/Gamer.h"

#include <gtest/gtest.h>

namespace {

struct EggHunt : Events {
    EggHunt() { play({"event eggs_pick_game", "until 10 data user.activity_data.5005302 {}", "settle 20"}); }

    EggsPickGameController& game = EggsPickGameController::getInstance();
};

TEST_F(EggHunt, knocksOnlyEggsThatExistAndAnnouncesTheOutcomeWithoutTheState)
{
    Value announced;
    EventCenter::registerEvent("EGGS_PICK_GAME.ON_PICK_EGG", "test",
                               [&announced](const Value& outcome) { announced = outcome; });
    play({R"(refuse eggs_pick_knock {"mark": 1, "activity_data": {"5005302": {"map": [2]}}})"});
    for (int egg : {0, 26, 25}) game.requestKnock(egg, {});
    play({R"(until 2 sent eggs_pick_knock {"pos": 25})", "step 1", "expect unsent eggs_pick_knock"});
    EXPECT_EQ(announced["mark"], 1);
    EXPECT_FALSE(announced.has("activity_data"));
    EXPECT_EQ(game.getEggLevel(1), 2);
}

TEST_F(EggHunt, showsAMarkWhileTokensOrWildTokensAlonePayAPlay)
{
    const struct {
        Value state;
        bool isMarked;
    } cases[] = {{{{"token", 9}, {"act_wild", 9}}, false},
                 {{{"token", 10}}, true},
                 {{{"act_wild", 20}, {"chosen_multi", 20}}, true}};
    for (const auto& [state, isMarked] : cases) {
        game.mergeRemoteData(state);
        EXPECT_EQ(game.getRedPointCnt(), isMarked ? RedPointTools::kExclamation : 0);
    }
}

} // namespace

/*
 * Opens the bet board on a low screen with all three special rows present and checks that they
 * stack upwards without running into the top.
 */
#include "engine/scene/Screen.h"
#include "src/Systems/CommonUI/Theme_Board_BaseConfig.h"
#include "tests/activity/Events.h"

namespace {

using BetBoard = Events;

TEST_F(BetBoard, stacksAllSpecialRowsOnAShortScreen)
{
    namespace Ask = EVENTNAMES::THEME_BOARD;
    for (auto [event, function] : {std::pair(Ask::JUDGE_SPECIAL_TOP, "spawnSpecialTopFunc"),
                                   std::pair(Ask::JUDGE_SPECIAL_TOP_MID, "spawnSpecialTopMidFunc"),
                                   std::pair(Ask::JUDGE_SPECIAL_TOP_MOST, "spawnSpecialTopMostFunc")})
        EventCenter::registerEvent(event, "test", [name = function](const Value& request) {
            // Stands in for a system that offers a row: the board hands over a function under the
            // row's name, and the handler answers by calling it with a node. The handlers must be
            // registered before the board opens and asks.
            auto row = std::make_shared<Node>();
            row->setName(name);
            row->setSize({500, 250});
            request[name](Value(row));
        });
    play({"size 720 960", "visit 12002", "until 20 rest", "step 1", "tap footer.btn_open", "step 1"});
    // The rows are 250 high, so this point is the upper edge.
    auto topOf = [this](const char* row) { return scenario.need(row).toWorld({0, 250}).y; };
    EXPECT_LT(topOf("spawnSpecialTopFunc"), topOf("spawnSpecialTopMidFunc"));
    EXPECT_LT(topOf("spawnSpecialTopMidFunc"), topOf("spawnSpecialTopMostFunc"));
    EXPECT_LT(topOf("spawnSpecialTopMostFunc"), Screen::height() - 100);
}

} // namespace

/*
 * Checks the order in which one reply is stored and announced: the game's own block first, then
 * the event, then the block of its pass.
 */
#include "src/Systems/Activity/Activities/WordsMiniGame/WordsMiniGameController.h"
#include "tests/activity/Events.h"

#include <gtest/gtest.h>

namespace {

using WordGame = Events;

TEST_F(WordGame, announcesAPackBetweenStoringItsOwnStateAndThatOfItsPass)
{
    play(
        {"event words_mini_game", "event balloon_day_pass", "until 10 data user.activity_data.5004302 {}",
         "settle 20",
         R"(refuse words_game_get_cookie {"activity_data": {"5004302": {"mark": 1}, "5004303": {"mark": 2}}})"});
    Value seen;
    EventCenter::registerEvent("WORDS_MINI_GAME.ON_GET_COOKIE", "test", [&seen](const Value&) {
        // The deep copy freezes the data at the moment of the event; a shared value would also
        // show the pass's mark that is stored afterwards.
        seen = DataCenter::get("user.activity_data").deepCopy();
    });
    WordsMiniGameController::getInstance().requestGetCookie(1, {});
    play({"until 2 data user.activity_data.5004303.mark 2"});
    EXPECT_EQ(seen["5004302"]["mark"], 1);
    EXPECT_FALSE(seen["5004303"].has("mark"));
}

} // namespace

/*
 * Runs a scripted client to check when the rating dialog opens and which ratings the server keeps.
 * A test enters a theme at a chosen level, feeds prepared spin results through isAskedAfter() and
 * reads the player's record on the server. The order of steps matters, because the visit count,
 * the next_ask time and the stored rating carry over from spin to spin.
 */
#include "engine/io/Files.h"
#include "server/Levels.h"
#include "src/UI/Popup/PopupController.h"
#include "tools/scenario/Scenario.h"
#include "tools/scenario/ScenarioServer.h"

#include <gtest/gtest.h>

namespace {

struct RateUs : testing::Test {
    void play(std::initializer_list<std::string> steps)
    {
        for (const std::string& step : steps) scenario.playLine(step);
    }
    void enterTheme(int level)
    {
        play({"level " + std::to_string(level), "start", "until 10 shown play_btn", "tap play_btn",
              "until 5 shown theme_12002", "visit 1", "until 10 rest"});
    }
    /// Spins for this result, and returns whether the dialog opens.
    bool isAskedAfter(const std::string& fields)
    {
        // The result is queued before the tap, or the spin would not get it.
        play({R"(answer batch_spin {"list":[{"free_game":null,"bonus_game":null,)" + fields + "}]}",
              "tap spin_btn", "step 25"});
        return PopupController::getInstance().getDialogByKey("rate_us") != nullptr;
    }
    Player& player() { return *scenario.server().player(); }

    Scenario scenario{Files::temporaryFolder("rate_us")};
};

TEST_F(RateUs, asksAReturningPlayerAfterAGoodWinUntilThereIsARating)
{
    enterTheme(20);
    // Needs the player to exist, so it comes after enterTheme(); twelve default bets are enough to
    // be asked.
    std::string goodWin =
        "\"base_win\":" + std::to_string(12 * static_cast<int64_t>(Levels::defaultBet(player())));
    EXPECT_FALSE(isAskedAfter(goodWin)) << "at the first visit";
    player().loginCount = 3;
    EXPECT_FALSE(isAskedAfter(R"("base_win":0)"));
    ASSERT_TRUE(isAskedAfter(goodWin));
    play({"back", "until 5 rest"});
    EXPECT_FALSE(isAskedAfter(goodWin)) << "within a week";

    // Setting next_ask to 0 ends the wait, so the same win asks again.
    player().of("rate_us").set("next_ask", 0);
    ASSERT_TRUE(isAskedAfter(goodWin));
    play({"tap btn_5", "tap btn_confirm_able", "until 5 rest"});
    EXPECT_EQ(player().data["rate_us"]["star"].number(), 5);
    player().of("rate_us").set("next_ask", 0);
    EXPECT_FALSE(isAskedAfter(goodWin)) << "after a rating";

    // Only the first message is kept: neither 6 stars nor a feedback of 501 characters replaces
    // it.
    play({R"(send rate_us {"star":2,"feedback":"More wolves"})", R"(send rate_us {"star":6})",
          R"(send rate_us {"star":1,"feedback":")" + std::string(501, 'a') + "\"}", "step 1"});
    EXPECT_EQ(player().data["rate_us"]["star"].number(), 2);
    EXPECT_EQ(player().data["rate_us"]["feedback"].text(), "More wolves");
}

TEST_F(RateUs, opensNothingBelowLevel20)
{
    enterTheme(19);
    // At level 19 even an answer that carries rate_us 1 opens no dialog.
    EXPECT_FALSE(isAskedAfter(R"("base_win":0,"rate_us":1)"));
    play({"expect rest"});
}

} // namespace

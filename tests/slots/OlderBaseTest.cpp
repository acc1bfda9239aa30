#include "engine/io/Files.h"
#include "src/Controllers/Login/LoginControl.h"
#include "src/Model/User.h"
#include "tools/Scenario.h"

#include <gtest/gtest.h>

namespace {

/// The whole client in Grimvale.
struct OlderBase : testing::Test {
    ~OlderBase() override { play({"base framework"}); }

    void play(const std::vector<std::string>& steps)
    {
        for (const std::string& step : steps) scenario->playLine(step);
    }
    void enter(const std::string& base)
    {
        scenario.emplace(Files::temporaryFolder("older_base"));
        play({"base " + base, "level 30", "coins 1000000000000", "start", "until 10 shown play_btn",
              "tap play_btn", "until 5 shown theme_12002", "visit 12002", "until 20 rest"});
    }
    double coinsAfter(int spins, const char* base)
    {
        enter(base);
        play({"seed 3", "spins " + std::to_string(spins), "settle 300", "until 10 coins"});
        return User::getInstance().getCoins();
    }

    std::optional<Scenario> scenario;
};

TEST_F(OlderBase, paysWhatTheFrameworkPays)
{
    EXPECT_EQ(coinsAfter(60, "older"), coinsAfter(60, "framework"));
}

TEST_F(OlderBase, DISABLED_paysWhatTheFrameworkPaysForTwoThousandResults)
{
    EXPECT_EQ(coinsAfter(2000, "older"), coinsAfter(2000, "framework"));
}

TEST_F(OlderBase, aBonusGameThatHadEndedIsPaidAndNotPlayedAgain)
{
    enter("older");
    play({R"(answer batch_spin {"list":[{"base_win":0,"win_ways":null,"free_game":null,"bonus_game":{)"
          R"("bonus_id":7,"wheel_index":0,"jp_win":[{"jp_win":5000}],"broadcast_jp":null}}]})",
          "tap spin_btn", "until 20 shown wheel_above_node.btn_spin"});
    LoginControl::getInstance().saveBonus(12002, {{"bonus_id", 7}, {"end_game", true}});
    play({"kill", "start", "until 10 shown later_btn", "tap later_btn", "until 10 shown theme_12002",
          "visit 12002", "until 30 sent collect_coins {\"type\":1}", "until 10 rest", "until 5 coins",
          "expect hidden wheel_above_node"});
}

} // namespace

/*
 * Runs the whole client in one theme, on a base chosen by name, and drives it with the same kind
 * of steps a script would use. Two tests play equal spins on the older base and on the framework
 * and compare the coins. The others enter with the older base and check bonus games, offers,
 * skipping and screen effects. Each test has to call enter first, since the scenario and the theme
 * don't exist before that.
 */
#include "engine/io/Files.h"
#include "src/Controllers/Login/LoginControl.h"
#include "src/Event/EventCenter.h"
#include "src/Model/User.h"
#include "src/SlotGameTheme/Common/BaseSlotView.h"
#include "src/SlotGameTheme/Managers/SlotBoardManager.h"
#include "src/Themes/GrimvaleOlder/Grimvale_MainControl.h"
#include "src/Themes/GrimvaleOlder/ThemeEvent.h"
#include "tools/scenario/Scenario.h"

#include <gtest/gtest.h>

namespace {

/// The whole client in Grimvale.
struct OlderBase : testing::Test {
    // Puts the base back for whatever runs next. It uses the scenario, which must therefore hold a
    // value by the end of a test.
    ~OlderBase() override { play({"base framework"}); }

    void play(const std::vector<std::string>& steps)
    {
        for (const std::string& step : steps) scenario->playLine(step);
    }
    void enter(const std::string& base)
    {
        // emplace destroys the old scenario before it builds the next, so two clients don't
        // overlap when a test enters twice.
        scenario.emplace(Files::temporaryFolder("older_base"));
        play({"base " + base, "level 30", "coins 1000000000000", "start", "until 10 shown play_btn",
              "tap play_btn", "until 5 shown theme_12002", "visit 12002", "until 20 rest"});
    }
    static grimvale::Grimvale_MainControl& theme()
    {
        return *CurrentScene::getThemeCtl<grimvale::Grimvale_MainControl>();
    }
    double coinsAfter(int spins, const char* base)
    {
        enter(base);
        // Both bases get the same seed and number of spins, or their coins could not be compared.
        play({"seed 3", "spins " + std::to_string(spins), "settle 300", "until 10 coins"});
        return User::getInstance().getCoins();
    }

    std::optional<Scenario> scenario;
};

TEST_F(OlderBase, paysWhatTheFrameworkPays)
{
    // C++ leaves open which call runs first. That doesn't matter, as each one enters afresh with
    // the same coins.
    EXPECT_EQ(coinsAfter(60, "older"), coinsAfter(60, "framework"));
}

// GoogleTest leaves out tests with this prefix unless it is told to run disabled ones.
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
    // Notes the bonus as ended before the client is killed, so the restarted one has to collect
    // the win without showing the wheel again.
    LoginControl::getInstance().saveBonus(12002, {{"bonus_id", 7}, {"end_game", true}});
    play({"kill", "start", "until 10 shown later_btn", "tap later_btn", "until 10 shown theme_12002",
          "visit 12002", "until 30 sent collect_coins {\"type\":1}", "until 10 rest", "until 5 coins",
          "expect hidden wheel_above_node"});
}

TEST_F(OlderBase, noOfferIsShownInFreeGamesFromTheWheel)
{
    enter("older");
    // The bar must be seen first, or its absence at the end would prove nothing.
    play(
        {"expect shown gmBar",
         R"(answer batch_spin {"list":[{"base_win":0,"win_ways":null,"free_spins":2,"free_game":{"fg_type":1,)"
         R"("free_spins":2},"bonus_game":{"bonus_id":7,"wheel_index":3,"jp_win":null,"broadcast_jp":null}}]})",
         "tap spin_btn", "until 20 shown wheel_above_node.btn_spin", "tap wheel_above_node.btn_spin",
         "until 30 shown d_free1", "expect hidden gmBar"});
}

TEST_F(OlderBase, theSpinButtonSkipsWhatAllowsIt)
{
    enter("older");
    bool isOver = false;
    auto over = [&isOver] { isOver = true; };
    // A minute is far longer than the two steps below, so a true flag can come only from the skip.
    theme().laterCallBack(60, [end = Once<>(over, over)] { end(); });
    theme().spinButtonPressed();
    play({"step 1"});
    EXPECT_FALSE(isOver);
    theme().setThemeSkipTag(true);
    theme().spinButtonPressed();
    play({"step 1"});
    EXPECT_TRUE(isOver);
}

TEST_F(OlderBase, theScreenRipplesAndTrembles)
{
    enter("older");
    const Node& live =
        dynamic_cast<BaseSlotView&>(*SlotUIManager::getInstance().getMainView()).getShakyNode();
    play({"picture " + Files::inHome("still.png")}); // which opens a window
    theme().getScreenEffects().addWareEffect();
    play({"step 0.5"});
    EXPECT_FALSE(live.isVisible()) << "a rippled copy is shown";
    play({"step 0.7"});
    EXPECT_TRUE(live.isVisible());

    // Looks ten times in half a second and keeps any difference, as a trembling node may pass its
    // old place again.
    auto trembles = [this](const Node& node) {
        Vec2 place = node.position();
        bool hasMoved = false;
        for (int i = 0; i < 10; ++i) {
            play({"step 0.05"});
            hasMoved |= node.position() != place;
        }
        return hasMoved;
    };
    const Node &header = *theme().getHeader(), &reels = *theme().board().boardNode().parent();
    // With this field the reels tremble while the header stays where it is. Without it the header
    // trembles too.
    EventCenter::pushEvent(grimvale::THEME_EVENT::PLAY_TREMBLE, {{"no_header_footer", true}});
    EXPECT_TRUE(trembles(reels));
    EXPECT_FALSE(trembles(header));
    EventCenter::pushEvent(grimvale::THEME_EVENT::PLAY_TREMBLE);
    EXPECT_TRUE(trembles(header));
    play({"step 3"});
    EXPECT_FALSE(trembles(header));
}

} // namespace

/*
 * Drives the Slots page inside a running scenario: which themes open, what the filter hides, how
 * the panel steps between themes and what a download does to its go button. The tests change the
 * lobby's data, refresh the page and then act through taps or direct calls. The fixture's record
 * leaves a reward to collect in theme 12002, on which the search for a red theme relies.
 */
#include "src/Systems/Achievement/Slots/SlotsPage.h"
#include "engine/io/Files.h"
#include "engine/scene/Screen.h"
#include "engine/scene/Stage.h"
#include "src/Ports/Packages.h"
#include "tools/scenario/Scenario.h"

#include <gtest/gtest.h>

namespace {

/// A player of level 100 in the lobby, with the Slots page above it.
struct SlotsTab : testing::Test {
    SlotsTab()
    {
        play({"level 100",
              R"(achievements {"themes": {"12002": {"current": [-1, 25, 3, 0, 0], "spin": 731}}})", "start",
              "until 60 shown play_btn", "tap play_btn", "until 60 shown theme_12002", "settle 20"});
        page = Stage::shared().scene()->add(std::make_shared<SlotsPage>(), 9);
        page->setPosition(Screen::center());
    }
    void play(std::initializer_list<std::string> steps)
    {
        for (const std::string& step : steps) scenario.playLine(step);
    }
    /// The lobby has Grimvale from this level on, and these promotions.
    void list(int level, const std::string& groups = "[]")
    {
        play({R"(set user.lobby.themeInfo [{"theme_id": 7}, {"theme_id": 12002, "need_level": )" +
                  std::to_string(level) + "}]",
              "set user.lobby.recommend_group " + groups});
        // The data is set first and the page refreshed by hand afterwards; the short step lets the
        // new view settle before a test acts on it.
        page->refreshView();
        play({"step 0.2"});
    }

    Scenario scenario{Files::temporaryFolder("slots_tab")};
    Handle<SlotsPage> page;
};

TEST_F(SlotsTab, opensAThemeOnlyAtItsLevelOrWithEarlyAccess)
{
    // This closes the group object and the list that each row begins.
    const std::string grimvale = R"(, "theme_list": [{"theme_id": 12002}]}])";
    // Level 100 meets a need of 100 but not 101, unless a group asks for no more than the player
    // has, here "50" written as text. A group of level 200 does not close a theme whose own need
    // is 30. One with effect 2003 stays closed even at need 1 while no boost runs.
    const struct {
        int level;
        std::string groups;
        bool opens;
    } cases[] = {{100, "[]", true},
                 {101, "[]", false},
                 {101, R"([{"level": "50")" + grimvale, true},
                 {30, R"([{"level": 200)" + grimvale, true},
                 {1, R"([{"effect": 2003)" + grimvale, false}};
    for (const auto& row : cases) {
        SCOPED_TRACE(std::to_string(row.level) + row.groups);
        list(row.level, row.groups);
        page->autoTriggerSlotsThemeClick(12002);
        EXPECT_EQ(page->shownThemeId(), row.opens ? 12002 : 0);
        // Closing the panel lets the next row start with no theme shown.
        if (row.opens) play({"tap back_node.btn"});
    }
    // With a boost that ends far in the future the same group opens the theme even at need 300,
    // and the filter keeps it in the list.
    play({"set user.vip.vboost_end 9999999999"});
    list(300, cases[4].groups);
    play({"tap footer_node.btn_right", "tap theme_marks_12002", "expect shown single_theme"});
}

TEST_F(SlotsTab, findsNoRewardInAThemeThatAFilterHides)
{
    list(101);
    // A locked theme still counts here; once the filter has hidden it, the search gives 0.
    EXPECT_EQ(page->findFirstRedThemeId(), 12002);
    play(
        {"tap footer_node.btn_right", "expect gone theme_marks_12002", "expect shown slots_page.root.empty"});
    EXPECT_EQ(page->findFirstRedThemeId(), 0);
}

TEST_F(SlotsTab, stepsBetweenThemesAndSkipsLockedOnes)
{
    // The outer two entries need level 200, which a player of level 100 lacks, so there is no way
    // to the left from the theme shown first. The check for unsent has to come before the last tap
    // on go, which does send the request.
    list(
        1,
        R"([{"type": 4, "theme_list": [{"theme_id": 12002, "need_level": 200}, {"theme_id": 12002}, {"theme_id": 12002, "need_level": 200}]}])");
    page->autoTriggerSlotsThemeClick(12002);
    play({"expect hidden single_theme.root.left_btn", "tap single_theme.root.right_btn",
          "expect hidden single_theme.root.right_btn", "tap go_btn", "step 1", "expect unsent enter_theme",
          "tap single_theme.root.left_btn", "tap go_btn", "until 20 sent enter_theme {}"});
}

TEST_F(SlotsTab, goComesBackAfterADownloadThatFailsOrOutlivesThePanel)
{
    Ports::Packages::Progress progress;
    Once<bool> done;
    // Only packages of type theme are reported as absent, so the go button must fetch one. The
    // fetch merely stores its callbacks, which lets the test decide when progress and the end
    // arrive.
    Ports::Packages::isHere.provide(*page, [](const auto& package) { return package.type != "theme"; });
    Ports::Packages::fetch.provide(*page, [&](const auto&, const auto& moved, const Once<bool>& ended) {
        progress = moved;
        done = ended;
    });
    play({"tap theme_marks_12002", "tap go_btn", "step 1", "expect hidden go_btn"});
    progress(40);
    play({R"(expect text theme_download.lbl "40%")"});
    done(false);
    // The second go fetches again and replaces both stored callbacks; the panel is closed while
    // that download is still open.
    play({"expect gone theme_download", "tap go_btn", "tap back_node.btn"});
    // These calls reach a panel that is gone. They must neither enter the theme nor leave the go
    // button hidden when the panel is opened again.
    progress(60);
    done(true);
    play({"tap theme_marks_12002", "expect shown go_btn", "expect unsent enter_theme"});
}

} // namespace

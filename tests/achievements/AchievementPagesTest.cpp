/*
 * Shows a category's page in a scripted game and checks the order of its rows, what they reveal
 * and how collecting changes them. open() starts a player with the given missions, goes to the
 * lobby and lays one page over it. The tests then mix script lines, which tap and look at nodes by
 * their path, with direct calls to the page.
 */
#include "engine/io/Files.h"
#include "engine/scene/Screen.h"
#include "engine/scene/Stage.h"
#include "src/Systems/Achievement/AchievementController.h"
#include "src/Systems/Achievement/Base/AchievementItemNode.h"
#include "src/Systems/Achievement/Base/Common_Page.h"
#include "tools/scenario/Scenario.h"

#include <gtest/gtest.h>

namespace {

/// A category's page, alone above the lobby.
struct AchievementPage : testing::Test {
    void play(std::initializer_list<std::string> steps)
    {
        for (const std::string& step : steps) scenario.playLine(step);
    }
    // `missions` is JSON and is pasted into the player's achievements before "start", so the page
    // finds the progress in place.
    Common_Page& open(AchievementCategory category, const std::string& missions)
    {
        play({"level 100", R"(achievements {"missions": )" + missions + "}", "start",
              "until 60 shown play_btn", "tap play_btn", "until 60 shown theme_12002", "step 1"});
        auto& page = Stage::shared().scene()->add(std::make_shared<Common_Page>(category, 1000), 1000);
        page.setPosition(Screen::center());
        // Gives the page a moment to build its rows before a test reads them.
        play({"step 0.1"});
        return page;
    }

    Scenario scenario{Files::temporaryFolder("achievement_page")};
};

TEST_F(AchievementPage, keepsItsOrderWhileARowMovesThroughItsLevels)
{
    Common_Page& page = open(AchievementCategory::Career, R"({"1_1": {"progress": 100000, "collect": 5},
        "1_2": {"progress": 100, "collect": 1}, "1_3": {"progress": 2.5e8, "collect": 1},
        "1_5": {"progress": 450, "collect": 2}, "1_9": {"progress": 10, "collect": 2}})");
    // Reads the rows anew at each call, with the top one as number 1.
    auto names = [&] {
        return page.rowAt(1)->name() + " " + page.rowAt(2)->name() + " " + page.rowAt(3)->name();
    };
    // The rows with a prize to collect come first, and 1_1, whose five levels are all collected,
    // comes last.
    EXPECT_EQ(names(), "achieve_1_5 achieve_1_9 achieve_1_2");
    EXPECT_EQ(page.refreshView().back().ach_key.text(), "1_1");
    const std::string row = "achieve_1_5.root.";
    // In 1_5 two levels are collected and the fourth is lit, so there are two prizes to take. A
    // drag that starts on the button sends nothing, and a double tap sends one request. The next
    // tap takes the second prize and the button goes, while the row keeps its place.
    play({"expect shown " + row + "star_node.light_node.level_4",
          "expect hidden " + row + "star_node.light_node.level_5",
          "expect shown " + row + "seal_node.old_special_seal",
          R"(expect text achieve_1_3.root.progress_node.node_47.text "250M/1B")",
          "drag " + row + "btn_parent1.btn 0 -15", "step 1", "expect unsent collect_achievement_prize",
          "tap " + row + "btn_parent1.btn", "tap " + row + "btn_parent1.btn", "step 1",
          R"(expect sent collect_achievement_prize {"ach_key": "1_5"})",
          "expect unsent collect_achievement_prize", "expect text " + row + R"(name_node.name "Fireworks")",
          "tap " + row + "btn_parent1.btn", "step 1", "expect hidden " + row + "btn_parent1",
          "expect text " + row + R"(progress_node.node_47.text "450/1,500")",
          "tap achieve_1_9.root.btn_parent1.btn", "step 0.1"});
    // Called while the prize of 1_9 is still on its way: the order has not changed right after the
    // call, but a second later the rows start at number 1.
    page.updateView(1);
    EXPECT_EQ(names(), "achieve_1_5 achieve_1_9 achieve_1_2");
    play({"step 1", "expect shown achieve_1_1.root.completed", "expect owned"});
    EXPECT_EQ(names(), "achieve_1_1 achieve_1_2 achieve_1_3");
}

TEST_F(AchievementPage, concealsWhatIsHiddenAndNotesWhatWasSeen)
{
    // Number 60 of the hidden category, found below as 3_60.
    const AchievementId recent{AchievementCategory::Hidden, 60};
    Common_Page& page =
        open(AchievementCategory::Hidden, R"({"3_2": {"progress": 6}, "3_5": {"progress": 1}})");
    // Without progress 3_1 hides its description and has a covered seal; 3_2 and 3_5 have progress
    // and show other buttons.
    play({"step 1", "expect hidden achieve_3_1.root.desc", "expect shown achieve_3_1.root.seal_node.hidden",
          "expect shown achieve_3_2.root.desc", "expect shown achieve_3_2.root.btn_parent3",
          "expect shown achieve_3_5.root.btn_parent2"});
    EXPECT_TRUE(AchievementController::getInstance().shouldShowAchievementNew(recent));
    // Brings the row into view, which shows its mark as new and notes it as seen.
    page.updateView(recent.index);
    play({"step 1", "expect shown achieve_3_60.root.name_node.new_spine_container"});
    // Leaves the row and comes back, after which the mark must be gone.
    page.updateView();
    page.updateView(recent.index);
    play({"expect gone achieve_3_60.root.name_node.new_spine_container"});
}

TEST_F(AchievementPage, listsEveryAchievementThatCanBeReached)
{
    // Starts the game the pages below read from; those are never put on the screen, as
    // refreshView() alone gives the list.
    open(AchievementCategory::Career, "{}");
    for (auto category :
         {AchievementCategory::Career, AchievementCategory::Events, AchievementCategory::Hidden})
        EXPECT_EQ(std::make_shared<Common_Page>(category, 0)->refreshView().size(),
                  AchievementDefinitions::get().of(category).size());
}

} // namespace

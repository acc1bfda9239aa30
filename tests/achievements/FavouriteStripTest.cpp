/*
 * Checks the strip of eight favourite slots, the profile around it and the row of seals to choose
 * from. Each test builds its widgets directly, but only after the fixture has brought a game up to
 * its first screen. The tests then change level, seals or layout and read back selection, scroll
 * offset, callbacks and positions.
 */
#include "engine/io/Files.h"
#include "engine/widgets/ScrollView.h"
#include "src/Systems/Achievement/Profile/EditSingleNode.h"
#include "src/Systems/Achievement/Profile/FourDotsGroupNode.h"
#include "src/Systems/Achievement/Profile/ProfileEditNode.h"
#include "tools/scenario/Scenario.h"

#include <gtest/gtest.h>

namespace {

struct FavouriteStrip : testing::Test {
    FavouriteStrip()
    {
        for (const char* step : {"start", "until 60 shown play_btn"}) scenario.playLine(step);
    }
    static FavouriteKey seal(int index) { return {{AchievementCategory::Career, index}, 1}; }
    // Slot numbers count from 1 and the array from 0, so slot 1 is stored at index 0; the slots
    // after count stay empty.
    static EditNode::Favourites filled(int count)
    {
        EditNode::Favourites favourites;
        for (int slot = 1; slot <= count; ++slot) favourites[slot - 1] = seal(slot);
        return favourites;
    }

    Scenario scenario{Files::temporaryFolder("favourite_strip")};
};

TEST_F(FavouriteStrip, selectsAndShowsTheSlotToFillNext)
{
    // The first open slot without a seal is selected, or slot 1 if there is none. At level 25 six
    // seals lead to slot 7; at level 3 five seals lead back to 1, because slot 6 is still locked.
    const struct {
        int level, seals, selected;
        float offset;
    } cases[] = {{0, 0, 1, 0}, {1, 3, 1, 0}, {3, 5, 1, 130}, {25, 6, 7, 214}, {25, 8, 1, 0}};
    auto strip = std::make_shared<EditNode>(EditNode::Mode::Editor, filled(0), 25, [](int) {});
    // One strip serves all rows, so each also shows that nothing of the former selection or offset
    // remains: the last row returns from slot 7 and 214 to 1 and 0.
    for (const auto& row : cases) {
        strip->setPrivateLevel(row.level);
        strip->updateDisplay(filled(row.seals));
        EXPECT_EQ(strip->getSelectedBallIndex(), row.selected) << row.seals;
        EXPECT_NEAR(strip->band().offset(), row.offset, 0.01) << row.seals;
    }
}

TEST_F(FavouriteStrip, scrollsToWhereASlotStandsNow)
{
    auto strip = std::make_shared<EditNode>(EditNode::Mode::Editor, filled(0), 25, [](int) {});
    strip->arrangeAchievementGrid();
    EXPECT_EQ(strip->getEditSingleNode(6)->position(), (Vec2{150, 200}));
    strip->scrollToBallInRight(8);
    EXPECT_NEAR(strip->band().offset(), 77, 0.01);
    strip->resetAchievementPositions();
    strip->scrollToBallInCenter(3);
    // There is no slot 9, so the offset of slot 3 must stay.
    strip->scrollToBallInCenter(9);
    EXPECT_NEAR(strip->band().offset(), 102, 0.01);
}

TEST_F(FavouriteStrip, tellsOfSlotsThatOpenAndOfSealsThatLeave)
{
    auto strip = std::make_shared<EditNode>(EditNode::Mode::Editor, filled(2), 1, [](int) {});
    std::vector<int> opened, cleared;
    // The callbacks are set after construction, so the two seals given there are not part of the
    // record.
    strip->onUnlocked = [&](int slot) { opened.push_back(slot); };
    strip->onIconCleared = [&](int slot) { cleared.push_back(slot); };
    strip->setPrivateLevel(2);
    // Replacing the seal of slot 2 reports it as cleared, filling the empty slot 3 does not, and
    // emptying slot 1 does, hence 2 and 1 below.
    strip->setSeal(2, seal(7));
    strip->setSeal(3, seal(8));
    strip->setSeal(1, {});
    EXPECT_EQ(opened, (std::vector{1, 2, 3, 4}));
    EXPECT_EQ(cleared, (std::vector{2, 1}));

    strip->updateAchievementSelection(4);
    std::vector<EditSingleNode::State> states;
    for (const auto& slot : strip->getAllEditSingleNodeStates()) states.push_back(slot.state);
    using enum EditSingleNode::State;
    EXPECT_EQ(states, (std::vector{Normal, Normal, Normal, Selected, Locked, Locked, Locked, Locked}));
}

TEST_F(FavouriteStrip, aProfileKeepsItsLevelUntilItIsGivenAnother)
{
    auto profile = std::make_shared<ProfileEditNode>(filled(0), 6);
    // Slot 8 is open at level 6 and locked at 5. The reference is kept over both setData calls,
    // which therefore have to reuse the slot's node.
    Node& icon = profile->strip().getEditSingleNode(8)->need("root.icon_node");
    profile->setData(filled(8), {});
    EXPECT_TRUE(icon.isVisible());
    profile->setData(filled(8), 5);
    EXPECT_FALSE(icon.isVisible());
}

TEST_F(FavouriteStrip, aRowClosesTheGapOfARemovedCell)
{
    // Four of the five seals get a cell. Removing cell 2 moves cells 3 and 4 to 136 and 272, yet
    // they keep their numbers, so seal 7 replaces seal 3 at 136. Number 5 is refused.
    std::vector seals{seal(1), seal(2), seal(3), seal(4), seal(5)};
    auto row = std::make_shared<FourDotsGroupNode>(seals, [](FavouriteKey) {});
    Node& cells = row->need("root.container");
    row->removeSingleNode(2);
    row->addSingleNode(3, seal(7));
    EXPECT_FALSE(row->addSingleNode(5, seal(8)));
    EXPECT_EQ(cells.children().size(), 3u);
    EXPECT_EQ(cells.need("cell_1_7_1").position().x, 136);
    EXPECT_EQ(cells.need("cell_1_4_1").position().x, 272);
}

} // namespace

/*
 * Spins reels on the boards of a test theme, lets time pass in frames and compares what the
 * windows show and what the reels report with the result they were given. Manager turns one call
 * into an order for each column, and the reels answer through the ReelOwner callbacks and the
 * closing function of a stop, which all write into one string. Results may come early, twice or
 * not at all, and the board has to cope with each. The last two tests need no board: they check
 * the arithmetic of frame times and stop delays.
 */
#include "src/UI/CreatorUI/MRControllerBase.h"
#include "tests/slots/Theme.h"

#include <cmath>

namespace {

/// Plays a board as its manager does, and writes down what the reels tell.
struct Manager : ReelOwner {
    Manager(Node& node, const std::shared_ptr<const ThemeArt>& art)
        : config(ReelSpinConfig::read(nodeConfig(node, "reelSpinConfig"))),
          reels(&BaseSlotReel::make(*this, nodeConfig(node, "slotBoardConfig"), node, art))
    {
        reels->Active();
    }

    void spin(bool locked = false)
    {
        std::vector<std::pair<int, ColumnSpinConfig>> orders;
        for (int col = 1; col <= reels->columnCount(); ++col) {
            orders.push_back({col, config.start(1)});
            // A locked column gets an order like the others, so the board still counts it as part
            // of the spin.
            orders.back().second.locked = locked;
        }
        reels->spin(orders);
    }
    void stop(const Value& grid)
    {
        std::vector<std::pair<int, ColumnStopConfig>> orders;
        for (int col = 1; col <= reels->columnCount(); ++col)
            orders.push_back({col, config.stop(col, 1, 0, 1, false)});
        reels->stop(orders, grid, {}, {}, [this] { told += "end"; });
    }
    /// Keys 1 to 9 in turn, from the first column down.
    Value grid() const
    {
        Value columns = Value::table();
        int key = 0;
        for (int col = 1; col <= reels->columnCount(); ++col) {
            Value rows = Value::table();
            // The key runs on across columns, so neighbours differ: with three rows the first
            // column gets 1, 2, 3 and the second 4, 5, 6. After 9 it begins again at 1.
            for (int row = 1; row <= reels->spins(col)->rows(); ++row) rows.add(key++ % 9 + 1);
            columns.add(rows);
        }
        return columns;
    }
    /// What stands in the windows, found by place.
    Value seen() const
    {
        Value columns = Value::table();
        for (int col = 1; col <= reels->columnCount(); ++col) {
            BaseSlotCol& column = *reels->spins(col);
            // A row without a cell at its place adds nothing, and two cells on one place add two
            // keys. Either makes the column's length wrong, so a comparison with the grid fails.
            Value rows = Value::table();
            for (int row = 1; row <= column.rows(); ++row)
                for (const auto& cell : column.getCells())
                    if (std::abs(cell->y() - column.getCellPos(row).y) < 0.01) rows.add(cell->key());
            columns.add(rows);
        }
        return columns;
    }

    void onReelFallBottom(int col, bool is_fast) override
    {
        told += (is_fast ? "!" : "v") + std::to_string(col) + " ";
    }
    void onReelStop(int col) override { told += std::to_string(col) + " "; }

    ReelSpinConfig config;
    // Not owned: the reels live on when this object is destroyed.
    BaseSlotReel* reels;
    // "v1 " means that column 1 has landed, "!1 " that it did so in a hurry, "1 " that it has come
    // to rest, and "end" that the whole stop is over.
    std::string told;
};

TEST_F(Theme, everyKindOfBoardLandsOnItsResult)
{
    for (const char* kind : {"base", "free", "respin"}) {
        SCOPED_TRACE(kind);
        Manager manager(board(kind), art());
        // The second round shows that a board which has landed can be spun again.
        for (int spins = 0; spins < 2; ++spins) {
            manager.told.clear();
            manager.spin();
            manager.stop(manager.grid()); // comes before the reels have moved
            // A second result, and a second spin while the first still runs, must change nothing:
            // the windows show the first grid and "end" comes once.
            manager.stop(Value::table());
            manager.spin();
            pass(4);
            EXPECT_TRUE(manager.seen().sameAs(manager.grid()));
            EXPECT_TRUE(manager.told.ends_with("end"));
            // find gives the first "end". If that is also the last three characters, there is no
            // other.
            EXPECT_EQ(manager.told.find("end"), manager.told.size() - 3) << "once";
            EXPECT_LT(manager.told.find("v1 "), manager.told.find("v2 "));
        }
    }
}

TEST_F(Theme, columnsThatAreHurriedFollowEachOtherQuickly)
{
    Manager manager(board("base"), art());
    manager.spin();
    pass(0.5);
    // Without a result there is nothing to land on, so hurrying has no effect yet and is asked for
    // again below.
    manager.reels->fastStopByEachReel(true);
    pass(0.5);
    EXPECT_EQ(manager.told, "") << "there is no result yet";
    manager.stop(manager.grid());
    pass(0.1);
    manager.reels->fastStopByEachReel(true);
    pass(0.05);
    EXPECT_EQ(manager.told, "!1 !2 ");
    pass(0.4);
    // The columns overlap: the third lands before the first has come to rest. Unhurried, each
    // rests before the next one lands.
    EXPECT_EQ(manager.told, "!1 !2 !3 1 !4 2 !5 3 4 5 end");
    EXPECT_TRUE(manager.seen().sameAs(manager.grid()));

    // Not forced, they land as usual, only earlier.
    manager.told.clear();
    manager.spin();
    pass(0.5);
    manager.stop(manager.grid());
    pass(0.1);
    manager.reels->fastStopByEachReel(false);
    pass(1);
    EXPECT_TRUE(manager.told.starts_with("v1 v2 v3 ")) << manager.told;
    EXPECT_TRUE(manager.told.ends_with("end"));
}

TEST_F(Theme, aColumnsOwnCallbacksAreCalledOnce)
{
    Manager manager(board("base"), art());
    auto note = [&manager](const char* word) { return [&manager, word] { manager.told += word; }; };
    // Set before the spin, these belong to an earlier one and are dropped when it starts. Those
    // for column 1 are set after the result but before a frame passes, and still count.
    manager.reels->stopCallConfig[2] = {note("stale "), note("stale ")};
    manager.spin();
    manager.stop(manager.grid());
    manager.reels->stopCallConfig[1] = {note("lands "), note("rests ")};
    pass(4);
    // The first callback of a pair runs before the owner hears of the landing, the second after it
    // hears of the rest.
    EXPECT_TRUE(manager.told.starts_with("lands v1 1 rests v2 2 v3 ")) << manager.told;
    manager.told.clear();
    // The callbacks were used up by the stop, so reporting the same column again calls nobody.
    manager.reels->onBegStop(1);
    manager.reels->onEndStop(1);
    EXPECT_EQ(manager.told, "");
}

TEST_F(Theme, aSpinOfLockedColumnsEndsToo)
{
    Manager manager(board("base"), art());
    Value before = manager.seen();
    manager.spin(true);
    pass(0.5);
    // No column moves, yet the spin is open until a result arrives. It then ends without a report
    // from any column and without changing a cell.
    EXPECT_TRUE(manager.reels->isRunning());
    manager.stop(manager.grid());
    pass(0.1);
    EXPECT_EQ(manager.told, "end");
    EXPECT_TRUE(manager.seen().sameAs(before));
}

TEST_F(Theme, aBoardThatIsLeftStandsReadyForTheNextSpin)
{
    Manager manager(board("base"), art());
    manager.spin();
    pass(0.5);
    manager.stop(manager.grid());
    pass(0.5);
    // Leaving in the middle of a stop drops the reports still due, "end" included, but the windows
    // must stay filled for the next visit.
    manager.reels->DeActive();
    pass(3);
    EXPECT_EQ(manager.told, "");
    EXPECT_FALSE(board("base").isVisible());
    EXPECT_EQ(manager.seen()[5].length(), 3u);
    manager.reels->Active();
    manager.spin();
    manager.stop(manager.grid());
    pass(4);
    EXPECT_TRUE(manager.seen().sameAs(manager.grid()));
}

TEST_F(Theme, reelsOutliveTheirManager)
{
    auto manager = std::make_unique<Manager>(board("base"), art());
    BaseSlotReel* reels = manager->reels;
    manager->spin();
    manager.reset();
    // These frames reach reels whose owner is gone. They have to go on turning without calling it.
    pass(0.5);
    EXPECT_EQ(reels->spins(1)->getCurStatus(), ReelStatus::running);
}

TEST_F(Theme, aNudgeBringsInWhatWasSetAboveTheWindow)
{
    Manager manager(board("base"), art());
    manager.spin();
    manager.stop(manager.grid());
    pass(4);
    BaseSlotCol& column = *manager.reels->spins(2);
    // Index 1 is the first place above the window and -1 the first below it. The column shows 4,
    // 5, 6; one row down makes it 9, 4, 5, and two rows up from there make it 5, 6, 8.
    column.setIconAtIndex(1, 9);
    column.setIconAtIndex(-1, 8);
    int ended = 0;
    column.moveReel(1, 0.2, [&ended] { ++ended; });
    pass(0.1);
    EXPECT_EQ(ended, 0);
    pass(0.15);
    EXPECT_EQ(ended, 1);
    EXPECT_EQ(column.getRetCell(1)->key(), 9);
    EXPECT_EQ(column.getRetCell(2)->key(), 4);
    column.moveReel(-2, 0.2);
    pass(0.3);
    EXPECT_EQ(column.getRetCell(3)->key(), 8);
    // Rows 0 and 4 lie outside a window of three and have no cell to return.
    EXPECT_EQ(column.getRetCell(0), nullptr);
    EXPECT_EQ(column.getRetCell(4), nullptr);
}

TEST(FrameSmoother, spreadsALongFrameButNotSlowness)
{
    FrameSmoother smoother;
    for (int i = 0; i < 59; ++i) EXPECT_NEAR(smoother.smooth(1 / 60.0), 1 / 60.0, 1e-9);
    // The result is the mean of the last 60 frames: (59/60 + 0.5) / 60 is about 0.0247. It stays
    // there until the long frame drops out of the 60.
    for (int i = 0; i < 60; ++i) EXPECT_NEAR(smoother.smooth(i ? 1 / 60.0 : 0.5), 0.0247, 1e-4);
    EXPECT_NEAR(smoother.smooth(1 / 60.0), 1 / 60.0, 1e-9);
    // A frame of two seconds is passed on as it is, and the frames before it are forgotten.
    EXPECT_EQ(smoother.smooth(2), 2);
    EXPECT_EQ(smoother.smooth(1 / 60.0), 1 / 60.0) << "the history begins anew";
}

TEST(ReelSpinConfig, delaysColumnsByWhatIsLeftOfTheLeastTimeAndBySuspense)
{
    ReelSpinConfig config = ReelSpinConfig::read({{"spinMinCD", 0.5}, {"stopDelay", 0.2}});
    // 0.1 of the least time of 0.5 has passed, which leaves 0.4 for the first column. The next
    // ones follow 0.1 apart, and the suspense from column 4 on adds one second.
    const double wanted[] = {0.4, 0.5, 0.6, 1.7, 1.8};
    for (int col = 1; col <= 5; ++col)
        EXPECT_NEAR(config.stop(col, 0.1, col < 4 ? 0 : 1, 2, false).stopDelay, wanted[col - 1], 1e-9);
    // After 3 seconds the least time is long over, and the delay stops at 0 instead of going
    // negative.
    EXPECT_EQ(config.stop(1, 3, 0, 1, false).stopDelay, 0);
    EXPECT_THROW(ReelSpinConfig::read({{"maxSpeed", 2400}}), std::runtime_error);
}

} // namespace

/*
 * Drives a reel core without any graphics, frame by frame, and checks where its cells end, what
 * they show and when it reports. A test spins the reel, rolls it for a while, hands it a stop
 * order with a result and rolls on until it rests. The derived reel records the keys and
 * callbacks, stamped with its own time, so positions, order and durations can be compared
 * afterwards. Both directions, several frame lengths and fast stops go through the same steps.
 */
#include "src/SlotGameTheme/Common/ReelCore.h"
#include "engine/core/Random.h"
#include "tests/slots/Allocations.h"

#include <gtest/gtest.h>

#include <cmath>
#include <set>

namespace {

constexpr int kRows = 4;
constexpr double kHeight = 100, kFrame = 1 / 60.0;
// First the rows in the window from top to bottom, then the key that comes in behind them, then
// those that run ahead, the nearest first. A downward reel has 41 just below the window, an upward
// one just above it.
const ColumnResult kResult = {{21, 22, 23, 24}, {31}, {41, 42, 43, 44, 45, 46}};

/// A reel that remembers what its cells show and what it told.
struct Reel : ReelCore {
    // The base is complete before keys is made, so the ring can tell its size. keys needs that
    // size before showSymbol may write into it.
    Reel() : ReelCore(2, kRows, kHeight), keys(static_cast<size_t>(ring().number()))
    {
        resetFakeReel({1, 2, 3});
    }

    void showSymbol(int cell, int key) override
    {
        keys[static_cast<size_t>(cell)] = key;
        ++shown;
    }
    void cellEntered(int) override {}
    void cellsMoved(double distance) override { way += distance; }
    void cellsJumped(double) override {}
    void onLanding() override { landedAt = time; }
    // The names are joined in the order of the calls, so one comparison shows both which callbacks
    // came and in what order.
    void onFallBottom(bool isFast) override { events += isFast ? "jump " : "bottom ", bottomAt = time; }
    void onRest() override { events += "rest ", restAt = time; }

    // Time moves on before the update, so a callback notes the end of its frame. The small
    // subtraction keeps rounding from adding a frame. Frames are not cut, so 0.5 seconds in frames
    // of 1/31 take 16 of them and end a little late.
    void roll(double seconds, double frame = kFrame)
    {
        for (double end = time + seconds - 1e-9; time < end;) {
            time += frame;
            updateCallFunc(frame);
        }
    }
    // The limit turns a reel that doesn't stop into a failed test instead of an endless loop.
    void untilRest(double frame = kFrame)
    {
        for (int i = 0; i < 10000 && getCurStatus() != ReelStatus::stop; ++i) roll(frame, frame);
    }
    int row(int row, bool isOnTheWay = false) const
    {
        return keys[static_cast<size_t>(ring().cellOfRow(row, isOnTheWay))];
    }
    /// Keys by where the cells lie, from two above the window to two below it.
    std::vector<int> window() const
    {
        std::vector<int> seen;
        // Place 3 is the top row with its centre at 350, place 0 the bottom row at 50. A cell that
        // lies between two places is left out, so the list is complete only at rest.
        for (int place = kRows + 1; place >= -2; --place)
            for (int cell = 0; cell < ring().number(); ++cell)
                if (std::abs(ring().height(cell) - (place + 0.5) * kHeight) < 0.001)
                    seen.push_back(keys[static_cast<size_t>(cell)]);
        return seen;
    }

    std::vector<int> keys;
    std::string events;
    double time = 0, way = 0, landedAt = 0, bottomAt = 0, restAt = 0;
    int shown = 0;
};

ColumnSpinConfig start(bool inverse = false)
{
    // The speed is 24 cells a second. It stays negative for an upward spin too, as the flag alone
    // turns the direction.
    return {.maxSpeed = -2400, .speedUpTime = 10 / 60.0, .inverse = inverse};
}

ColumnStopConfig halt(double delay = 0.2)
{
    return {.stopDelay = delay, .downBounce = 10, .downBounceTime = 5 / 60.0, .speedDownTime = 25 / 60.0};
}

const std::vector<int> kDownward = {31, 21, 22, 23, 24, 41, 42}, kUpward = {42, 41, 21, 22, 23, 24, 31};

TEST(ReelCore, landsOnTheResultWhateverTheFrames)
{
    for (bool inverse : {false, true})
        for (bool turbo : {false, true})
            for (int stopType : {1, 5, 9})
                for (double frame : {kFrame, 1 / 31.0, 0.0071, 0.25}) {
                    SCOPED_TRACE(testing::Message() << inverse << turbo << stopType << " " << frame);
                    Reel reel;
                    reel.spin(start(inverse));
                    reel.roll(0.5, frame);
                    ColumnStopConfig order = halt();
                    order.turbo = turbo;
                    order.stopType = stopType;
                    reel.stop(order, kResult);
                    reel.untilRest(frame);
                    EXPECT_EQ(reel.window(), inverse ? kUpward : kDownward);
                    EXPECT_EQ(reel.events, "bottom rest ");
                    EXPECT_EQ(reel.row(1), 21);
                    EXPECT_EQ(reel.row(kRows), 24);
                }
}

TEST(ReelCore, keepsItsTimes)
{
    // Frames this short make the tolerance of 0.002 seconds four frames wide.
    constexpr double kFine = 0.0005;
    auto land = [](ColumnStopConfig order) {
        Reel reel;
        reel.spin(start());
        reel.roll(1, kFine);
        reel.stop(order, kResult);
        reel.untilRest(kFine);
        return reel;
    };
    Reel reel = land(halt(0.5));
    // With a delay of 0.5 the landing begins 0.8 seconds after the order, so 0.3 seconds come on
    // top of the delay.
    EXPECT_NEAR(reel.landedAt, 1 + 0.8, 0.002);
    // The way lies between rows + 7.5 and rows + 8.5 cells and the bounce.
    double landing = reel.bottomAt - reel.landedAt, cell = 31 / 30.0 * kHeight / 2400;
    EXPECT_GE(landing, (kRows + 7.5 + 0.1) * cell - 0.002);
    EXPECT_LE(landing, (kRows + 8.5 + 0.1) * cell + 0.002);
    EXPECT_NEAR(reel.restAt - reel.bottomAt, 5 / 60.0, 0.002);

    ColumnStopConfig timed = halt();
    timed.stopType = 5;
    reel = land(timed);
    // With this stop type the landing lasts as long as speedDownTime says, whatever the distance.
    EXPECT_NEAR(reel.bottomAt - reel.landedAt, 25 / 60.0, 0.002);
}

TEST(ReelCore, showsTheResultAtOnceWhenStopped)
{
    for (bool inverse : {false, true})
        for (double rolled : {0.1, 0.6, 0.75}) { // before the landing, and in it
            SCOPED_TRACE(testing::Message() << inverse << " " << rolled);
            Reel reel;
            reel.spin(start(inverse));
            reel.roll(0.5);
            reel.fastStop();
            EXPECT_EQ(reel.getCurStatus(), ReelStatus::running) << "there is no result yet";
            reel.stop(halt(), kResult);
            reel.roll(rolled);
            reel.fastStopByForce(1);
            // At 60 frames a second this rolls three whole frames and the next call two more, so
            // the jump has to come in the fourth or fifth.
            reel.roll(0.04);
            EXPECT_EQ(reel.events, "");
            reel.roll(0.03);
            EXPECT_EQ(reel.events, "jump ");
            EXPECT_EQ(reel.row(1), 21) << "while it bounces";
            reel.untilRest();
            EXPECT_EQ(reel.events, "jump rest ");
            std::vector<int> seen = reel.window(), wanted = inverse ? kUpward : kDownward;
            EXPECT_EQ(seen, wanted);
        }
}

TEST(ReelCore, replacedRowsShowOnlyInAFastStop)
{
    for (bool isFast : {false, true}) {
        Reel reel;
        reel.spin(start());
        reel.roll(0.5);
        reel.stop(halt(), kResult);
        // Changes the window's keys after the order was given. A normal landing still shows 21, a
        // fast stop shows 51.
        reel.resetStopItemList({51, 52, 53, 54});
        if (isFast) reel.fastStop();
        reel.untilRest();
        EXPECT_EQ(reel.row(1), isFast ? 51 : 21);
    }
}

TEST(ReelCore, findsRowsWhileItComesToRest)
{
    for (bool inverse : {false, true}) {
        Reel reel;
        reel.spin(start(inverse));
        reel.roll(0.5);
        reel.stop(halt(), kResult);
        while (reel.getCurStatus() != ReelStatus::downbounce) reel.roll(kFrame);
        // In the bounce the cells are off their places, and the second argument makes the ring
        // find the rows all the same.
        for (int row = 1; row <= kRows; ++row) EXPECT_EQ(reel.row(row, true), 20 + row);
    }
}

TEST(ReelCore, fillsAResultThatLacksKeysAndStillStops)
{
    // Next to each result stand the keys wanted from above the window downwards. A 0 takes
    // whatever the reel filled in, and places beyond the list are free too. The empty result only
    // has to let the reel stop.
    const std::vector<std::pair<ColumnResult, std::vector<int>>> cases = {
        {{{21, 22, 23, 24}, {31}, {41}}, {31, 21, 22, 23, 24, 41}},
        {{{21, 22, 23, 24}, {}, {41, 42, 43, 44, 45, 46, 47, 48}}, {0, 21, 22, 23, 24, 41, 42}},
        {{{21, 22}, {31}, {}}, {31, 21, 22}},
        {{}, {}}};
    for (const auto& [result, wanted] : cases)
        for (bool isFast : {false, true}) {
            Reel reel;
            reel.spin(start());
            reel.roll(0.5);
            reel.stop(halt(), result);
            reel.roll(0.1);
            if (isFast) reel.fastStop();
            reel.untilRest();
            EXPECT_EQ(reel.getCurStatus(), ReelStatus::stop);
            std::vector<int> seen = reel.window();
            for (size_t i = 0; i < wanted.size(); ++i) EXPECT_TRUE(wanted[i] == 0 || seen[i] == wanted[i]);
        }
}

TEST(ReelCore, landsAtFullSpeedHoweverEarlyTheOrderComes)
{
    Reel reel;
    ColumnSpinConfig slow = start();
    slow.speedUpTime = 1;
    reel.spin(slow);
    // The order is ready long before the second of speeding up is over. Neither it nor the fast
    // stop below may bring the landing forward, so it begins at about 1.
    reel.stop(halt(0), kResult); // in the frame of the start
    reel.roll(0.2);
    reel.fastStopSingleReel(0);
    reel.untilRest();
    EXPECT_NEAR(reel.landedAt, 1, 0.04);
    EXPECT_LT(reel.restAt, 2);
    EXPECT_EQ(reel.window(), kDownward);
}

TEST(ReelCore, rollsForHoursAndStops)
{
    Reel reel;
    reel.spin(start());
    reel.roll(7200, 0.05);
    // Speeding up evenly for 10/60 seconds covers half the way of full speed. The reel therefore
    // lacks 5/60 seconds, or 200 units, over the two hours.
    EXPECT_NEAR(reel.way, -2400 * (7200 - 5 / 60.0), 1);
    reel.stop(halt(), kResult);
    reel.untilRest();
    EXPECT_EQ(reel.window(), kDownward);
}

TEST(ReelCore, rollsOnWhileItWaits)
{
    Reel reel;
    reel.spin(start());
    reel.roll(0.5);
    reel.stop(halt(), kResult);
    // While it waits, the reel heeds neither the order it has nor a fast stop. After the recovery
    // it runs and is given a new order.
    reel.setWaitingStatus();
    reel.fastStop();
    reel.roll(3);
    EXPECT_TRUE(reel.isWaitingStatus());
    reel.recoverLastStatus();
    EXPECT_EQ(reel.getCurStatus(), ReelStatus::running);
    reel.stop(halt(), kResult);
    reel.untilRest();
    EXPECT_EQ(reel.events, "bottom rest ");
    reel.recoverLastStatus();
    EXPECT_EQ(reel.getCurStatus(), ReelStatus::stop) << "it no longer waits";
}

TEST(ReelCore, feedsTheStripInOrderFromARandomPlace)
{
    Reel reel;
    std::vector<int> strip = {5, 6, 7, 8, 9};
    std::set<int> firsts;
    for (int i = 0; i < 100; ++i) {
        reel.resetFakeReel(strip);
        int first = reel.getNextSprite();
        firsts.insert(first);
        // Eleven more keys go round the strip more than twice. From a first key of 8 they are 9,
        // 5, 6 and so on.
        for (int k = 1; k < 12; ++k) EXPECT_EQ(reel.getNextSprite(), 5 + (first - 5 + k) % 5);
    }
    // With an even draw, a hundred tries miss one of five places about once in a billion runs.
    EXPECT_EQ(firsts.size(), 5u);
    // The index counts from one and wraps round: 7 in a strip of five is the second key, 6.
    reel.setCurrentFakeReelIndex(7);
    EXPECT_EQ(reel.getNextSprite(), 6);
    // Without a strip the keys are drawn from 2 to 8.
    reel.resetFakeReel({});
    for (int i = 0; i < 100; ++i) {
        int key = reel.getNextSprite();
        EXPECT_TRUE(key >= 2 && key <= 8);
    }
}

TEST(ReelCore, turnsBothWaysFromTheSamePlaces)
{
    Reel reel;
    auto places = [&reel] {
        std::vector<double> heights;
        for (int cell = 0; cell < reel.ring().number(); ++cell) heights.push_back(reel.ring().height(cell));
        return heights;
    };
    auto before = places();
    reel.resetSpinPivotData(start(true));
    EXPECT_NE(places(), before);
    reel.resetSpinPivotData(start(false));
    EXPECT_EQ(places(), before);
    // After upward and downward spins in turn, three cells lie below the window again.
    for (bool inverse : {true, true, false}) {
        reel.spin(start(inverse));
        reel.roll(0.3);
        reel.stop(halt(), kResult);
        reel.untilRest();
    }
    EXPECT_NEAR(reel.ring().height(reel.ring().lastIndex()), -2.5 * kHeight, 0.001);
}

TEST(ReelCore, allocatesNothingFromFrameToFrame)
{
    Reel reel;
    reel.spin(start());
    reel.roll(0.1);
    size_t before = countAllocations();
    reel.roll(2);
    EXPECT_EQ(countAllocations(), before) << "rolling";
    reel.stop(halt(), kResult);
    // Counts anew, as taking the order may allocate. Just the frames must not.
    before = countAllocations();
    while (reel.getCurStatus() != ReelStatus::downbounce) reel.updateCallFunc(kFrame);
    EXPECT_EQ(countAllocations(), before) << "landing";
    // Shows that cells did get new keys, so the equal counts above were not those of an idle reel.
    EXPECT_GT(reel.shown, 40);
}

} // namespace

/*
 * Books delayed and looping calls under keys and groups, moves the shared scheduler on by hand and
 * compares the words the callbacks wrote. One string takes all the words, so their order is
 * checked as well as their number. Scheduler and stage are shared by the whole process, which is
 * why the fixture clears them at both ends.
 */
#include "src/Common/TimerCallFunc.h"
#include "engine/core/Singles.h"
#include "engine/scene/Stage.h"

#include <gtest/gtest.h>

namespace {

class TimerCallFuncTest : public testing::Test {
protected:
    TimerCallFuncTest() { Stage::shared().clear(); }
    ~TimerCallFuncTest() override
    {
        Stage::shared().clear();
        Singles::endAll();
    }

    std::function<void()> note(const char* text)
    {
        return [this, text] { fired_ += text; };
    }
    // Empties the record before the step, so the result holds just what fired during this one
    // update.
    std::string after(double seconds)
    {
        fired_.clear();
        Scheduler::shared().update(seconds);
        return fired_;
    }

    std::string fired_;
};

TEST_F(TimerCallFuncTest, aKeyHasOnePendingCallInItsGroup)
{
    EXPECT_NE(TimerCallFunc::addCallFunc(note("first "), 1, "a", "key"), 0u);
    // The pending call wins: this one is dropped and 0 returned, otherwise it would show up in the
    // step that ends at 0.5.
    EXPECT_EQ(TimerCallFunc::addCallFunc(note("second "), 0.5, "a", "key"), 0u);
    TimerCallFunc::addCallFunc(note("other group "), 1, "b", "key");
    TimerCallFunc::addCallFunc(note("unnamed "), 1, "a");
    EXPECT_EQ(after(0.5), "");
    EXPECT_EQ(after(0.5), "first other group unnamed ");
    EXPECT_EQ(after(1), "");
}

TEST_F(TimerCallFuncTest, aCallMayAddItselfAgainAndCancelItsGroup)
{
    // Adds itself under its own key while it runs, so the key has to be free again before the
    // callback starts.
    std::function<void()> again = [&] {
        fired_ += "again ";
        TimerCallFunc::addCallFunc(again, 1, "a", "key");
    };
    again();
    EXPECT_EQ(after(1), "again ");
    TimerCallFunc::addLoopCallFunc(
        [&] {
            fired_ += "loop ";
            TimerCallFunc::unscheduleGroup("a");
        },
        0, "a");
    // The loop cancels its own group from inside its callback, and the pending "again" goes with
    // it.
    EXPECT_EQ(after(0.5), "loop ");
    EXPECT_EQ(after(1), "");
}

TEST_F(TimerCallFuncTest, withoutAGroupTheRunningSceneIsMeant)
{
    EXPECT_EQ(TimerCallFunc::addCallFunc(note("nobody "), 1), 0u);
    Stage::shared().runScene(std::make_shared<Scene>("first"));
    TimerCallFunc::addCallFunc(note("first "), 1);
    Stage::shared().runScene(std::make_shared<Scene>("second"));
    TimerCallFunc::addCallFunc(note("second "), 1);
    // Cancels what the scene now running owns; the call booked under the first scene stays and
    // still fires.
    TimerCallFunc::unscheduleGroup();
    EXPECT_EQ(after(1), "first ");
}

TEST_F(TimerCallFuncTest, whatWasClearedWhilePendingNeverRuns)
{
    const char* group = TimerCallFunc::COMMON_GROUP::HEADER_NODE_FLY_COINS;
    for (double delay : {0.1, 0.2, 0.3}) TimerCallFunc::addCallFunc(note("old "), delay, group);
    TimerCallFunc::addCallFunc(note("keyed "), 0.1, group, "key");
    TimerCallFunc::clearGroup(group);
    TimerCallFunc::addCallFunc(note("new "), 0.1, group, "key");
    EXPECT_EQ(after(1), "new ");
}

} // namespace

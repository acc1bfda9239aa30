/*
 * Checks that a Once shared by several copies ends a single time, by a call, by a cancel, or by
 * the loss of its last holder, which is told through the Scheduler in the next frame.
 */
#include "src/Common/Once.h"

#include <gtest/gtest.h>

namespace {

class OnceTest : public testing::Test {
protected:
    // The Scheduler is shared, so work left by an earlier test must go first.
    OnceTest() { Scheduler::shared().clear(); }

    Once<int> once()
    {
        return {[this](int number) { ends_ += std::to_string(number) + " "; },
                [this] { ends_ += "dropped "; }};
    }
    std::string frame()
    {
        Scheduler::shared().update(1 / 60.0);
        return ends_;
    }

    std::string ends_;
};

TEST_F(OnceTest, onlyItsFirstEndCounts)
{
    {
        Once<int> called = once(), copy = called, cancelled = once();
        copy(1);
        // The copy has used up the call, so this one and the cancel do nothing.
        called(2);
        called.cancel();
        cancelled.cancel();
        cancelled(3);
        EXPECT_FALSE(called.waiting());
    }
    EXPECT_EQ(frame(), "1 ");
}

TEST_F(OnceTest, tellsInTheNextFrameThatItsLastHolderLetGo)
{
    auto held = std::make_unique<Once<int>>(once());
    auto other = std::make_unique<Once<int>>(*held);
    held.reset();
    EXPECT_EQ(frame(), "");
    other.reset();
    EXPECT_EQ(ends_, "");
    EXPECT_EQ(frame(), "dropped ");
    // The second frame adds nothing: the loss is told once.
    EXPECT_EQ(frame(), "dropped ");
}

} // namespace

/*
 * Runs a progress bar by frames and checks how a new run replaces the one under way, and where a
 * node tied to the edge lands.
 */
#include "engine/widgets/SpriteBar.h"
#include "tests/engine/Fingers.h"

namespace {

struct Bar : Fingers {
    Bar() { bar.setSize({200, 20}); }
    SpriteBar& bar = scene->add(std::make_shared<SpriteBar>());
};

TEST_F(Bar, runsToItsShareAndCallsOnce)
{
    int done = 0;
    bar.progressTo(1, 80, [&] { done += 100; });
    frames(30);
    // Starts from 40, half way to 80, and aims at 100, so half of this run gives 70. The replaced
    // run never reports, or done would be 101.
    bar.progressTo(0.5, 360, [&] { ++done; }); // a whole turn
    frames(15);
    EXPECT_NEAR(bar.getPercentage(), 70, 1);
    EXPECT_EQ(done, 0);
    frames(30);
    EXPECT_EQ(bar.getPercentage(), 100);
    EXPECT_EQ(done, 1);
    double none = 0;
    bar.setPercentage(5 / none);
    EXPECT_EQ(bar.getPercentage(), 100);
    bar.setPercentage(none / none);
    EXPECT_EQ(bar.getPercentage(), 0);
}

TEST_F(Bar, aNodeRidesOnItsEdge)
{
    bar.setPosition(300, 500);
    Node& spark = scene->add(std::make_shared<Node>());
    bar.changeIntoClip(spark, {-5, 0});
    bar.setPercentage(25);
    // The bar is 200 wide around 300 and so begins at 200; a quarter adds 50, the offset takes 5.
    EXPECT_EQ(spark.worldCenter(), (Vec2{200 + 50 - 5, 500}));
    EXPECT_EQ(bar.getProgressBar().width(), 50);
}

} // namespace

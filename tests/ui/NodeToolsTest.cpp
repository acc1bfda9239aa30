/*
 * Checks helpers that work on trees of nodes, and two kinds of progress bar. The tree tests share
 * one small tree: a tile with two branches, each a middle node with one leaf, so that a mark on a
 * middle node touches one branch alone. The bar tests count frames and compare the percentages
 * reached.
 */
#include "src/UI/NodeTools.h"
#include "src/UI/RestartingBar.h"
#include "tests/engine/Fingers.h"

namespace {

/// Tells the colour that it is drawn with.
struct Swatch : Node {
    /// The red share of `inner`, a child of a child of this node.
    float redOf(const Swatch& inner) const
    {
        // Follows the paint down by hand, one level at a time: each call gives the node's own
        // colour and what its children inherit.
        Paint own, forGroup, forInner, unused;
        isPainted({}, own, forGroup);
        static_cast<const Swatch*>(inner.parent())->isPainted(forGroup, own, forInner);
        inner.isPainted(forInner, own, unused);
        return own.r;
    }
};

struct Trees : Fingers {
    Swatch& below(Node& parent) { return parent.add(std::make_shared<Swatch>()); }

    Swatch& tile = below(*scene);
    Swatch &picture = below(below(tile)), &padlock = below(below(tile));
};

TEST_F(Trees, aTintReachesAllButUnchangedGroups)
{
    padlock.parent()->mark("unchanged", true);
    NodeTools::dimNode(tile, true);
    // Dimming alone stops at the tile; the leaf darkens once cascading is switched on below it.
    EXPECT_EQ(tile.redOf(picture), 1);
    NodeTools::setEnableRecursiveCascading(tile, true);
    EXPECT_FLOAT_EQ(tile.redOf(picture), 115 / 255.0f);
    EXPECT_EQ(tile.redOf(padlock), 1);
}

TEST_F(Trees, stoppingSparesIgnoredSubtrees)
{
    padlock.parent()->mark("stopTag", "ignore");
    for (Node* node : {&tile, &picture, &padlock}) node->run(delay(1));
    NodeTools::stopAllActions(tile);
    EXPECT_FALSE(tile.isActing() || picture.isActing());
    EXPECT_TRUE(padlock.isActing());
}

TEST_F(Trees, positionsAreConvertedBetweenSpaces)
{
    tile.setSize({100, 40});
    tile.setPosition(50, 20);
    NodeTools::changeAnchor(tile, 0);
    // The anchor moves from the middle to the left edge, so x becomes 50 - 100 / 2 = 0 while the
    // box stays where it was.
    EXPECT_EQ(tile.position(), (Vec2{0, 20}));
    EXPECT_EQ(tile.box(), (Rect{0, 0, 100, 40}));
    EXPECT_EQ(NodeTools::getGlobalPosWithPoint(tile, {1, 1}), (Vec2{100, 20}));

    picture.parent()->setScale(2);
    picture.setPosition(10, 10);
    padlock.setPosition(5, 0);
    // Scaled by 2, the picture lies at (20, 20), which is (15, 20) from the padlock. The offset is
    // added unscaled.
    EXPECT_EQ(NodeTools::toNodePos(padlock, picture, {1, 1}), (Vec2{16, 21}));
}

using Bars = Fingers;

TEST_F(Bars, startAgainForALowerTarget)
{
    auto& bar = scene->add(std::make_shared<RestartingBar>("", 10));
    bar.progressToTarget(50);
    frames(10);
    bar.progressToTarget(70);
    // The bar starts at 10 and fits targets into the rest: 50 shows as 10 + 0.9 * 50 = 55. A new
    // target completes the old move at once.
    EXPECT_EQ(bar.getPercentage(), 55);
    frames(61);
    EXPECT_EQ(bar.getPercentage(), 73);
    bar.progressToTarget(20);
    EXPECT_EQ(bar.getPercentage(), 10);
    frames(30);
    // Target 20 shows as 28, and half a second from 10 gives 19.
    EXPECT_NEAR(bar.getPercentage(), 19, 0.01);
}

TEST_F(Bars, aRingTellsEachStep)
{
    auto& ring = NodeTools::createCircleLoadingBar("", "", "", *scene, {});
    std::vector<int> told; // -1 is the end callback
    auto done = [&] { told.push_back(-1); };
    auto step = [&](double percent) { told.push_back(static_cast<int>(percent + 0.5)); };
    ring.progressTo(0, 10, done, step);
    ring.progressTo(3 / 60.0, 70, done, step);
    frames(10);
    ring.progressTo(5, 70, done, step); // nothing to animate
    frames(1);
    // No time at all tells just the end. From 10 to 70 in three frames gives 30 and 50, then the
    // end callback before the last step.
    EXPECT_EQ(told, (std::vector{-1, 30, 50, -1, 70, -1, 70}));
}

} // namespace

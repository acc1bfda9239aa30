/*
 * Moves a piece along a closed road of four places and checks where it ends, how far the view has
 * scrolled and what becomes of the callbacks. The fixture puts one road into a scene, and the
 * tests start a walk, let frames pass and then read the notes that the callbacks left.
 */
#include "src/Systems/Activity/Boards/BoardRoad.h"

#include "tests/engine/Fingers.h"

#include <gtest/gtest.h>

namespace {

/// A ring of four places on a map three times as high as the view.
struct Road : Fingers {
    // The scene owns the road and this pointer only borrows it, so it must not be used once the
    // road is removed.
    Road() : road(&scene->add(make()))
    {
        road->setPosition(360, 735);
        road->standAt(0);
    }
    static std::shared_ptr<BoardRoad> make()
    {
        return std::make_shared<BoardRoad>(
            Size{600, 500}, Size{600, 1500},
            std::vector<Vec2>{{100, 100}, {500, 100}, {500, 1400}, {100, 1400}});
    }
    Once<> noting(const std::string& name)
    {
        // The first function runs when the walk ends, the second when the callback is dropped
        // unused, so the notes show which of them happened and in what order.
        return {[this, name] { notes += name + " "; }, [this, name] { notes += "no " + name + " "; }};
    }

    BoardRoad* road;
    std::string notes;
};

TEST_F(Road, thePieceWalksRoundARingAndTheViewGoesWithIt)
{
    EXPECT_EQ(road->percent(), 100);
    road->walk(2, noting("up"));
    frames(120);
    EXPECT_EQ(notes, "up ");
    EXPECT_EQ(road->position(), 2);
    EXPECT_EQ(road->piece().position(), Vec2(500, 1400));
    EXPECT_NEAR(road->percent(), 0, 0.5);
    // Steps wrap round the ring: 2 + 3 passes place 3 and ends at 1, and two back from there ends
    // at 3.
    road->walk(3, noting("round"));
    frames(120);
    EXPECT_EQ(road->position(), 1);
    EXPECT_NEAR(road->percent(), 100, 0.5);
    road->walk(-2, noting("back"));
    frames(120);
    EXPECT_EQ(road->position(), 3);
    road->leapTo(0, 0, noting("slid"));
    frames(120);
    EXPECT_EQ(road->piece().position(), Vec2(100, 100));
    EXPECT_EQ(notes, "up round back slid ");
}

TEST_F(Road, thePieceStaysInSightWhenTheViewChangesItsShape)
{
    // The view grows and shrinks again, while the piece stays at place 0, which is seen at 100
    // percent.
    for (float height : {900.0f, 500.0f}) road->setSize({600, height});
    EXPECT_EQ(road->percent(), 100);
}

TEST_F(Road, aWalkThatIsCutShortDropsItsCallbackOnce)
{
    road->walk(3, noting("first"));
    frames(20);
    // The first walk is still under way, so the leap drops its callback. Removing the road drops
    // the second one, and the frames after that must add no further note.
    road->leapTo(0, 80, noting("second"));
    frames(6);
    EXPECT_EQ(notes, "no first ");
    road->removeFromParent();
    frames(120);
    EXPECT_EQ(notes, "no first no second ");
}

} // namespace

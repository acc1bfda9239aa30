/*
 * Checks scroll views and a page view by touches, wheel turns and calls from code, and reads back
 * offsets, clicks and what listeners were told. The views are built on the fixture's scene, and
 * frames pass wherever a glide, a spring or an action has to settle before the comparison. The
 * offset is 0 at the top or left end of the content and grows towards the other end, so a finger
 * going up or left raises it. A drag uses up its first 10 points before the view follows, so the
 * expected offsets are 10 short of the finger's way.
 */
#include "engine/widgets/Button.h"
#include "engine/widgets/MouseWheel.h"
#include "engine/widgets/PageView.h"
#include "tests/engine/Fingers.h"

namespace {

using Axis = ScrollView::Axis;

struct ScrollView_ : Fingers {
    /// 200 x 400 points, its lower left corner at the screen's.
    ScrollView& view(Node& parent, Axis axis, Size content)
    {
        ScrollView& made = parent.add(std::make_shared<ScrollView>(axis));
        made.setAnchor(0, 0);
        made.setSize({200, 400});
        made.setContentSize(content);
        return made;
    }
    // All buttons count into the same clicks, so a test sees that one was pressed but not which.
    Button& button(Node& parent, Vec2 position)
    {
        Button& made = parent.add(std::make_shared<Button>());
        made.setSize({100, 100});
        made.setPosition(position);
        made.onClick([this] { ++clicks; });
        return made;
    }
    int clicks = 0;
};

TEST_F(ScrollView_, takesATouchFromTheButtonsInsideOnceItMovedAlongItsAxis)
{
    ScrollView& list = view(*scene, Axis::Vertical, {200, 1000});
    Button& inside = button(list.content(), {100, 900});
    // The view shows the upper 400 of 1000 points, so the button at 900 in the content is met at
    // 900 - 600 = 300.
    tap({100, 300});
    EXPECT_EQ(clicks, 1);
    // Only 9 points go along the axis, too few to scroll, and the 40 sideways do not matter: the
    // button keeps its touch.
    drag({100, 300}, {140, 309});
    EXPECT_EQ(clicks, 2);
    EXPECT_EQ(list.offset(), 0);
    touches.begin(0, {100, 300});
    move({100, 300}, {100, 330});
    EXPECT_EQ(list.offset(), 20);
    // The finger ends where it began, yet the button does not click, as a touch once taken is not
    // given back.
    move({100, 330}, {100, 300});
    touches.end(0, {100, 300});
    EXPECT_EQ(clicks, 2);

    list.setContentSize({200, 300}); // fits
    inside.setPosition(100, 300);
    // Content that fits has nowhere to go, but a drag of 30 points still is no click.
    drag({100, 300}, {100, 330});
    EXPECT_EQ(clicks, 2);
    EXPECT_EQ(list.offset(), 0);
}

TEST_F(ScrollView_, followsTheMouseWheelUnlessItIsCovered)
{
    ScrollView& list = view(*scene, Axis::Vertical, {200, 1000});
    button(list.content(), {100, 900});
    // Turns all notches at once and reads the offset 90 frames later, when the view has come to
    // rest.
    auto offsetAfter = [&](Vec2 pointer, std::initializer_list<int> turns) {
        for (int notches : turns) MouseWheel::turn(pointer, notches);
        frames(90);
        return list.offset();
    };
    // Each notch is worth 140 points, and the second adds to the first although that has not been
    // scrolled yet.
    EXPECT_EQ(offsetAfter({100, 300}, {1, 1}), 280) << "over a button inside";
    EXPECT_EQ(offsetAfter({300, 300}, {1}), 280) << "beside the view";
    // 280 + 9 * 140 would be 1540, but the range ends at 1000 - 400 = 600.
    EXPECT_EQ(offsetAfter({100, 300}, {9}), 600);
    EXPECT_EQ(offsetAfter({100, 300}, {-9}), 0);
    // This button lies on the scene above the view and not in its content, so it keeps the wheel
    // from the list.
    button(*scene, {100, 300});
    EXPECT_EQ(offsetAfter({100, 300}, {1}), 0);
    EXPECT_EQ(clicks, 0);
}

TEST_F(ScrollView_, runsOnAfterAFlickAndATouchOnlyStopsIt)
{
    ScrollView& list = view(*scene, Axis::Vertical, {200, 5000});
    // The buttons follow each other without a gap, so a tap finds one wherever the list has
    // stopped.
    for (float y = 50; y < 5000; y += 100) button(list.content(), {100, y});
    drag({100, 100}, {100, 200}, 5); // 1200 points a second
    float left = list.offset();
    frames(20);
    EXPECT_GT(list.offset(), left + 200);
    left = list.offset();
    // The list is still running here, so this touch only halts it; the same tap on the resting
    // list clicks.
    tap({100, 200});
    frames(20);
    EXPECT_EQ(list.offset(), left);
    EXPECT_EQ(clicks, 0);
    tap({100, 200});
    EXPECT_EQ(clicks, 1);

    drag({100, 100}, {100, 200}, 5);
    frames(600);
    left = list.offset();
    frames(10);
    EXPECT_EQ(list.offset(), left);
    list.setInertia(false);
    drag({100, 100}, {100, 200}, 5);
    // Without inertia the list stays where the finger left it: 100 points less the first 10.
    EXPECT_EQ(list.offset(), left + 90);
    frames(10);
    EXPECT_EQ(list.offset(), left + 90);
}

TEST_F(ScrollView_, elasticEndsGiveWayAndSpringBack)
{
    for (Axis axis : {Axis::Vertical, Axis::Horizontal}) {
        ScrollView& list = view(*scene, axis, {1000, 1000});
        // The finger goes down or to the right, which pulls the content away from its start and
        // the offset below 0.
        Vec2 from{50, 200}, to = axis == Axis::Vertical ? Vec2{50, 100} : Vec2{150, 200};
        touches.begin(0, from);
        move(from, to);
        EXPECT_LT(list.offset(), -20);
        // A stiff pull would give -90, so the end has to give way by less than the finger moves.
        EXPECT_GT(list.offset(), -90);
        touches.end(0, to);
        frames(60);
        EXPECT_EQ(list.offset(), 0);

        list.jumpTo(list.range() - 5);
        drag(to, from, 2); // flung over the end
        frames(120);
        EXPECT_EQ(list.offset(), list.range());

        list.setElastic(false);
        list.jumpTo(0);
        touches.begin(0, from);
        move(from, to);
        EXPECT_EQ(list.offset(), 0);
        // The finger turns back by 50 points. The way it went beyond the end need not be made up
        // for first, nor are another 10 points used up.
        move(to, to + (from - to) * 0.5f); // follows at once
        EXPECT_EQ(list.offset(), 50);
        touches.end(0, to);
        list.removeFromParent();
    }
}

TEST_F(ScrollView_, viewsOfBothAxesNest)
{
    ScrollView& outer = view(*scene, Axis::Vertical, {200, 1000});
    ScrollView& inner = view(outer.content(), Axis::Horizontal, {1000, 400});
    // The inner view fills the upper 400 points of the outer content, which is what shows at
    // offset 0.
    inner.setPosition(0, 600);
    // One step carries the finger more than 10 points along both axes at once, so the longer way,
    // 60 against 20, decides which view gets the touch.
    drag({100, 200}, {40, 220}, 1);
    EXPECT_EQ(inner.offset(), 50);
    EXPECT_EQ(outer.offset(), 0);
    drag({100, 200}, {120, 260}, 1);
    EXPECT_EQ(inner.offset(), 50);
    EXPECT_EQ(outer.offset(), 50);
}

TEST_F(ScrollView_, tellsOfEveryMovement)
{
    ScrollView& list = view(*scene, Axis::Vertical, {200, 1400});
    std::vector<float> seen;
    list.onMoved([&] { seen.push_back(list.percent()); });
    list.jumpToPercent(50);
    // A jump to where the list already stands is no movement and is not told.
    list.jumpToPercent(50);
    EXPECT_EQ(seen, (std::vector<float>{50}));
    // Moves the content itself, past the list: 500 + 100 of a range of 1000 is 60 percent, and it
    // is told all the same.
    list.content().run(moveBy(0.1, {0, 100}));
    frames(8);
    EXPECT_FLOAT_EQ(seen.back(), 60);
    list.scrollTo(5000, 0.1);
    frames(8);
    EXPECT_EQ(seen.back(), 100);
    // The range shrinks to 600 - 400 = 200, and the offset of 1000 is brought back into it.
    list.setContentSize({200, 600});
    EXPECT_EQ(list.offset(), 200);
    list.setContentSize({200, 100});
    EXPECT_EQ(seen.back(), 0);
    // Content smaller than the view is stretched to the view's height.
    EXPECT_EQ(list.content().height(), 400);
}

TEST_F(ScrollView_, aDisabledOneLetsGoAndIsMovedOnlyByCode)
{
    ScrollView& list = view(*scene, Axis::Vertical, {200, 1000});
    button(list.content(), {100, 900});
    touches.begin(0, {100, 300});
    move({100, 300}, {100, 340});
    // Disabled in the middle of a drag, the list keeps the 30 points it has gone and ignores the
    // next 50.
    list.setEnabled(false);
    move({100, 340}, {100, 390});
    touches.end(0, {100, 390});
    EXPECT_EQ(list.offset(), 30);
    list.scrollTo(0, 0.1);
    frames(10);
    EXPECT_EQ(list.offset(), 0);
    tap({100, 300});
    EXPECT_EQ(clicks, 1);
}

TEST_F(ScrollView_, pagesTurnByHalfTheirWidthOrAFlick)
{
    PageView& book = scene->add(std::make_shared<PageView>());
    book.setAnchor(0, 0);
    book.setSize({200, 400});
    for (int i = 0; i < 3; ++i) book.addPage(std::make_shared<Node>());
    std::string told;
    book.onPage([&told](int page) { told += std::to_string(page); });

    // Rests for 20 frames before letting go, so that only the distance counts and not the speed.
    auto slowly = [&](float way) {
        touches.begin(0, {100, 100});
        move({100, 100}, {100 + way, 100}, 60);
        frames(20);
        touches.end(0, {100 + way, 100});
        frames(60);
    };
    // 90 - 10 = 80 points are less than half of the 200 wide page, so it slides back; 130 - 10 =
    // 120 are more.
    slowly(-90);
    EXPECT_EQ(told, "");
    EXPECT_EQ(book.offset(), 0);
    slowly(-130);
    EXPECT_EQ(told, "2");
    EXPECT_EQ(book.offset(), 200);
    drag({100, 100}, {60, 100}, 3);
    // The page is already the new one while the view still slides towards it.
    EXPECT_EQ(book.page(), 3);
    frames(5);
    tap({100, 100}); // does not keep it from turning
    frames(60);
    EXPECT_EQ(book.offset(), 400);
    // There is no page after the third, so this flick neither moves the book nor tells anything.
    drag({100, 100}, {60, 100}, 3);
    frames(60);
    EXPECT_EQ(book.offset(), 400);
    book.setPage(1, false);
    EXPECT_EQ(book.offset(), 0);
    EXPECT_EQ(told, "231");
}

} // namespace

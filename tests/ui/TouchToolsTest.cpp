/*
 * Sends simulated touches to small square nodes and checks which points count as inside, when a
 * press becomes a tap and in which order callbacks run. The fixture's callbacks append words to
 * one shared string, which is emptied whenever it is compared, so a comparison sees only what was
 * heard since the last.
 */
#include "src/UI/TouchTools.h"
#include "engine/widgets/Button.h"
#include "tests/engine/Fingers.h"

namespace {

struct Tapping : Fingers {
    /// A square of 100 points whose origin is the world's.
    template <class T = Node>
    T& square(Node& parent, const char* name = "")
    {
        T& node = parent.add(std::make_shared<T>());
        node.setName(name);
        node.setAnchor(0, 0);
        node.setSize({100, 100});
        return node;
    }
    auto note(const char* word)
    {
        return [this, word](auto&...) { heard += word; };
    }
    std::string takeHeard() { return std::exchange(heard, ""); }

    std::string heard;
};

TEST_F(Tapping, hitTestsKnowTheirAreas)
{
    using namespace TouchTools;
    Node& node = square(*scene);
    auto at = [&](float x, float y) { return Touch{.position = node.toWorld({x, y})}; };
    EXPECT_TRUE(containsPoint(node, at(100, 100)));
    EXPECT_FALSE(containsPoint(node, at(150, 50)));
    EXPECT_TRUE(containsPointWithAncor(node, at(-40, 0)));
    EXPECT_FALSE(containsPointWithAncor(node, at(60, 0)));
    EXPECT_TRUE(containsPointWithScale(node, at(20, 80)));
    EXPECT_FALSE(containsPointWithScale(node, at(80, 20)));
    node.setScale(2);
    EXPECT_TRUE(containsPoint(node, at(150, 50)));

    const std::vector<Vec2> notched = {{0, 0}, {10, 0}, {10, 10}, {5, 4}, {0, 10}};
    // At height 7 the notch reaches from x = 2.5 to x = 7.5, so 9 is inside the polygon and the 5
    // below is not.
    EXPECT_TRUE(polygonContainsPoint(node, at(9, 7), notched));
    for (Vec2 outside : {Vec2{5, 7}, Vec2{15, 5}, Vec2{-1, 4}})
        EXPECT_FALSE(isPointInPolygon(outside, notched));
    // The nearest corner is (10, 0), 3 and 4 points off, so the distance is exactly 5: true means
    // at least this far away.
    EXPECT_TRUE(checkDistance({13, -4}, notched, 5));
    EXPECT_FALSE(checkDistance({13, -4}, notched, 5.1f));

    node.setScale(0);
    EXPECT_FALSE(containsPoint(node, {.position = {500, 500}}));
}

TEST_F(Tapping, sixMovesAreADrag)
{
    TouchTools::addClickEvent(square(*scene), {.down = note("below ")});
    TouchTools::addBtnEvent(square<Button>(*scene), note("tap"));
    Button::clickSound = note("sound ");
    drag({10, 10}, {16, 10}, 6);
    EXPECT_EQ(takeHeard(), "below ");
    // Five moves over 80 points still tap while six over 6 points did not: the number of moves
    // decides, not the distance.
    drag({10, 10}, {90, 10}, 5);
    EXPECT_EQ(takeHeard(), "below sound tap");
    // The sound is static and its callback holds the fixture's address, so it must not outlive the
    // test.
    Button::clickSound = nullptr;
}

TEST_F(Tapping, aSpecialButtonSwitchesItsLooksWhileEnabled)
{
    Node& node = square(*scene);
    Node &normal = square(node, "normal"), &press = square(node, "press");
    square<Button>(node, "button");
    TouchTools::specialBtnFunc(node, note("tap"));
    for (bool enabled : {true, false}) {
        touches.begin(0, {50, 50});
        EXPECT_EQ(press.isVisible(), enabled);
        EXPECT_NE(normal.isVisible(), enabled);
        touches.end(0, {50, 50});
        EXPECT_TRUE(normal.isVisible() && !press.isVisible());
        EXPECT_EQ(takeHeard(), enabled ? "tap" : "");
        node.mark("touchEnabled", false);
    }
}

TEST_F(Tapping, aClickCountsWhereItEnds)
{
    const Vec2 inside{50, 50}, outside{300, 300};
    Node& node = square(*scene);
    TouchTools::Click click{note("click"), note("down "), note("up ")};
    TouchTools::addClickEvent(node, click);
    drag(outside, inside);
    EXPECT_EQ(takeHeard(), "");
    touches.begin(0, inside);
    touches.cancel(0);
    EXPECT_EQ(takeHeard(), "down up ");

    click.clickOutEvent = note("out");
    // This takes the place of the first listener, or "down" would be heard twice below. With
    // `clickOutEvent` set, a touch that began outside is followed too, hence "up" without "down".
    TouchTools::addClickEvent(node, click);
    drag(outside, inside);
    EXPECT_EQ(takeHeard(), "up click");
    drag(inside, outside);
    EXPECT_EQ(takeHeard(), "down up out");
}

} // namespace

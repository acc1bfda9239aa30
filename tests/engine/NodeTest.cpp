/*
 * Builds small trees of nodes under a running scene and checks how they are searched, ordered,
 * moved, animated and touched. The stage drives the actions: each frame stands for 0.1 s, so the
 * state after a number of frames can be worked out from the durations. Several tests gather what
 * happened in a string, which shows the order of events as well as their number. Nodes belong to
 * their parents, and the tests hold only references or handles to them.
 */
#include "engine/scene/Node.h"
#include "engine/core/Log.h"
#include "engine/scene/Stage.h"

#include <gtest/gtest.h>

namespace {

struct Node_ : testing::Test {
    Node_()
    {
        scene = std::make_shared<Scene>("scene");
        Stage::shared().runScene(scene);
    }
    // The stage is shared and would otherwise keep the scene, with its actions and touches, into
    // the next test.
    ~Node_() override { Stage::shared().clear(); }

    Node& box(Node& parent, const char* name, Vec2 position, Size size = {100, 100})
    {
        Node& node = parent.add(std::make_shared<Node>());
        node.setName(name);
        node.setPosition(position);
        node.setSize(size);
        return node;
    }
    void frames(int count)
    {
        for (int i = 0; i < count; ++i) Stage::shared().frame(0.1);
    }
    std::string order(const Node& parent)
    {
        std::string names;
        for (auto& child : parent.children()) names += child->name();
        return names;
    }

    std::shared_ptr<Scene> scene;
};

TEST_F(Node_, findsTheFirstOfEqualNamesDepthFirst)
{
    // This icon lies one level deeper but in the earlier branch, so a search level by level would
    // find the other one.
    Node& first = box(box(*scene, "row", {}), "icon", {});
    box(*scene, "icon", {});
    EXPECT_EQ(scene->findDeep("icon"), &first);
    // The search covers what is below the node, not the node itself.
    EXPECT_EQ(scene->findDeep("scene"), nullptr);
}

TEST_F(Node_, keepsArrivalOrderAmongEqualsOfZ)
{
    for (const char* name : {"a", "b", "c"}) box(*scene, name, {});
    scene->find("a")->setZ(1);
    scene->find("c")->setZ(1);
    box(*scene, "d", {});
    // b and d keep z 0 and come first. a and c share z 1 and stay in the order in which they were
    // added, though d came after them.
    EXPECT_EQ(order(*scene), "bdac");
    scene->find("a")->bringToFront();
    // Among equals of z, a now counts as the last to arrive.
    EXPECT_EQ(order(*scene), "bdca");
}

TEST_F(Node_, staysInItsPlaceOnTheScreenUnderANewParent)
{
    Node& left = box(*scene, "left", {100, 300});
    left.setScale(2);
    left.setRotation(30);
    Node& right = box(*scene, "right", {500, 700});
    right.setScale(0.5f);
    right.setRotation(-45);
    Node& child = box(left, "child", {20, 70}, {40, 10});
    child.setAnchor(0, 1);
    // Two corners are compared because a single point could match while the node was turned or
    // scaled wrongly about it. The anchor away from the centre makes position and corner differ.
    Vec2 corner = child.toWorld({40, 10}), other = child.toWorld({0, 0});
    child.changeParent(right);
    EXPECT_NEAR(child.toWorld({40, 10}).x, corner.x, 0.01);
    EXPECT_NEAR(child.toWorld({40, 10}).y, corner.y, 0.01);
    EXPECT_NEAR(child.toWorld({0, 0}).x, other.x, 0.01);
    EXPECT_EQ(child.parent(), &right);
}

TEST_F(Node_, actionsKeepExactTimeOverAnyFrames)
{
    std::string told;
    auto say = [&told](const char* word) { return call([&told, word] { told += word; }); };
    Node& node = box(*scene, "a", {0, 0});
    // Due times are 0.25 for a, then 0.30, 0.35 and 0.40 for the three b, and 0.90 for the end of
    // the move and c. None of the time left over in a frame may be lost: after 8 frames the move
    // has run 0.4 of its 0.5 s, so x is 8.
    node.run(sequence(delay(0.25), say("a"), repeat(3, sequence(delay(0.05), say("b"))), moveTo(0.5, {10, 0}),
                      say("c")));
    frames(2);
    EXPECT_EQ(told, "");
    frames(2);
    EXPECT_EQ(told, "abbb");
    frames(4);
    EXPECT_NEAR(node.x(), 8, 0.01);
    frames(1);
    EXPECT_EQ(told, "abbbc");
}

TEST_F(Node_, movementsAddUpAndEasesEndExactly)
{
    Node& node = box(*scene, "a", {0, 0});
    node.run(moveBy(1, {100, 0}));
    // backOut goes beyond its goal on the way, so a y of 50 shows that the end is exact. Both
    // movements run at once on one node and neither undoes the other.
    node.run(eased(ease::backOut, moveBy(0.5, {0, 50})));
    frames(10);
    EXPECT_NEAR(node.x(), 100, 0.01);
    EXPECT_NEAR(node.y(), 50, 0.01);
    EXPECT_FALSE(node.isActing());
}

TEST_F(Node_, anActionMayRemoveItsNodeOrStopItself)
{
    Node& node = box(*scene, "a", {0, 0});
    bool later = false;
    // The call after removeSelf must still run, so the running sequence has to outlive the node's
    // place in the tree.
    node.run(sequence(delay(0.1), removeSelf(), call([&] { later = true; })));
    Node& other = box(*scene, "b", {0, 0});
    int beats = 0;
    other.run(forever(sequence(delay(0.1), call([&] {
                                   // The action stops itself from within its own call. Ten frames
                                   // would allow more beats, so 3 shows that it doesn't start
                                   // another round.
                                   if (++beats == 3) other.stopAll();
                               }))));
    frames(10);
    EXPECT_EQ(scene->children().size(), 1u);
    EXPECT_TRUE(later);
    EXPECT_EQ(beats, 3);
}

TEST_F(Node_, anErrorInAnActionEndsOnlyThatAction)
{
    logs::setSink([](logs::Level, std::string_view) {});
    // The count of errors is kept for the whole program, so only the difference counts.
    int before = errors::count(), beats = 0;
    Node& node = box(*scene, "a", {0, 0});
    node.run(call([] { throw std::runtime_error("broken"); }));
    node.run(forever(sequence(delay(0.1), call([&] { ++beats; }))));
    frames(3);
    logs::setSink(nullptr);
    EXPECT_EQ(errors::count(), before + 1);
    EXPECT_EQ(beats, 3);
}

TEST_F(Node_, aTouchGoesToTheTopmostThatWantsIt)
{
    std::string told;
    auto listen = [&told](Node& node, bool swallows) {
        TouchHandler handler;
        handler.began = [&told, &node](const Touch& touch) {
            // Returning false declines the touch, which then goes on to the next node below.
            if (!node.containsWorld(touch.position)) return false;
            told += node.name() + "+";
            return true;
        };
        handler.ended = [&told, &node](const Touch&) { told += node.name() + "-"; };
        handler.cancelled = [&told, &node](const Touch&) { told += node.name() + "x"; };
        handler.swallows = swallows;
        node.setTouch(handler);
    };
    // Nodes added later lie on top, so a touch is offered to small first, then glass, then low.
    listen(box(*scene, "low", {100, 100}), true);
    listen(box(*scene, "glass", {100, 100}), false);
    Node& small = box(*scene, "small", {100, 100}, {10, 10});
    listen(small, true);
    Touches& touches = Stage::shared().touches();
    // This place is outside the 10 by 10 of small. glass takes the touch without swallowing it, so
    // low gets it as well, and both are told of the end.
    touches.begin(0, {130, 130});
    touches.end(0, {130, 130});
    EXPECT_EQ(told, "glass+low+glass-low-");
    told.clear();
    // Here small swallows the touch and the others hear nothing. Taking the scene away with the
    // finger still down cancels the touch instead of ending it.
    touches.begin(0, {100, 100});
    Stage::shared().runScene(nullptr);
    EXPECT_EQ(told, "small+smallx");
}

TEST_F(Node_, aHandleKnowsThatItsNodeIsGone)
{
    Handle<Node> handle(box(*scene, "a", {0, 0}));
    EXPECT_TRUE(handle);
    // The parent holds the node, so removal destroys it. The handle then tests false and throws
    // when used, where a plain reference would dangle.
    handle->removeFromParent();
    EXPECT_FALSE(handle);
    EXPECT_THROW(handle->setVisible(false), std::runtime_error);
}

} // namespace

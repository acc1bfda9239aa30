/*
 * Runs animations built by Build on one node of a live scene and checks when they end and what
 * they leave behind. Each animation that matters is wrapped by noted(), which writes a letter into
 * the shared log at its end, so the log gives both the order and the number of ends. The tests
 * start an animation, let time pass and compare the log or the node's scale.
 */
#include "src/UI/AnimationCommon.h"
#include "tests/ui/RunningScene.h"

namespace {

struct Animations : RunningScene {
    Animations() : node(add().shared_from_this()) {}
    Node& lamp() const { return dynamic_cast<Node&>(*node); }
    /// Adds a letter to the log when the animation ends.
    AnimBase::Ptr noted(AnimBase::Ptr animation, char letter)
    {
        return animation->finishCall([this, letter] { log += letter; });
    }

    std::shared_ptr<Object> node;
    std::string log;
};

TEST_F(Animations, followOneAnother)
{
    // The shaking ends within the first second and the delay takes two more, so the whole chain is
    // over after three. Finish callbacks add up in the order in which they were attached: 'd'
    // comes before 'e'. A second run calls just these two, as the steps inside are not played
    // again.
    auto chain =
        Build::createAnimSequence(lamp(), {noted(Build::createAnimShaking(lamp()), 'a'),
                                           noted(Build::createAnimDelayTime(lamp(), 2), 'b'),
                                           Build::createAnimCallFunc(lamp(), [this] { log += 'c'; })});
    noted(noted(chain, 'd'), 'e')->runAnim();
    pass(1);
    EXPECT_EQ(log, "a");
    pass(2);
    EXPECT_EQ(log, "abcde");
    chain->runAnim();
    EXPECT_EQ(log, "abcdede") << "a finished sequence is over at once";
}

TEST_F(Animations, areRepeated)
{
    auto beat = [this] { return noted(Build::createAnimDelayTime(lamp(), 0.1), 'a'); };
    noted(Build::createAnimRepeat(lamp(), beat(), false, 3), 'b')->runAnim();
    pass(1);
    EXPECT_EQ(log, "aaab");
    noted(Build::createAnimRepeat(lamp(), beat(), false, 0), 'c')->runAnim();
    EXPECT_EQ(log, "aaabc");
    noted(Build::createAnimRepeat(lamp(), beat(), true), 'd')->runAnim();
    pass(1);
    EXPECT_EQ(log.find('d'), log.npos);
    EXPECT_GT(log.size(), 10u);
}

TEST_F(Animations, endAtOnceWithoutTheirNode)
{
    auto gone = std::make_shared<Node>();
    auto shaking = noted(Build::createAnimShaking(*gone), 'a');
    auto endless = Build::createAnimRepeat(lamp(), noted(Build::createAnimShaking(*gone), 'b'), true);
    gone.reset();
    shaking->runAnim();
    EXPECT_EQ(log, "a");
    endless->runAnim(); // once a frame, and not for ever in one
    EXPECT_EQ(log, "ab");
}

TEST_F(Animations, areListedInGroupsOfNodes)
{
    std::vector<AnimGroup> list;
    // An empty list of nodes adds no group, so list[0] is the one with delay 2. A node given twice
    // is counted twice.
    configAnimList(list, 1, {});
    configAnimList(list, 2, {&lamp(), &lamp()});
    configAnimListWidthCallback(list, 3, {&lamp()}, [this] { log += 'a'; });
    ASSERT_EQ(list.size(), 2u);
    EXPECT_EQ(list[0].nodes.size(), 2u);
    EXPECT_EQ(list[1].delay, 3);
    list[1].callback();
    EXPECT_EQ(log, "a");
}

TEST_F(Animations, returnToTheScaleOfTheNode)
{
    lamp().setScale(2);
    Build::createAnimPop(lamp())->runAnim();
    EXPECT_LT(lamp().scale().x, 0.01f);
    pass(2);
    EXPECT_FLOAT_EQ(lamp().scale().x, 2);
    Build::createAnimJumpByMulSacle(lamp(), 1.5f)->runAnim();
    pass(0.3);
    EXPECT_GT(lamp().scale().x, 1);
    pass(3);
    EXPECT_FLOAT_EQ(lamp().scale().x, 2);
    // A scale of 0.2 counts as hidden: the pop grows from there to 1, while the visible node above
    // went back to its own 2.
    lamp().setScale(0.2f);
    Build::createAnimPop(lamp())->runAnim();
    EXPECT_FLOAT_EQ(lamp().scale().x, 0.2f) << "a node that is hidden by its scale does not shrink first";
    pass(2);
    EXPECT_FLOAT_EQ(lamp().scale().x, 1);
}

} // namespace

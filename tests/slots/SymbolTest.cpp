/*
 * Tests a single reel cell: the decorations its table entry gives it, its states from landing to
 * idling, waiting and winning, and the animations that it or the art helper plays. The fixture
 * puts one cell and a layer above it on the stage; tests change table entries through set() and
 * then call updateSymbolView() to make the cell take them up. Time moves only through pass(), so
 * states are checked before and after an animation ends. Handles turn false once their node is
 * gone, which is how the tests see that something was removed.
 */
#include "engine/core/Log.h"
#include "engine/text/Label.h"
#include "tests/slots/Theme.h"

namespace {

using State = SYMBOL_STATE_CONFIG;

/// One cell on the stage, and a layer above it.
struct Symbol : Theme {
    Symbol()
    {
        // set() changes entries in place, so the tests work on copies and leave the original
        // tables as they were.
        tables.symbolConfig = tables.symbolConfig.deepCopy();
        tables.resourceConfig = tables.resourceConfig.deepCopy();
        Node& scene = *Stage::shared().scene();
        cell = scene.add(std::make_shared<BaseSlotSymbol>(art(), 2, 0));
        cell->setPosition(300, 500);
        above = scene.add(std::make_shared<Node>());
    }
    void set(int key, const char* field, Value value) { tables.symbolConfig[key].set(field, value); }
    std::string text(const char* path) { return cell->need<Label>(path).text(); }
    size_t count(const char* layer) { return cell->need(layer).children().size(); }

    Handle<BaseSlotSymbol> cell;
    Handle<Node> above;
};

TEST_F(Symbol, carriesWhatItsEntrySays)
{
    Value label = {{"font", "numbers"}, {"max_len", 4}, {"delta_pos", {{"x", 5}, {"y", -7}}}};
    tables.resourceConfig.set("fnt_list", {{"numbers", "numbers.fnt"}});
    tables.resourceConfig["csb_list"].set("badge", "main_game");
    set(4, "child_label", label);
    set(5, "child_label", label);
    set(5, "child_label2", label);
    set(5, "custom_text", Value::function([](const Value& key) { return "no " + key.toText(); }));
    set(5, "child_node", {{"csb_file", "badge"}});
    set(5, "tail_image", {{"sprite", 6}, {"scale", 0.5}});

    // Without custom_text the label shows the key itself; for key 5 below, the function is given
    // the key and its text is used.
    cell->updateSymbolView(4, 1);
    EXPECT_EQ(text("child_label_node.child_label"), "4");
    EXPECT_EQ(cell->need("child_label_node.child_label").position(), Vec2(5, -7));
    cell->updateSymbolView(5, 1);
    EXPECT_EQ(text("child_label_node.child_label"), "no 5");
    EXPECT_EQ(text("child_label_node2.child_label2"), "no 5");
    EXPECT_EQ(count("child_node"), 1u);
    EXPECT_EQ(count("tail_node"), 0u) << "only on a rolling reel";

    cell->updateSymbolView(77, 3);
    EXPECT_EQ(text("child_label_node.child_label"), "no 5") << "a key without an entry changes nothing";
    // The call with key 77 also asked for column 3, but the cell stays in column 1.
    EXPECT_EQ(cell->col(), 1);
    EXPECT_FALSE(cell->changeToAnticipationState());

    // The state has to be set first, because the tail is decided on when the view is updated.
    cell->changeSymbolState(State::SPINNING);
    cell->updateSymbolView(5, 1);
    EXPECT_EQ(count("tail_node"), 1u);
    cell->checkHideTail();
    EXPECT_EQ(count("tail_node"), 0u);
    // Key 2 has none of these decorations, so those of key 5 must be cleared away.
    cell->updateSymbolView(2, 1);
    for (const char* layer : {"child_label_node", "child_label_node2", "child_node"})
        EXPECT_EQ(count(layer), 0u);
}

TEST_F(Symbol, isSharpAtRestAlsoWhenItsKeyHasNoEntry)
{
    cell->updateSymbolView(4, 1);
    cell->setSmeared(true);
    // The scale tells the pictures apart: 1 for the smeared one, 0.5 for the sharp one. An unknown
    // key in between must not leave the cell smeared.
    EXPECT_EQ(cell->need("sprite").scale().x, 1);
    cell->updateSymbolView(77, 1);
    cell->setSmeared(false);
    EXPECT_EQ(cell->need("sprite").scale().x, 0.5f);
}

TEST_F(Symbol, leavesOutDecorationsThatCannotBeMade)
{
    set(4, "child_label", {{"font", "unlisted"}});
    set(4, "child_node", {{"csb_file", "unlisted"}});
    set(4, "child_image", {{"sprite", "nopack/missing.png"}});
    set(4, "child_image2", {{"sprite", 6}});
    cell->updateSymbolView(4, 1);
    for (const char* layer : {"child_label_node", "child_node", "child_image_node"})
        EXPECT_EQ(count(layer), 0u) << layer;
    // The valid second image is still made, although the three decorations before it failed.
    EXPECT_EQ(count("child_image_node2"), 1u);
}

TEST_F(Symbol, aSkeletonCallsBackAsLateAsItsPresetSays)
{
    // This is the entry in the table and not a copy, so the changes below reach
    // addSpineAnimation().
    Value preset = tables.resourceConfig["spine_animation_config"]["s3_damp"];
    preset.set("callbackDelay", 2);
    preset.set("returnDelay", 0.7);
    int calls = 0;
    auto playing = art()->addSpineAnimation({.key = "s3_damp",
                                             .parent = above.get(),
                                             .completeCallback = [&calls] { ++calls; },
                                             .isRetain = false});
    EXPECT_EQ(playing.returnDelay, 0.7);
    // The skeleton is hidden 0.7 s after its animation and the callback comes after 2 s: at 1.8 s
    // it is invisible but not yet reported, at 2.2 s it is reported and removed.
    pass(playing->duration("damp") + 1.8);
    EXPECT_EQ(calls, 0);
    EXPECT_FALSE(playing->isVisible());
    pass(0.4);
    EXPECT_EQ(calls, 1);
    EXPECT_FALSE(playing);
}

TEST_F(Symbol, theCallersFieldsHoldOverThePreset)
{
    // The key names the preset of a skeleton, but the type given here wins, so one call fades the
    // cell and the other builds a node from a layout.
    art()->addAnimationEffect(
        {.key = "s3_damp", .type = "action", .target = cell.get(), .build_action = [](Node&) {
             return fadeTo(0.5, 40);
         }});
    auto prefab = art()->addAnimationEffect({.key = "s3_damp",
                                             .parent = above.get(),
                                             .type = "prefab",
                                             .csb_key = "main_game",
                                             .init_func = [](Node& node) { node.setName("made"); },
                                             .duration = 1});
    // At 0.8 s the fade of 0.5 s is over and the node still has 0.2 s of its duration left; at 1.2
    // s it is gone.
    pass(0.8);
    EXPECT_EQ(cell->opacity(), 40);
    EXPECT_TRUE(above->find("made"));
    pass(0.4);
    EXPECT_FALSE(prefab);
}

TEST_F(Symbol, landsAndThenIdlesOrWaitsForAFeature)
{
    cell->updateSymbolView(9, 1);
    cell->changeToDampState();
    EXPECT_EQ(cell->symbolState(), State::DAMP);
    EXPECT_EQ(cell->spine()->current(), "damp");
    pass(1);
    EXPECT_EQ(cell->symbolState(), State::IDLE);
    EXPECT_EQ(cell->spine()->current(), "idle");

    cell->changeToDampState();
    // While landing, the wish is accepted but only noted: the state stays DAMP until the animation
    // has ended.
    EXPECT_TRUE(cell->changeToAnticipationState());
    EXPECT_EQ(cell->symbolState(), State::DAMP);
    pass(1);
    EXPECT_EQ(cell->symbolState(), State::ANTICIPATION);
    EXPECT_EQ(cell->spine()->current(), "anticipation");
    cell->leaveAnticipationState();
    EXPECT_EQ(cell->symbolState(), State::IDLE);

    cell->changeToDampState();
    EXPECT_TRUE(cell->changeToAnticipationState());
    cell->leaveAnticipationState();
    pass(1);
    EXPECT_EQ(cell->symbolState(), State::IDLE) << "the wish was taken back in time";
}

TEST_F(Symbol, lacksWhatItsEntryDoesNotName)
{
    set(3, "animation", {{"damp", "s3_damp"}, {"anticipation", "s3_anticipation"}, {"win", "nowhere"}});
    cell->updateSymbolView(3, 1);
    cell->changeToIdleState();
    cell->playSymbolWinAnimate({}, *above, 1);
    EXPECT_EQ(cell->symbolState(), State::STATIC);
    EXPECT_TRUE(cell->isVisible());
    cell->changeToDampState();
    pass(1);
    EXPECT_EQ(cell->symbolState(), State::DAMP) << "there is nothing to go on with";
}

TEST_F(Symbol, isLiftedOutOfTheReelWithItsAnimation)
{
    cell->updateSymbolView(9, 1);
    cell->changeToDampState();
    Vec2 place = cell->spine()->worldCenter();
    above->setPosition(40, 90);
    cell->elevateSymbolSpine(*above);
    EXPECT_EQ(cell->spine()->parent(), above.get());
    // The new parent was moved to (40, 90), so the position has to be converted for the skeleton
    // to stay where it was on screen.
    EXPECT_LT((cell->spine()->worldCenter() - place).length(), 0.01f);
    cell->changeToAnticipationState();
    pass(1);
    EXPECT_EQ(above->children().size(), 1u) << "it goes on where it is";
    EXPECT_EQ(cell->spine()->current(), "anticipation");
    // Resets the cell but leaves the lifted skeleton in the layer; whoever owns the layer has to
    // empty it.
    cell->stopAllAnimations();
    EXPECT_EQ(cell->symbolState(), State::STATIC);
    EXPECT_EQ(above->children().size(), 1u) << "the board empties its layers itself";
    EXPECT_EQ(count("above_ani_node"), 0u);
}

TEST_F(Symbol, winsAsItsPresetSays)
{
    tables.resourceConfig["spine_animation_config"].set("blinks", {{"type", "action"}, {"preset", "blink"}});
    tables.resourceConfig["spine_animation_config"].set(
        "card", {{"type", "prefab"}, {"csb_key", "main_game"}, {"duration", 2}});
    set(2, "animation", {{"win", "blinks"}});
    set(3, "animation", {{"win", "card"}});

    cell->updateSymbolView(2, 1);
    // This preset is an action on the cell itself, so it is the cell that disappears and returns
    // while blinking.
    cell->playSymbolWinAnimate({10, 20}, *above, 12);
    EXPECT_TRUE(cell->isVisible());
    pass(0.1);
    EXPECT_FALSE(cell->isVisible());
    pass(3);
    EXPECT_TRUE(cell->isVisible());

    cell->updateSymbolView(3, 1);
    cell->playSymbolWinAnimate({10, 20}, *above, 12);
    // A layout is shown in place of the cell, which hides meanwhile; it goes into the layer with
    // the given z of 12 and leaves after its 2 s.
    EXPECT_FALSE(cell->isVisible());
    ASSERT_EQ(above->children().size(), 1u);
    EXPECT_EQ(above->children()[0]->z(), 12);
    pass(2.1);
    EXPECT_EQ(above->children().size(), 0u);

    cell->updateSymbolView(9, 1);
    cell->playSymbolWinAnimate({10, 20}, *above, 12);
    EXPECT_EQ(cell->spine()->position(), Vec2(10, 20));
    // Names the state to go to after the win, and the skeleton then idles inside the cell again,
    // under above_ani_node.
    cell->setNextAnimationState(State::IDLE);
    pass(3);
    EXPECT_EQ(cell->symbolState(), State::IDLE);
    EXPECT_TRUE(cell->isVisible());
    EXPECT_EQ(count("above_ani_node"), 1u);
}

TEST_F(Symbol, mayGoBeforeItsAnimation)
{
    int errorsBefore = errors::count();
    cell->updateSymbolView(9, 1);
    cell->changeToDampState();
    cell->elevateSymbolSpine(*above);
    // The lifted skeleton outlives its cell in the layer above, so the end of its animation must
    // not reach for the cell. A mistake there would raise the error count.
    cell->removeFromParent();
    EXPECT_FALSE(cell);
    pass(1);
    EXPECT_EQ(errors::count(), errorsBefore);
}

} // namespace

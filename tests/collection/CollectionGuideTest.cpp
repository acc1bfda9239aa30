/*
 * Checks that a collection guide gives the screen back when the nodes around it are missing,
 * change or go away. The fixture starts the game and shows a host dialog with a `node_guide`
 * layer; a test adds the nodes it needs, creates a guide on that layer and plays a step. Whether a
 * guide is running is kept by the single CollectionControl, so the tests read it there, and it has
 * to be cleared however the guide ends.
 */
#include "src/Systems/Collection/Guide/CollectionGuide.h"

#include "engine/io/Files.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Collection/CollectionControl.h"
#include "tools/scenario/Scenario.h"

#include <gtest/gtest.h>

namespace {

/// A dialog that can host a guide, and has none of the nodes that the steps explain.
struct GuideHost : testing::Test {
    GuideHost()
    {
        for (const char* step : {"level 5", "start", "until 10 shown play_btn", "tap play_btn", "settle 20"})
            scenario.playLine(step);
        layer.add(std::make_shared<Node>()).setName("mask");
        layer.add(std::make_shared<Node>()).setName("content");
        layer.add(std::make_shared<Button>()).setName("btn_next");
        host->show();
        scenario.step(1);
    }
    Node& addNode(const char* name)
    {
        Node& node = host->root().add(std::make_shared<Node>());
        node.setName(name);
        return node;
    }
    static bool isActive() { return CollectionControl::getInstance().getGuideActive(); }

    Scenario scenario{Files::temporaryFolder("guide")};
    std::shared_ptr<CreatorNode> host = std::make_shared<CreatorNode>();
    // Has to stand below `host`, since members are initialised in this order and `addNode` hangs
    // the layer into the host's root. It is thereby in the root before the nodes that the tests
    // add.
    Node& layer = addNode("node_guide");
};

TEST_F(GuideHost, aStepWithoutItsNodeGivesTheScreenBackAndCallsBackOnce)
{
    using enum GuideType;
    int endEvents = 0;
    EventCenter::registerObjectEvent(
        EVENTNAMES::COLLECTION::GUIDE_END, [&](const Value&) { ++endEvents; }, *host);
    const std::pair<GuideType, int> steps[] = {
        {card, 1},       {card, 2},       {card, 3},      {card, 4},      {card, 5},     {card_lock, 1},
        {card_extra, 1}, {card_extra, 2}, {card_wild, 1}, {card_wild, 2}, {card_wild, 3}};
    for (auto [gtype, step] : steps) {
        SCOPED_TRACE(CollectionGuideSteps::getGuideName(gtype) + std::to_string(step));
        int calls = 0;
        CollectionGuide& guide = CollectionGuide::create(layer, *host);
        guide.playIntroduction(gtype, step, [&] { ++calls; });
        // The scenario makes no step between here and the checks, so the callback may not depend
        // on time passing, and this event may not bring it a second time.
        EventCenter::pushEvent(EVENTNAMES::COLLECTION::GUIDE_NEXT_STEP); // as the set page does
        EXPECT_EQ(calls, 1);
        EXPECT_FALSE(layer.isVisible());
        EXPECT_FALSE(isActive());
        // A step that could not be shown still counts as reached: {card, 3} leaves 3. For
        // card_lock the number stays 0.
        EXPECT_EQ(CollectionControl::getInstance().getGuideStep(gtype), gtype == card_lock ? 0 : step);
    }
    EXPECT_EQ(endEvents, 0);
}

TEST_F(GuideHost, aLiftedNodeReturnsBetweenItsSiblingsWhenTheGuideIsReplaced)
{
    Node &prize = addNode("node_prize"), &above = addNode("above");
    CollectionGuide::create(layer, *host).playIntroduction(GuideType::card_extra, 1);
    EXPECT_NE(prize.parent(), &host->root());
    prize.setPosition(30, 40); // the host moves it meanwhile
    scenario.step(0.2);

    // Creating another guide on the layer is enough to end the first one; no step of the new one
    // is played.
    CollectionGuide::create(layer, *host);
    scenario.step(1);
    // The layer is child 0, so the prize belongs at 1, before `above`. It keeps the position set
    // while it was lifted, not the one it had before.
    EXPECT_EQ(host->root().children()[1].get(), &prize);
    EXPECT_EQ(host->root().children()[2].get(), &above);
    EXPECT_EQ(prize.position(), Vec2(30, 40));
    EXPECT_EQ(prize.color(), Color(255, 255, 255));
    EXPECT_TRUE(layer.need("content").children().empty());
    EXPECT_FALSE(isActive());
}

TEST_F(GuideHost, aStepThatWaitsForATapEndsWhenItsButtonGoes)
{
    Node& button = addNode("header").add(std::make_shared<Node>());
    button.setName("node_wild");
    CollectionGuide::create(layer, *host).playIntroduction(GuideType::card_wild, 2);
    scenario.step(10);
    EXPECT_TRUE(layer.isVisible());
    // The button stays in the tree and is merely hidden; a guide that went on waiting would hold
    // the screen for a tap that can't come.
    button.setVisible(false);
    scenario.step(0.1);
    EXPECT_FALSE(layer.isVisible());
    EXPECT_FALSE(isActive());
}

TEST_F(GuideHost, closingTheHostEndsItsGuide)
{
    addNode("node_prize");
    CollectionGuide::create(layer, *host).playIntroduction(GuideType::card_wild, 1);
    EXPECT_TRUE(isActive());
    host->hide();
    scenario.step(1);
    EXPECT_FALSE(isActive());
}

} // namespace

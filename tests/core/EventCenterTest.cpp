/*
 * Checks how events travel from a push to their listeners, which are known by a tag, by a node or
 * through a controller. Listeners made by note append their text to one string, so a comparison
 * shows both who was called and in which order. The EventWrapper objects form a channel of their
 * own beside the bus. The listeners live in shared singles and hold a pointer to the fixture, so
 * all singles end with each test.
 */
#include "src/Event/EventCenter.h"
#include "engine/core/Singles.h"
#include "engine/scene/Node.h"
#include "src/Event/EventWrapper.h"
#include "src/Network/Controller.h"

#include <gtest/gtest.h>

namespace {

class EventCenterTest : public testing::Test {
protected:
    ~EventCenterTest() override { Singles::endAll(); }

    EventCenter::Listener note(const char* text)
    {
        return [this, text](const Value&) { heard_ += text; };
    }
    std::string push()
    {
        // Only the listeners of this push count, not what earlier ones wrote.
        heard_.clear();
        EventCenter::pushEvent("event");
        return heard_;
    }

    std::string heard_;
};

TEST_F(EventCenterTest, hasOneListenerForEachTagAndNode)
{
    auto node = std::make_shared<Node>();
    EventCenter::registerObjectEvent("event", note("node "), *node);
    EventCenter::registerEvent("event", "a", note("old "));
    // The same event and tag again replaces the old listener, so "old " is never heard.
    EventCenter::registerEvent("event", "a", note("a "));
    EventCenter::registerEvent("event", "b", note("b "));
    // An empty tag or an empty event name registers nothing.
    EventCenter::registerEvent("event", "", note("untagged "));
    EventCenter::registerEvent("", "a", note("unnamed "));
    EXPECT_EQ(push(), "a b node "); // tags come before nodes
    EventCenter::removeTag("a");
    EventCenter::removeObject(*node);
    EXPECT_EQ(push(), "b ");
    EventCenter::removeEvent("event", "b");
    // With its last listener gone, a push reports that nobody heard it.
    EXPECT_FALSE(EventCenter::pushEvent("event"));
}

TEST_F(EventCenterTest, forgetsNodesThatAreGone)
{
    auto node = std::make_shared<Node>();
    EventCenter::registerObjectEvent("event", note("node "), *node);
    EXPECT_EQ(push(), "node ");
    // The registration does not keep the node alive, and a dead node no longer counts as a
    // listener.
    node.reset();
    EXPECT_FALSE(EventCenter::pushEvent("event"));
}

TEST_F(EventCenterTest, listenersMayComeAndGoDuringAPush)
{
    auto node = std::make_shared<Node>();
    EventCenter::registerEvent("event", "first", [&](const Value&) {
        heard_ += "first ";
        // A listener removed in mid-push is skipped if its turn has not come, which drops "second"
        // and the node. One added in mid-push waits for the next push, as "late" does.
        EventCenter::removeEvent("event", "first");
        EventCenter::removeEvent("event", "second");
        EventCenter::registerEvent("event", "late", note("late "));
        node.reset();
    });
    EventCenter::registerEvent("event", "second", note("second "));
    EventCenter::registerEvent("event", "third", note("third "));
    EventCenter::registerObjectEvent("event", note("node "), *node);
    EXPECT_EQ(push(), "first third ");
    EXPECT_EQ(push(), "third late ");
}

TEST_F(EventCenterTest, anErrorEndsThePushAndReachesTheCaller)
{
    // The error leaves pushEvent at once, so b, registered later, is not called.
    EventCenter::registerEvent("event", "a", [](const Value&) { throw std::runtime_error("broken"); });
    EventCenter::registerEvent("event", "b", note("b "));
    EXPECT_THROW(push(), std::runtime_error);
    EXPECT_EQ(heard_, "");
}

TEST_F(EventCenterTest, aQuestionIsAnsweredThroughItsFunction)
{
    EventCenter::registerEvent("event", "a", [](const Value& answer) { answer(42); });
    double answered = 0;
    // The event's data is itself a function: the listener calls it with 42, and the value is there
    // as soon as the push returns.
    Value question = Value::function([&](const Value& answer) { return answered = answer.number(); });
    EXPECT_TRUE(EventCenter::pushEvent("event", question));
    EXPECT_EQ(answered, 42);
}

TEST_F(EventCenterTest, wrappersHearTheEngineEachForItself)
{
    EventWrapper a, b;
    a.addEventListener("event", note("a "));
    b.addEventListener("event", note("b "));
    EventCenter::registerEvent("event", "tag", note("bus "));
    // Sent through a, the event reaches the listeners of b too, but not the one on the bus.
    a.dispatchEvent("event");
    EXPECT_EQ(heard_, "a b ");
    // Only the listeners of a go; b still hears what a sends.
    a.removeAllEventListeners();
    a.dispatchEvent("event");
    EXPECT_EQ(heard_, "a b b ");
}

TEST_F(EventCenterTest, callsEveryListenerOfAControllerWhileItLives)
{
    struct Listening : Controller {
        using Controller::onEvent;
    };
    auto controller = std::make_unique<Listening>();
    controller->onEvent("event", note("base "));
    // A second listener for the same event joins the first here, where a repeated tag would
    // replace it.
    controller->onEvent("event", note("derived "));
    EXPECT_EQ(push(), "base derived ");
    controller.reset();
    EXPECT_FALSE(EventCenter::pushEvent("event"));
}

} // namespace

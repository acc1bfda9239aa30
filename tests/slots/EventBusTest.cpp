/*
 * Tests the event bus through text: the handlers append words to a shared string, and the
 * fixture's dispatch() clears it, sends "event" and returns what was added. One expected string
 * thus proves who was called and in which order. Handlers that add, remove, throw, stop or destroy
 * in the middle of a dispatch cover the cases where the list of listeners changes under the bus.
 */
#include "engine/core/Log.h"
#include "src/SlotGameTheme/core/SlotEventManager.h"

#include <gtest/gtest.h>

namespace {

struct EventBusTest : testing::Test {
    SlotEventManager::Handler note(const char* text)
    {
        // Keeps the pointer and not a copy of the text, so pass literals.
        return [this, text](const Value&, auto&) { heard += text; };
    }
    std::string dispatch()
    {
        heard.clear();
        bus->dispatch("event");
        return heard;
    }

    std::shared_ptr<SlotEventManager> bus = std::make_shared<SlotEventManager>();
    std::string heard;
};

TEST_F(EventBusTest, callsByPriorityThenByArrival)
{
    bus->regist("event", note("A"), nullptr, 10000);
    bus->regist("event", note("B"), nullptr, 10000);
    bus->regist("event", note("C"), nullptr, 2000);
    bus->regist("event", note("D"), nullptr, 11000);
    bus->once("event", note("once"));
    // Higher numbers come first, equal ones by arrival; the once handler, given no priority, is
    // expected even behind 2000.
    EXPECT_EQ(dispatch(), "DABConce");
    EXPECT_EQ(dispatch(), "DABC");
}

TEST_F(EventBusTest, listenersComeAndGoWhileTheyAreCalled)
{
    SlotEventManager::Registration last;
    bus->once("event", [&](auto&, auto&) {
        bus->unregist(last);
        bus->regist("event", note("new "));
        bus->dispatch("other");
    });
    last = bus->regist("event", note("last "));
    bus->regist("other", note("inner "));
    // A removed listener still hears the event under way, and a new one waits for the next. The
    // nested dispatch runs at once, so "inner " precedes "last ".
    EXPECT_EQ(dispatch(), "inner last ");
    EXPECT_EQ(dispatch(), "new ");
}

TEST_F(EventBusTest, callsOnceAlsoWhenTheEventComesAgainMeanwhile)
{
    bus->once("event", [&](auto&, auto&) {
        heard += "once ";
        // Would recurse without end if the bus dropped a once handler after its call instead of
        // before.
        bus->dispatch("event");
    });
    EXPECT_EQ(dispatch(), "once ");
}

TEST_F(EventBusTest, anErrorStopsNobodyButAStoppedEventDoes)
{
    std::string log;
    logs::setSink([&log](logs::Level, std::string_view line) { log += line; });
    bus->regist("event", [](auto&, auto&) { throw std::runtime_error("broken"); });
    bus->regist("event", note("heard "));
    auto stopper = bus->regist("event", [](auto&, SlotEventManager::Event& event) { event.stopped = true; });
    bus->regist("event", note("after"));
    EXPECT_EQ(dispatch(), "heard ");
    // The sink refers to the local log, so it must go before the test returns.
    logs::setSink(nullptr);
    EXPECT_EQ(log, "[SlotEventManager] handler error:\tevent: broken");
    bus->unregist(stopper);
    EXPECT_EQ(dispatch(), "heard after");
}

TEST_F(EventBusTest, listenersEndWithTheirTarget)
{
    struct Listener : Object {};
    auto first = std::make_shared<Listener>(), second = std::make_shared<Listener>();
    bus->regist("event", note("first "), first.get());
    bus->regist("event", note("second "), second.get());
    bus->regist("other", note(""), second.get());
    // Nothing is unregistered here: the bus has to notice by itself that the target is gone.
    first.reset();
    EXPECT_EQ(dispatch(), "second ");
    bus->unregistTarget("event", *second);
    EXPECT_EQ(dispatch(), "");
    EXPECT_TRUE(bus->hasListener("other"));
    bus->unregistTarget(*second);
    EXPECT_FALSE(bus->hasListener("other"));
}

TEST_F(EventBusTest, endsInTheMiddleOfAnEvent)
{
    bus->regist("event", [this](auto&, auto&) { bus->destroy(); });
    bus->regist("event", note("too late"));
    EXPECT_EQ(dispatch(), "");
    bus->regist("event", [this](auto&, auto&) { bus.reset(); });
    bus->regist("event", note("too late"));
    EXPECT_EQ(dispatch(), "");
}

TEST_F(EventBusTest, deliversLaterWhatIsNotImmediate)
{
    bus->regist("event", [this](const Value& data, auto&) {
        heard += data["text"].text();
        bus->dispatch("event", {{"text", "again "}}, false);
    });
    bus->dispatch("event", {{"text", "first "}}, false);
    EXPECT_EQ(heard, "");
    bus->processQueue();
    // One call delivers what was waiting when it began; "again ", queued meanwhile, needs the next
    // call, so a handler that queues its own event can't loop forever.
    EXPECT_EQ(heard, "first ");
    bus->processQueue();
    EXPECT_EQ(heard, "first again ");
}

} // namespace

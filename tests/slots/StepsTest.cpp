/*
 * Drives the behavior manager through a list of five steps that throw, wait, choose or write their
 * name. Each test starts the list or jumps into it, lets time pass and compares the text in heard,
 * where "end" marks that the list has run out. On the ordinary path "broken" throws and is passed
 * over, "popup" waits for as long as a listener keeps its callback, and "choice" jumps to "last",
 * which leaves "never" out.
 */
#include "src/SlotGameTheme/Managers/SlotBehaviorManager.h"
#include "tests/slots/SmallTheme.h"

namespace Events = SlotCommonEvents;

namespace {

// Shared by all tests of the process, so the fixture clears it before each one.
std::string heard;

/// Steps that go wrong in every way. "popup" has nobody to do it, unless a test does.
struct Steps : SlotBehaviorManager {
    using SlotBehaviorManager::SlotBehaviorManager;
    using SlotBehaviorManager::Step;

    std::vector<Step> getMsgProcessors() override
    {
        std::vector<Step> list = {
            step("broken", &Steps::fail),
            step("popup", &Steps::MsgProcessor_BaseRollup, {{"hideFont", true}}),
            step("choice", &Steps::choose, "last", "never"),
            step("never", &Steps::write),
            step("last", &Steps::write),
        };
        // Index 1 is "popup"; the number has to follow if the list is reordered. It is the only
        // step given a restore handler here.
        list[1].restoreHandler = [this](const Value& params) {
            heard += params["hideFont"] ? "restored " : "";
            restoreToNextSequence();
        };
        return list;
    }
    void fail(const Value&) { throw std::runtime_error("a broken step"); }
    void choose(const Value&) { onSelectorResult(true); }
    void write(const Value&)
    {
        heard += getCurrentProcessName() + " ";
        stepToNextSequence();
    }
    void processFunctionFinish() override { heard += "end "; }
};

struct StepsTest : SmallTheme {
    StepsTest()
    {
        heard.clear();
        SlotTheme theme;
        theme.module_config = {themeModule<Steps>("steps")};
        open(theme, 12002);
        steps().activateBehaviorTree(true);
    }
    Steps& steps() { return dynamic_cast<Steps&>(*scene->theme->getThemeModule("steps")); }
    std::string after(double seconds)
    {
        step(seconds);
        return std::exchange(heard, "");
    }
};

TEST_F(StepsTest, whatFailsOrIsForgottenIsLeftBehind)
{
    steps().onAllReelStop();
    EXPECT_EQ(after(0.1), "last end ");
    EXPECT_EQ(steps().currentProcessStep(), 0);
}

TEST_F(StepsTest, waitsForWhoKeepsTheCallback)
{
    Value kept;
    auto listen = [&kept](const Value& data, auto&) { kept = data; };
    auto keeper = scene->theme->getEventManager().regist(Events::BEHAVIOR_STEP::BASE_ROLLUP, listen);
    steps().onAllReelStop();
    EXPECT_EQ(after(600), "");
    EXPECT_TRUE(kept["hideFont"].boolean());
    kept["callback"]();
    // A second call of the same callback must not advance again, or "last" would be skipped or run
    // twice.
    kept["callback"]();
    EXPECT_EQ(after(0.1), "last end ");

    // A callback of an earlier round moves nothing.
    steps().onAllReelStop();
    Value early = std::exchange(kept, {});
    steps().onAllReelStop();
    early["callback"]();
    // Dropping the old callback must not count as a forgotten step of the new round either.
    early = {};
    EXPECT_EQ(after(1), "");
    kept["callback"]();
    EXPECT_EQ(after(0.1), "last end ");
}

TEST_F(StepsTest, theRestorePathRunsOnlyRestoreHandlers)
{
    steps().restoreProcessTo("unknown");
    EXPECT_EQ(steps().currentProcessStep(), 0);
    steps().restoreProcessTo("popup");
    EXPECT_EQ(after(1), "restored ");
    EXPECT_EQ(steps().getCurrentProcessName(), "choice") << "it has no restore handler";

    // The restoring advance is held by the pause and carried out as a plain one: from "choice" it
    // goes to the step next in the list, "never", and runs it.
    steps().pauseBehaviorTree();
    steps().restoreToNextSequence();
    steps().resumeBehaviorTree();
    EXPECT_EQ(after(0), "never last end ") << "a held advance is an ordinary one";
    steps().switchProcessToNext("never");
    // Numbers count from 1, and 0 means that no step is current: 3 is "choice", so "never" comes
    // next.
    steps().switchProcessToNext(3);
    EXPECT_EQ(after(0), "last end never last end ");
}

TEST_F(StepsTest, holdsOneAdvanceWhilePaused)
{
    steps().pauseBehaviorTree();
    // Two requests arrive during the pause, yet "last" runs only once after it.
    steps().switchProcessTo("last");
    steps().stepToNextSequence();
    EXPECT_EQ(after(1), "");
    steps().resumeBehaviorTree();
    EXPECT_EQ(after(0), "last end ");
    // Only sets the position and runs nothing. The unknown name then acts as an advance from
    // there, to "never".
    steps().setStepPosTo("choice");
    steps().switchProcessTo("unknown");
    EXPECT_EQ(after(0), "never last end ");
}

} // namespace

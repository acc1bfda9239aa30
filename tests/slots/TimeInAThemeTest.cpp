/*
 * Plays the whole client through scenario lines and checks when events about time are told. The
 * fixture goes from the start through the lobby into a theme and waits for rest. Tests then note
 * events as marks in one string, so that both their number and their order can be compared.
 */
#include "engine/core/Clock.h"
#include "engine/io/Files.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/User.h"
#include "src/UI/Popup/PopupController.h"
#include "tools/scenario/Scenario.h"

#include <gtest/gtest.h>

namespace {

/// The whole client in the small theme, and the events that it pushes.
struct TimeInATheme : testing::Test {
    TimeInATheme()
    {
        play({"start", "until 10 shown play_btn", "tap play_btn", "until 5 shown theme_12002", "visit 1",
              "until 10 rest"});
    }
    void play(std::initializer_list<const char*> steps)
    {
        for (const char* step : steps) scenario.playLine(step);
    }
    void note(const char* event, const char* mark)
    {
        // Only the pointer to the mark is kept, so it has to outlive the registration, as a
        // literal does.
        EventCenter::registerObjectEvent(
            event, [this, mark](const Value&) { heard += mark; }, User::getInstance());
    }

    Scenario scenario{Files::temporaryFolder("day")};
    std::string heard;
};

TEST_F(TimeInATheme, aNewDayWaitsForTheSpin)
{
    note(EVENTNAMES::LOBBY::REFRESH_DAY, "refresh ");
    note(EVENTNAMES::SYSTEM::CROSS_DAY, "cross ");
    // The late answer keeps the spin going for eight seconds, so the new day, set right after the
    // tap, is still held back at seven.
    play({R"(answer batch_spin {"list":[{"base_win":0,"free_game":null,"bonus_game":null}]})",
          "late batch_spin 8", "tap spin_btn"});
    Clock::setWall(Clock::wall() + 86400);
    play({"step 7"});
    EXPECT_EQ(heard, "");
    play({"until 10 rest"});
    EXPECT_EQ(heard, "refresh cross ");

    Clock::setWall(Clock::wall() + 86400);
    play({"step 11"});
    EXPECT_EQ(heard, "refresh cross refresh cross ") << "at rest it is told at once";
}

TEST_F(TimeInATheme, secondsTickUnderADialog)
{
    // The listener is added after this first second, so its tick is not counted. The extra tenth
    // below keeps the fifth tick off the edge.
    play({"popup exit", "step 1"});
    note(EVENTNAMES::HEADER::REFRESH_TIME, ".");
    play({"step 5.1", "expect popup exit"});
    EXPECT_EQ(heard, ".....");
}

} // namespace

#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Ports/Services.h"
#include "src/Ports/VIP.h"
#include "tests/slots/SmallTheme.h"

namespace Events = SlotCommonEvents;
namespace App = EVENTNAMES;

namespace {

/// Features of the game that take part in a spin, and write down when.
struct ChecksTest : SmallTheme {
    ChecksTest()
    {
        connect();
        open();
        for (const char* name : {"winnerUnionCtl.checkUnlockAndPop", "ImproveController.onCheckBigWin",
                                 "weeklyTournamentCtl.onCheckSpin"})
            Services::provide(name, user(), [this, name](const Value&, const Once<Value>& answer) {
                heard += std::string(name).substr(std::string(name).find('.') + 1) + " ";
                answer(false);
            });
        Ports::VIP::checkVipBoostEnd.provide(user(), [this](const Once<>& next) {
            heard += "checkVipBoostEnd ";
            if (vipShows)
                held = next;
            else
                next();
            return vipShows;
        });
        EventCenter::registerObjectEvent(
            App::THEME::SYSTEM_SPIN_END,
            [this](const Value& data) { heard += data["systemHandleTriggerCount"].toText() + " shown "; },
            user());
    }
    /// The chain after a spin.
    std::string run()
    {
        scene->theme->getEventManager().dispatch(Events::BEHAVIOR_STEP::POST_ACTIVITY_PROCESS,
                                                 {{"callback", callable([this] { heard += "done "; })}});
        return std::exchange(heard, "");
    }

    std::string heard;
    bool vipShows = false;
    Once<> held;
};

TEST_F(ChecksTest, eachTakesPartWhenItsTimeHasCome)
{
    EXPECT_EQ(run(), "checkVipBoostEnd onCheckBigWin onCheckSpin done 1 shown ");
    vipShows = true; // then the player is not asked for push messages
    EXPECT_EQ(run(), "checkVipBoostEnd ");
    held();
    EXPECT_EQ(std::exchange(heard, ""), "onCheckSpin done 1 shown ");
    vipShows = false;
    user().setChangeLevel(true);
    EXPECT_EQ(run(), "checkUnlockAndPop checkVipBoostEnd onCheckSpin done 1 shown ");
    data().setFreeGameState(true);
    EXPECT_EQ(run(), "onCheckSpin done 0 shown ");
}

TEST_F(ChecksTest, theSpinWaitsUntilTheyAreDone)
{
    vipShows = true;
    EXPECT_EQ(run(), "checkVipBoostEnd ");
    step(3600);
    EXPECT_EQ(heard, "");
    held();
    EXPECT_EQ(std::exchange(heard, ""), "onCheckSpin done 1 shown ");

    run();
    scene->theme->onExit();
    step(1);
    held();
    EXPECT_EQ(heard, "") << "the theme was left";
}

TEST_F(ChecksTest, newsOfTheEntranceWaitsForAResumedFeature)
{
    EventCenter::registerObjectEvent(
        App::THEME::ON_ENTER_THEME, [this](const Value&) { heard += "entered "; }, user());
    auto enter = [this](std::string_view reply) {
        data().onEnterTheme(json(reply));
        scene->theme->getEventManager().dispatch(Events::ENTER_THEME_PROCESS::HANDLE_SYSTEM_ENTER_THEME);
        return std::exchange(heard, "");
    };
    EXPECT_EQ(enter("{}"), "entered ");
    EXPECT_EQ(enter(R"({"free_game":{"free_spins":1,"free_spin_total":2}})"), "");
    EXPECT_EQ(run(), "onCheckSpin done 0 shown ");
    data().setFreeGameState(false);
    EXPECT_EQ(run(), "checkVipBoostEnd onCheckBigWin onCheckSpin entered done 1 shown ");
}

} // namespace

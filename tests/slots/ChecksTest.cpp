/*
 * Runs the chains of steps around a spin and checks which features take part, in what order, and
 * when the chain waits for one of them. Services, ports and event listeners are registered on the
 * user, and each writes a word into one string as it is called. A chain is started by dispatching
 * its event with a callback, which writes "done " at the end. A feature that shows something keeps
 * the continuation it was given, and the chain stands still until that is called.
 */
#include "src/Common/ServerClock.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/libMM.h"
#include "src/Ports/Activities.h"
#include "src/Ports/Ads.h"
#include "src/Ports/BigWinWheel.h"
#include "src/Ports/Challenge.h"
#include "src/Ports/Lobby.h"
#include "src/Ports/Packages.h"
#include "src/Ports/Services.h"
#include "src/Ports/Sidebar.h"
#include "src/Ports/SuspensionHeader.h"
#include "src/Ports/VIP.h"
#include "src/SlotGameTheme/Managers/SlotSystemManager.h"
#include "src/SlotGameTheme/Managers/SpinActivity.h"
#include "src/UI/Popup/PopupController.h"
#include "tests/slots/SmallTheme.h"

#include <cmath>

namespace Events = SlotCommonEvents;
namespace App = EVENTNAMES;

namespace {

/// Features of the game that take part in a spin, and write down when.
struct ChecksTest : SmallTheme {
    ChecksTest()
    {
        connect();
        open();
        // These answer at once, so they leave a mark in the order of calls but never hold the
        // chain.
        for (const char* name : {"winnerUnionCtl.checkUnlockAndPop", "ImproveController.onCheckBigWin",
                                 "weeklyTournamentCtl.onCheckSpin"})
            Services::provide(name, user(), [this, name](const Value&, const Once<Value>& answer) {
                heard += std::string(name).substr(std::string(name).find('.') + 1) + " ";
                answer(false);
            });
        // Two ways to answer: call next at once and return false, or keep it and return true while
        // something is shown.
        Ports::VIP::checkVipBoostEnd.provide(user(), [this](const Once<>& next) {
            heard += "checkVipBoostEnd ";
            if (vipShows)
                held = next;
            else
                next();
            return vipShows;
        });
        // Sent after the chain's own callback, so its words follow "done ". The number is the
        // count that the event carries.
        EventCenter::registerObjectEvent(
            App::THEME::SYSTEM_SPIN_END,
            [this](const Value& data) { heard += data["systemHandleTriggerCount"].toText() + " shown "; },
            user());
    }
    SlotSystemManager& bridge()
    {
        // The cast to a reference throws if the module is of another type, so a wrong name or type
        // fails the test here.
        return dynamic_cast<SlotSystemManager&>(*scene->theme->getThemeModule("systemManager"));
    }
    /// Runs a chain; by default the one after a spin.
    std::string run(const char* chain = Events::BEHAVIOR_STEP::POST_ACTIVITY_PROCESS)
    {
        // If a step holds the chain, this returns without "done ", and whatever comes after the
        // release gathers in heard for the test to take.
        scene->theme->getEventManager().dispatch(chain,
                                                 {{"callback", callable([this] { heard += "done "; })}});
        return std::exchange(heard, "");
    }

    std::string heard;
    bool vipShows = false;
    // The continuation of a chain that is being held. Calling it lets the remaining steps run.
    Once<> held;
};

TEST_F(ChecksTest, eachTakesPartWhenItsTimeHasCome)
{
    EXPECT_EQ(run(), "checkVipBoostEnd onCheckBigWin onCheckSpin done 1 shown ");
    vipShows = true; // then the player is not asked for push messages
    EXPECT_EQ(run(), "checkVipBoostEnd ");
    // The steps after the held one follow, but onCheckBigWin is left out because something was
    // already shown.
    held();
    EXPECT_EQ(std::exchange(heard, ""), "onCheckSpin done 1 shown ");
    vipShows = false;
    // A change of level puts checkUnlockAndPop in front and, like a shown boost, leaves out
    // onCheckBigWin.
    user().setChangeLevel(true);
    EXPECT_EQ(run(), "checkUnlockAndPop checkVipBoostEnd onCheckSpin done 1 shown ");
    // Between free spins just onCheckSpin is left, and the count in the closing event is 0.
    data().setFreeGameState(true);
    EXPECT_EQ(run(), "onCheckSpin done 0 shown ");
}

TEST_F(ChecksTest, theSpinWaitsUntilTheyAreDone)
{
    vipShows = true;
    EXPECT_EQ(run(), "checkVipBoostEnd ");
    // There is no timeout: even an hour later the chain is where it was.
    step(3600);
    EXPECT_EQ(heard, "");
    held();
    EXPECT_EQ(std::exchange(heard, ""), "onCheckSpin done 1 shown ");

    run();
    scene->theme->onExit();
    step(1);
    // The continuation outlives the visit. Calling it after the theme was left must not run the
    // remaining steps.
    held();
    EXPECT_EQ(heard, "") << "the theme was left";
}

TEST_F(ChecksTest, eventsThatShowAndAreOnTheDeviceTakeTheirPointsInOrder)
{
    auto row = [this](std::string key, int rank = 0) {
        return SpinActivity(
            key, [this, key] { heard += key + " "; }, rank);
    };
    // Constructing the rows is enough to enter them, as nothing reads the array afterwards. Rank 0
    // goes before rank 1, so "last" comes third although it was made first, and bingo goes before
    // raffle. An exception in one row must not keep the others, or the end of the chain, from
    // running.
    const SpinActivity rows[] = {row("last", 1), row("raffle"),
                                 row("hidden"),  row("not_here"),
                                 row("bingo"),   {"broken", [] { throw std::runtime_error("a bug"); }}};
    Ports::Activities::canShowActBSidebarAndThemeBroad.provide(user(),
                                                               [](auto& key) { return key != "hidden"; });
    Ports::Packages::isHere.provide(user(), [](auto& package) { return package.key != Value("not_here"); });
    EXPECT_EQ(run(Events::BEHAVIOR_STEP::PRE_ACTIVITY_PROCESS), "bingo raffle last done ");
}

TEST_F(ChecksTest, theChallengesTokenFliesOnlyWhenEveryGateIsOpen)
{
    using namespace Ports::Challenge;
    // The ports read this by reference, so the loop below moves the closed gate without
    // registering them again. At 0 all four are open; from 1 to 4 exactly one is closed.
    int closed = 0;
    hasDownloadEnd.provide(user(), [&] { return closed != 1; });
    isCanGetToken.provide(user(), [&] { return closed != 2; });
    getMissionType.provide(user(), [&] { return closed != 3 ? 102 : 101; });
    canShowToken.provide(user(), [&] { return closed != 4; });
    setTokenShowFlag.provide(user(), [this](int flag) { heard += std::to_string(flag) + " "; });
    tryCollectToken.provide(user(), [this](Vec2) { heard += "flies "; });
    // With a gate closed not even the flag is set: the chain has nothing but its end to report.
    for (; closed <= 4; ++closed)
        EXPECT_EQ(run(Events::BEHAVIOR_STEP::PRE_ACTIVITY_PROCESS), closed ? "done " : "2 flies done ")
            << closed;
}

TEST_F(ChecksTest, eventsHearOfAWinOnlyWhileTheyCanShowIt)
{
    // One switch for all the gates, read at each call, so that the same listeners are tested with
    // the gates closed and open.
    bool areOn = false;
    Ports::Activities::canPlay.provide(user(), [&](auto& key) { return areOn && key == "repeat_win"; });
    Ports::Activities::canShowActBSidebarAndThemeBroad.provide(user(), [&](auto&) { return areOn; });
    Ports::Packages::isHere.provide(user(), [](auto&) { return true; });
    Ports::Challenge::hasChallengeNode.provide(user(), [&] { return areOn; });
    Ports::SuspensionHeader::getCurrentSystemKey.provide(user(), [] { return "challenge"; });
    Ports::BigWinWheel::onCheckFinish.provide(user(), [this](const Once<>& next) {
        heard += "wheel ";
        next();
        return false;
    });
    // The word is copied into the listener because the binding ends with its round of the loop.
    for (auto [event, word] : {std::pair(App::REPEAT_WIN::UPDATE_ACTIVITY_SIDEBAR, "repeat "),
                               {App::CHALLENGE::START_ADD_PROGRESS, "progress "}})
        EventCenter::registerObjectEvent(
            event, [this, word = word](const Value&) { heard += word; }, user());
    // Ten times the bet, so that there is a win to tell of in both runs. In the first one even the
    // wheel, which is registered throughout, is not asked.
    data().setTotalWin(10 * data().getCurBet());
    EXPECT_EQ(run(), "checkVipBoostEnd onCheckBigWin onCheckSpin done 1 shown ");
    areOn = true;
    EXPECT_EQ(run(), "repeat checkVipBoostEnd onCheckBigWin wheel progress onCheckSpin done 1 shown ");
}

TEST_F(ChecksTest, theChallengeGetsACallbackOnlyWhenTheChainWaitsForIt)
{
    Ports::SuspensionHeader::getCurrentSystemKey.provide(user(), [] { return "challenge"; });
    Ports::Challenge::hasChallengeNode.provide(user(), [] { return true; });
    Ports::Challenge::isGuideMode.provide(user(), [] { return true; });
    Value callback;
    EventCenter::registerObjectEvent(
        App::CHALLENGE::GUIDE_PROGRESS, [&](const Value& data) { callback = data["callback"]; }, user());
    // At level 19 the chain does not wait for the guide, so the event is sent without a callback.
    // At level 20 it waits, and the event carries the function that lets it go on.
    user().setLevel(19);
    EXPECT_TRUE(run().ends_with("done 1 shown "));
    EXPECT_FALSE(callback.exists()) << "it would replace one that the challenge keeps";
    user().setLevel(20);
    EXPECT_EQ(run(), "checkUnlockAndPop checkVipBoostEnd ");
    // The challenge releases the chain by calling what it was sent. The last step and the end
    // follow at once.
    callback();
    EXPECT_EQ(heard, "onCheckSpin done 1 shown ");
}

TEST_F(ChecksTest, theChallengesExtraPrizeIsShownWhenItIsDue)
{
    Ports::SuspensionHeader::getCurrentSystemKey.provide(user(), [] { return "challenge"; });
    bool opened = false;
    PopupEntry dialog;
    // Notes that the dialog was asked for and returns no node, so nothing has to be built or
    // closed.
    dialog.create = [&](auto&&...) {
        opened = true;
        return std::shared_ptr<CreatorNode>();
    };
    PopupController::getInstance().mergePopupConfig("challenge_main_popup", dialog);
    // The case that must stay shut comes first, as opened is not reset between the rounds.
    for (bool isDue : {false, true}) {
        Ports::Challenge::isExtraPrizePromotionDue.provide(user(), [isDue] { return isDue; });
        run();
        step(0.1);
        EXPECT_EQ(opened, isDue);
    }
}

TEST_F(ChecksTest, aRefusedSpinDoesNotRepeatTheLevelUpBeforeIt)
{
    user().setChangeLevel(true);
    // The refusal clears the mark of the level change. Otherwise checkUnlockAndPop would lead the
    // next chain and onCheckBigWin would be missing.
    scene->theme->getEventManager().dispatch(Events::ON_SPIN_REFUSED);
    EXPECT_EQ(run(), "checkVipBoostEnd onCheckBigWin onCheckSpin done 1 shown ");
}

TEST_F(ChecksTest, theAdvertBubbleComesOnceWhenHalfOfTheDaysCoinsAreGone)
{
    Ports::Sidebar::addTips.provide(user(), [this](const std::string& key) { heard += key; });
    auto finishWith = [this](double coins, double secondsLeft) {
        user().setCoins(coins);
        // The stored time is in seconds while the clock gives milliseconds. It is set to now plus
        // what is left, so 0 means that the time has just run out.
        libMM::setIntegerForKey("first_enter_theme_ts", ServerClock::getNewServerTime() / 1000 + secondsLeft);
        return run(Events::BEHAVIOR_STEP::MAIN_FINISH);
    };
    // Half of this is 4,000,000. One coin more is too many, exactly half is enough, but not once
    // the time is over. After the bubble has come, a further loss does not bring it back.
    libMM::setStringForKey("first_enter_theme_coins", "8000000");
    EXPECT_EQ(finishWith(4'000'001, 60), "");
    EXPECT_EQ(finishWith(4'000'000, 0), "");
    EXPECT_EQ(finishWith(4'000'000, 60), "advantisement");
    EXPECT_EQ(finishWith(1'000'000, 60), "");
}

TEST_F(ChecksTest, aNewPlayersFirstSpinOfEachVisitIsReported)
{
    SdkSimulator& service = sdk(Sdk::Kind::Attribution);
    // The limits in seconds: up to 86399, just under a day, one token; from one day up to and
    // including two days the other; a second later none.
    for (auto [age, tokens] :
         {std::pair(86399, "k7spn1"), {86400, "k7spn2"}, {172800, "k7spn2"}, {172801, ""}}) {
        // Leaving and opening again makes each age a new visit, so the first spin counts afresh.
        scene->theme->onExit();
        open();
        Store::shared().set("first_start_time", std::floor(Clock::wall()) - age);
        // Forgets what opening reported, so that the calls below come from the two spins alone.
        service.forgetCalls();
        for (int spin = 0; spin < 2; ++spin) scene->theme->getEventManager().dispatch(Events::START_SPIN);
        std::string reported;
        for (const auto& call : service.calls())
            if (call.operation == "track") reported += call.arguments["token"].text();
        // Two spins were started but the token stands here once: the second is not reported.
        EXPECT_EQ(reported, tokens) << age;
    }
}

TEST_F(ChecksTest, aCollectAddsToTheAchievementsOfItsSpin)
{
    SlotEventManager& bus = scene->theme->getEventManager();
    bus.dispatch(Events::ON_SPIN_RESULT, json(R"({"list":[{"new_ach":{"old":1}}]})"));
    // A new result replaces the achievements of the one before, so "old" is gone. The collect that
    // follows is merged in instead: "b" joins "a", and the theme's own list is added.
    bus.dispatch(Events::ON_SPIN_RESULT, json(R"({"list":[{"new_ach":{"a":1}}]})"));
    bus.dispatch(Events::ON_COLLECT_COINS_BACK, json(R"({"new_ach":{"b":2},"new_theme_ach":{"c":3}})"));
    EXPECT_EQ(json::write(bridge().needShowAchFinish()),
              R"({"new_ach":{"a":1,"b":2},"new_theme_ach":{"c":3}})");
}

TEST_F(ChecksTest, aThemesSpecialReachesItsRecordInTheLobby)
{
    Value records = json(R"([{"theme_id":5},{"theme_id":11002,"special":1,"multi":1}])");
    // Copies of a table share its contents. That is why a change made to what this port returns
    // can be read in records below.
    Ports::Lobby::themeInfo.provide(user(), [records] { return records; });
    // The record is found by the id of the open theme; its "multi" goes from 1 to 3 and the other
    // record stays as it was.
    bridge().refreshThemeSpecial({{"theme_multi", 3}});
    EXPECT_EQ(json::write(records), R"([{"theme_id":5},{"theme_id":11002,"special":1,"multi":3}])");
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
    // This reply resumes free spins, so the news is held back. A chain between free spins does not
    // release it; the first one after they have ended does, just before its end.
    EXPECT_EQ(enter(R"({"free_game":{"free_spins":1,"free_spin_total":2}})"), "");
    EXPECT_EQ(run(), "onCheckSpin done 0 shown ");
    data().setFreeGameState(false);
    EXPECT_EQ(run(), "checkVipBoostEnd onCheckBigWin onCheckSpin entered done 1 shown ");
}

} // namespace

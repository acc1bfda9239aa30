/*
 * Plays the start of the game on a simulated device: modules load in slices of a frame, the window
 * changes its shape, and errors are caught and reported. Time passes only when a test moves the
 * virtual clock, either through frame or through a module that claims to take long, so budgets and
 * waits come out the same in each run. Modules and the game write their names into steps_, whose
 * text shows the order of the start. Clock, device, window and stage are shared, hence the setup
 * and cleanup in the fixture.
 */
#include "engine/core/Clock.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Singles.h"
#include "engine/io/Files.h"
#include "engine/io/Http.h"
#include "engine/io/Store.h"
#include "engine/scene/Node.h"
#include "engine/scene/Screen.h"
#include "engine/scene/Stage.h"
#include "platform/Device.h"
#include "src/Common/Entrance.h"
#include "src/Common/ScreenControl.h"
#include "src/Common/ScriptErrorMsg.h"
#include "src/Config/Config.h"
#include "src/Event/EventNames.h"
#include "src/Network/Controller.h"
#include "src/Network/SystemController.h"
#include "src/Ports/Player.h"

#include <gtest/gtest.h>

namespace {

class StartTest : public testing::Test {
protected:
    StartTest()
    {
        Clock::useVirtual(1000);
        Files::setHome(Files::temporaryFolder("start"));
        Files::setSearchPaths({"res"});
        Device::shared().use("android");
        Screen::setWindow(720, 1470);
    }
    ~StartTest() override
    {
        // Hooks refer to locals of the test that has just ended, so they go before the stage and
        // the singles are taken down.
        errors::setHook(nullptr);
        Device::shared().changeWindow(Device::WindowChange::MultiExit);
        Device::shared().changeWindow(Device::WindowChange::Surface);
        Stage::shared().clear();
        Singles::endAll();
    }

    static void frame(double seconds = 1 / 60.0)
    {
        // The clock moves first, so whatever runs in this frame already sees the new time.
        Clock::advance(seconds);
        Stage::shared().frame(seconds);
    }
    /// Takes this long on the device's clock.
    Entrance::Module module(const char* name, double seconds)
    {
        return {name, [this, name, seconds] {
                    steps_ += name;
                    Clock::advance(seconds);
                }};
    }
    Entrance::Game game()
    {
        return [this](const Handle<Node>& view, bool isUpdate) {
            steps_ += view ? "game with " + view->name() : "game";
            if (isUpdate) steps_ += " updated";
        };
    }

    std::string steps_;
};

TEST_F(StartTest, modulesLoadWithinTheBudgetOfAFrame)
{
    auto& entrance = Entrance::getInstance();
    Entrance::Module foreign = module("never ", 0);
    // The fixture's device is an Android one, so this module must be left out.
    foreign.isWanted = [] { return Device::shared().isIOS(); };
    entrance.loadEntranceCode({module("a ", 0.004), foreign, module("b ", 0.02), module("c ", 0)}, game());
    EXPECT_EQ(steps_, "");
    frame();
    // After a, 4 ms are used and b may still begin. It takes 20 ms more, which spends the budget
    // and leaves c to the next frame.
    EXPECT_EQ(steps_, "a b ");

    Node first, second;
    first.setName("first");
    second.setName("second");
    entrance.enterGame(first, false);
    // Until the modules are loaded a request to enter only waits, and the later one replaces the
    // earlier.
    entrance.enterGame(second, false);
    frame();
    EXPECT_EQ(steps_, "a b c ");
    frame();
    frame();
    EXPECT_EQ(steps_, "a b c game with second");
    // The game has begun, so a further request changes nothing.
    entrance.enterGame(first, false);
    EXPECT_EQ(steps_, "a b c game with second");
}

TEST_F(StartTest, anUpdateInPlaceLoadsAllAtOnce)
{
    // With the last argument true the modules run inside this call, without waiting for a frame,
    // although each overruns the budget.
    Entrance::getInstance().loadEntranceCode({module("a ", 0.02), module("b ", 0.02)}, game(), true);
    EXPECT_EQ(steps_, "a b ");
    Entrance::getInstance().enterGame(nullptr, true);
    frame(0.02);
    frame(0.02);
    EXPECT_EQ(steps_, "a b game updated");
}

TEST_F(StartTest, aBrokenModuleLeavesOutTheOthersOnly)
{
    std::string reported;
    errors::setHook(
        [&](const std::string& what, const std::string& where) { reported = where + ":" + what; });
    Entrance::Module broken{"broken", [] { throw std::runtime_error("no table"); }};
    // The slow a fills the first frame, and broken fails in the second. The b after it is left
    // out, yet the game starts.
    Entrance::getInstance().loadEntranceCode({module("a ", 0.02), broken, module("b ", 0)}, game());
    frame();
    frame();
    EXPECT_EQ(steps_, "a game");
    // The place of the error names the module, so a report tells which one failed.
    EXPECT_EQ(reported, "yield broken in broken:no table");
}

TEST_F(StartTest, dataOfAnotherVersionStopsTheStart)
{
    // Unlike other errors from a module, this one keeps the game from starting, however many
    // frames pass.
    Entrance::Module broken{"broken", [] { throw Entrance::IncompatibleData("layouts of version 9"); }};
    Entrance::getInstance().loadEntranceCode({broken}, game());
    for (int i = 0; i < 3; ++i) frame();
    EXPECT_EQ(steps_, "");
    // The stored version is set one below the running one, so the two no longer agree.
    EXPECT_EQ(Store::shared().integer("APK_VERSION"), Config::versionCode() - 1);
    // The default of -1 tells a stored 0 from a missing entry.
    EXPECT_EQ(Store::shared().integer("script_code_version", -1), 0);
}

TEST_F(StartTest, devicesWithLittleMemoryDrawTheirTestGroupOnce)
{
    const struct {
        const char* memory;
        bool isLittle;
    } cases[] = {
        {"2147483648&1000", true}, {"3225600000&1000", false}, {"104000000&1000", false}, {"", false}};
    for (const auto& c : cases) {
        // A group drawn in an earlier row would be kept and hide what this row does.
        Store::shared().set("require_test_group_type", nullptr);
        Device::Profile profile;
        profile.platform = "android";
        profile.memory = c.memory;
        Device::shared().use(profile);
        Entrance::getInstance().loadEntranceCode({}, game());
        auto group = Store::shared().integer("require_test_group_type", -1);
        // The draw may give 1 or 2, so either will do; -1 means that none was drawn.
        EXPECT_EQ(group == 1 || group == 2, c.isLittle) << c.memory;
    }
    Store::shared().set("require_test_group_type", 2);
    Entrance::getInstance().loadEntranceCode({}, game());
    EXPECT_EQ(Store::shared().integer("require_test_group_type"), 2);
}

TEST_F(StartTest, screensHearOnceOfANewShape)
{
    Value heard = Value::table();
    EventCenter::registerEvent(EVENTNAMES::SYSTEM::SCREEN_RESIZE, "test",
                               [&](const Value& data) { heard.add(data); });
    // The first call creates the instance, which has to exist before the window changes.
    ScreenControl::getInstance();
    Screen::setWindow(1080, 2000);
    // Two changes before the next frame make one event, which holds the last shape: 2400 / 1080 *
    // 720 = 1600.
    Screen::setWindow(1080, 2400);
    frame();
    frame();
    ASSERT_EQ(heard.length(), 1u);
    EXPECT_EQ(json::write(heard[1]["old"]), R"({"frame_width":1470,"frame_height":720,"shrinkscale_h":1})");
    EXPECT_EQ(json::write(heard[1]["new"]), R"({"frame_width":1600,"frame_height":720,"shrinkscale_h":1})");
    EXPECT_FLOAT_EQ(ScreenControl::DYNAMIC_ISLAND_H(), 1510 / 1470.f);

    // Coming to the foreground compares the shape again, and here it is the same.
    EventCenter::pushEvent(EVENTNAMES::SYSTEM::ENTER_FOREGROUND);
    EXPECT_EQ(heard.length(), 1u);
    Screen::setWindow(1536, 2048);
    // This time the shape differs, and the event goes out at once without a frame. The new height
    // is 2048 / 1536 * 720 = 960, short of the 1470 of the design, so the scale is 960 / 1470.
    EventCenter::pushEvent(EVENTNAMES::SYSTEM::ENTER_FOREGROUND);
    EXPECT_EQ(heard.length(), 2u);
    EXPECT_FLOAT_EQ(ScreenControl::SHRINKSCALE_H(), 960 / 1470.f);

    Device::shared().changeWindow(Device::WindowChange::MultiEnter);
    Screen::setWindow(1080, 1200);
    frame();
    // Tables count from 1, so this is the third event.
    EXPECT_EQ(heard[3]["reason"].number(), 1);
    EXPECT_EQ(heard[3]["new"]["frame_width"].number(), 1470); // the whole design is shown
}

TEST_F(StartTest, anErrorAnywhereIsReportedAndTheGameGoesOn)
{
    int reported = 0, ticks = 0;
    errors::setHook([&](const std::string&, const std::string&) { ++reported; });
    auto fail = [] { throw std::runtime_error("broken"); };
    auto scene = std::make_shared<Scene>("scene");
    TouchHandler touched;
    // The return type has to be written out: a body that only throws would make the lambda return
    // void.
    touched.began = [&](const Touch&) -> bool { throw std::runtime_error("broken"); };
    scene->setTouch(std::move(touched));
    // Without a size the touch at 100, 100 would not lie inside the scene.
    scene->setSize({720, 1470});
    Stage::shared().runScene(scene);
    struct Feature : Controller {
        Feature()
        {
            on("news", [](const Value&) { throw std::runtime_error("broken"); });
        }
    } feature;

    // An interval of 0 means each frame. The tick is counted before the throw, so ticks shows that
    // a failing timer is called again.
    Scheduler::shared().every(0, [&] { ++ticks, fail(); });
    scene->run(sequence(call(fail), delay(1)));
    frame();
    EXPECT_EQ(reported, 2) << "timer and action";
    Stage::shared().touches().begin(1, {100, 100});
    EXPECT_EQ(reported, 3) << "touch";
    // The message counts as handled although its listener threw.
    EXPECT_TRUE(SystemController::getInstance().oncmd("news", Value::table()));
    EXPECT_EQ(reported, 4) << "message";
    frame();
    EXPECT_EQ(ticks, 2);
}

TEST_F(StartTest, errorsAreReportedOnceASecond)
{
    std::vector<Value> reports;
    // Takes the place of the network: keeps the message of each request and answers with success.
    Http::shared().setSource([&](const Http::Request& request) -> std::optional<Http::Answer> {
        EXPECT_TRUE(request.url.ends_with("/send_vl_log"));
        reports.push_back(json::parse(request.body).value["msg"]);
        return Http::Answer{{200, "", "{}"}};
    });
    ScriptErrorMsg::install();
    errors::guard("timer", [] { throw std::runtime_error("no 'reel'\n\n\nhere"); });
    // Falls into the same second as the error before it and is dropped.
    errors::report("lost", "timer");
    frame(1);
    Node player;
    Ports::Player::errorFields.provide(player, [] { return Value{{"id", "345"}}; });
    errors::report("second", "timer");
    frame();
    ASSERT_EQ(reports.size(), 2u);
    // Single quotes have become double ones, and three newlines in a row have become two.
    EXPECT_EQ(reports[0]["bug"].text().find("[ (platform = android,  version=10.7.0, Hot_version=601)\n"
                                            "SCRIPT ERROR: no \"reel\"\n\nhere (timer)\n"),
              0u)
        << reports[0]["bug"].text();
    // Nobody provided the player's fields yet, so the id falls back to 0. The second report has
    // the 345 of the provider.
    EXPECT_EQ(reports[0]["id"].text(), "0");
    EXPECT_EQ(reports[0]["p"].number(), 1);
    EXPECT_EQ(reports[1]["id"].text(), "345");
    EXPECT_NE(reports[1]["bug"].text().find("errors::report"), std::string::npos)
        << "not the stack of an earlier error";

    // On this platform errors are not sent, so the count stays at two though a second has passed.
    Device::shared().use("mac");
    frame(1);
    errors::report("third", "timer");
    frame();
    EXPECT_EQ(reports.size(), 2u);
}

} // namespace

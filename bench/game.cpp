// Measures the game: starts, frames, screens that open, memory.

#include "bench/Measure.h"
#include "engine/core/Random.h"
#include "engine/io/Authorities.h"
#include "engine/io/Files.h"
#include "engine/io/Http.h"
#include "engine/io/ProgramFolder.h"
#include "engine/scene/Stage.h"
#include "engine/scene/Window.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ListView.h"
#include "platform/Native.h"
#include "server/Calendar.h"
#include "src/Model/DataCenter.h"
#include "src/Network/ServerConfig.h"
#include "src/Network/SystemController.h"
#include "src/Systems/Activity/Activities/XmasMiniGame2025/Machine/MachineView.h"
#include "src/Systems/Activity/ActivityCenter/ActivityCenterController.h"
#include "src/Systems/Activity/ActivityConfig.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarController.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarNode.h"
#include "src/UI/Popup/PopupController.h"
#include "tools/Client.h"
#include "tools/Scenario.h"

#include <SDL.h>

#include <chrono>
#include <csignal>
#include <cstdlib>
#include <ctime>
#include <stdexcept>
#include <thread>

namespace {

/// The time that this thread has computed. Under virtual time a frame also waits for workers; in play it does
/// not.
double threadSeconds()
{
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
}

/// Off screen, frames queue up unpainted, and the next new texture would wait for all of them.
void finishPainting()
{
    SDL_Rect corner{0, 0, 1, 1};
    Uint32 pixel = 0;
    SDL_RenderReadPixels(Window::renderer(), &corner, SDL_PIXELFORMAT_RGBA32, &pixel, 4);
}

/// From the start of the application to the reply of a game server beside it, at 60 frames a second.
void measureLogin()
{
    constexpr int kPort = 7463;
    std::string folder = Files::temporaryFolder("bench_server");
    std::string command =
        programFolder() + "game_server " + folder + " " + std::to_string(kPort) + " & echo $!";
    FILE* run = popen(command.c_str(), "r");
    int server = 0;
    char line[200];
    for (int i = 0; i < 2 && run && fgets(line, sizeof line, run); ++i) // its number, and that it listens
        server = std::max(server, atoi(line));
    Authorities::trust(folder + "/certificates/authority.pem");

    double shortest = 1e9;
    for (int i = 0; i < 5; ++i) {
        double start = Clock::real(), next = start;
        Client client({Files::temporaryFolder("bench_login"), 720, 1470, true, false});
        ServerConfig::getInstance().activePort = kPort;
        client.play();
        while (!DataCenter::get("user.user_id").exists() && next < start + 10) {
            client.frame(1 / 60.0);
            next += 1 / 60.0;
            std::this_thread::sleep_for(std::chrono::duration<double>(next - Clock::real()));
        }
        shortest = std::min(shortest, Clock::real() - start);
    }
    row("start to the login reply", shortest * 1e3, "ms");
    if (server > 0) kill(server, SIGTERM);
    if (run) pclose(run);
}

/// Grimvale with all its scenery, while its reels roll. Without the drawing.
void measureTheme()
{
    constexpr int frames = 60;
    Scenario scenario(Files::temporaryFolder("bench_theme"));
    for (const char* step : {"start", "until 10 shown play_btn", "tap play_btn", "until 5 shown theme_12002",
                             "visit 12002", "until 10 rest", "late batch_spin 9", "tap spin_btn", "step 1"})
        scenario.playLine(step);
    double time = best(5, [&scenario] {
        for (int i = 0; i < frames; ++i) scenario.client().frame(1 / 60.0);
    });
    row("a frame of a theme whose reels roll", time / frames * 1e3, "ms");
}

/// The longest frame of the half second after a click: the click, the game's work and the drawing commands.
double longestFrameAfterClick(Scenario& scenario, const std::string& button)
{
    Window* window = scenario.client().window();
    auto frame = [&](bool clicks) {
        if (clicks) dynamic_cast<Button&>(scenario.need(button)).click();
        scenario.client().frame(1 / 60.0);
        if (window) window->present();
    };
    double longest = 0;
    for (int i = 0; i < 30; ++i) {
        if (window) finishPainting();
        double start = threadSeconds();
        frame(i == 0);
        longest = std::max(longest, threadSeconds() - start);
    }
    return longest;
}

/// What the sidebar adds to the drawing commands of a frame.
void measureSidebar(Scenario& scenario)
{
    Window* window = scenario.client().window();
    if (!window) return;
    auto& sidebar = *ActivitySidebarController::getInstance().getSideBarNode();
    auto drawing = [&](bool isShown) {
        sidebar.setVisible(isShown);
        double shortest = 1e9;
        for (int i = 0; i < 30; ++i) {
            finishPainting();
            double start = threadSeconds();
            window->present();
            shortest = std::min(shortest, threadSeconds() - start);
        }
        return shortest;
    };
    double without = drawing(false);
    std::string what =
        "drawing a sidebar of " + std::to_string(sidebar.column().geometry().heights.size()) + " icons";
    row(what.c_str(), (drawing(true) - without) * 1e3, "ms");
}

void measureEventsCenter(Scenario& scenario)
{
    constexpr size_t kTabs = 60;
    auto& center = ActivityCenterController::getInstance();
    // Many events are hidden without a state of their own, so more are started until there are enough tabs.
    for (const auto& entry : ActivityConfig::getInstance().activityConfig()) {
        if (entry.id() <= 10000 || center.findPage(entry.id()) > 0) continue;
        if (center.entriesOf(1).size() >= kTabs) break;
        scenario.playLine("event " + std::to_string(entry.id()));
        scenario.playLine("step 7");
    }
    scenario.playLine("settle 600");
    scenario.client().savePicture(Files::temporaryFolder("bench_center") + "/lobby.png"); // opens the window
    measureSidebar(scenario);

    row("longest frame as a center of 60 tabs opens",
        longestFrameAfterClick(scenario, "events_node.events") * 1e3, "ms");
    double longest = 0;
    for (std::string item : {"page_2", "page_4", "page_1", "tab_2"})
        longest = std::max(longest, longestFrameAfterClick(scenario, item + ".toggle_btn"));
    row("longest frame as it changes page or tab", longest * 1e3, "ms");
}

void measureSixtyEvents()
{
    constexpr int kEvents = 60, kFrames = 60;
    Scenario scenario(Files::temporaryFolder("bench_events"));
    scenario.playLine("level 100");
    std::vector<int> ids;
    for (const auto& entry : ActivityConfig::getInstance().activityConfig())
        if (entry.id() > 10000 && entry.showFunc && ids.size() < kEvents) ids.push_back(entry.id());
    for (int id : ids) scenario.playLine("event " + std::to_string(id));
    auto enter = [&scenario](const std::string& button) {
        for (const std::string& step :
             {std::string("start"), "until 10 shown " + button, std::string("step 1"), "tap " + button,
              std::string("until 5 shown theme_12002")})
            scenario.playLine(step);
    };
    enter("play_btn");
    scenario.stop();
    row("a later start to the lobby, 60 events", best(1, [&] { enter("later_btn"); }) * 1e3, "ms");

    scenario.playLine("settle 600");
    Value keepalive = {{"activity_data", DataCenter::get("user.activity_data").deepCopy()}};
    row("a keepalive with their states",
        best(20, [&] { SystemController::getInstance().oncmd("keepalive", keepalive); }) * 1e3, "ms");
    double time = best(5, [&scenario] {
        for (int i = 0; i < kFrames; ++i) scenario.client().frame(1 / 60.0);
    });
    row("a frame of that lobby at rest", time / kFrames * 1e3, "ms");
    measureEventsCenter(scenario);
}

void measureAchievements()
{
    Scenario scenario(Files::temporaryFolder("bench_achievements"));
    for (const char* step : {"level 100", R"(achievements {"guide": 5})", "start", "until 10 shown play_btn",
                             "tap play_btn", "settle 600"})
        scenario.playLine(step);
    scenario.client().savePicture(Files::temporaryFolder("bench_achievements_picture") +
                                  "/lobby.png"); // opens the window
    row("longest frame as the achievements open", longestFrameAfterClick(scenario, "achieve_node.btn") * 1e3,
        "ms");
    double longest = 0;
    for (std::string tab : {"2", "3", "4", "1"})
        longest = std::max(longest, longestFrameAfterClick(scenario, "footer_node.btn_page" + tab));
    row("longest frame as they change their tab", longest * 1e3, "ms");
}

/// Flings the album from its first set to its last and back, twice. Frames are timed without their drawing,
/// which still runs, since it is what decodes the thumbnails.
void measureAlbum()
{
    constexpr int kFrames = 240; // for one way: a new line about every fourth frame
    Scenario scenario(Files::temporaryFolder("bench_album"));
    for (const char* step : {"clock 1798000000", "level 100", R"(cards {"count": 500, "guides": true})",
                             "start", "until 10 shown play_btn", "tap play_btn", "settle 600",
                             "popup collection_main_popup", "step 2", "expect hidden mask_click"})
        scenario.playLine(step);
    scenario.client().savePicture(Files::temporaryFolder("bench_album_picture") +
                                  "/album.png"); // opens the window
    auto& list = dynamic_cast<ListView&>(scenario.need("node_set"));
    list.jumpTo(0);
    double longest = 0, least = 1e18, most = 0;
    std::vector<double> atEnds;
    for (float percent : {100.f, 0.f, 100.f, 0.f}) {
        list.scrollToPercent(percent, kFrames / 60.0, ease::linear);
        for (int i = 0; i < kFrames; ++i) {
            double start = threadSeconds();
            scenario.client().frame(1 / 60.0);
            longest = std::max(longest, threadSeconds() - start);
            if (Window* window = scenario.client().window(); window && i % 4 == 0) {
                window->present();
                finishPainting();
            }
            least = std::min(least, Native::getMemoryInUse());
            most = std::max(most, Native::getMemoryInUse());
        }
        atEnds.push_back(Native::getMemoryInUse());
    }
    std::string what = "longest frame scrolling through " + std::to_string(3 * list.rowCount()) + " sets";
    row(what.c_str(), longest * 1e3, "ms");
    row("memory meanwhile, from least to most", (most - least) / 1e6, "MB");
    row("and its growth over the second round", (atEnds[3] - atEnds[1]) / 1e6, "MB");
}

/// Closes whatever greets the player.
void closeDialogs(Scenario& scenario)
{
    constexpr int kMost = 60; // some choices come back until they are made
    for (int quiet = 0, seconds = 0; quiet < 5 && seconds < kMost; ++quiet, ++seconds) {
        scenario.playLine("step 1");
        for (const auto& dialog : PopupController::getInstance().openDialogs()) {
            dialog->hide();
            quiet = 0;
        }
    }
}

/// A player of level 100 on a full day: a later start, Grimvale at rest and with rolling reels, and each
/// event as it opens. What cannot be opened is named.
void measureFullDay()
{
    constexpr int kFrames = 60;
    Scenario scenario(Files::temporaryFolder("bench_day"));
    auto play = [&scenario](std::initializer_list<const char*> steps) {
        for (const char* step : steps) scenario.playLine(step);
    };
    auto frames = [&scenario] {
        for (int i = 0; i < kFrames; ++i) scenario.client().frame(1 / 60.0);
    };
    play({"level 100", "coins 100000000000", "calendar", "ladder", "badges", "achievements", "start",
          "until 10 shown play_btn", "tap play_btn", "until 5 shown theme_12002"});
    closeDialogs(scenario);
    scenario.stop();
    double began = Clock::now(), start = threadSeconds();
    play({"start", "until 10 shown later_btn"});
    row("a later start to its button, on a full day", (threadSeconds() - start) * 1e3, "ms");
    row("  and the time that passes meanwhile", (Clock::now() - began) * 1e3, "ms");
    began = Clock::now(), start = threadSeconds();
    play({"tap later_btn", "until 5 shown theme_12002"});
    row("from there to the lobby", (threadSeconds() - start) * 1e3, "ms");
    row("  and the time that passes meanwhile", (Clock::now() - began) * 1e3, "ms");

    closeDialogs(scenario);
    play({"visit 12002", "until 20 rest"});
    closeDialogs(scenario);
    row("a frame of the theme at rest on that day", best(5, frames) / kFrames * 1e3, "ms");
    play({"late batch_spin 9", "tap spin_btn", "step 1"});
    row("and while its reels roll", best(5, frames) / kFrames * 1e3, "ms");
}

/// Opens every event of the calendar once, and comes back to the lobby.
void measureAllEvents()
{
    Scenario scenario(Files::temporaryFolder("bench_boards"));
    scenario.playLine("level 100");
    std::vector<std::string> names;
    for (const Value& event : Calendar::rows().list()) {
        std::string id = event["id"].toText();
        if (event["switch"] || std::ranges::count(names, id)) continue;
        scenario.playLine("event " + id);
        names.push_back(id);
    }
    for (const char* step : {"start", "until 10 shown play_btn", "tap play_btn", "until 5 shown theme_12002"})
        scenario.playLine(step);
    closeDialogs(scenario);
    scenario.client().savePicture(Files::temporaryFolder("bench_boards_picture") +
                                  "/lobby.png"); // opens the window
    Window* window = scenario.client().window();
    double before = Native::getMemoryInUse(), longest = 0;
    std::string slowest;
    for (const std::string& name : names) {
        double worst = 0;
        try {
            for (int i = 0; i < 90; ++i) {
                if (window) finishPainting();
                double start = threadSeconds();
                if (i == 0) scenario.playLine("open " + name);
                scenario.client().frame(1 / 60.0);
                if (window) window->present();
                worst = std::max(worst, threadSeconds() - start);
            }
            closeDialogs(scenario);
        } catch (const std::exception& error) {
            printf("  %s: %s\n", name.c_str(), error.what());
        }
        if (worst > 0.03) printf("  %s: %.0f ms\n", name.c_str(), worst * 1e3);
        if (worst > longest) longest = worst, slowest = name;
    }
    row(("longest frame as an event opens: " + slowest).c_str(), longest * 1e3, "ms");
    row("memory in use before", before / 1e6, "MB");
    row("and back in the lobby", Native::getMemoryInUse() / 1e6, "MB");
}

/// Adds up the time that it takes to build its picture, without the renderer's.
struct TimedMachineView : MachineView {
    using MachineView::MachineView;
    void draw(Canvas& canvas, const Transform& world, const Paint& paint) override
    {
        double start = threadSeconds();
        MachineView::draw(canvas, world, paint);
        seconds += threadSeconds() - start;
    }
    double seconds = 0;
};

/// The coin pusher with 150 coins while it pushes.
void measureCoinPusher(Client& client)
{
    constexpr int kCoins = 150, kFrames = 600;
    CoinMachine machine;
    Random random(1);
    int64_t latest = 0;
    auto drop = [&](MachineTables::Range depth, int height) {
        ++latest;
        machine.drop(latest, static_cast<int>(latest % PusherCoins::kTypes) ? STAR : GAIN_CHIPS,
                     static_cast<float>(random.between(-47, 47)),
                     static_cast<float>(random.between(depth.min, depth.max)), static_cast<float>(height));
    };
    for (int i = 0; i < kCoins; ++i) drop(MachineTables::kClickZ, 25 + 4 * (i % 14));
    auto scene = std::make_shared<Scene>();
    auto& view = scene->add(std::make_shared<TimedMachineView>(machine));
    view.setPosition(360, 600);
    Stage::shared().runScene(scene);

    double physics = 0;
    for (int i = -kFrames; i < kFrames; ++i) { // until they have come to rest
        if (i == 0) physics = view.seconds = 0;
        if (machine.coins().size() < kCoins) drop(MachineTables::kSpawnZ, 50);
        double start = threadSeconds();
        machine.advance(1 / 60.0);
        physics += threadSeconds() - start;
        client.frame(1 / 60.0);
        client.window()->present();
    }
    row("a frame of 150 coins: physics", physics / kFrames * 1e3, "ms");
    row("and building their picture", view.seconds / kFrames * 1e3, "ms");
}

} // namespace

int main()
{
    setvbuf(stdout, nullptr, _IOLBF, 0);
    Clock::useVirtual(1767225600);
    measureLogin();
    measureTheme();
    measureFullDay();
    measureAllEvents();
    measureSixtyEvents();
    measureAchievements();
    measureAlbum();
    Client client({Files::temporaryFolder("bench"), 720, 1470, true});
    if (client.window()) measureCoinPusher(client);
    return 0;
}

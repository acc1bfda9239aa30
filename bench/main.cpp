// Measures the engine against others, side by side in one run: absolute times vary from machine to machine,
// the ratios hold.

#include "engine/core/Clock.h"
#include "engine/core/Json.h"
#include "engine/core/Random.h"
#include "engine/draw/Sprite.h"
#include "engine/io/Authorities.h"
#include "engine/io/Files.h"
#include "engine/io/Http.h"
#include "engine/io/ProgramFolder.h"
#include "engine/scene/Stage.h"
#include "engine/scene/Window.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ListView.h"
#include "platform/Native.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Event/EventCenter.h"
#include "src/Model/DataCenter.h"
#include "src/Network/ServerConfig.h"
#include "src/Network/SystemController.h"
#include "src/Systems/Activity/Activities/XmasMiniGame2025/Machine/MachineView.h"
#include "src/Systems/Activity/ActivityCenter/ActivityCenterController.h"
#include "src/Systems/Activity/ActivityConfig.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarController.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarNode.h"
#include "src/UI/CreatorUI/MRControllerBase.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Labels/LabelNumRoll.h"
#include "tools/Client.h"
#include "tools/Scenario.h"
#include "tools/SpinShow.h"

#include <SDL.h>
#include <nlohmann/json.hpp>

#include <chrono>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <thread>

namespace {

/// The shortest of several runs, in seconds.
double best(int runs, const std::function<void()>& work)
{
    // Stays at 1e9 when there are no runs.
    double shortest = 1e9;
    for (int i = 0; i < runs; ++i) {
        double start = Clock::real();
        work();
        shortest = std::min(shortest, Clock::real() - start);
    }
    return shortest;
}

// Both figures have to be in the same unit. The ratio is other / ours, so 2 ms against 6 ms prints
// x 3.0, and above 1 means that the engine is faster. With other at 0 the line ends after our own
// figure.
void row(const char* what, double ours, const char* unit, double other = 0, const char* name = "")
{
    printf("%-44s %9.3f %-3s", what, ours, unit);
    if (other > 0) printf("  %9.3f %-3s %-10s x %.1f", other, unit, name, other / ours);
    printf("\n");
}

/// A server reply of about a megabyte.
std::string bigReply()
{
    Value activities = Value::table();
    for (int id = 50000; id < 54000; ++id) {
        Value levels = Value::table();
        for (int level = 1; level <= 12; ++level) levels.add(level * 1000.5);
        // The id is both the key and a field of the entry. As a key it is text, which is what the
        // dotted path in measureValues() looks up.
        activities.set(std::to_string(id),
                       {{"id", id},
                        {"name", "activity number " + std::to_string(id)},
                        {"begin_time", 1767225600 + id},
                        {"end_time", 1767830400 + id},
                        {"is_open", id % 2 == 0},
                        {"rewards", {{"coins", 1500000}, {"chips", 20}, {"item", "card_pack_3"}}},
                        {"levels", levels}});
    }
    return json::write({{"user", {{"activity_data", activities}}}});
}

// Measures parsing and then reading, each against nlohmann on the same data. The reading part uses
// values that are parsed once, outside the timed work.
void measureValues()
{
    std::string text = bigReply();
    double ours = best(20, [&] { json::parse(text); });
    double theirs = best(20, [&] { (void)nlohmann::json::parse(text); });
    row("parse a reply of 1 MB", ours * 1e3, "ms", theirs * 1e3, "nlohmann");

    Value value = json::parse(text).value;
    auto other = nlohmann::json::parse(text);
    double sum = 0;
    constexpr int reads = 200000;
    std::string path = "user.activity_data.51234.rewards.coins",
                pointer = "/user/activity_data/51234/rewards/coins";
    // Both sides walk five steps down to the same coins, 1,500,000 a read, and both start from a
    // path in text.
    ours = best(5, [&] {
        for (int i = 0; i < reads; ++i) sum += value.at(path).number();
    });
    theirs = best(5, [&] {
        for (int i = 0; i < reads; ++i) sum += other.at(nlohmann::json::json_pointer(pointer)).get<double>();
    });
    row("read by dotted path", ours / reads * 1e9, "ns", theirs / reads * 1e9, "nlohmann");
    // Printing depends on the sum, which keeps the compiler from dropping the reads. It also tells
    // when the path has stopped leading to the coins.
    if (sum == 0) printf("nothing was read\n");
}

void measureActions()
{
    auto scene = std::make_shared<Scene>();
    for (int i = 0; i < 2000; ++i) {
        Node& node = scene->add(std::make_shared<Node>());
        // Each node runs a sequence of two moves, one of them eased, so the frame covers easing,
        // sequencing and repetition together.
        node.run(forever(sequence(eased(ease::sineInOut, moveBy(1, {100, 0})), moveBy(1, {-100, 0}))));
    }
    Stage::shared().runScene(scene);
    row("a frame of 2,000 nodes with actions", best(100, [] { Stage::shared().frame(1 / 60.0); }) * 1e3,
        "ms");
}

void measureRolls()
{
    auto scene = std::make_shared<Scene>();
    Stage::shared().runScene(scene);
    // Labels get different start and end values and, with a frame after each seventeenth,
    // different starting moments, so they do not show the same digits in step.
    for (int i = 0; i < 1000; ++i) {
        Label& label = scene->add(std::make_shared<Label>("commonfonts/Glober_Heavy.ttf", 30));
        LabelNumRoll::of(label).nrStartRoll(i, 1e7 + i, 60);
        if (i % 17 == 0) Stage::shared().frame(1 / 60.0);
    }
    constexpr int frames = 300;
    // A batch of 300 frames is timed once and averaged, so frames in which many labels change
    // weigh in as they would in play.
    double time = best(1, [] {
        for (int i = 0; i < frames; ++i) Stage::shared().frame(1 / 60.0);
    });
    row("a frame of 1,000 rolling labels", time / frames * 1e3, "ms");
}

void measureEvents()
{
    int calls = 0;
    for (int i = 0; i < 100; ++i)
        EventCenter::registerEvent("event", std::to_string(i), [&](const Value&) { ++calls; });
    auto push = [] {
        for (int i = 0; i < 1000; ++i) EventCenter::pushEvent("event");
    };
    // The row shows one push that reaches 100 listeners: seconds for 1,000 pushes, times 1,000,
    // are microseconds for one.
    row("an event for 100 listeners", best(20, push) * 1e3, "us");

    for (int i = 0; i < 1000; ++i) TimerCallFunc::addLoopCallFunc([&] { ++calls; }, 0, "bench");
    // Calls the scheduler directly, without a stage frame, so nothing but its update is in the
    // figure.
    row("a frame of 1,000 timers", best(100, [] { Scheduler::shared().update(1 / 60.0); }) * 1e3, "ms");
    // Without this the timers would outlive the counter that they refer to.
    TimerCallFunc::unscheduleGroup("bench");
}

// Counts a node and everything below it by recursion; a node with two leaves gives 3.
int countNodes(const Node& node)
{
    int sum = 1;
    for (const auto& child : node.children()) sum += countNodes(*child);
    return sum;
}

void measureLayout()
{
    auto& tools = CreatorUITools::getInstance();
    // One layout is built before the timing just to count its nodes.
    int nodes = countNodes(*tools.createUi("testcard/ui/card"));
    double time = best(50, [&] { tools.createUi("testcard/ui/card"); });
    row("open a layout, for each 60 nodes", time * 1e3 * 60 / nodes, "ms");
}

/// Every cell of two boards plays an animation while the reels roll. Without the drawing.
void measureReels()
{
    // Each board gets an owner of its own, which is handed to the reels as a reference and
    // therefore has to stay in place while the frames below run.
    struct Manager : ReelOwner {
        void spin(Node& board, const std::shared_ptr<const ThemeArt>& art)
        {
            auto& reels = BaseSlotReel::make(*this, nodeConfig(board, "slotBoardConfig"), board, art);
            reels.Active();
            std::vector<std::pair<int, ColumnSpinConfig>> orders;
            for (int col = 1; col <= reels.columnCount(); ++col)
                orders.push_back({col, ReelSpinConfig().start(1)});
            reels.spin(orders);
            // Has to follow reels.spin(): the cells are put into their idle animation while their
            // columns already roll.
            for (int col = 1; col <= reels.columnCount(); ++col)
                for (const auto& cell : reels.spins(col)->getCells()) cell->changeToIdleState();
        }
    } managers[2];
    auto art = std::make_shared<ThemeArt>(SpinShow::loadTables("theme_test"));
    auto scene = std::make_shared<Scene>();
    Stage::shared().runScene(scene);
    for (Manager& manager : managers) {
        Node& layout = scene->add(CreatorUITools::getInstance().createUi("theme_test/ui/main_game"));
        manager.spin(layout.need("down_node.down_node.node_board_root.free_board"), art);
    }
    double time = best(10, [] {
        for (int i = 0; i < 60; ++i) Stage::shared().frame(1 / 60.0);
    });
    // The time is that of 60 frames, hence the division before it becomes milliseconds.
    row("a frame of 80 rolling, animated symbols", time / 60 * 1e3, "ms");
}

/// Grimvale with all its scenery, while its reels roll. Without the drawing.
void measureTheme()
{
    constexpr int frames = 60;
    Scenario scenario(Files::temporaryFolder("bench_theme"));
    // The steps depend on each other: the start button, the lobby, the theme at rest, and only
    // then the spin. The late order has to come before the tap to hold for this spin.
    for (const char* step : {"start", "until 10 shown play_btn", "tap play_btn", "until 5 shown theme_12002",
                             "visit 12002", "until 10 rest", "late batch_spin 9", "tap spin_btn", "step 1"})
        scenario.playLine(step);
    // The batches follow one another without a new spin, so the reels have to keep rolling for 5
    // seconds of game time.
    double time = best(5, [&scenario] {
        for (int i = 0; i < frames; ++i) scenario.client().frame(1 / 60.0);
    });
    row("a frame of a theme whose reels roll", time / frames * 1e3, "ms");
}

/// The time that this thread has computed. Under virtual time a frame also waits for workers; in play it does
/// not.
double threadSeconds()
{
    // Seconds and nanoseconds are joined into one number: 3 s and 250,000,000 ns give 3.25. Only
    // differences between two calls on the same thread mean anything.
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
}

/// Off screen, frames queue up unpainted, and the next new texture would wait for all of them.
void finishPainting()
{
    SDL_Rect corner{0, 0, 1, 1};
    Uint32 pixel = 0;
    // Reading back a pixel makes the renderer carry out what is queued before it can answer. One
    // pixel is enough; its value is not used, and 4 is the length of its row in bytes.
    SDL_RenderReadPixels(Window::renderer(), &corner, SDL_PIXELFORMAT_RGBA32, &pixel, 4);
}

/// The longest frame of the half second after a click: the click, the game's work and the drawing commands.
double longestFrameAfterClick(Scenario& scenario, const std::string& button)
{
    Window* window = scenario.client().window();
    auto frame = [&](bool clicks) {
        // The click happens inside the timed frame, so the work that its handler does at once is
        // counted. A name that leads to something other than a Button makes the cast throw.
        if (clicks) dynamic_cast<Button&>(scenario.need(button)).click();
        scenario.client().frame(1 / 60.0);
        if (window) window->present();
    };
    double longest = 0;
    for (int i = 0; i < 30; ++i) {
        // Done before the clock starts, so that the painting left over from the last frame is not
        // charged to this one.
        if (window) finishPainting();
        double start = threadSeconds();
        // Only the first of the 30 frames clicks. The others catch work that the click has put
        // off.
        frame(i == 0);
        longest = std::max(longest, threadSeconds() - start);
    }
    // The longest frame is what a player sees as a stutter; a mean would hide it.
    return longest;
}

/// What the sidebar adds to the drawing commands of a frame.
void measureSidebar(Scenario& scenario)
{
    Window* window = scenario.client().window();
    // Without a window there is nothing to draw, so no row is printed.
    if (!window) return;
    auto& sidebar = *ActivitySidebarController::getInstance().getSideBarNode();
    // Presents the same scene 30 times without advancing the game, so the two calls differ only in
    // whether the sidebar is visible.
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
    // Measured hidden first and shown second, which leaves the sidebar visible for the measures
    // that follow.
    double without = drawing(false);
    std::string what =
        "drawing a sidebar of " + std::to_string(sidebar.column().geometry().heights.size()) + " icons";
    // The difference of two shortest times: 1.2 ms with the sidebar and 0.9 ms without it give 0.3
    // ms.
    row(what.c_str(), (drawing(true) - without) * 1e3, "ms");
}

void measureEventsCenter(Scenario& scenario)
{
    constexpr size_t kTabs = 60;
    auto& center = ActivityCenterController::getInstance();
    // Many events are hidden without a state of their own, so more are started until there are enough tabs.
    for (const auto& entry : ActivityConfig::getInstance().activityConfig()) {
        // Passes over low ids and events that have a page in the center already, since starting
        // these would add no tab.
        if (entry.id() <= 10000 || center.findPage(entry.id()) > 0) continue;
        // Asked anew before each start, because an event may or may not add an entry.
        if (center.entriesOf(1).size() >= kTabs) break;
        scenario.playLine("event " + std::to_string(entry.id()));
        scenario.playLine("step 7");
    }
    scenario.playLine("settle 600");
    // Has to come before measureSidebar(), which returns at once as long as there is no window.
    scenario.client().savePicture(Files::temporaryFolder("bench_center") + "/lobby.png"); // opens the window
    measureSidebar(scenario);

    row("longest frame as a center of 60 tabs opens",
        longestFrameAfterClick(scenario, "events_node.events") * 1e3, "ms");
    // Keeps the worst frame of four changes, three of the page and one of the tab. The tab comes
    // last, on page_1.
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
    // Takes the first 60 events in the order of the configuration that have a showFunc; with
    // fewer, it takes what there is.
    for (const auto& entry : ActivityConfig::getInstance().activityConfig())
        if (entry.id() > 10000 && entry.showFunc && ids.size() < kEvents) ids.push_back(entry.id());
    for (int id : ids) scenario.playLine("event " + std::to_string(id));
    // Goes from a start to the lobby. The button differs: play_btn on the first start, later_btn
    // on a later one.
    auto enter = [&scenario](const std::string& button) {
        for (const std::string& step :
             {std::string("start"), "until 10 shown " + button, std::string("step 1"), "tap " + button,
              std::string("until 5 shown theme_12002")})
            scenario.playLine(step);
    };
    // Not timed: it only makes the player one who has been here before, so that the next start is
    // a later one.
    enter("play_btn");
    scenario.stop();
    // Runs once, because a second pass would need another stop. It is timed by the real clock, so
    // waiting counts here.
    row("a later start to the lobby, 60 events", best(1, [&] { enter("later_btn"); }) * 1e3, "ms");

    scenario.playLine("settle 600");
    // The copy gives the message tables of its own. Otherwise the handler would be given the very
    // tables that the data center holds.
    Value keepalive = {{"activity_data", DataCenter::get("user.activity_data").deepCopy()}};
    row("a keepalive with their states",
        best(20, [&] { SystemController::getInstance().oncmd("keepalive", keepalive); }) * 1e3, "ms");
    // The center is still closed here; it opens only in measureEventsCenter(), so these are frames
    // of the plain lobby.
    double time = best(5, [&scenario] {
        for (int i = 0; i < kFrames; ++i) scenario.client().frame(1 / 60.0);
    });
    row("a frame of that lobby at rest", time / kFrames * 1e3, "ms");
    // Goes on in the same scenario, whose 60 events already fill part of the center.
    measureEventsCenter(scenario);
}

void measureAchievements()
{
    Scenario scenario(Files::temporaryFolder("bench_achievements"));
    for (const char* step : {"level 100", R"(achievements {"guide": 5})", "start", "until 10 shown play_btn",
                             "tap play_btn", "settle 600"})
        scenario.playLine(step);
    // Without a window the frames after the click would be timed without their drawing commands.
    scenario.client().savePicture(Files::temporaryFolder("bench_achievements_picture") +
                                  "/lobby.png"); // opens the window
    row("longest frame as the achievements open", longestFrameAfterClick(scenario, "achieve_node.btn") * 1e3,
        "ms");
    double longest = 0;
    // No tab follows itself, so each click really changes the page.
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
    // The cast throws if node_set is no longer a list, so the measure stops instead of timing
    // something else.
    auto& list = dynamic_cast<ListView&>(scenario.need("node_set"));
    list.jumpTo(0);
    // The starting values lie outside what can occur, so the first sample replaces both.
    double longest = 0, least = 1e18, most = 0;
    std::vector<double> atEnds;
    for (float percent : {100.f, 0.f, 100.f, 0.f}) {
        // The ride lasts 240 / 60 = 4 seconds, just as long as the loop below, and is linear, so
        // new lines come at an even pace and each way ends where the next begins.
        list.scrollToPercent(percent, kFrames / 60.0, ease::linear);
        for (int i = 0; i < kFrames; ++i) {
            double start = threadSeconds();
            scenario.client().frame(1 / 60.0);
            // Taken before the drawing below, which therefore stays out of the figure.
            longest = std::max(longest, threadSeconds() - start);
            if (Window* window = scenario.client().window(); window && i % 4 == 0) {
                window->present();
                // Empties the queue here, outside the timed part, so that the next frame does not
                // wait for it.
                finishPainting();
            }
            least = std::min(least, Native::getMemoryInUse());
            most = std::max(most, Native::getMemoryInUse());
        }
        // One value for each way: 0 and 2 at the far end, 1 and 3 back at the first set.
        atEnds.push_back(Native::getMemoryInUse());
    }
    std::string what = "longest frame scrolling through " + std::to_string(3 * list.rowCount()) + " sets";
    row(what.c_str(), longest * 1e3, "ms");
    row("memory meanwhile, from least to most", (most - least) / 1e6, "MB");
    // Both values are taken at the first set, so they compare like with like. The first round
    // fills the caches; what is added after it is what the second round has left behind.
    row("and its growth over the second round", (atEnds[3] - atEnds[1]) / 1e6, "MB");
}

// Written to main.lua by loveFrame(). It counts drawn frames, starts its clock when ten are done,
// and prints the mean of the next thirty in milliseconds before it quits. With vsync off the
// display does not hold it back.
const char* const loveProgram = R"(
function love.load()
    love.window.setMode(720, 1470, {vsync = 0})
    picture, sprites, frames = love.graphics.newImage("picture.png"), {}, 0
    for i = 1, 20000 do
        sprites[i] = {math.random() * 720, math.random() * 1470, math.random() * 6 - 3, math.random() * 6 - 3}
    end
end
function love.update()
    if frames == 10 then start = love.timer.getTime() end
    for i = 1, #sprites do
        local s = sprites[i]
        s[1], s[2] = s[1] + s[3], s[2] + s[4]
        if s[1] < 0 or s[1] > 720 then s[3] = -s[3] end
        if s[2] < 0 or s[2] > 1470 then s[4] = -s[4] end
    end
end
function love.draw()
    frames = frames + 1
    for i = 1, #sprites do love.graphics.draw(picture, sprites[i][1], sprites[i][2], frames * 0.05, 1, 1, 24, 24) end
    if frames == 40 then
        print((love.timer.getTime() - start) / 30 * 1000)
        love.event.quit()
    end
end
)";

/// Milliseconds a frame of the same scene in LÖVE; 0 when it is not installed.
double loveFrame(const std::string& picture)
{
    std::string folder = Files::temporaryFolder("love");
    // A picture that cannot be read is written as an empty file.
    Files::writePath(folder + "/picture.png", Files::readPath(picture).value_or(""));
    Files::writePath(folder + "/main.lua", loveProgram);
    // Errors go to /dev/null, so when love is missing the pipe stays empty and the result is 0.
    FILE* run =
        popen(("SDL_AUDIODRIVER=dummy ALSOFT_DRIVERS=null SDL_VIDEODRIVER=offscreen timeout -k 5 30 love " +
               folder + " 2>/dev/null")
                  .c_str(),
              "r");
    char line[100] = "";
    double milliseconds = 0;
    while (run && fgets(line, sizeof line, run)) milliseconds = std::max(milliseconds, atof(line));
    if (run) pclose(run);
    return milliseconds;
}

// Draws what loveProgram draws, with the same numbers, and prints both in one row. The caller has
// to make sure that there is a window.
void measureSprites(Client& client)
{
    const char* const picture = "testcard/nopack/coin48.png";
    auto scene = std::make_shared<Scene>();
    Random random(1);
    // The plain pointers stay valid because the scene holds the sprites. The second part is the
    // way that each goes in a frame.
    std::vector<std::pair<Sprite*, Vec2>> sprites;
    for (int i = 0; i < 20000; ++i) {
        auto& sprite = scene->add(std::make_shared<Sprite>(picture));
        sprite.setPosition(Vec2(random.between(0, 720), random.between(0, 1470)));
        sprites.emplace_back(&sprite, Vec2(random.between(-3, 3), random.between(-3, 3)));
    }
    Stage::shared().runScene(scene);
    float turn = 0;
    auto frame = [&] {
        turn += 3;
        for (auto& [sprite, way] : sprites) {
            Vec2 place = sprite->position() + way;
            // The direction turns once the edge is crossed, and the step of equal length back
            // brings the sprite inside again.
            if (place.x < 0 || place.x > 720) way.x = -way.x;
            if (place.y < 0 || place.y > 1470) way.y = -way.y;
            sprite->setPosition(place);
            sprite->setRotation(turn);
        }
        client.frame(1 / 60.0);
        client.window()->present();
    };
    // Matches the ten frames that the Lua program leaves out.
    for (int i = 0; i < 10; ++i) frame();
    double start = Clock::real();
    for (int i = 0; i < 30; ++i) frame();
    double ours = (Clock::real() - start) / 30 * 1e3;
    row("a frame of 20,000 moving sprites", ours, "ms", loveFrame(Files::find(picture)), "LÖVE");
}

/// Adds up the time that it takes to build its picture, without the renderer's.
struct TimedMachineView : MachineView {
    using MachineView::MachineView;
    // Adds the time of the base class's draw on this thread, once for each call.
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
        // The remainder is only asked whether it is zero: every kTypes-th coin is GAIN_CHIPS, the
        // rest are STAR.
        machine.drop(latest, static_cast<int>(latest % PusherCoins::kTypes) ? STAR : GAIN_CHIPS,
                     static_cast<float>(random.between(-47, 47)),
                     static_cast<float>(random.between(depth.min, depth.max)), static_cast<float>(height));
    };
    // The 15th coin starts at height 25 again, like the first, but at another random place.
    for (int i = 0; i < kCoins; ++i) drop(MachineTables::kClickZ, 25 + 4 * (i % 14));
    auto scene = std::make_shared<Scene>();
    auto& view = scene->add(std::make_shared<TimedMachineView>(machine));
    view.setPosition(360, 600);
    Stage::shared().runScene(scene);

    double physics = 0;
    for (int i = -kFrames; i < kFrames; ++i) { // until they have come to rest
        // Frames below 0 let the pile settle and are thrown away; from here on 600 frames are
        // counted.
        if (i == 0) physics = view.seconds = 0;
        // Keeps the pile from shrinking as coins fall off, with at most one new coin in a frame.
        if (machine.coins().size() < kCoins) drop(MachineTables::kSpawnZ, 50);
        // Only the step of the machine lies between the two readings; the frame and its drawing
        // come after.
        double start = threadSeconds();
        machine.advance(1 / 60.0);
        physics += threadSeconds() - start;
        client.frame(1 / 60.0);
        client.window()->present();
    }
    row("a frame of 150 coins: physics", physics / kFrames * 1e3, "ms");
    row("and building their picture", view.seconds / kFrames * 1e3, "ms");
}

/// From the start of the application to the reply of a game server beside it, at 60 frames a second.
void measureLogin()
{
    // The server is started on this port and each client is pointed to it, so both read the one
    // constant.
    constexpr int kPort = 7463;
    std::string folder = Files::temporaryFolder("bench_server");
    // The shell puts the server into the background and prints its process number, which is needed
    // to stop it later.
    std::string command =
        programFolder() + "game_server " + folder + " " + std::to_string(kPort) + " & echo $!";
    FILE* run = popen(command.c_str(), "r");
    int server = 0;
    char line[200];
    // The two lines may come in either order. A line of text reads as 0, so the larger value is
    // the process number. Waiting for both also holds the clients back until the server listens.
    for (int i = 0; i < 2 && run && fgets(line, sizeof line, run); ++i) // its number, and that it listens
        server = std::max(server, atoi(line));
    // Comes after the server has reported, since the certificate lies in the server's folder, and
    // before the first client connects.
    Authorities::trust(folder + "/certificates/authority.pem");

    double shortest = 1e9;
    for (int i = 0; i < 5; ++i) {
        double start = Clock::real(), next = start;
        Client client({Files::temporaryFolder("bench_login"), 720, 1470, true, false});
        ServerConfig::getInstance().activePort = kPort;
        client.play();
        // Ends with the reply or after 600 frames, whichever comes first, so a server that does
        // not answer cannot hang the run.
        while (!DataCenter::get("user.user_id").exists() && next < start + 10) {
            client.frame(1 / 60.0);
            next += 1 / 60.0;
            // Keeps to 60 frames a second of real time, as in play, because the server answers in
            // real time. A late frame shortens the next sleep, down to none.
            std::this_thread::sleep_for(std::chrono::duration<double>(next - Clock::real()));
        }
        shortest = std::min(shortest, Clock::real() - start);
    }
    row("start to the login reply", shortest * 1e3, "ms");
    // The check matters: kill() with 0 would signal the whole process group, this program
    // included. pclose() alone would not end the server, as it waits only for the shell.
    if (server > 0) kill(server, SIGTERM);
    if (run) pclose(run);
}

} // namespace

int main()
{
    // Set before anything is created, so that the game's time starts from the same moment in each
    // run.
    Clock::useVirtual(1767225600);
    measureLogin();
    measureTheme();
    measureSixtyEvents();
    measureAchievements();
    measureAlbum();
    // Made only after the measures that bring a client of their own, and kept for the rest.
    Client client({Files::temporaryFolder("bench"), 720, 1470, true});
    measureValues();
    measureEvents();
    measureActions();
    measureRolls();
    measureLayout();
    measureReels();
    // Both of these present through the window and are left out where there is none.
    if (client.window()) measureCoinPusher(client);
    if (client.window()) measureSprites(client);
    return 0;
}

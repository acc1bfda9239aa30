// Measures the engine against others, side by side in one run: absolute times vary from machine to machine,
// the ratios hold.

#include "app/Client.h"
#include "bench/Measure.h"
#include "engine/core/Json.h"
#include "engine/core/Random.h"
#include "engine/draw/Sprite.h"
#include "engine/io/Files.h"
#include "engine/scene/Stage.h"
#include "engine/scene/Window.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Event/EventCenter.h"
#include "src/UI/CreatorUI/MRControllerBase.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/Labels/LabelNumRoll.h"
#include "tools/show/SpinShow.h"

#include <SDL.h>
#include <nlohmann/json.hpp>

#include <chrono>
#include <cstdlib>
#include <thread>

namespace {

/// A server reply of about a megabyte.
std::string bigReply()
{
    Value activities = Value::table();
    // The ids run from 50000 to 53999, and measureValues() reads 51234, so the range has to keep
    // that one.
    for (int id = 50000; id < 54000; ++id) {
        Value levels = Value::table();
        for (int level = 1; level <= 12; ++level) levels.add(level * 1000.5);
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

// Both parsers get the same text, and the results are dropped inside the timed work, so freeing
// the values counts too.
void measureValues()
{
    std::string text = bigReply();
    double ours = best(20, [&] { json::parse(text); });
    double theirs = best(20, [&] { (void)nlohmann::json::parse(text); });
    row("parse a reply of 1 MB", ours * 1e3, "ms", theirs * 1e3, "nlohmann");

    Value value = json::parse(text).value;
    auto other = nlohmann::json::parse(text);
    // Adding up the coins gives the reads a result that is used, so that they cannot be optimised
    // away.
    double sum = 0;
    constexpr int reads = 200000;
    std::string path = "user.activity_data.51234.rewards.coins",
                pointer = "/user/activity_data/51234/rewards/coins";
    ours = best(5, [&] {
        for (int i = 0; i < reads; ++i) sum += value.at(path).number();
    });
    // The pointer is built anew for each read, so its parsing counts, just as our side gets its
    // path as text each time.
    theirs = best(5, [&] {
        for (int i = 0; i < reads; ++i) sum += other.at(nlohmann::json::json_pointer(pointer)).get<double>();
    });
    // Seconds for 200,000 reads become nanoseconds for one: 0.02 s would be 100 ns.
    row("read by dotted path", ours / reads * 1e9, "ns", theirs / reads * 1e9, "nlohmann");
    if (sum == 0) printf("nothing was read\n");
}

void measureActions()
{
    auto scene = std::make_shared<Scene>();
    for (int i = 0; i < 2000; ++i) {
        Node& node = scene->add(std::make_shared<Node>());
        // The two moves cancel out after 2 seconds and start again, so the nodes stay busy through
        // the 100 frames, which last 1.67 seconds of game time.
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
    for (int i = 0; i < 1000; ++i) {
        Label& label = scene->add(std::make_shared<Label>("commonfonts/Glober_Heavy.ttf", 30));
        LabelNumRoll::of(label).nrStartRoll(i, 1e7 + i, 60);
        // A frame after every seventeenth label lets the rolls start at different moments, over 59
        // frames, rather than in step.
        if (i % 17 == 0) Stage::shared().frame(1 / 60.0);
    }
    constexpr int frames = 300;
    // With a single run the row shows the mean of 300 frames, slow ones included, and not the
    // fastest frame.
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
    // One run pushes 1,000 events, so its milliseconds are the microseconds of one event: 0.005 s
    // is 5 us.
    row("an event for 100 listeners", best(20, push) * 1e3, "us");

    for (int i = 0; i < 1000; ++i) TimerCallFunc::addLoopCallFunc([&] { ++calls; }, 0, "bench");
    row("a frame of 1,000 timers", best(100, [] { Scheduler::shared().update(1 / 60.0); }) * 1e3, "ms");
    // The timers refer to the local counter, so they have to go before this method returns.
    TimerCallFunc::unscheduleGroup("bench");
}

int countNodes(const Node& node)
{
    // The node itself counts, so a leaf gives 1 and the division in measureLayout() never meets a
    // zero.
    int sum = 1;
    for (const auto& child : node.children()) sum += countNodes(*child);
    return sum;
}

void measureLayout()
{
    auto& tools = CreatorUITools::getInstance();
    int nodes = countNodes(*tools.createUi("testcard/ui/card"));
    // The new tree is dropped at once, so the time covers building it and taking it down.
    double time = best(50, [&] { tools.createUi("testcard/ui/card"); });
    // Scaling by the node count keeps the figure comparable when the card changes: 4 ms for 120
    // nodes are shown as 2 ms.
    row("open a layout, for each 60 nodes", time * 1e3 * 60 / nodes, "ms");
}

/// Every cell of two boards plays an animation while the reels roll. Without the drawing.
void measureReels()
{
    struct Manager : ReelOwner {
        void spin(Node& board, const std::shared_ptr<const ThemeArt>& art)
        {
            auto& reels = BaseSlotReel::make(*this, nodeConfig(board, "slotBoardConfig"), board, art);
            reels.Active();
            std::vector<std::pair<int, ColumnSpinConfig>> orders;
            // Columns count from 1, here and in the loop below.
            for (int col = 1; col <= reels.columnCount(); ++col)
                orders.push_back({col, ReelSpinConfig().start(1)});
            reels.spin(orders);
            // The cells are set to idle after the spin has begun, so that they animate and roll at
            // once.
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
    // The shortest of ten batches is kept, then divided by its 60 frames, so one quick frame alone
    // cannot set the figure.
    double time = best(10, [] {
        for (int i = 0; i < 60; ++i) Stage::shared().frame(1 / 60.0);
    });
    row("a frame of 80 rolling, animated symbols", time / 60 * 1e3, "ms");
}

// The counterpart of measureSprites() in Lua: the same field, number, speeds and bounce, ten
// frames to warm up and thirty timed. It turns by 0.05 radians a frame, close to the 3 degrees
// there. A change to one scene has to be made in the other, or the ratio means nothing.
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
    Files::writePath(folder + "/picture.png", Files::readPath(picture).value_or(""));
    Files::writePath(folder + "/main.lua", loveProgram);
    // Offscreen video and dummy audio let it run without a display or a sound card. The timeout
    // ends it after 30 seconds, and kills it 5 seconds later if it does not obey.
    FILE* run =
        popen(("SDL_AUDIODRIVER=dummy ALSOFT_DRIVERS=null SDL_VIDEODRIVER=offscreen timeout -k 5 30 love " +
               folder + " 2>/dev/null")
                  .c_str(),
              "r");
    char line[100] = "";
    // Text that is no number reads as 0, and no output leaves 0, for which row() prints no
    // comparison.
    double milliseconds = 0;
    while (run && fgets(line, sizeof line, run)) milliseconds = std::max(milliseconds, atof(line));
    if (run) pclose(run);
    return milliseconds;
}

// Needs a client with a window, since each frame is also presented; main() checks that.
void measureSprites(Client& client)
{
    const char* const picture = "testcard/nopack/coin48.png";
    auto scene = std::make_shared<Scene>();
    // A fixed seed gives the same places and speeds in each run.
    Random random(1);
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
            // The sprite may stand outside for one frame. At 719 with a speed of 3 it goes to 722,
            // turns, and is back at 719 on the next step.
            if (place.x < 0 || place.x > 720) way.x = -way.x;
            if (place.y < 0 || place.y > 1470) way.y = -way.y;
            sprite->setPosition(place);
            sprite->setRotation(turn);
        }
        client.frame(1 / 60.0);
        client.window()->present();
    };
    // These ten frames load the picture and settle the caches before the clock starts.
    for (int i = 0; i < 10; ++i) frame();
    double start = Clock::real();
    for (int i = 0; i < 30; ++i) frame();
    double ours = (Clock::real() - start) / 30 * 1e3;
    row("a frame of 20,000 moving sprites", ours, "ms", loveFrame(Files::find(picture)), "LÖVE");
}

} // namespace

int main()
{
    // Virtual time drives the game, while the measurements read Clock::real(), which goes on as
    // usual.
    Clock::useVirtual(1767225600);
    Client client({Files::temporaryFolder("bench"), 720, 1470, true});
    measureValues();
    measureEvents();
    measureActions();
    measureRolls();
    measureLayout();
    measureReels();
    if (client.window()) measureSprites(client);
    return 0;
}

// Measures the game's starts and frames.

#include "app/Client.h"
#include "bench/Lobby.h"
#include "bench/Measure.h"
#include "engine/core/Random.h"
#include "engine/io/Files.h"
#include "engine/scene/Stage.h"
#include "platform/SocketBridge.h"
#include "server/HomeServers.h"
#include "src/Model/DataCenter.h"
#include "src/Systems/Activity/Activities/XmasMiniGame2025/Machine/MachineView.h"

#include <chrono>
#include <thread>

namespace {

/// From the start of the application to the reply of a game server beside it, at 60 frames a second.
void measureLogin()
{
    // The server starts before the clock does and serves all five passes, so its own start is not
    // counted.
    HomeServers servers(Files::temporaryFolder("bench_server"), Client::packageFolder());
    double shortest = 1e9;
    for (int i = 0; i < 5; ++i) {
        double start = Clock::real(), next = start;
        Client client({Files::temporaryFolder("bench_login"), 720, 1470, true, false});
        SocketBridge::getInstance().setLines(servers.lines());
        client.play();
        // The loop gives up after 600 frames, 10 seconds, so a login that gets no reply shows as
        // about 10,000 ms.
        while (!DataCenter::get("user.user_id").exists() && next < start + 10) {
            client.frame(1 / 60.0);
            next += 1 / 60.0;
            // The deadlines lie a sixtieth apart, counted from the start. After a slow frame the
            // difference is negative, the sleep returns at once, and the loop catches up. A reply
            // is noticed only after the sleep, so the result moves in steps of about 17 ms.
            std::this_thread::sleep_for(std::chrono::duration<double>(next - Clock::real()));
        }
        shortest = std::min(shortest, Clock::real() - start);
    }
    row("start to the login reply", shortest * 1e3, "ms");
}

/// Grimvale with all its scenery, while its reels roll. Without the drawing.
void measureTheme()
{
    constexpr int frames = 60;
    Scenario scenario(Files::temporaryFolder("bench_theme"));
    for (const char* step : {"start", "until 10 shown play_btn", "tap play_btn", "until 5 shown theme_12002",
                             "visit 12002", "until 10 rest", "late batch_spin 9", "tap spin_btn", "step 1"})
        scenario.playLine(step);
    // Five batches of 60 frames are 5 seconds of game time, and the reels have to roll through
    // them all; hence the late order before the tap.
    double time = best(5, [&scenario] {
        for (int i = 0; i < frames; ++i) scenario.client().frame(1 / 60.0);
    });
    row("a frame of a theme whose reels roll", time / frames * 1e3, "ms");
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
    // This first start is not timed. It sets up the player and the day, so that the start after
    // stop() is a later one.
    play({"level 100", "coins 100000000000", "calendar", "ladder", "badges", "achievements", "start",
          "until 10 shown play_btn", "tap play_btn", "until 5 shown theme_12002"});
    closeDialogs(scenario);
    scenario.stop();
    // Two clocks run side by side: the game's own time, which includes waiting, and the processor
    // time of this thread, which does not.
    double began = Clock::now(), start = threadSeconds();
    play({"start", "until 10 shown later_btn"});
    row("a later start to its button, on a full day", (threadSeconds() - start) * 1e3, "ms");
    row("  and the time that passes meanwhile", (Clock::now() - began) * 1e3, "ms");
    // Both clocks begin again, so the next two rows cover only the way from the button to the
    // lobby.
    began = Clock::now(), start = threadSeconds();
    play({"tap later_btn", "until 5 shown theme_12002"});
    row("from there to the lobby", (threadSeconds() - start) * 1e3, "ms");
    row("  and the time that passes meanwhile", (Clock::now() - began) * 1e3, "ms");

    closeDialogs(scenario);
    play({"visit 12002", "until 20 rest"});
    // Dialogs that the theme brings would be drawn over it and add to the frames.
    closeDialogs(scenario);
    row("a frame of the theme at rest on that day", best(5, frames) / kFrames * 1e3, "ms");
    play({"late batch_spin 9", "tap spin_btn", "step 1"});
    row("and while its reels roll", best(5, frames) / kFrames * 1e3, "ms");
}

/// Adds up the time that it takes to build its picture, without the renderer's.
struct TimedMachineView : MachineView {
    using MachineView::MachineView;
    // Only the base class's work is timed. The sum grows until the caller sets it back.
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
    // Gives each coin a new number, from 1 up. Those whose number divides by kTypes are
    // GAIN_CHIPS, the others STAR.
    auto drop = [&](MachineTables::Range depth, int height) {
        ++latest;
        machine.drop(latest, static_cast<int>(latest % PusherCoins::kTypes) ? STAR : GAIN_CHIPS,
                     static_cast<float>(random.between(-47, 47)),
                     static_cast<float>(random.between(depth.min, depth.max)), static_cast<float>(height));
    };
    // The heights go from 25 to 77 in steps of 4 and then repeat, which spreads the coins over 14
    // layers.
    for (int i = 0; i < kCoins; ++i) drop(MachineTables::kClickZ, 25 + 4 * (i % 14));
    auto scene = std::make_shared<Scene>();
    auto& view = scene->add(std::make_shared<TimedMachineView>(machine));
    view.setPosition(360, 600);
    Stage::shared().runScene(scene);

    double physics = 0;
    for (int i = -kFrames; i < kFrames; ++i) { // until they have come to rest
        // The first 600 frames only let the coins settle. Both sums restart here, so they cover
        // the 600 frames they are divided by.
        if (i == 0) physics = view.seconds = 0;
        // Coins that have left are replaced by one a frame at most, so the number stays near 150.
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
    // Line buffering shows each row as soon as it is measured, even when the output goes to a file
    // or a pipe.
    setvbuf(stdout, nullptr, _IOLBF, 0);
    Clock::useVirtual(1767225600);
    measureLogin();
    measureTheme();
    measureFullDay();
    // This client comes after the measures above, which have brought and released their own by
    // now.
    Client client({Files::temporaryFolder("bench"), 720, 1470, true});
    if (client.window()) measureCoinPusher(client);
    return 0;
}

/*
 * Starts the program: main() reads the command line, run() picks one mode by it, and the mode's
 * result becomes the exit code, 0 when all went well. Scenarios, wandering, tidying and pictures
 * run to their end by themselves. runWindow() is the game for a player, with its own loop that
 * shares each frame's time between the game, idle work and sleep.
 */
#include "app/Arguments.h"
#include "app/Client.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/io/FileFault.h"
#include "engine/io/Files.h"
#include "engine/io/PrivateFolder.h"
#include "engine/scene/Stage.h"
#include "platform/Device.h"
#include "platform/SocketBridge.h"
#include "server/Comforts.h"
#include "server/HomeServers.h"
#include "src/Config/Config.h"
#include "tools/console/DebugConsole.h"
#include "tools/scenario/LostFields.h"
#include "tools/scenario/Scenario.h"
#include "tools/scenario/ScenarioEvents.h"
#include "tools/scenario/ScenarioServer.h"
#include "tools/tidy/Tidy.h"
#include "tools/wander/AchievementHunt.h"
#include "tools/wander/LostReplies.h"
#include "tools/wander/Spoiler.h"
#include "tools/wander/Wanderer.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <optional>
#include <thread>

#include <sys/stat.h>

namespace {

int runScenario(const Arguments& arguments)
{
    // This mode goes its own way: it gets just the scenario's file, so the other options, such as
    // --size or --plain, have no effect here.
    if (arguments.losesReplies) return LostReplies::playScenario(arguments.scenario) ? 0 : 1;
    // Declared before the scenario and thus destroyed after it, so the scenario's network does not
    // outlive what watches it.
    std::optional<LostFields> lostFields;
    Scenario scenario(Files::temporaryFolder("scenario"));
    scenario.options.width = arguments.show.width;
    scenario.options.height = arguments.show.height;
    if (arguments.trial.isWanted()) arguments.trial.prepare(scenario.server());
    if (arguments.isPlain) scenario.server().network().meddle = Comforts::leaveOut;
    if (arguments.isSparse) lostFields.emplace(scenario.server().network());
    // The seed 0 stands for no spoiling, so "--spoil 0" plays the scenario as usual.
    bool isDone = arguments.spoils ? Spoiler::playScenario(scenario, arguments.scenario, arguments.spoils)
                                   : scenario.play(arguments.scenario);
    // With --sparse, a scenario whose steps all succeed still fails if the client has lost a
    // field.
    bool hasLost = lostFields && lostFields->areAny();
    return isDone && !hasLost ? 0 : 1;
}

/// Of each frame, in seconds; the rest is left for drawing.
constexpr double kWorkTime = 0.008;
/// Without vsync, a frame sleeps until this share of its time is over. It is below 1, so that a working vsync
/// sets the pace.
constexpr double kShortestFrame = 0.95;

int wander(const Arguments& arguments)
{
    uint64_t seed = strtoull(arguments.wander[0].c_str(), nullptr, 10);
    // Only the first --event counts here. If it is the hunt's name, it is no event and must not
    // reach idOf(); the event then stays 0, as without any name.
    std::string name = arguments.trial.events.empty() ? "" : arguments.trial.events.front();
    bool hunts = name == AchievementHunt::kName;
    int event = name.empty() || hunts ? 0 : ScenarioEvents::idOf(name);
    Wanderer wanderer(seed,
                      {arguments.theme, event, hunts, arguments.days, arguments.spoils, arguments.isPlain});
    return wanderer.play(atof(arguments.wander[1].c_str())) ? 0 : 1;
}

/// Without what the device keeps, the player would be a stranger to the server and to the game.
bool waitForHome(const std::string& home)
{
    while (true) {
        // Both steps are tried anew after each fault, until they succeed or the player gives up.
        // Only then does it return false, and the program ends before a client is made.
        try {
            makePrivateFolder(home);
            checkOwnFolder(home);
            return true;
        } catch (const std::exception& fault) {
            if (!Window::askToRetry(fault.what())) return false;
        }
    }
}

void begin(Client& client)
try {
    Config::resourceServer();
    client.play();
} catch (const std::exception& error) {
    // The true cause goes to the log, since the player is shown only the general advice thrown
    // below.
    logs::error(error.what());
    throw std::runtime_error(
        "A file of the game is damaged: delete the folder build, and ./play makes it anew.");
}

int runWindow(const Arguments& arguments)
{
    // Has to precede the first file that is made. With this mask a file asked for with mode 0666
    // gets 0600, and a folder asked for with 0777 gets 0700.
    umask(S_IRWXG | S_IRWXO); // what the device keeps is the player's alone
    Device::shared().useSystemLocale();
    Client::Options options{arguments.home, arguments.show.width, arguments.show.height};
    // A window that shows a layout, or whose size was asked for, must have just that shape, so it
    // neither takes up nor stores a place.
    options.keepsPlace = arguments.show.layout.empty() && !arguments.hasSize;
    // Both stand before the client, so they are destroyed after it and the client has its server
    // until its end.
    std::optional<ScenarioServer> ownServer;
    std::optional<HomeServers> servers;
    if (arguments.trial.isWanted()) {
        // A trial gets new folders for the device and for the server, so it leaves the player's
        // own home alone.
        options.home = Files::temporaryFolder("trial");
        arguments.trial.prepare(ownServer.emplace(Files::temporaryFolder("trial_server")));
    } else if (arguments.show.layout.empty()) {
        if (!waitForHome(arguments.home)) return 1;
        options.program = Client::packageFolder() + "/program";
        servers.emplace(arguments.home + "_server", Client::packageFolder());
    }
    Client client(options);
    if (!client.window()) return 1;
    if (ownServer) ownServer->welcome();
    // The lines must be known before begin() enters the game.
    if (servers) SocketBridge::getInstance().setLines(servers->lines());
    if (arguments.show.layout.empty())
        begin(client);
    else
        Show::start(arguments.show);
    double last = Clock::now();
    // When the display server ends, its library calls exit(). Static objects would then be destroyed under
    // the running client, which hangs.
    static bool isPlaying = true;
    std::atexit([] {
        if (isPlaying) std::_Exit(1);
    });
    Window& window = *client.window();
    while (window.poll()) {
        if (window.isMinimised()) { // no frame runs, as in a phone's background
            window.waitForInput();
            continue;
        }
        double now = Clock::now();
        // The cap keeps the game from leaping after a pause. `last` stands still while the window
        // is minimised, so after ten minutes the first frame moves the game on by 0.25 seconds and
        // not by 600.
        client.frame(std::min(now - last, 0.25));
        // What is left of the 8 milliseconds since the frame began: after a frame of 3, idle work
        // is offered 5. After a slow frame the number is negative.
        Stage::shared().idle(now + kWorkTime - Clock::now());
        window.present();
        // At 60 frames a second a frame has 16.7 milliseconds, so this waits until 15.8 have gone
        // by. If present() has already waited for the display longer than that, the rest is
        // negative and sleep_for() returns at once.
        double rest = now + kShortestFrame * window.frameTime() - Clock::now();
        std::this_thread::sleep_for(std::chrono::duration<double>(rest));
#ifdef VEXA_DEBUG
        static DebugConsole console;
        if (Config::appDebugMode) console.poll();
#endif
        // The frame's beginning, not its end, so the time spent on work and sleep counts for the
        // next step.
        last = now;
    }
    isPlaying = false;
    return 0;
}

int tidy(const std::vector<std::string>& files)
{
    // Counts all failures instead of stopping at the first, so that one broken file does not keep
    // the others from being tidied.
    auto broken = std::ranges::count_if(files, [](const std::string& file) { return !Tidy::file(file); });
    return broken ? 1 : 0;
}

// A format for printf: the first %s takes the options, the second the scenario's steps. A percent
// sign in the text itself has to be doubled.
constexpr const char* kHelp = R"(vexa_lumo [OPTIONS]
  without options: the game
%s
Steps of a scenario, one a line; # starts a comment, values are JSON, a NODE is a dotted path of names:
%s)";

int run(const Arguments& arguments)
{
    // The order decides when several modes are given: --tidy wins over --scenario, and that over
    // --wander. The comparison with 0 makes the exit code 1 if printing fails, else 0.
    if (arguments.wantsHelp) return printf(kHelp, Arguments::help().c_str(), Scenario::help().c_str()) < 0;
    if (arguments.listsEvents) return printf("%s", Trial::list().c_str()) < 0;
    if (!arguments.tidied.empty()) return tidy(arguments.tidied);
    if (!arguments.scenario.empty()) return runScenario(arguments);
    if (!arguments.wander.empty()) return wander(arguments);
    if (!arguments.show.picture.empty()) return Show::savePicture(arguments.show) ? 0 : 1;
    return runWindow(arguments);
}

} // namespace

int main(int count, char** words)
try {
    // Stands inside the function's try block, so a faulty command line also ends in the catch
    // below, with its message on stderr.
    return run(Arguments::read(count, words));
} catch (const std::exception& error) {
    fprintf(stderr, "%s\n", error.what());
    return 2;
}

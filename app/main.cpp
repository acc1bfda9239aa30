#include "app/Client.h"
#include "app/Trial.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/io/FileFault.h"
#include "engine/io/Files.h"
#include "engine/io/PrivateFolder.h"
#include "engine/scene/Stage.h"
#include "platform/Device.h"
#include "platform/SocketBridge.h"
#include "platform/sdk/SdkSimulator.h"
#include "server/Comforts.h"
#include "server/HomeServers.h"
#include "src/Config/Config.h"
#include "src/SlotGameTheme/core/ThemeEntrance.h"
#include "tools/console/DebugConsole.h"
#include "tools/scenario/Scenario.h"
#include "tools/scenario/ScenarioServer.h"
#include "tools/show/Show.h"
#include "tools/tidy/Tidy.h"
#include "tools/wander/AchievementHunt.h"
#include "tools/wander/LostReplies.h"
#include "tools/wander/Spoiler.h"
#include "tools/wander/Wanderer.h"

#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <thread>

#include <sys/stat.h>

namespace {

struct Arguments {
    std::string scenario, home;
    std::vector<std::string> wander; // seed and seconds
    int theme = 0, days = 0;
    uint64_t spoils = 0; // the seed
    Show::Options show;
    Trial trial;
    bool help = false, listsEvents = false, hasSize = false, losesReplies = false, isPlain = false;
};

const char* const usage = R"(vexa_lumo [OPTIONS]
  without options: the game
  --home FOLDER             where the device keeps its data; beside it, in FOLDER_server, lie the accounts
  --link TEXT               the game starts as if opened by this link, as "gift_welcome" or "gift_daily"
  --level N                 a throw-away player of this level, on a server in the same process
  --event NAME              the same, with this event (name or id) instead of the calendar; several may be given
  --events                  lists the events of the calendar
  --show LAYOUT             shows one layout ("testcard/ui/card"), built as the game does, or a popup ("exit")
    --data JSON             what the popup is opened with
    --clip NAME             plays this clip of it
    --spin BOARD            spins this board of a theme ("base") by itself
    --at SECONDS            the moment that --picture takes
    --picture FILE          saves a PNG and ends
    --size WIDTHxHEIGHT     the window's shape; also for --scenario, whose steps may change it
  --scenario FILE           plays a scenario off screen; exits 1 at the first step that fails
  --wander SEED SECONDS     plays anything, so long in virtual time; exits 1 when something goes wrong
    --theme ID              lives in this theme
    --event NAME            lives in this event, or with "achievements" on their screens
    --season DAYS           spreads the time over so many days of the calendar, and gives all events their turn
  --spoil SEED              with --wander or --scenario: replies hold values of no use; the player must get along
                            as soon as the server is healthy again
  --lose-replies            with --scenario: loses the reply to each tap that pays, one in each run; the same tap must
                            not be refused later
  --plain                   with --scenario or --wander: the server tells only what every server does
                            (server/Comforts.cpp)
  --tidy FILE               completes a layout's header and puts the file in order; several may follow
  --older-base              Grimvale is played on the older base of slot themes; also for --scenario and --wander
  --debug                   errors and logs for developers; the terminal takes commands, as "dc help" or "sidebar"
                            (test builds only)
  --qa                      a button in slot themes asks the server for features (test builds only)
  --help

Steps of a scenario, one a line; # starts a comment, values are JSON, a NODE is a dotted path of names:
)";

bool read(int count, char** words, Arguments& out)
{
    for (int i = 1; i < count; ++i) {
        std::string word = words[i];
        if (word == "--help") return out.help = true;
        if (word == "--events") return out.listsEvents = true;
        if (word == "--lose-replies") {
            out.losesReplies = true;
            continue;
        }
        if (word == "--plain") {
            out.isPlain = true;
            continue;
        }
        if (word == "--older-base") {
            ThemeEntrance::prefersOlderBase = true;
            continue;
        }
#ifdef VEXA_DEBUG
        if (word == "--debug") {
            Config::appDebugMode = true;
            continue;
        }
#endif
#ifdef VEXA_QA
        if (word == "--qa") {
            Config::ZRV_PACKAGE_ENABLED = true;
            continue;
        }
#endif
        if (word == "--wander" && i + 2 < count) {
            out.wander = {words[i + 1], words[i + 2]};
            i += 2;
            continue;
        }
        if (i + 1 >= count) {
            fprintf(stderr, "%s needs a value, or is unknown; see --help\n", word.c_str());
            return false;
        }
        std::string value = words[++i];
        if (word == "--scenario")
            out.scenario = value;
        else if (word == "--home")
            out.home = std::filesystem::path(value + "/").parent_path(); // "data/" is "data"
        else if (word == "--link")
            SdkSimulator::of(Sdk::Kind::Attribution).setReplyOnce("takeDeepLink", value);
        else if (word == "--level")
            out.trial.level = atoi(value.c_str());
        else if (word == "--event")
            out.trial.events.push_back(value);
        else if (word == "--show")
            out.show.layout = value;
        else if (word == "--data")
            out.show.data = value;
        else if (word == "--clip")
            out.show.clip = value;
        else if (word == "--spin")
            out.show.board = value;
        else if (word == "--theme")
            out.theme = atoi(value.c_str());
        else if (word == "--season")
            out.days = atoi(value.c_str());
        else if (word == "--spoil")
            out.spoils = strtoull(value.c_str(), nullptr, 10);
        else if (word == "--at")
            out.show.at = atof(value.c_str());
        else if (word == "--picture")
            out.show.picture = value;
        else if (word == "--size" && sscanf(value.c_str(), "%dx%d", &out.show.width, &out.show.height) == 2)
            out.hasSize = true;
        else {
            fprintf(stderr, "%s is unknown; see --help\n", word.c_str());
            return false;
        }
    }
    return true;
}

std::string defaultHome()
{
    if (const char* data = getenv("XDG_DATA_HOME"); data && *data) return std::string(data) + "/vexa_lumo";
    const char* home = getenv("HOME");
    return std::string(home ? home : ".") + "/.local/share/vexa_lumo";
}

int runScenario(const Arguments& arguments)
{
    if (arguments.losesReplies) return LostReplies::playScenario(arguments.scenario) ? 0 : 1;
    Scenario scenario(Files::temporaryFolder("scenario"));
    scenario.options.width = arguments.show.width;
    scenario.options.height = arguments.show.height;
    if (arguments.trial.isWanted()) arguments.trial.prepare(scenario.server());
    if (arguments.isPlain) scenario.server().network().meddle = Comforts::leaveOut;
    bool isDone = arguments.spoils ? Spoiler::playScenario(scenario, arguments.scenario, arguments.spoils)
                                   : scenario.play(arguments.scenario);
    return isDone ? 0 : 1;
}

/// Of each frame, in seconds; the rest is left for drawing.
constexpr double kWorkTime = 0.008;
/// Without vsync, a frame sleeps until this share of its time is over. It is below 1, so that a working vsync
/// sets the pace.
constexpr double kShortestFrame = 0.95;

int wander(const Arguments& arguments)
{
    uint64_t seed = strtoull(arguments.wander[0].c_str(), nullptr, 10);
    std::string name = arguments.trial.events.empty() ? "" : arguments.trial.events.front();
    bool hunts = name == AchievementHunt::kName;
    int event = name.empty() || hunts ? 0 : Trial::idOf(name);
    Wanderer wanderer(seed,
                      {arguments.theme, event, hunts, arguments.days, arguments.spoils, arguments.isPlain});
    return wanderer.play(atof(arguments.wander[1].c_str())) ? 0 : 1;
}

/// Without what the device keeps, the player would be a stranger to the server and to the game.
bool waitForHome(const std::string& home)
{
    while (true) {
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
    logs::error(error.what());
    throw std::runtime_error(
        "A file of the game is damaged: delete the folder build, and ./play makes it anew.");
}

int runWindow(const Arguments& arguments)
{
    umask(S_IRWXG | S_IRWXO); // what the device keeps is the player's alone
    Device::shared().useSystemLocale();
    Client::Options options{arguments.home, arguments.show.width, arguments.show.height};
    options.keepsPlace = arguments.show.layout.empty() && !arguments.hasSize;
    std::optional<ScenarioServer> ownServer;
    std::optional<HomeServers> servers;
    if (arguments.trial.isWanted()) {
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
        client.frame(std::min(now - last, 0.25));
        Stage::shared().idle(now + kWorkTime - Clock::now());
        window.present();
        double rest = now + kShortestFrame * window.frameTime() - Clock::now();
        std::this_thread::sleep_for(std::chrono::duration<double>(rest));
#ifdef VEXA_DEBUG
        static DebugConsole console;
        if (Config::appDebugMode) console.poll();
#endif
        last = now;
    }
    isPlaying = false;
    return 0;
}

int tidy(int count, char** files)
{
    int broken = 0;
    for (int i = 0; i < count; ++i) broken += !Tidy::file(files[i]);
    return broken ? 1 : 0;
}

int run(const Arguments& arguments)
{
    if (arguments.help) return printf("%s%s", usage, Scenario::help().c_str()) < 0;
    if (arguments.listsEvents) return printf("%s", Trial::list().c_str()) < 0;
    if (!arguments.scenario.empty()) return runScenario(arguments);
    if (!arguments.wander.empty()) return wander(arguments);
    if (!arguments.show.picture.empty()) return Show::savePicture(arguments.show) ? 0 : 1;
    return runWindow(arguments);
}

} // namespace

int main(int count, char** words)
{
    if (count > 2 && std::string(words[1]) == "--tidy") return tidy(count - 2, words + 2);
    Arguments arguments;
    arguments.home = defaultHome();
    if (!read(count, words, arguments)) return 2;
    try {
        return run(arguments);
    } catch (const std::exception& error) {
        fprintf(stderr, "%s\n", error.what());
        return 2;
    }
}

/*
 * Turns the words of the command line into Arguments by way of one table. A row holds an option's
 * name, the words it takes, its help text and the function that reads it; read() walks the words
 * from left to right and hands each row its share, and help() prints the same rows. Most readers
 * fill the result, but a few change the game's global settings at once, so read() has to run
 * before the client starts.
 */
#include "app/Arguments.h"

#include "engine/core/Text.h"
#include "platform/sdk/SdkSimulator.h"
#include "src/Config/Config.h"
#include "src/SlotGameTheme/core/ThemeEntrance.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <span>
#include <stdexcept>
#include <string_view>

namespace {

using Words = std::span<char* const>;

// The text that help() prints for the values is also what count() counts, so the help and the
// parser cannot disagree about how many words an option takes.
struct Option {
    std::string_view name;   // below another option's it is indented
    std::string_view values; // a word for each; "FILE..." takes all that follow
    std::string_view about;  // a line or more
    /// Null where another row reads it, or in a build without it.
    void (*read)(Arguments& out, Words values) = nullptr;

    // Tells how many of the `following` words belong to this option: "SEED SECONDS" has one space
    // and takes 2, "FOLDER" takes 1, an empty text 0. "FILE..." takes all that follow but asks for
    // at least 1, so with nothing behind it read() finds too few words and throws.
    size_t count(size_t following) const
    {
        if (values.ends_with("...")) return std::max<size_t>(following, 1);
        return values.empty() ? 0 : std::ranges::count(values, ' ') + 1;
    }
};

// The order is that of the help, where an indented row belongs to the one above. A name may stand
// twice, as --event does, if just one of its rows has a reader.
const Option kOptions[] = {
    {"--home", "FOLDER", "where the device keeps its data; beside it, in FOLDER_server, lie the accounts",
     [](Arguments& out, Words values) { // "data/" is "data"
         // The slash is added so that parent_path() cuts off only slashes: "data" and "data/" both
         // end as "data". The accounts' folder is made by appending "_server" to this, which would
         // land inside the folder if a slash were left.
         out.home = std::filesystem::path(std::string(values[0]) + "/").parent_path();
     }},
    {"--link", "TEXT", "the game starts as if opened by this link, as \"gift_welcome\" or \"gift_daily\"",
     [](Arguments&, Words values) {
         SdkSimulator::of(Sdk::Kind::Attribution).setReplyOnce("takeDeepLink", values[0]);
     }},
    {"--level", "N", "a throw-away player of this level, on a server in the same process",
     [](Arguments& out, Words values) { out.trial.level = atoi(values[0]); }},
    {"--event", "NAME",
     "the same, with this event (name or id) instead of the calendar; several may be given",
     [](Arguments& out, Words values) { out.trial.events.push_back(values[0]); }},
    {"--events", "", "lists the events of the calendar",
     [](Arguments& out, Words) { out.listsEvents = true; }},
    {"--show", "LAYOUT",
     "shows one layout (\"testcard/ui/card\"), built as the game does, or a popup (\"exit\")",
     [](Arguments& out, Words values) { out.show.layout = values[0]; }},
    {"  --data", "JSON", "what the popup is opened with",
     [](Arguments& out, Words values) { out.show.data = values[0]; }},
    {"  --clip", "NAME", "plays this clip of it",
     [](Arguments& out, Words values) { out.show.clip = values[0]; }},
    {"  --spin", "BOARD", "spins this board of a theme (\"base\") by itself",
     [](Arguments& out, Words values) { out.show.board = values[0]; }},
    {"  --at", "SECONDS", "the moment that --picture takes; 2 when not said",
     [](Arguments& out, Words values) { out.show.at = atof(values[0]); }},
    {"  --picture", "FILE", "saves a PNG and ends",
     [](Arguments& out, Words values) { out.show.picture = values[0]; }},
    {"  --size", "WIDTHxHEIGHT", "the window's shape; also for --scenario, whose steps may change it",
     [](Arguments& out, Words values) {
         // Both numbers must be read: "720x1470" gives 2, while "720" gives 1 and is refused. A
         // size given here also keeps the window from taking up its last place; see runWindow().
         out.hasSize = sscanf(values[0], "%dx%d", &out.show.width, &out.show.height) == 2;
         if (!out.hasSize) throw std::runtime_error("--size needs WIDTHxHEIGHT; see --help");
     }},
    {"--scenario", "FILE", "plays a scenario off screen; exits 1 at the first step that fails",
     [](Arguments& out, Words values) { out.scenario = values[0]; }},
    {"--wander", "SEED SECONDS", "plays anything, so long in virtual time; exits 1 when something goes wrong",
     [](Arguments& out, Words values) {
         // Both words are there, since count() gives 2 for "SEED SECONDS". They stay text here and
         // become numbers in main.cpp.
         out.wander = {values[0], values[1]};
     }},
    {"  --theme", "ID", "lives in this theme",
     [](Arguments& out, Words values) { out.theme = atoi(values[0]); }},
    {"  --event", "NAME", "lives in this event, or with \"achievements\" on their screens"},
    {"  --season", "DAYS",
     "spreads the time over so many days of the calendar, and gives all events their turn",
     [](Arguments& out, Words values) { out.days = atoi(values[0]); }},
    {"--spoil", "SEED",
     "with --wander or --scenario: replies hold values of no use; the player must get along\n"
     "as soon as the server is healthy again",
     [](Arguments& out, Words values) { out.spoils = strtoull(values[0], nullptr, 10); }},
    {"--lose-replies", "",
     "with --scenario: loses the reply to each tap that pays, one in each run; the same tap must\n"
     "not be refused later",
     [](Arguments& out, Words) { out.losesReplies = true; }},
    {"--plain", "",
     "with --scenario or --wander: the server tells only what every server does\n"
     "(server/Comforts.cpp)",
     [](Arguments& out, Words) { out.isPlain = true; }},
    {"--sparse", "",
     "with --scenario: replies tell only what has changed (server/SparseReplies.cpp), and a field that\n"
     "the client loses by that is a failure",
     [](Arguments& out, Words) { out.isSparse = true; }},
    {"--tidy", "FILE...", "completes the headers of layouts and puts the files in order",
     [](Arguments& out, Words values) { out.tidied.assign(values.begin(), values.end()); }},
    {"--older-base", "",
     "Grimvale is played on the older base of slot themes; also for --scenario and --wander",
     [](Arguments&, Words) { ThemeEntrance::prefersOlderBase = true; }},
    {"--debug", "",
     "errors and logs for developers; the terminal takes commands, as \"dc help\" or \"sidebar\"\n"
     "(test builds only)",
#ifdef VEXA_DEBUG
     [](Arguments&, Words) { Config::appDebugMode = true; }
#endif
    },
    {"--qa", "", "a button in slot themes asks the server for features (test builds only)",
#ifdef VEXA_QA
     [](Arguments&, Words) { Config::ZRV_PACKAGE_ENABLED = true; }
#endif
    },
    {"--help", "", "this list, and the steps of scenarios",
     [](Arguments& out, Words) { out.wantsHelp = true; }},
};

// Picks the folder for a run without --home. An XDG_DATA_HOME that is set but empty counts as not
// set; without HOME too, the folder lies below the current one.
std::string defaultHome()
{
    if (const char* data = getenv("XDG_DATA_HOME"); data && *data) return std::string(data) + "/vexa_lumo";
    const char* home = getenv("HOME");
    return std::string(home ? home : ".") + "/.local/share/vexa_lumo";
}

} // namespace

// The first word is the program's own name and is skipped, so `count` must be at least 1. An
// option given twice is read twice: of "--level 5 --level 9" the 9 stays, while each --event adds
// to the list. As --tidy takes all that follows, other options must stand before it.
Arguments Arguments::read(int count, char** words)
{
    Arguments result;
    result.home = defaultHome();
    for (Words rest(words + 1, words + count); !rest.empty();) {
        std::string name = rest[0];
        rest = rest.subspan(1);
        auto option = std::ranges::find_if(kOptions, [&](const Option& row) {
            // The indentation is cut off before comparing, so "  --data" is found as "--data".
            // Rows without a reader are passed over: the second --event leaves the word to the
            // first, and --debug is unknown in a build without it.
            return row.read && row.name.substr(row.name.find('-')) == name;
        });
        if (option == std::end(kOptions)) throw std::runtime_error(name + " is unknown; see --help");
        size_t values = option->count(rest.size());
        // Must come before first() and subspan(), whose behaviour is undefined when fewer words
        // are left than they are asked for.
        if (rest.size() < values)
            throw std::runtime_error(name + " needs " + std::string(option->values) + "; see --help");
        option->read(result, rest.first(values));
        // Only what stands behind --help is forgiven: "--help --nonsense" prints the help,
        // "--nonsense --help" throws at its first word.
        if (result.wantsHelp) break; // whoever asks often has a faulty line
        rest = rest.subspan(values);
    }
    return result;
}

std::string Arguments::help()
{
    // Where the descriptions begin. A name with its values must stay shorter than this, because
    // resize() cuts off what is longer.
    constexpr size_t kColumn = 28;
    std::string text;
    for (const Option& option : kOptions) {
        std::string line = "  " + std::string(option.name) + " " + std::string(option.values);
        for (const std::string& about : split(option.about, '\n')) {
            line.resize(kColumn, ' ');
            text += line + about + "\n";
            // The name stands only before the first line of a description; for the next ones the
            // emptied line is filled up to the column with blanks.
            line.clear();
        }
    }
    return text;
}

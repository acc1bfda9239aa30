/*
 * Plays a text script against a game client in the same process, on a virtual clock. The first
 * word of a line picks a handler from a table, which static initialisers fill here and in other
 * files; the handler then takes its arguments from the same line, in order. Handlers report
 * trouble by throwing, and play turns that into a message with the file and line number. Time
 * moves on through step, a frame at a time. The server is made with the scenario and outlives the
 * client, which start replaces.
 */
#include "tools/Scenario.h"

#include "engine/audio/Sound.h"
#include "engine/core/Clock.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Text.h"
#include "engine/io/Files.h"
#include "engine/scene/Keyboard.h"
#include "engine/scene/Stage.h"
#include "engine/scene/Window.h"
#include "engine/text/Label.h"
#include "platform/Device.h"
#include "src/UI/Popup/PopupController.h"
#include "tools/ScenarioServer.h"
#include "tools/packages/LocalResources.h"

#include <cmath>
#include <cstdio>
#include <map>
#include <stdexcept>
#include <utility>

namespace {

// One frame of game time, in seconds. Touches and waiting advance in this unit.
constexpr double kFrame = 1 / 60.0;

struct Known {
    std::string help;
    Scenario::Step step;
};

// The table sits inside a function so that it exists as soon as the first registration asks for
// it. Registrations run as static initialisers in several files, whose order among each other is
// not fixed; a plain global could still be unbuilt then.
std::map<std::string, Known>& steps()
{
    static std::map<std::string, Known> steps;
    return steps;
}

std::map<std::string, Known>& expectations()
{
    static std::map<std::string, Known> expectations;
    return expectations;
}

[[noreturn]] void fail(const std::string& what)
{
    throw std::runtime_error(what);
}

// Serves both the expect step and until. An expectation that holds simply returns and one that
// does not throws, so the caller learns the reason from the exception.
void check(Scenario& scenario, Scenario::Line& line)
{
    std::string word = line.word();
    auto known = expectations().find(word);
    if (known == expectations().end()) fail("nothing is known to expect by the word " + word);
    known->second.step(scenario, line);
}

// Looks through the tree depth first and takes the last child first, so of two siblings with the
// same name the later one is found. A node that has the first name but lacks the rest of the path
// does not end the search: it goes on inside that node and then among its siblings. The starting
// node's own name is not compared.
Node* search(Node* below, std::string_view first, std::string_view rest)
{
    if (!below) return nullptr;
    auto& children = below->children();
    for (auto child = children.rbegin(); child != children.rend(); ++child) {
        if ((*child)->name() == first) {
            Node* found = rest.empty() ? child->get() : (*child)->find(rest);
            if (found) return found;
        }
        if (Node* found = search(child->get(), first, rest)) return found;
    }
    return nullptr;
}

} // namespace

// --- Lines ---

std::string Scenario::Line::word()
{
    while (!rest_.empty() && rest_.front() == ' ') rest_.remove_prefix(1);
    if (rest_.empty()) fail("a word is missing");
    size_t end = rest_.find(' ');
    // A quoted word may contain spaces. The scan skips two characters at a backslash, so an
    // escaped quote does not end the word, and the last increment takes in the closing quote. From
    // "a b" 3 the scan stops at index 4, end becomes 5, and the JSON parser turns the five
    // characters into a b, leaving the 3 for the next call.
    if (rest_.front() == '"') {
        end = 1;
        while (end < rest_.size() && rest_[end] != '"') end += rest_[end] == '\\' ? 2 : 1;
        ++end;
    }
    std::string word(rest_.substr(0, end));
    // Without a following space end is npos, so it is limited to what is left; remove_prefix must
    // not go past the end.
    rest_.remove_prefix(std::min(rest_.size(), end));
    return word.front() == '"' ? json::parse(word).value.text() : word;
}

double Scenario::Line::number()
{
    std::string text = word();
    double number;
    if (!parseNumber(text, number)) fail(text + " is no number");
    return number;
}

std::string Scenario::Line::rest()
{
    // Leaves the line empty, so playLine finds no unused words after a step that reads this way.
    return trim(std::exchange(rest_, {}));
}

// Takes everything that is left as one JSON value, which is why it has to be the last argument a
// step reads.
Value Scenario::Line::value()
{
    json::Parsed parsed = json::parse(rest());
    if (!parsed.error.empty()) fail("the value is no JSON: " + parsed.error);
    return parsed.value;
}

bool Scenario::Line::empty()
{
    return trim(rest_).empty();
}

// --- Playing ---

Scenario::Scenario(std::string home)
{
    // Both folders are emptied so that nothing from an earlier run is left, and clock, chance and
    // device are set to fixed values so that runs are alike. The home parameter is moved from on
    // the next line; what follows must read options.home.
    Files::removePath(home);
    options.home = std::move(home);
    options.offscreen = true;
    options.draws = false;
    Clock::useVirtual(1767225600); // a Thursday, midnight
    Random::seed(1);
    Device::shared().use("android");
    Files::setHome(options.home);
    Files::removePath(options.home + ".server");
    server_ = std::make_unique<ScenarioServer>(options.home + ".server");
}

// The client goes first, while the server it plays on still exists, and the server goes before its
// folder is removed. The home folder stays behind with what the client wrote.
Scenario::~Scenario()
{
    client_.reset();
    resources_.reset();
    server_.reset();
    Files::removePath(options.home + ".server");
}

// A word that is registered twice keeps the later step.
void Scenario::addStep(const std::string& word, const std::string& help, Step step)
{
    steps()[word] = {help, std::move(step)};
}

void Scenario::addExpectation(const std::string& word, const std::string& help, Step step)
{
    expectations()[word] = {help, std::move(step)};
}

std::string Scenario::help()
{
    std::string text;
    for (const auto& [word, known] : steps()) text += "  " + known.help + "\n";
    for (const auto& [word, known] : expectations()) text += "  expect " + known.help + "\n";
    return text;
}

// Runs one line; blank ones and those starting with # do nothing. A failure is thrown. Leftover
// words are noticed last, when the step has already had its effect.
void Scenario::playLine(std::string_view text)
{
    std::string plain = trim(text);
    if (plain.empty() || plain.front() == '#') return;
    Line line(plain);
    std::string word = line.word();
    auto known = steps().find(word);
    if (known == steps().end()) fail("there is no step " + word);
    // Some errors are reported without being thrown. Comparing the count before and after makes
    // the line fail for those as well.
    int errorsBefore = errors::count();
    known->second.step(*this, line);
    if (Window::takeClose()) stop();
    if (errors::count() != errorsBefore) fail("an error was reported");
    if (!line.empty()) fail("nobody asked for: " + line.rest());
}

// Stops at the first line that fails, since later ones build on it. Blank and comment lines are
// counted too, so the number in the message is the one an editor shows.
bool Scenario::play(const std::string& file)
{
    auto text = Files::readPath(file);
    if (!text) {
        fprintf(stderr, "%s: there is no such file\n", file.c_str());
        return false;
    }
    int number = 0;
    for (const std::string& line : split(*text, '\n')) {
        ++number;
        try {
            playLine(line);
        } catch (const std::exception& error) {
            fprintf(stderr, "%s:%d: %s\n    %s\n", file.c_str(), number, trim(line).c_str(), error.what());
            return false;
        }
    }
    return true;
}

void Scenario::start()
{
    // The old client is destroyed before the new one is built. The assignment alone would build
    // the new one first, and two clients would exist for a moment.
    client_.reset();
    client_ = std::make_unique<Client>(options);
    // The client must exist before server and resources can welcome it, and it must know them
    // before it begins to play. The single frame at the end lets it do its first work.
    server_->welcome();
    if (resources_) resources_->welcome();
    client_->play();
    step(kFrame);
}

// Made on first use. It changes the options that start hands to the client, so it has to be called
// before the start that shall use these resources.
LocalResources& Scenario::resources()
{
    if (resources_) return *resources_;
    resources_ =
        std::make_unique<LocalResources>(Client::packageFolder(), Files::temporaryFolder("resources"));
    options.program = resources_->program();
    options.findsAll = false;
    return *resources_;
}

// Throws when no client runs, so steps that need one can call it without a check of their own.
Client& Scenario::client()
{
    if (!client_) fail("the client is not running");
    return *client_;
}

// Taking half a frame off the end rounds to whole frames and absorbs the rounding errors of adding
// up sixtieths. For 0.1 seconds the end lies at about 0.0917: after five frames the clock has
// moved 0.0833, so a sixth runs, and at 0.1 the loop ends. The client is tested before each frame
// because a frame may lead to its end.
void Scenario::step(double seconds)
{
    client(); // or it fails
    // The player may close the game meanwhile.
    for (double end = Clock::now() + seconds - kFrame / 2; client_ && Clock::now() < end;)
        client_->frame(kFrame);
}

// --- Nodes and fingers ---

Node* Scenario::find(const std::string& path)
{
    // Only the first name is searched for at any depth; what follows the first dot is looked up
    // from the node found. With panel.button that is panel anywhere, then button from there. The
    // overlay is searched before the scene, so a node there wins over one of the same name below
    // it.
    size_t dot = path.find('.');
    std::string_view first = std::string_view(path).substr(0, dot);
    std::string_view rest = dot == std::string::npos ? "" : std::string_view(path).substr(dot + 1);
    Node* found = search(&Stage::shared().overlay(), first, rest);
    return found ? found : search(Stage::shared().scene(), first, rest);
}

Node& Scenario::need(const std::string& path)
{
    Node* node = find(path);
    if (!node) fail("there is no node " + path);
    return *node;
}

// Presses the middle of the node, lets time pass and lets go. The point is fixed at the start: a
// node that moves meanwhile is not followed. What beforeEnd does happens with the finger still
// down.
void Scenario::touch(const std::string& path, double seconds, Vec2 way,
                     const std::function<void()>& beforeEnd)
{
    Node& node = need(path);
    if (!node.isShown()) fail("the node is not to be seen");
    Touches& touches = Stage::shared().touches();
    Vec2 place = node.worldCenter();
    touches.begin(1, place);
    Node* taker = touches.lastTaker();
    bool isOurs = false;
    // The touch counts as the node's if it was taken by the node, by something inside it or by one
    // of its parents; a label inside a button is thus tapped through the button. Anything else,
    // such as a dialog lying on top, is a failure.
    for (Node* above = taker; above; above = above->parent()) isOurs |= above == &node;
    for (Node* above = &node; above && taker; above = above->parent()) isOurs |= above == taker;
    if (!isOurs) {
        // The finger is lifted before the failure is thrown, or the touch would stay open.
        touches.cancel(1);
        fail(taker ? "the touch was taken by " + taker->path() : "nothing takes a touch there");
    }
    // At least one frame passes between press and release, even for a tap of 0 seconds. A drag of
    // 0.2 seconds has 12 frames; moving by 120 it advances 10 in each, and the last move lands
    // exactly where the touch ends.
    int frames = std::max(1, static_cast<int>(std::lround(seconds / kFrame)));
    for (int i = 1; i <= frames; ++i) {
        step(kFrame);
        if (way != Vec2{})
            touches.move(1, place + way * (static_cast<float>(i) / static_cast<float>(frames)));
    }
    if (beforeEnd) beforeEnd();
    touches.end(1, place + way);
    step(kFrame);
}

// --- The steps that every client knows ---

namespace {

/// The text of a label, or of the first label inside.
const Label* labelOf(const Node& node)
{
    if (auto* label = dynamic_cast<const Label*>(&node)) return label;
    for (const auto& child : node.children())
        if (const Label* label = labelOf(*child)) return label;
    return nullptr;
}

// The wanted text is read as JSON, so words must stand in quotes. The node comes first, because
// reading the value uses up the line.
void expectText(Scenario& scenario, Scenario::Line& line)
{
    const Label* label = labelOf(scenario.need(line.word()));
    if (!label) fail("there is no text in it");
    std::string wanted = line.value().toText();
    if (label->text() != wanted) fail("it reads \"" + label->text() + "\"");
}

// A node that does not exist fails here in both cases; its absence is what gone checks.
void expectShown(Scenario& scenario, Scenario::Line& line, bool shown)
{
    std::string path = line.word();
    if (scenario.need(path).isShown() != shown) fail(path + (shown ? " is hidden" : " is shown"));
}

void expectPopup(Scenario&, Scenario::Line& line)
{
    std::string wanted = line.word(), found;
    for (const auto& dialog : PopupController::getInstance().openDialogs()) {
        // A dialog goes by its popup key, and by its node name if it has none.
        const std::string& name = dialog->popupKey().empty() ? dialog->name() : dialog->popupKey();
        if (name == wanted) return;
        found += " " + name;
    }
    // Reached when no open dialog matched. Each one has added at least a space to found, so it is
    // empty exactly when nothing is open, the only case in which none holds.
    if (wanted != "none" || !found.empty()) fail("open is" + (found.empty() ? " none" : found));
}

// Checks once before time passes, so a condition that already holds costs no frame. Afterwards it
// checks again after each frame, about 120 times for 2 seconds. At the deadline the last failure
// is thrown on, so the message tells what was still wrong.
void until(Scenario& scenario, Scenario::Line& line)
{
    double end = Clock::now() + line.number();
    std::string condition = line.rest();
    while (true) {
        try {
            // Checking uses up the words, so each try reads from a fresh line.
            Scenario::Line words(condition);
            return check(scenario, words);
        } catch (const std::exception& error) {
            if (Clock::now() >= end) throw;
        }
        scenario.step(kFrame);
    }
}

// The variable is there for its initialiser, which fills both tables while the program's static
// objects are set up.
const bool known = [] {
    using Line = Scenario::Line;
    const auto add = Scenario::addStep;
    add("start", "start: the client starts, the first time on an empty device",
        [](Scenario& s, Line&) { s.start(); });
    add("quit", "quit: the client ends in order", [](Scenario& s, Line&) { s.stop(); });
    add("size", "size WIDTH HEIGHT: the window's shape", [](Scenario& s, Line& line) {
        s.options.width = static_cast<int>(line.number());
        s.options.height = static_cast<int>(line.number());
        try {
            s.client().resize(s.options.width, s.options.height);
        } catch (const std::exception&) { // not started yet: the next start has this shape
        }
    });
    add("clock", "clock SECONDS: the device's clock, in seconds since 1970",
        [](Scenario&, Line& line) { Clock::setWall(line.number()); });
    add("step", "step SECONDS: time passes", [](Scenario& s, Line& line) { s.step(line.number()); });
    add("until", "until SECONDS ...: until what follows holds, at most so long; the words of \"expect\"",
        until);
    add("expect", "expect ...: see below", check);
    add("tap", "tap NODE: a finger on the node's middle",
        [](Scenario& s, Line& line) { s.touch(line.word(), 0); });
    add("hold", "hold NODE SECONDS", [](Scenario& s, Line& line) {
        // Read on its own line because the order in which call arguments are evaluated is not
        // fixed; otherwise the number might be read before the name. The steps below do the same.
        std::string node = line.word();
        s.touch(node, line.number());
    });
    add("drag", "drag NODE DX DY", [](Scenario& s, Line& line) {
        std::string node = line.word();
        // Within one declaration x is read before y for certain.
        auto x = static_cast<float>(line.number()), y = static_cast<float>(line.number());
        s.touch(node, 0.2, {x, y});
    });
    add("carry", "carry NODE DX DY FILE: a drag whose picture is saved before the finger lets go",
        [](Scenario& s, Line& line) {
            std::string node = line.word();
            auto x = static_cast<float>(line.number()), y = static_cast<float>(line.number());
            std::string file = line.word();
            s.touch(node, 0.2, {x, y}, [&s, file] {
                s.step(0.3); // what lights up below the finger takes a moment
                s.client().savePicture(file);
            });
        });
    add("touch", "touch X Y: a finger on the screen, whatever is there", [](Scenario& s, Line& line) {
        auto x = static_cast<float>(line.number()), y = static_cast<float>(line.number());
        Stage::shared().touches().begin(1, {x, y});
        s.step(kFrame);
        Stage::shared().touches().end(1, {x, y});
        s.step(kFrame);
    });
    add("seed", "seed NUMBER: chance goes another way, in the client and on the server",
        [](Scenario& s, Line& line) {
            // Client and server draw from separate generators, so both are set.
            auto seed = static_cast<uint64_t>(line.number());
            Random::seed(seed);
            s.server().server().random() = Random(seed);
        });
    add("back", "back: the back key", [](Scenario& s, Line&) {
        if (Stage::shared().onBack) Stage::shared().onBack();
        s.step(kFrame);
    });
    add("space", "space: the space bar", [](Scenario& s, Line&) {
        Keyboard::shared().confirm();
        s.step(kFrame);
    });
    add("type", "type TEXT: into the edit box that was tapped", [](Scenario& s, Line& line) {
        // Checked before any text goes to the keyboard, so a forgotten tap fails with its own
        // message.
        if (!Keyboard::shared().isOpen()) throw std::runtime_error("no edit box has the keyboard");
        Keyboard::shared().type(line.rest());
        s.step(kFrame);
    });
    add("popup", "popup KEY [DATA]: the game opens this one, behind those that wait",
        [](Scenario&, Line& line) {
            std::string key = line.word();
            PopupController::getInstance().addDialogToPopupTail(key, line.empty() ? Value() : line.value());
        });
    add("say", "say TEXT: prints it", [](Scenario&, Line& line) { puts(line.rest().c_str()); });
    add("draw", "draw: draws one frame", [](Scenario& s, Line&) {
        if (!s.client().draw()) fail("nothing can be drawn");
    });
    add("picture", "picture FILE: saves the screen as PNG", [](Scenario& s, Line& line) {
        std::string file = line.word();
        if (!s.client().savePicture(file)) fail("the picture could not be saved");
    });

    const auto expect = Scenario::addExpectation;
    expect("text", "text NODE TEXT", expectText);
    expect("shown", "shown NODE: visible with all its parents",
           [](Scenario& s, Line& line) { expectShown(s, line, true); });
    expect("hidden", "hidden NODE", [](Scenario& s, Line& line) { expectShown(s, line, false); });
    expect("popup", "popup KEY, popup none: the open dialog, by its key or its layout's name", expectPopup);
    expect("sound", "sound NAME: it is heard now, by its file's name", [](Scenario&, Line& line) {
        // The slash in front makes the whole file name count: win matches a path ending in
        // /win.mp3 but not one ending in /bigwin.mp3.
        std::string wanted = "/" + line.word() + ".mp3", found;
        for (const std::string& file : Sound::shared().playing()) {
            if (file.ends_with(wanted)) return;
            found += " " + file;
        }
        fail("heard is" + (found.empty() ? " nothing" : found));
    });
    expect("gone", "gone NODE: there is no such node", [](Scenario& s, Line& line) {
        std::string path = line.word();
        // Uses find, as need would throw in the very case that is wanted.
        if (s.find(path)) fail(path + " is still there");
    });
    return true;
}();

} // namespace

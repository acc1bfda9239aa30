/*
 * Plays text files line by line with a client, a server in the same process and a virtual clock.
 * playLine() looks up the step registered for a line's first word and hands it the rest; steps
 * move the client through step(), find() and touch(). Trouble goes through fail(), whose exception
 * play() turns into a message with file and line number. start() has to come before whatever needs
 * the client, as client() fails without one.
 */
#include "tools/scenario/Scenario.h"

#include "engine/audio/Sound.h"
#include "engine/core/Clock.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Text.h"
#include "engine/io/Files.h"
#include "engine/scene/Keyboard.h"
#include "engine/scene/Screen.h"
#include "engine/scene/Stage.h"
#include "engine/scene/Window.h"
#include "engine/text/Label.h"
#include "platform/Device.h"
#include "src/UI/Popup/PopupController.h"
#include "tools/scenario/LocalResources.h"
#include "tools/scenario/ScenarioServer.h"

#include <cmath>
#include <cstdio>
#include <map>
#include <stdexcept>
#include <utility>

namespace {

struct Known {
    std::string help;
    Scenario::Step step;
};

// Made on first use, so steps can be registered even while other statics are still being
// initialized.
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

// Goes depth first, from the last child to the first. `first` may lie at any depth, while `rest`
// is looked up from there; where that finds nothing, the search goes on to other nodes named
// `first`.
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
    // A quoted word may hold spaces and escapes. For "a b" c the end becomes 5, so both quotes are
    // in the word and the JSON parser below removes them.
    if (rest_.front() == '"') {
        end = 1;
        while (end < rest_.size() && rest_[end] != '"') end += rest_[end] == '\\' ? 2 : 1;
        ++end;
    }
    std::string word(rest_.substr(0, end));
    // The end is npos when no space follows, and may lie past the text when a quote is not closed;
    // either way all that is left is taken.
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
    return trim(std::exchange(rest_, {}));
}

Value Scenario::Line::value()
{
    json::Parsed parsed = json::parse(rest());
    if (!parsed.error.empty()) fail("the value is no JSON: " + parsed.error);
    return parsed.value;
}

Value Scenario::Line::valueWithNulls()
{
    std::string text = rest(), marked;
    bool isQuoted = false;
    for (size_t i = 0; i < text.size(); ++i) {
        if (text[i] == '"' && (i == 0 || text[i - 1] != '\\')) isQuoted = !isQuoted;
        bool isNull = !isQuoted && text.compare(i, 4, "null") == 0;
        marked += isNull ? "\"\\u0000\"" : text.substr(i, 1);
        // Together with the loop's own step this passes all four letters.
        if (isNull) i += 3;
    }
    return Line(marked).value();
}

bool Scenario::Line::empty()
{
    return trim(rest_).empty();
}

// --- Playing ---

void Scenario::fail(const std::string& what)
{
    throw std::runtime_error(what);
}

// Every run begins alike: with empty folders, a fixed time and a fixed random seed, all set before
// the server is made.
Scenario::Scenario(std::string home)
{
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

Scenario::~Scenario()
{
    // The client goes first, as it uses what the other two provide.
    client_.reset();
    resources_.reset();
    server_.reset();
    Files::removePath(options.home + ".server");
}

void Scenario::addStep(const std::string& word, const std::string& help, Step step)
{
    // A word registered again replaces its earlier step.
    steps()[word] = {help, std::move(step)};
}

void Scenario::addExpectation(const std::string& word, const std::string& help, Step step)
{
    expectations()[word] = {help, std::move(step)};
}

std::string Scenario::help()
{
    constexpr size_t kWidth = 110;
    std::string text;
    auto add = [&text](std::string line) {
        // Breaks at the last space within the width. A line of 150 characters with that space at
        // 108 grows to 156, and the 48 from the break on fit.
        for (size_t start = 0; line.size() - start > kWidth;) {
            start = line.rfind(' ', start + kWidth);
            line.replace(start, 1, "\n      ");
        }
        text += line + "\n";
    };
    for (const auto& [word, known] : steps()) add("  " + known.help);
    for (const auto& [word, known] : expectations()) add("  expect " + known.help);
    return text;
}

void Scenario::expect(Line& line)
{
    std::string word = line.word();
    auto known = expectations().find(word);
    if (known == expectations().end()) fail("nothing is known to expect by the word " + word);
    known->second.step(*this, line);
}

void Scenario::playLine(std::string_view text)
{
    std::string plain = trim(text);
    if (plain.empty() || plain.front() == '#') return;
    // The line only views this text, so `plain` has to outlive it.
    Line line(plain);
    std::string word = line.word();
    auto known = steps().find(word);
    if (known == steps().end()) fail("there is no step " + word);
    int errorsBefore = errors::count();
    known->second.step(*this, line);
    // Comes before the errors are compared, so that those reported while stopping fail the line
    // too.
    if (Window::takeClose()) stop();
    if (errors::count() != errorsBefore) fail("an error was reported");
    // Words that the step has not taken fail the line, rather than being passed over.
    if (!line.empty()) fail("nobody asked for: " + line.rest());
}

bool Scenario::play(const std::string& file)
{
    auto text = Files::readPath(file);
    if (!text) {
        fprintf(stderr, "%s: there is no such file\n", file.c_str());
        return false;
    }
    int number = 0;
    // The first line that fails ends the play, since later ones build on its outcome.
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
    // Assigning alone would make the new client while the old one still lives.
    client_.reset();
    client_ = std::make_unique<Client>(options);
    // Has to precede play(), so that the client's first requests already meet this server.
    server_->welcome();
    if (resources_) resources_->welcome();
    client_->play();
    step(kFrame);
}

// Made on the first call. A client that is already running is not pointed at them until start()
// calls welcome().
LocalResources& Scenario::resources()
{
    if (resources_) return *resources_;
    resources_ =
        std::make_unique<LocalResources>(Client::packageFolder(), Files::temporaryFolder("resources"));
    options.program = resources_->program();
    options.findsAll = false;
    return *resources_;
}

Client& Scenario::client()
{
    if (!client_) fail("the client is not running");
    return *client_;
}

// Half a frame less in the loop's end keeps clock rounding from adding a frame: a duration of
// kFrame plays just one.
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
    size_t dot = path.find('.');
    std::string_view first = std::string_view(path).substr(0, dot);
    std::string_view rest = dot == std::string::npos ? "" : std::string_view(path).substr(dot + 1);
    // The overlay is searched first, so its node wins over one of the same name in the scene.
    Node* found = search(&Stage::shared().overlay(), first, rest);
    return found ? found : search(Stage::shared().scene(), first, rest);
}

Node& Scenario::need(const std::string& path)
{
    Node* node = find(path);
    if (!node) fail("there is no node " + path);
    return *node;
}

// Presses the middle of the node, moves by `way` over the given time and lets go. `beforeEnd` runs
// while the finger is still down.
void Scenario::touch(const std::string& path, double seconds, Vec2 way,
                     const std::function<void()>& beforeEnd)
{
    Node& node = need(path);
    if (!node.isShown()) fail("the node is not to be seen");
    Touches& touches = Stage::shared().touches();
    Vec2 place = node.worldCenter();
    if (!Screen::bounds().contains(place)) fail("its middle lies outside the window");
    touches.begin(1, place);
    Node* taker = touches.lastTaker();
    bool isOurs = false;
    // The taker may be the node itself, something inside it or something around it; with any other
    // taker the touch has missed the node.
    for (Node* above = taker; above; above = above->parent()) isOurs |= above == &node;
    for (Node* above = &node; above && taker; above = above->parent()) isOurs |= above == taker;
    if (!isOurs) {
        // Withdrawn before failing, so that no touch stays open.
        touches.cancel(1);
        fail(taker ? "the touch was taken by " + taker->path() : "nothing takes a touch there");
    }
    // At least one frame, even for 0 seconds. With 4 frames the finger goes to 1/4, 2/4, 3/4 and
    // then all of `way`.
    int frames = std::max(1, static_cast<int>(std::lround(seconds / kFrame)));
    for (int i = 1; i <= frames; ++i) {
        // A frame may remove the node, so from here on only the remembered place is used.
        step(kFrame);
        if (way != Vec2{})
            touches.move(1, place + way * (static_cast<float>(i) / static_cast<float>(frames)));
    }
    if (beforeEnd) beforeEnd();
    touches.end(1, place + way);
    // Gives the client a frame in which to act on the release.
    step(kFrame);
}

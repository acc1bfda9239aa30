/*
 * Starts and stops the client, lets virtual time pass, plays input on it and checks what is on the
 * screen or heard. Most steps reach the client through the Scenario, others through shared objects
 * such as the stage, the keyboard and the popup controller. Input steps let at least a frame pass
 * where the client has to notice them. Expectations report by throwing, and until() builds on
 * that: it repeats one, frame by frame, while it throws and time is left.
 */
#include "engine/audio/Sound.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/core/Workers.h"
#include "engine/scene/Keyboard.h"
#include "engine/scene/Stage.h"
#include "engine/text/Label.h"
#include "engine/widgets/MouseWheel.h"
#include "src/UI/Popup/PopupController.h"
#include "tools/scenario/Scenario.h"
#include "tools/scenario/ScenarioServer.h"

#include <cstdio>

// The steps that every client knows.

namespace {

/// The text of a label, or of the first label inside.
const Label* labelOf(const Node& node)
{
    // Goes depth first, the node itself before its children and these in their order, so a
    // button's path is enough to read its caption. Null means that there is no label below it.
    if (auto* label = dynamic_cast<const Label*>(&node)) return label;
    for (const auto& child : node.children())
        if (const Label* label = labelOf(*child)) return label;
    return nullptr;
}

void expectText(Scenario& scenario, Scenario::Line& line)
{
    const Label* label = labelOf(scenario.need(line.word()));
    if (!label) Scenario::fail("there is no text in it");
    // The wanted text is parsed as JSON and turned into text, so 12 and "12" ask for the same.
    std::string wanted = line.value().toText();
    if (label->text() != wanted) Scenario::fail("it reads \"" + label->text() + "\"");
}

void expectShown(Scenario& scenario, Scenario::Line& line, bool shown)
{
    std::string path = line.word();
    // need() throws when the path leads nowhere, so "hidden" fails for a node that does not exist.
    // "gone" is the expectation for that.
    if (scenario.need(path).isShown() != shown) Scenario::fail(path + (shown ? " is hidden" : " is shown"));
}

void expectPopup(Scenario&, Scenario::Line& line)
{
    std::string wanted = line.word(), found;
    for (const auto& dialog : PopupController::getInstance().openDialogs()) {
        // A dialog without a key goes by its layout's name. Any open dialog may match, not just
        // the one on top.
        const std::string& name = dialog->popupKey().empty() ? dialog->name() : dialog->popupKey();
        if (name == wanted) return;
        found += " " + name;
    }
    // "none" holds only if the loop met no dialog. Each name in the list brings its own leading
    // space, which completes the message.
    if (wanted != "none" || !found.empty()) Scenario::fail("open is" + (found.empty() ? " none" : found));
}

void until(Scenario& scenario, Scenario::Line& line)
{
    // The condition is tested before the time is looked at, so it gets one try even with 0
    // seconds.
    double end = Clock::now() + line.number();
    std::string condition = line.rest();
    while (true) {
        try {
            // Reading uses a line up, so each try gets a fresh one. It is a view into `condition`,
            // which therefore has to outlive the loop.
            Scenario::Line words(condition);
            return scenario.expect(words);
        } catch (const std::exception& error) {
            // When the time is over, the last failure goes on as it is, and the report tells what
            // was found then. Until that moment any error counts as "not yet", even a misspelt
            // word in the condition.
            if (Clock::now() >= end) throw;
        }
        scenario.step(Scenario::kFrame);
    }
}

using Line = Scenario::Line;

// Nothing reads this constant: its initializer is run for the registration alone. The order
// between source files is not fixed, so a step must not count on another file's steps being there
// already. In a static library, a linker could drop an object file that nothing refers to.
const bool known = [] {
    const auto add = Scenario::addStep;
    add("start", "start: the client starts, the first time on an empty device",
        [](Scenario& s, Line&) { s.start(); });
    add("quit", "quit: the client ends in order", [](Scenario& s, Line&) { s.stop(); });
    add("size", "size WIDTH HEIGHT: the window's shape", [](Scenario& s, Line& line) {
        // Stored in the options first, so that the shape also holds for later starts. A running
        // client is resized at once.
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
    add("expect", "expect ...: see below", [](Scenario& s, Line& line) { s.expect(line); });
    add("tap", "tap NODE: a finger on the node's middle",
        [](Scenario& s, Line& line) { s.touch(line.word(), 0); });
    add("hold", "hold NODE SECONDS", [](Scenario& s, Line& line) {
        // Read before the call, as the arguments of a call have no fixed order of evaluation and
        // the number could otherwise be taken first.
        std::string node = line.word();
        s.touch(node, line.number());
    });
    add("drag", "drag NODE DX DY", [](Scenario& s, Line& line) {
        std::string node = line.word();
        auto x = static_cast<float>(line.number()), y = static_cast<float>(line.number());
        s.touch(node, 0.2, {x, y});
    });
    add("carry", "carry NODE DX DY FILE: a drag whose picture is saved before the finger lets go",
        [](Scenario& s, Line& line) {
            std::string node = line.word();
            auto x = static_cast<float>(line.number()), y = static_cast<float>(line.number());
            std::string file = line.word();
            // The callback runs inside touch(), while the finger is still down, so the scenario
            // may be held by reference.
            s.touch(node, 0.2, {x, y}, [&s, file] {
                s.step(0.3); // what lights up below the finger takes a moment
                s.client().savePicture(file);
            });
        });
    add("touch", "touch X Y: a finger on the screen, whatever is there", [](Scenario& s, Line& line) {
        auto x = static_cast<float>(line.number()), y = static_cast<float>(line.number());
        // A touch that the stage calls too soon is not begun, but the frames pass all the same.
        // The frame between beginning and end lets the client see the finger down.
        if (!Stage::shared().touches().isTooSoon({x, y})) Stage::shared().touches().begin(1, {x, y});
        s.step(Scenario::kFrame);
        Stage::shared().touches().end(1, {x, y});
        s.step(Scenario::kFrame);
    });
    add("wheel", "wheel NODE NOTCHES: the mouse wheel turns over the node's middle, down if above 0",
        [](Scenario& s, Line& line) {
            Vec2 place = s.need(line.word()).worldCenter();
            MouseWheel::turn(place, static_cast<int>(line.number()));
            s.step(Scenario::kFrame);
        });
    add("seed", "seed NUMBER: chance goes another way, in the client and on the server",
        [](Scenario& s, Line& line) {
            auto seed = static_cast<uint64_t>(line.number());
            // Client and server draw from separate generators, so both are set. The "restart" step
            // builds a new server and does not carry this seed over to it.
            Random::seed(seed);
            s.server().server().random() = Random(seed);
        });
    add("back", "back: the back key", [](Scenario& s, Line&) {
        // The handler may be unset. Then the key does nothing, but the frame still passes.
        if (Stage::shared().onBack) Stage::shared().onBack();
        s.step(Scenario::kFrame);
    });
    add("space", "space: the space bar", [](Scenario& s, Line&) {
        Keyboard::shared().confirm();
        s.step(Scenario::kFrame);
    });
    add("type", "type TEXT: into the edit box that was tapped", [](Scenario& s, Line& line) {
        // Without an open edit box the text would go nowhere, so the step fails at once. What
        // follows is typed as it stands, without quotes.
        if (!Keyboard::shared().isOpen()) Scenario::fail("no edit box has the keyboard");
        Keyboard::shared().type(line.rest());
        s.step(Scenario::kFrame);
    });
    add("popup", "popup KEY [DATA]: the game opens this one, behind those that wait",
        [](Scenario&, Line& line) {
            std::string key = line.word();
            // Without DATA the dialog gets an empty value, not an empty table.
            PopupController::getInstance().addDialogToPopupTail(key, line.empty() ? Value() : line.value());
        });
    add("say", "say TEXT: prints it", [](Scenario&, Line& line) { puts(line.rest().c_str()); });
    add("draw", "draw: draws one frame", [](Scenario& s, Line&) {
        if (!s.client().draw()) Scenario::fail("nothing can be drawn");
    });
    add("window", "window: from here on each frame is drawn, and pictures come late, as on a slow machine",
        [](Scenario& s, Line&) {
            constexpr double kSlowness = 0.1;
            s.client().drawEachFrame();
            // Asking for the window shows whether drawing is possible at all. The workers are
            // slowed down only after that, so a failed step leaves them at their speed.
            if (!s.client().window()) Scenario::fail("nothing can be drawn");
            Workers::shared().slowDown(kSlowness);
        });
    add("picture", "picture FILE: saves the screen as PNG", [](Scenario& s, Line& line) {
        std::string file = line.word();
        if (!s.client().savePicture(file)) Scenario::fail("the picture could not be saved");
    });

    add("record", "record FILE: writes what is heard from here on as WAV, in game time",
        [](Scenario&, Line& line) {
            if (!Sound::shared().record(line.word())) Scenario::fail("the recording cannot be written");
        });

    const auto expect = Scenario::addExpectation;
    expect("text", "text NODE TEXT", expectText);
    expect("shown", "shown NODE: visible with all its parents",
           [](Scenario& s, Line& line) { expectShown(s, line, true); });
    expect("hidden", "hidden NODE", [](Scenario& s, Line& line) { expectShown(s, line, false); });
    expect("popup", "popup KEY, popup none: the open dialog, by its key or its layout's name", expectPopup);
    expect("sound", "sound NAME: it is heard now, by its file's name", [](Scenario&, Line& line) {
        // The slash makes the whole file name count: "win" matches "sounds/win.mp3" but not
        // "sounds/bigwin.mp3".
        std::string wanted = "/" + line.word() + ".mp3", found;
        for (const std::string& file : Sound::shared().playing()) {
            if (file.ends_with(wanted)) return;
            found += " " + file;
        }
        Scenario::fail("heard is" + (found.empty() ? " nothing" : found));
    });
    expect("gone", "gone NODE: there is no such node", [](Scenario& s, Line& line) {
        std::string path = line.word();
        // find() returns null for a missing node where need() would throw, and here the missing
        // node is the success.
        if (s.find(path)) Scenario::fail(path + " is still there");
    });
    return true;
}();

} // namespace

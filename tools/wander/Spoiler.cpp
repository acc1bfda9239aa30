/*
 * Hooks into the scenario server's network and now and then swaps the fields of a reply for a
 * spoilt set. playScenario plays a file's steps under this hook and notes them in a diary, then
 * recover turns the spoiling off and checks that the player can spin again and agrees with the
 * server. These checks are scenario steps too, run through the Play function that the caller hands
 * in.
 */
#include "tools/wander/Spoiler.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/io/Files.h"
#include "engine/scene/Node.h"
#include "server/SpoiltReply.h"
#include "src/SlotGameTheme/core/BaseSlotControl.h"
#include "src/UI/Popup/PopupController.h"
#include "tools/scenario/Scenario.h"
#include "tools/scenario/ScenarioServer.h"
#include "tools/wander/Diary.h"
#include "tools/wander/Watchdog.h"

#include <algorithm>
#include <cstdio>
#include <stdexcept>

namespace {

constexpr double kPause = 2; // seconds from one to the next, so that a fault can be told from the next

/// A step that waits in vain need not do so for long.
std::string shortened(const std::string& step)
{
    constexpr double kLongestWait = 20;
    auto words = split(step, ' ');
    double wait;
    if (words.size() < 3 || words[0] != "until" || !parseNumber(words[1], wait)) return step;
    // "until 60 owned" becomes "until 20.0 owned": 6 is the length of "until ", the word's own
    // length skips the 60, and the rest keeps its leading space.
    return format("until %.1f", std::min(wait, kLongestWait)) + step.substr(6 + words[1].size());
}

} // namespace

Spoiler::Spoiler(Scenario& scenario, uint64_t seed) : scenario_(scenario), random_(seed)
{
    scenario_.server().network().meddle = [this](const std::string& command, const Value& fields) {
        return meddle(command, fields);
    };
}

Spoiler::~Spoiler()
{
    // The hook holds a bare this, and the scenario lives on after playScenario returns, so the
    // hook must go with this object.
    scenario_.server().network().meddle = nullptr;
}

Value Spoiler::meddle(const std::string& command, const Value& fields)
{
    constexpr int kDraws = 8;
    int& times = commands_[command];
    bool isDue = isOn_ && !fields.empty() && Clock::now() > latest_ + kPause;
    // The chance is 1 for a command not yet spoilt, 1/2 after the first time and 1/4 after the
    // third, so frequent commands do not crowd out rare ones.
    if (!isDue || !random_.chance(1.0 / (1 + times))) return fields;
    SpoiltReply spoilt(fields, 0);
    for (int i = 0; i < kDraws; ++i) {
        auto seed = static_cast<uint64_t>(random_.whole(1, 999'999));
        spoilt = SpoiltReply(fields, seed);
        // What was tried before is drawn again, but the eighth draw is taken even if it repeats,
        // so a due reply does get spoilt.
        if (!tried_.insert(command + spoilt.field + spoilt.value).second && i + 1 < kDraws) continue;
        logs::info(format("spoil %s %d: %s is %s", command.c_str(), static_cast<int>(seed),
                          spoilt.field.c_str(), spoilt.value.c_str()));
        break;
    }
    ++times;
    ++count_;
    latest_ = Clock::now();
    return spoilt.fields;
}

/// The loading screen waits for the player.
void Spoiler::enterGame(const Play& play)
{
    for (const char* name : {"play_btn", "later_btn"})
        if (Node* button = scenario_.find(name); button && button->isShown())
            return play("tap " + std::string(name));
}

/// As a player who wants to be on his way: by the back key, and where that leads nowhere by a button. Wheels
/// and free games take their time.
void Spoiler::comeToRest(const Play& play)
{
    constexpr double kLongest = 400;
    constexpr int kQuiet = 3; // seconds in which no other dialog opens
    double end = Clock::now() + kLongest;
    // quiet counts the passes in a row that found the player at rest, one second each; a single
    // busy one sets it back to 0.
    for (int tries = 1, quiet = 0; quiet < kQuiet; ++tries) {
        if (Clock::now() > end) throw std::runtime_error("the player does not come to rest");
        if (!scenario_.isRunning()) play("start");
        play("step 1");
        if (!scenario_.isRunning()) continue;
        enterGame(play);
        auto theme = CurrentScene::getThemeCtl<BaseSlotControl>();
        bool isFree = PopupController::getInstance().openDialogs().empty();
        bool isAtRest = theme ? theme->isLoadingHidden() && !theme->isInEnterThemeProcess() &&
                                    !theme->isSpinOrFeatureState()
                              : CurrentScene::isInLobby();
        quiet = isFree && isAtRest ? quiet + 1 : 0;
        if (quiet > 0) continue;
        if (theme && theme->isAutoSpin()) theme->enableAuto(false); // it would never rest
        // Every fifth try presses a button, the others use the back key. In a theme without
        // dialogs those others only wait, as back would leave the theme while the reels still
        // turn.
        if (tries % 5 == 0)
            press(play);
        else if (!isFree || !theme)
            play("back");
    }
}

/// One button of what waits after the other.
void Spoiler::press(const Play& play)
{
    int errorsBefore = errors::count();
    try {
        play("settle 5");
    } catch (const std::exception&) {
        // Failing to settle is no fault by itself, as comeToRest tries again until its own time is
        // up; an error counted meanwhile is passed on.
        if (errors::count() != errorsBefore) throw;
    }
}

void Spoiler::recover(const Play& play)
{
    isOn_ = false;
    if (!scenario_.isRunning()) play("start");
    play("step 12");
    enterGame(play);
    comeToRest(play);
    // The player may have come to rest in the lobby or in a theme; from the lobby he must enter
    // one, or there is no spin_btn to tap.
    if (CurrentScene::isInLobby()) play("visit 1");
    comeToRest(play);
    play("tap spin_btn");
    comeToRest(play);
    play("until 30 coins");
    play("quit");
    play("start");
    play("step 12");
    comeToRest(play); // past the dialogs that hold prizes
    play("until 60 owned");
    // Wanderer calls this between stretches and needs the spoiling back for the next one. If a
    // step above throws, it stays off.
    isOn_ = true;
}

void Spoiler::printSummary() const
{
    std::string list;
    for (const auto& [command, times] : commands_)
        if (times > 0) list += format(" %s %d", command.c_str(), times);
    printf("%d replies were spoilt:%s\n", count_, list.c_str());
}

bool Spoiler::playScenario(Scenario& scenario, const std::string& file, uint64_t seed)
{
    auto text = Files::readPath(file);
    if (!text) throw std::runtime_error("there is no file " + file);
    Watchdog watchdog;
    std::string name = file.substr(file.rfind('/') + 1);
    Diary diary(format("spoilt_%d_", static_cast<int>(seed)) + name.substr(0, name.rfind('.')));
    Spoiler spoiler(scenario, seed);
    auto play = [&](const std::string& step) {
        diary.write(step);
        scenario.playLine(step);
    };
    try {
        for (const std::string& line : split(*text, '\n')) {
            std::string step = shortened(trim(line));
            if (step.starts_with("picture") || step.starts_with("carry")) continue;
            int errorsBefore = errors::count();
            try {
                play(step);
            } catch (const std::exception& error) {
                // The count runs from the start of the file, since a spoilt reply may show its
                // effect only some steps later. Before the first one, a failure cannot come from
                // the spoiling.
                if (spoiler.count() == 0 || errors::count() != errorsBefore) throw;
                diary.write("# " + std::string(error.what()));
            }
        }
        spoiler.recover(play);
    } catch (const std::exception& error) {
        if (scenario.isRunning()) scenario.client().savePicture(diary.file() + ".png");
        diary.printEnd();
        fprintf(stderr, "\n%s: %s\n", diary.file().c_str(), error.what());
        return false;
    }
    diary.remove();
    spoiler.printSummary();
    return true;
}

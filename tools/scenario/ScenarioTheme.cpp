/*
 * Drives a slot theme from a scenario script: steps enter it, spin it, answer or close what pops
 * up, and expectations compare the client with the server. Each step or expectation takes its
 * arguments from the script line in order and fails by throwing std::runtime_error. Those that
 * wait move the scenario on in steps of 1, look at the client in between, and let Answers press a
 * button or the back key. The lambda behind areAdded registers them all during static
 * initialization.
 */
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/core/Text.h"
#include "engine/scene/Stage.h"
#include "engine/widgets/Button.h"
#include "src/Config/Config.h"
#include "src/Model/User.h"
#include "src/SlotGameTheme/Common/BaseSlotDialog.h"
#include "src/SlotGameTheme/core/BaseSlotControl.h"
#include "src/SlotGameTheme/core/ThemeEntrance.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarController.h"
#include "src/Systems/Lobby/LobbyThemeControl.h"
#include "src/Systems/ThemeSuspensionHeader/SuspensionHeaderBaseNode.h"
#include "src/UI/Popup/PopupController.h"
#include "tools/holdings/Holding.h"
#include "tools/scenario/LineBreaker.h"
#include "tools/scenario/Scenario.h"
#include "tools/scenario/ScenarioServer.h"
#include "tools/wander/MemoryWatch.h"
#include "tools/wander/TouchTargets.h"

#include <algorithm>
#include <cstdio>
#include <map>
#include <stdexcept>

namespace {

void visit(Scenario&, Scenario::Line& line)
{
    LobbyThemeControl::getInstance().enterTheme(static_cast<int>(line.number()));
}

// Throws instead of returning null, so callers may dereference the result at once.
std::shared_ptr<Player> player(Scenario& scenario)
{
    auto found = scenario.server().player();
    if (!found) throw std::runtime_error("nobody is logged in");
    return found;
}

BaseSlotControl& theme(Scenario& scenario)
{
    scenario.client();
    auto running = CurrentScene::getThemeCtl<BaseSlotControl>();
    if (!running) throw std::runtime_error("no theme is played");
    return *running;
}

/// The client pays what the player saw, the server what it knows of.
void expectCoins(Scenario& scenario, Scenario::Line& line)
{
    // Without an amount the server's own count is wanted, so only the client can be wrong. With
    // "coins 500", a client at 500 and a server at 400 fail.
    double client = User::getInstance().getCoins(), server = player(scenario)->coins;
    double wanted = line.empty() ? server : line.number();
    if (client != wanted || server != wanted)
        throw std::runtime_error(format("the client has %.0f coins, the server %.0f", client, server));
}

// What the player owns is compared last, so that a theme still loading or a spin under way is
// reported as that and not as a difference in holdings.
void expectRest(Scenario& scenario, Scenario::Line&)
{
    BaseSlotControl& running = theme(scenario);
    if (!running.isLoadingHidden() || running.isInEnterThemeProcess())
        throw std::runtime_error("the theme is being entered");
    if (running.isSpinOrFeatureState()) throw std::runtime_error("a spin or a feature is under way");
    std::string difference = Holding::difference(*player(scenario));
    if (!difference.empty()) throw std::runtime_error(difference);
}

void expectOwned(Scenario& scenario, Scenario::Line&)
{
    // Both differences are worked out before the loop starts, but only the first that is not empty
    // is reported: the player's comes before the header's.
    for (const std::string& difference :
         {Holding::difference(*player(scenario)), Holding::headerDifference()})
        if (!difference.empty()) throw std::runtime_error(difference);
}

// Looks at the last open dialog only. Null means that no clash is offered, also when no dialog is
// open.
Node* clashOffer()
{
    auto dialogs = PopupController::getInstance().openDialogs();
    return dialogs.empty() ? nullptr : dialogs.back()->find("match_dialog.root");
}

/// A popup, or the theme's view, where a wheel may wait to be turned. Most offers of a clash are declined,
/// which leaves the ladder its share of the spins.
Node* askingNode()
{
    // The chance is drawn anew at each call, so an offer that is still there at the next call may
    // get the other answer. The button itself is returned here, not the dialog around it.
    if (Node* offer = clashOffer()) return offer->find(Random::shared().chance(0.1) ? "btn_in" : "btn_out");
    auto dialogs = PopupController::getInstance().openDialogs();
    if (!dialogs.empty()) return dialogs.back().get();
    return SlotUIManager::getInstance().getMainView();
}

/// Answers what waits as a player does who tries one button after the other, and leaves a popup that stays.
class Answers {
public:
    void give()
    {
        constexpr int kPatience = 4;
        bool isPopup = !PopupController::getInstance().openDialogs().empty();
        Node* asking = askingNode();
        // A dialog that stays open has its buttons tried at the first three calls; at the fourth
        // its count is 4, the remainder 0, and the back key is pressed instead. The counts live as
        // long as this object does.
        if (isPopup && asking && ++tries_[asking->path()] % kPatience == 0) return Stage::shared().onBack();
        if (Button* button = leastTried(asking)) {
            ++tries_[button->path()];
            button->click();
        }
    }

private:
    Button* leastTried(const Node* asking)
    {
        Button* found = nullptr;
        TouchTargets targets; // from the top down, while a dialog's first button is the one to begin with
        for (auto target = targets.all().rbegin(); target != targets.all().rend(); ++target) {
            auto* button = dynamic_cast<Button*>(target->node.get());
            if (!button || !belongsTo(*button, asking)) continue;
            // An unknown path is entered with 0, so untried buttons go first. As the comparison is
            // strict, the button met first wins a tie: with counts 1, 0 and 0 the second is taken.
            if (!found || tries_[button->path()] < tries_[found->path()]) found = button;
        }
        return found;
    }

    /// An advert lies in the overlay. The sidebar and the ladder may have been lifted into a popup.
    static bool belongsTo(const Node& button, const Node* asking)
    {
        // The walk starts at the button itself, because the asking node may be that very button.
        // At each node the two exclusions come before the matches, so a sidebar inside the asking
        // popup is refused before the popup is reached. With a null asking node, only the overlay
        // and slot dialogs can match.
        for (const Node* above = &button; above; above = above->parent()) {
            if (above == ActivitySidebarController::getInstance().getSideBarNode()) return false;
            if (dynamic_cast<const SuspensionHeaderBaseNode*>(above)) return false;
            if (above == asking || above == &Stage::shared().overlay()) return true;
            if (dynamic_cast<const BaseSlotDialog*>(above)) return true;
        }
        return false;
    }

    std::map<std::string, int> tries_; // by the node's path, as a popup may open again
};

// Made to be appended to an error message: each dialog brings its own separator, and with none
// open the text is empty. A dialog without a popup key goes by its node name.
std::string openPopups()
{
    std::string names;
    for (const auto& dialog : PopupController::getInstance().openDialogs())
        names += "; open is " + (dialog->popupKey().empty() ? dialog->name() : dialog->popupKey());
    return names;
}

// Progress is read from the user's spin count: the outer loop runs once for each change of it, the
// inner one waits for the next change.
void spinMany(Scenario& scenario, Scenario::Line& line)
{
    constexpr double kUsual = 10, kLongest = 300; // seconds of a spin with all that it brings
    User& user = User::getInstance();
    double first = user.getSpinCount(), spins = line.number();
    // Must come after the number of spins has been read, since it takes what is left on the line.
    // No second number means no breaks.
    LineBreaker breaker(scenario, line.empty() ? 0 : static_cast<int>(line.number()));
    MemoryWatch memory;
    theme(scenario).enableAuto(true);
    // Spinning goes on past the wanted number until the breaker is done, so a script may see more
    // spins than it asked for.
    while (user.getSpinCount() < first + spins || !breaker.isDone()) {
        int before = user.getSpinCount();
        Answers answers;
        for (double waited = 0; user.getSpinCount() == before; waited += 1) {
            if (waited > kLongest)
                throw std::runtime_error(format("no spin after the %dth", before) + openPopups());
            // The second argument is the share of spins done: 25 of 50 give 0.5. It is 1 or more
            // once only the breaker keeps the loop going.
            breaker.step(1, (before - first) / spins);
            // Auto spin is left alone for its usual time, and buttons are pressed only when that
            // has passed. A clash offer is answered without this delay.
            if (waited > kUsual || clashOffer()) answers.give();
        }
        memory.look();
    }
    // Looked up again and not kept over the spins, so the step also fails here if no theme is
    // played any more.
    theme(scenario).enableAuto(false);
}

/// What the player owns may differ from what the server says.
void settle(Scenario& scenario, Scenario::Line& line)
{
    double longest = line.number();
    Answers answers;
    // The scenario moves before the first look, and the bound is included: "settle 5" looks up to
    // six times.
    for (double waited = 0; waited <= longest; waited += 1) {
        scenario.step(1);
        auto running = CurrentScene::getThemeCtl<BaseSlotControl>();
        // Without a running theme only the open lobby counts as rest, so the time between the two
        // is waited out.
        bool isAtRest = running ? running->isLoadingHidden() && !running->isInEnterThemeProcess() &&
                                      !running->isSpinOrFeatureState()
                                : CurrentScene::isInLobby();
        if (isAtRest && PopupController::getInstance().openDialogs().empty()) return;
        answers.give();
    }
    throw std::runtime_error("the player is neither in the lobby nor in a theme at rest");
}

/// As a player who wants to be on his way: by the back key, and where that does nothing by a button.
void dismiss(Scenario& scenario, Scenario::Line& line)
{
    constexpr double kQuiet = 3, kLongest = 120;
    double end = Clock::now() + kLongest;
    // Weak pointers, so that remembering a dialog does not keep it alive. One that is gone locks
    // to null and cannot equal the open one, so a popup opened again as a new object counts again.
    std::vector<std::weak_ptr<CreatorNode>> met;
    std::string names;
    bool isStubborn = false;
    Answers answers;
    for (double quiet = 0; quiet < kQuiet; quiet += 1) {
        scenario.step(1);
        auto dialogs = PopupController::getInstance().openDialogs();
        if (dialogs.empty()) continue;
        if (Clock::now() > end) throw std::runtime_error("one dialog after the other:" + names);
        // The loop still adds 1 after this, so two further steps without a dialog end it; three
        // are needed if none opens at all.
        quiet = 0;
        auto top = dialogs.back();
        bool isNew = std::ranges::none_of(met, [&](const auto& dialog) { return dialog.lock() == top; });
        if (isNew) {
            met.push_back(top);
            names += " " + (top->popupKey().empty() ? top->name() : top->popupKey());
        }
        // Alternates while the same dialog stays: back key when it is new, then a button, then the
        // back key again.
        isStubborn = !isNew && !isStubborn;
        isStubborn ? answers.give() : Stage::shared().onBack();
    }
    if (line.empty()) return void(printf("%zu dialogs:%s\n", met.size(), names.c_str()));
    // The number is an upper limit: "dismiss 2" accepts none, one or two dialogs and fails at the
    // third.
    if (met.size() > static_cast<size_t>(line.number()))
        throw std::runtime_error(std::to_string(met.size()) + " dialogs opened:" + names);
}

// The value is of no interest; the initializer is there to run the registrations.
const bool areAdded = [] {
    const auto add = Scenario::addStep;
    add("visit", "visit THEME: enters a slot theme, as a tap on its icon does", visit);

    add("spins",
        "spins NUMBER [BREAKS]: so many by auto spin, free spins too, while the line breaks so many times; "
        "what waits is answered by its buttons, and one clash in ten is joined",
        spinMany);
    add("settle",
        "settle SECONDS: what waits is answered until the theme rests or the lobby is open, at most so long",
        settle);
    add("dismiss",
        "dismiss [MOST]: the dialogs that open by themselves are closed, and may be so many; without a "
        "number "
        "they are printed",
        dismiss);
    // Any word but "older" selects the framework.
    add("base", "base older | framework: what slot themes run on that exist on both; before they are entered",
        [](Scenario&, Scenario::Line& line) { ThemeEntrance::prefersOlderBase = line.word() == "older"; });
#ifdef VEXA_QA
    add("qa", "qa: slot themes have the testers' button; before it is entered",
        [](Scenario&, Scenario::Line&) { Config::ZRV_PACKAGE_ENABLED = true; });
#endif
    Scenario::addExpectation(
        "coins", "coins [AMOUNT]: client and server have so many for the player; without one, as many",
        expectCoins);
    Scenario::addExpectation(
        "rest", "rest: nothing is under way in the theme, and the player owns what the server says",
        expectRest);
    Scenario::addExpectation("owned", "owned: the player owns what the server says, and the header shows it",
                             expectOwned);
    return true;
}();

} // namespace

#include "tools/wander/Watch.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/scene/Stage.h"
#include "engine/widgets/Button.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/User.h"
#include "src/Network/Socket.h"
#include "src/SlotGameTheme/core/BaseSlotControl.h"
#include "src/Systems/Activity/Boards/GameBoard.h"
#include "src/Systems/CommonRewards/Balance.h"
#include "src/Systems/HeaderFooter/HeaderFooterControl.h"
#include "src/UI/Popup/OnScreen.h"
#include "src/UI/Popup/PopupController.h"
#include "tools/holdings/Holding.h"
#include "tools/scenario/Scenario.h"
#include "tools/scenario/ScenarioServer.h"
#include "tools/wander/TouchTargets.h"

#include <stdexcept>
#include <utility>

namespace {

constexpr double kPatience = 30;        // seconds without an answer
constexpr double kPatienceOffline = 60; // until a dialog tells of the lost line
constexpr int kTries = 20;              // touches within them, of which many are the back key
constexpr double kSettling = 60; // seconds until a client that has just started holds all that it needs
constexpr double kLongestSpin = 120, kLongestCount = 20, kLongestFlight = 8;
/// A lost reply's time limit, and then half a minute in which only the balance credits what is won.
constexpr double kLongestDisturbance = 60;

/// The client sends these without a player.
bool isByItself(const std::string& command)
{
    return command == "keepalive" || command == "login" || command == "reconnect";
}

bool isSpinning()
{
    auto theme = CurrentScene::getThemeCtl<BaseSlotControl>();
    return theme && (theme->isSpinOrFeatureState() || theme->isInEnterThemeProcess());
}

/// A dialog holds up the theme.
bool isPaused()
{
    return !PopupController::getInstance().openDialogs().empty();
}

size_t screenNow()
{
    size_t sum = TouchTargets().signature();
    for (Scene* root : {&Stage::shared().overlay(), Stage::shared().scene()})
        if (root) sum = sum * 31 + std::hash<std::string>()(root->name()) + root->children().size();
    sum = sum * 31 + PopupController::getInstance().openDialogs().size();
    return sum * 31 + Socket::getInstance().isConnected();
}

/// The player sees each bet that the reels make by themselves, and could have stopped them.
void checkBet()
{
    auto theme = CurrentScene::getThemeCtl<BaseSlotControl>();
    ThemeFooter* footer = theme && theme->isWatched() ? theme->getFooter() : nullptr;
    std::string cover = footer ? TouchTargets::coverOf(footer->need("spin_node.spin_btn")) : "";
    if (!cover.empty()) errors::report("a bet was made beneath it", cover);
}

} // namespace

void Watch::look(Scenario& scenario, bool isTouch)
{
    touches_ += isTouch;
    readSent(scenario);
    checkAnswers();
    checkSpin();
    checkSpinButton();
    checkBoard();
    checkWins();
    checkHoldings(scenario);
    checkHeader();
    checkCorrections();
    if (Clock::now() > settled_) memory_.look();
}

void Watch::forgive()
{
    changed_ = free_ = equal_ = unheld_ = shown_ = spun_ = ready_ = Clock::now();
    settled_ = Clock::now() + kSettling;
    touches_ = 0;
    wins_.clear();
}

void Watch::onStart()
{
    isMisinformed_ = false;
    corrections_ = 0;
    EventCenter::registerEvent(EVENTNAMES::THEME::SPIN_START, "wanderer", [](const Value&) { checkBet(); });
    popupKeys_ = PopupController::getInstance().keys();
    PopupController::getInstance().opened = [this](const std::string& key) { popups_.insert(key); };
}

void Watch::disturb()
{
    disturbed_ = Clock::now();
    mayBeCorrected_ = true;
}

void Watch::misinform()
{
    disturb();
    isMisinformed_ = true;
}

void Watch::disturbNext(const std::string& command, bool isSpoilt)
{
    faults_[command] |= isSpoilt;
}

void Watch::readSent(Scenario& scenario)
{
    for (const Value& message : std::exchange(scenario.server().network().sent, {})) {
        std::string command = message[1].text();
        requests_ += !isByItself(command);
        purchaseRequests_ += command == "check_new_pay" || command == "new_pay" || command == "collect_store";
        moves_ += command == "enter_theme" || command == "out_of_theme";
        ++commands_[command];
        wasWinning_ |= command == "batch_spin";
        if (command == "consume_chips") disturb(); // the client takes the price from the reply's balance
        if (command == "reconnect") disturb();     // its reply may not know of the spin that is sent again
        if (command == "login") equal_ = Clock::now(); // which tells everything anew
        if (faults_.contains(command)) disturb();      // a late reply has the balance refreshed
        logs::debug("sent " + command);
    }
    // It may have met a request that was under way already, and one that got no reply leaves it for the next.
    std::erase_if(faults_, [&](const auto& fault) {
        auto& server = scenario.server();
        if (server.network().hasFault(fault.first) || server.server().willRefuse(fault.first)) return false;
        disturb();
        isMisinformed_ |= fault.second;
        return true;
    });
}

void Watch::checkAnswers()
{
    size_t screen = screenNow() + requests_;
    if (screen != std::exchange(screen_, screen)) {
        changed_ = Clock::now();
        touches_ = 0;
    }
    double patience = Socket::getInstance().isConnected() ? kPatience : kPatienceOffline;
    if (touches_ >= kTries && Clock::now() > changed_ + patience)
        throw std::runtime_error(format("nothing has answered for %.0f seconds and %d touches",
                                        Clock::now() - changed_, touches_));
}

/// Client and server agree whenever no spin or prize is under way, a moment for a reply aside.
void Watch::checkHoldings(Scenario& scenario)
{
    auto player = Socket::getInstance().isConnected() ? scenario.server().player() : nullptr;
    std::string difference = player && !isMisinformed_ ? Holding::difference(*player) : "";
    if (difference != std::exchange(difference_, difference))
        logs::debug(difference.empty() ? "client and server agree" : difference);
    bool isHeld = Balance::getInstance().isHeld();
    if (!isHeld || isPaused()) unheld_ = Clock::now();
    // The ladder's prize may wait for the end of free games.
    if (Clock::now() > unheld_ + kLongestSpin) throw std::runtime_error("a prize was never credited");
    if (difference.empty() || isSpinning() || isHeld || scenario.server().network().isLate())
        equal_ = Clock::now();
    if (Clock::now() > equal_ + kLongestCount) throw std::runtime_error(difference);
}

void Watch::checkHeader()
{
    std::string difference = isMisinformed_ ? "" : Holding::headerDifference();
    if (difference.empty() || isSpinning()) shown_ = Clock::now();
    // Twice in a row, since a single look may fall into a flight after a long step.
    if (std::exchange(headerDifference_, difference) != difference) shown_ = Clock::now();
    if (Clock::now() > shown_ + kLongestFlight) throw std::runtime_error(difference);
}

/// A balance from the server would hide a prize that was paid twice or not at all. So it may correct the
/// client only after a disturbance, or when the player has left in the middle of a win.
void Watch::checkCorrections()
{
    Scene* scene = Stage::shared().scene();
    bool moves = std::exchange(movesSeen_, moves_) != moves_; // a theme that is being left no longer spins
    if ((scene_.get() != scene || moves) && wasWinning_) disturb();
    scene_ = scene ? Handle<Node>(*scene) : Handle<Node>();
    wasWinning_ = isSpinning() || Balance::getInstance().isHeld() ||
                  HeaderFooterControl::getInstance().unshownCoins() > 0;

    // A prize that crosses a spin's or an entrance's balance is settled by asking the server.
    constexpr double kCrossing = 3; // seconds
    const Balance& balance = Balance::getInstance();
    if (std::exchange(prizes_, balance.holdCount()) != balance.holdCount() || balance.isHeld())
        prized_ = Clock::now();
    if (moves) moved_ = Clock::now();
    bool hasMoved = Clock::now() < moved_ + 0.1; // its balance is still on the way
    if ((hasMoved || wasSpinning_ || isSpinning()) && Clock::now() < prized_ + kCrossing && prizes_ > 0)
        disturb();
    wasSpinning_ = isSpinning();

    int corrections = User::getInstance().correctionCount();
    if (std::exchange(corrections_, corrections) < corrections && !mayBeCorrected_ && !isMisinformed_)
        throw std::runtime_error(
            "the server's balance corrected the client, although nothing had gone wrong");
    bool isSettled = Socket::getInstance().isConnected() && difference_.empty();
    if (isSettled && Clock::now() > disturbed_ + kLongestDisturbance) mayBeCorrected_ = false;
}

/// A spin, with the features that it brings, asks the server for something again and again until it ends.
void Watch::checkSpin()
{
    if (!isSpinning() || isPaused() || requests_ != std::exchange(spinRequests_, requests_))
        spun_ = Clock::now();
    if (Clock::now() > spun_ + kLongestSpin)
        throw std::runtime_error(format("a spin has not ended for %.0f seconds", kLongestSpin));
}

/// In a theme at rest, the player can spin.
void Watch::checkSpinButton()
{
    auto theme = CurrentScene::getThemeCtl<BaseSlotControl>();
    ThemeFooter* footer = theme && theme->isLoadingHidden() ? theme->getFooter() : nullptr;
    bool isAtRest = footer && !theme->isLeft() && !isSpinning() && !isPaused();
    if (!isAtRest || footer->need<Button>("spin_node.spin_btn").isEnabled()) ready_ = Clock::now();
    if (Clock::now() > ready_ + kLongestCount) throw std::runtime_error("the spin button stays off");
}

/// What the player has won ends by itself, and until then no dialog opens. Beneath one it stands still.
void Watch::checkWins()
{
    std::map<const Node*, double> wins;
    for (const Node* win : OnScreen::seenOn(Layer::Win)) {
        double since = wins_.contains(win) && !isPaused() ? wins_[win] : Clock::now();
        if (Clock::now() > since + kPatience)
            throw std::runtime_error("a win holds the screen: " + win->name());
        wins[win] = since;
    }
    wins_ = std::move(wins);
}

/// No move takes that long; while a dialog is open over the board, it waits for the player, and without a
/// connection for the answer. Automatic fire keeps the fishing game's board busy, with a request for each
/// shot.
void Watch::checkBoard()
{
    auto dialogs = PopupController::getInstance().openDialogs();
    auto board = dialogs.empty() ? nullptr : std::dynamic_pointer_cast<GameBoard>(dialogs.back());
    bool hasAsked = requests_ != std::exchange(boardRequests_, requests_);
    bool isAnswered = Socket::getInstance().isConnected();
    if (!board || !board->isBusy() || hasAsked || !isAnswered) free_ = Clock::now();
    if (Clock::now() > free_ + kLongestCount) throw std::runtime_error("the board takes no more moves");
}

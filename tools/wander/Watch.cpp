#include "tools/wander/Watch.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/scene/Stage.h"
#include "src/Model/User.h"
#include "src/Network/Socket.h"
#include "src/SlotGameTheme/core/BaseSlotControl.h"
#include "src/Systems/HeaderFooter/HeaderFooterControl.h"
#include "src/UI/Popup/PopupController.h"
#include "tools/Scenario.h"
#include "tools/ScenarioServer.h"
#include "tools/wander/TouchTargets.h"

#include <stdexcept>
#include <utility>

namespace {

constexpr double kPatience = 30;        // seconds without an answer
constexpr double kPatienceOffline = 60; // until a dialog tells of the lost line
constexpr int kTries = 10;              // touches within them
constexpr double kSettling = 60; // seconds until a client that has just started holds all that it needs
constexpr double kLongestSpin = 120, kLongestCount = 20;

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

/// A dialog holds up the theme, and perhaps a prize.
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

} // namespace

void Watch::look(Scenario& scenario, bool isTouch)
{
    touches_ += isTouch;
    readSent(scenario);
    checkAnswers();
    checkSpin();
    checkCoins(scenario);
    if (Clock::now() > settled_) memory_.look();
}

void Watch::forgive()
{
    changed_ = equal_ = spun_ = Clock::now();
    settled_ = Clock::now() + kSettling;
    touches_ = 0;
}

void Watch::readSent(Scenario& scenario)
{
    for (const Value& message : std::exchange(scenario.server().network().sent, {})) {
        std::string command = message[1].text();
        requests_ += !isByItself(command);
        moves_ += command == "enter_theme" || command == "out_of_theme";
        ++commands_[command];
        logs::debug("sent " + command);
    }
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

/// Client and server agree whenever nothing is under way, a moment for a reply or a flight of coins aside.
void Watch::checkCoins(Scenario& scenario)
{
    const User& user = User::getInstance();
    bool isPlaying = user.hasUserID() && Socket::getInstance().isConnected();
    auto player = isPlaying ? scenario.server().server().players().get(user.getUserID()) : nullptr;
    double coins = user.getCoins() + HeaderFooterControl::getInstance().unshownCoins();
    double apart = player ? coins - player->coins : 0;
    if (apart != std::exchange(apart_, apart))
        logs::debug(format("the player has %.0f coins, the server says %.0f", coins, coins - apart));
    if (apart == 0 || isSpinning() || isPaused()) equal_ = Clock::now();
    if (Clock::now() > equal_ + kLongestCount)
        throw std::runtime_error(
            format("the player has %.0f coins, the server says %.0f", coins, coins - apart));
}

/// A spin, with the features that it brings, asks the server for something again and again until it ends.
void Watch::checkSpin()
{
    if (!isSpinning() || isPaused() || requests_ != std::exchange(spinRequests_, requests_))
        spun_ = Clock::now();
    if (Clock::now() > spun_ + kLongestSpin)
        throw std::runtime_error(format("a spin has not ended for %.0f seconds", kLongestSpin));
}

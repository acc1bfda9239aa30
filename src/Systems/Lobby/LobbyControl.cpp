#include "src/Systems/Lobby/LobbyControl.h"

#include "src/Common/CurrentScene.h"
#include "src/Common/DataFile.h"
#include "src/Common/RunningTheme.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Controllers/Login/LoginControl.h"
#include "src/HControllers/Jukebox.h"
#include "src/Model/User.h"
#include "src/Network/Socket.h"
#include "src/Ports/Services.h"
#include "src/Systems/HeaderFooter/HeaderFooterControl.h"
#include "src/Systems/Lobby/LobbyScene.h"
#include "src/Systems/Lobby/LobbyThemeControl.h"
#include "src/UI/Popup/PopupController.h"

namespace {

const Value kFromTheme = "Theme", kForBalance = "Balance";
constexpr double kPatience = 3; // seconds

/// The player may have less or more than the server says: reels roll, or a dialog holds a prize.
bool isPlaying()
{
    auto theme = RunningTheme::get();
    return !PopupController::getInstance().openDialogs().empty() ||
           (CurrentScene::inTheme() &&
            (!theme || theme->isSpinOrFeatureState() || theme->isEnterThemePauseLocked()));
}

} // namespace

LobbyControl::LobbyControl()
{
    on("enter_lobby", &LobbyControl::onEnterLobby);
    on("batch_spin", &LobbyControl::onBatchSpin);
    Services::provideAction("LobbyControl.sendEnterLobby", *this,
                            [this](const Value& from) { sendEnterLobby(from); });
    Services::provideAction("LobbyControl.initScene", *this, [this](const Value& request) {
        initScene(request["from"].text(), request["stopMusic"].boolean());
    });
    Services::provideValue("LobbyControl.canOpen", *this, [](const Value&) {
        return Value(dataFile::exists("lobby/ui/lobby") &&
                     dataFile::exists("header_footer_v2/style1/ui/header"));
    });
    Services::provideAction("LobbyControl.playLobbyMusic", *this, [this](const Value&) { playLobbyMusic(); });
    Services::provideValue("LobbyControl.getPopupStatus", *this, [](const Value&) {
        return Value(!PopupController::getInstance().openDialogs().empty());
    });
    Services::provideAction("LobbyControl.reset", *this, [this](const Value&) {
        fromScene_.clear();
        User::getInstance().setIsReady(false);
    });
}

void LobbyControl::sendEnterLobby(const Value& from)
{
    Value fields = from.isTable() ? from : Value{{"from", from}};
    latest_ = fields["from"];
    if (latest_ != kFromTheme) return Socket::getInstance().send("enter_lobby", fields);
    auto open = [this] {
        if (CurrentScene::inTheme()) initScene(CurrentScene::kTheme, true);
    };
    auto openAnyway = [this, open] {
        open();
        refreshBalance(); // a win may have been booked that the player did not see
    };
    return_.send("enter_lobby", fields, {open, openAnyway}, kPatience);
}

void LobbyControl::refreshBalance()
{
    if (balance_.waiting()) return;
    auto later = [this] {
        auto askAgain = [this] {
            if (CurrentScene::isInLobby() || CurrentScene::inTheme()) refreshBalance();
        };
        TimerCallFunc::addCallFunc(askAgain, kPatience, *this, "askAgain");
    };
    if (isPlaying()) return later();
    latest_ = kForBalance;
    balance_.send("enter_lobby", {{"from", latest_}}, {[] {}, later}, kPatience);
}

/// The reply to a spin that the player did not wait for.
void LobbyControl::onBatchSpin(const Value&)
{
    if (CurrentScene::isInLobby()) refreshBalance();
}

void LobbyControl::onEnterLobby(const Value& reply)
{
    LobbyThemeControl::getInstance().onEnterLobby(reply);
    bool isFromTheme = reply["from"] == kFromTheme, isForBalance = reply["from"] == kForBalance;
    bool isAtRest = isForBalance ? !isPlaying() : isFromTheme || CurrentScene::isInLobby();
    // Who left a theme in the middle of a win has it already. A reply that comes late tells an old balance.
    if (isAtRest && reply["from"] == latest_) {
        HeaderFooterControl::getInstance().takeBalance(reply["coins"]);
        User::getInstance().setChips(reply, true);
        balance_.finish();
    }
    if (isFromTheme) return return_.finish();
    if (isForBalance) return;
    bool wasInTheme = CurrentScene::inTheme();
    LoginControl::getInstance().onEnterLobby(reply);
    if (wasInTheme && CurrentScene::isInLobby()) refreshBalance(); // the server led the player out
}

void LobbyControl::initScene(const std::string& fromSceneName, bool stopMusic)
{
    if (stopMusic) playLobbyMusic();
    fromScene_ = fromSceneName;
    Stage::shared().runScene(std::make_shared<LobbyScene>());
    User::getInstance().setIsReady(true);
}

void LobbyControl::playLobbyMusic()
{
    Jukebox::playMusic("lobby_lobby");
}

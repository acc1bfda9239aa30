/*
 * Handles the way into the lobby: the request to the server, its reply, the balance it brings and
 * the change of scene. A return from a theme is special, because the lobby opens on the reply or,
 * if that is late, after three seconds. Other requests are simply sent, and LoginControl takes up
 * their replies. Replies may be old, so a balance is taken over only from the awaited return and
 * otherwise leads to a refresh. Other code reaches these methods through the ports filled in the
 * constructor.
 */
#include "src/Systems/Lobby/LobbyControl.h"

#include "src/Common/CurrentScene.h"
#include "src/Common/DataFile.h"
#include "src/Common/Feature.h"
#include "src/Controllers/Login/LoginControl.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/HControllers/Jukebox.h"
#include "src/Model/User.h"
#include "src/Network/Socket.h"
#include "src/Ports/Lobby.h"
#include "src/Systems/ChargeBonus/ChargeBonusController.h"
#include "src/Systems/CommonRewards/Balance.h"
#include "src/Systems/Lobby/LobbyScene.h"
#include "src/Systems/Lobby/LobbyThemeControl.h"
#include "src/UI/Popup/PopupController.h"

namespace {

// Marks a return from a theme, in the request's "from" and in the reply's.
const Value kFromTheme = "Theme";

/// Boosters that were paid for and never started come first. Running ones are recalled after a login.
void queueBoosterPopup(bool isLogin)
{
    auto& boosters = ChargeBonusController::getInstance();
    // Returns early so that a second dialog is not added while one is in the list.
    if (PopupController::getInstance().checkPopupListHasAct("ChargeBonusDialog")) return;
    if (!boosters.createChargeBonusDialog() && isLogin) boosters.createAllThemeUnlockDialog();
}

} // namespace

const Feature<LobbyControl> lobbyFeature;

LobbyControl::LobbyControl() : Controller(ResetTurn::LobbyControl)
{
    on("enter_lobby", &LobbyControl::onEnterLobby);
    on("batch_spin", &LobbyControl::onBatchSpin);
    Ports::Lobby::refreshBalance.provide(*this, [] { Balance::getInstance().refresh(); });
    Ports::Lobby::compareBalance.provide(*this, [] {
        Balance& balance = Balance::getInstance();
        double told = User::getInstance().serverCoins;
        // A server balance of 0 counts as unknown, and a held balance is left alone because it is
        // meant to differ for a while.
        if (told > 0 && !balance.isHeld() && Balance::differs({{"coins", told}})) balance.refresh();
    });
    Ports::Lobby::sendEnterLobby.provide(*this, &LobbyControl::sendEnterLobby);
    Ports::Lobby::initScene.provide(*this, &LobbyControl::initScene);
    Ports::Lobby::playLobbyMusic.provide(*this, &LobbyControl::playLobbyMusic);
    Ports::Lobby::isEnteredLobby.provide(*this, [] { return User::getInstance().getIsReady(); });
    // The lobby can open only when the layouts of both the lobby and the header are there.
    Ports::Lobby::canOpen.provide(*this, [] {
        return dataFile::exists("lobby/ui/lobby") && dataFile::exists("header_footer_v2/style1/ui/header");
    });
}

void LobbyControl::reset()
{
    fromScene_.clear();
    User::getInstance().setIsReady(false);
}

void LobbyControl::sendEnterLobby(const Value& request)
{
    constexpr double kTimeToAnswer = 3;
    if (request["from"] != kFromTheme) return Socket::getInstance().send("enter_lobby", request);
    // Remembered to tell later whether the balance was held again between the request and its
    // reply.
    holdCount_ = Balance::getInstance().holdCount();
    auto open = [this] {
        // The player may have left the theme by the time the answer or the time limit comes, and
        // the lobby must not be opened over another scene.
        if (CurrentScene::inTheme()) initScene(CurrentScene::kTheme, true);
    };
    auto openAnyway = [open] {
        open();
        Balance::getInstance().refresh(); // a win may have been booked that the player did not see
    };
    return_.send("enter_lobby", request, {open, openAnyway}, kTimeToAnswer);
}

/// The reply to a spin that the player did not wait for.
void LobbyControl::onBatchSpin(const Value&)
{
    if (CurrentScene::isInLobby()) Balance::getInstance().refresh();
}

// The order of the checks matters. A reply to a balance request stops after the theme data, an
// awaited return opens the lobby, and a late reply to a return stops before the login code.
void LobbyControl::onEnterLobby(const Value& reply)
{
    LobbyThemeControl::getInstance().onEnterLobby(reply);
    if (reply["from"].text() == Balance::kFrom) return;
    if (reply["from"] == kFromTheme && return_.waiting()) {
        // It holds the win of a player who left during the count-up, but no prize that was claimed since.
        Balance& balance = Balance::getInstance();
        // If the count was 4 at sending and is 5 now, something was held since and the reply's
        // balance is out of date. A fresh one is then requested.
        bool isCurrent = balance.holdCount() == holdCount_ && !balance.isHeld();
        if (isCurrent) balance.take(reply);
        if (!isCurrent || Balance::differs(reply)) balance.refresh();
        // Finishing the request runs `open`, so the balance is settled before the lobby scene is
        // made.
        return return_.finish();
    }
    // Any other reply may be an old one, so its balance is only a hint.
    if (!CurrentScene::inTheme() && Balance::differs(reply)) Balance::getInstance().refresh();
    if (reply["from"] == kFromTheme) return;
    // Has to be read before the login code runs, since that may change the scene.
    bool wasInTheme = CurrentScene::inTheme();
    LoginControl::getInstance().onEnterLobby(reply);
    if (wasInTheme && CurrentScene::isInLobby())
        Balance::getInstance().refresh(); // the server led the player out
}

// The scene is started and the user marked ready before the events go out, so a listener that asks
// isEnteredLobby gets true.
void LobbyControl::initScene(const std::string& fromSceneName, bool stopMusic)
{
    if (stopMusic) playLobbyMusic();
    fromScene_ = fromSceneName;
    Stage::shared().runScene(std::make_shared<LobbyScene>());
    User::getInstance().setIsReady(true);
    // Coming from any scene but a theme or the coin pusher counts as a login.
    bool isLogin = fromSceneName != CurrentScene::kTheme && fromSceneName != CurrentScene::kCoinPusher;
    queueBoosterPopup(isLogin);
    for (const char* event : {EVENTNAMES::LOBBY::ON_SCENE_ENTER, EVENTNAMES::HEADER::ON_ENTER_LOBBY,
                              EVENTNAMES::LOBBY::ON_STAGE_READY})
        EventCenter::pushEvent(event, {{"is_login", isLogin}});
}

void LobbyControl::playLobbyMusic()
{
    Jukebox::playMusic("lobby_lobby");
}

#include "src/Systems/Lobby/LobbyControl.h"

#include "src/Common/CurrentScene.h"
#include "src/Common/Jukebox.h"
#include "src/Common/Services.h"
#include "src/Controllers/LoginControl.h"
#include "src/Model/User.h"
#include "src/Network/Socket.h"
#include "src/Systems/HeaderFooter/HeaderFooterControl.h"
#include "src/Systems/Lobby/LobbyScene.h"
#include "src/Systems/Lobby/LobbyThemeControl.h"
#include "src/Systems/Lobby/TimeBonusControl.h"

LobbyControl::LobbyControl()
{
    on("enter_lobby", &LobbyControl::onEnterLobby);
    Services::provideValue("LobbyControl.sendEnterLobby", *this, [this](const Value& from) {
        sendEnterLobby(from);
        return Value();
    });
    Services::provideValue("LobbyControl.initScene", *this, [this](const Value& request) {
        initScene(request["from"].text(), request["stopMusic"].boolean());
        return Value();
    });
    Services::provideValue("LobbyControl.playLobbyMusic", *this, [this](const Value&) {
        playLobbyMusic();
        return Value();
    });
    Services::provideValue("LobbyControl.reset", *this, [this](const Value&) {
        fromScene_.clear();
        return Value();
    });
}

void LobbyControl::sendEnterLobby(const Value& from)
{
    Socket::getInstance().send("enter_lobby", from.isTable() ? from : Value{{"from", from}});
}

void LobbyControl::onEnterLobby(const Value& reply)
{
    LobbyThemeControl::getInstance().onEnterLobby(reply);
    if (reply["from"].text() != "Theme") return LoginControl::getInstance().onEnterLobby(reply);
    // Who left a theme in the middle of a win has it already.
    HeaderFooterControl::getInstance().takeBalance(reply["coins"]);
    initScene(CurrentScene::kTheme, true);
}

void LobbyControl::initScene(const std::string& fromSceneName, bool stopMusic)
{
    if (stopMusic) playLobbyMusic();
    fromScene_ = fromSceneName;
    Stage::shared().runScene(std::make_shared<LobbyScene>());
}

void LobbyControl::playLobbyMusic()
{
    Jukebox::playMusic("lobby_lobby");
}

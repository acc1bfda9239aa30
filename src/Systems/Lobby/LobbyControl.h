#pragma once

#include "engine/core/Singles.h"
#include "src/Network/Controller.h"
#include "src/Network/Pending.h"

/// Leads the player into the lobby: after the login, and back from a theme.
///
/// Others reach it by name: "LobbyControl.sendEnterLobby" asks the server for the lobby, and
/// "LobbyControl.initScene" opens it; "LobbyControl.playLobbyMusic" begins its music anew.
class LobbyControl : public Controller {
public:
    static LobbyControl& getInstance() { return Singles::get<LobbyControl>(); }

    /// `from` says where the player comes from: LobbyFrom, or "Theme" with the `themeid`.
    void sendEnterLobby(const Value& from);
    /// Takes over what the server says that the player has, once nothing is under way: when the reply that
    /// should have told it was lost, or came late or twice.
    void refreshBalance();
    /// `stopMusic`: unless the lobby's music plays already.
    void initScene(const std::string& fromSceneName, bool stopMusic);
    void playLobbyMusic();
    /// The name of the scene before the lobby; empty after a login.
    const std::string& fromScene() const { return fromScene_; }

private:
    friend class Singles;
    LobbyControl();
    void onEnterLobby(const Value& reply);
    void onBatchSpin(const Value& reply);

    std::string fromScene_;
    Pending<> return_; // from a theme
    Pending<> balance_;
    Value latest_; // request: where from
};

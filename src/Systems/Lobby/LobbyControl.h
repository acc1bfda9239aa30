#pragma once

#include "engine/core/Singles.h"
#include "src/Network/Controller.h"
#include "src/Network/Pending.h"

/// Leads the player into the lobby: after the login, and back from a theme.

class LobbyControl : public Controller, public Single<LobbyControl> {
public:
    LobbyControl();

    /// The request says where the player comes `from`: a LobbyFrom, or "Theme" with the `themeid`.
    void sendEnterLobby(const Value& request);
    /// Opens the lobby scene. `stopMusic` stops the current music, unless it is the lobby's.
    void initScene(const std::string& fromSceneName, bool stopMusic);
    void playLobbyMusic();
    void reset() override;
    /// The name of the scene before the lobby; empty after a login.
    const std::string& fromScene() const { return fromScene_; }
    /// A skeleton that covers the lobby ("animation1") and uncovers it ("animation2").
    static const char* getLobbyTransition() { return "lobby/spines/transition/spine"; }

private:
    void onEnterLobby(const Value& reply);
    void onBatchSpin(const Value& reply);

    std::string fromScene_;
    int holdCount_ = 0;                       // of the Balance, when the player left the theme
    Pending<> return_{Unanswered::EndAtOnce}; // from a theme
};

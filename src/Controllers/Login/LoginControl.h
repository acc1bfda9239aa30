#pragma once

#include "engine/core/Singles.h"
#include "src/Controllers/Login/LoginEntrance.h"
#include "src/Controllers/Login/LoginOrder.h"
#include "src/Controllers/Login/LoginPolicy.h"
#include "src/Controllers/Login/LoginPushToken.h"
#include "src/Controllers/Login/LoginRegion.h"
#include "src/Controllers/Login/LoginSavedGames.h"
#include "src/Controllers/Login/LoginTasks.h"
#include "src/Controllers/Login/LoginVersionGate.h"
#include "src/Network/Controller.h"

/// Logs the player in, keeps the session through lost connections, long absences and new days, and opens the
/// lobby. Each base class adds one further topic.
class LoginControl : public Controller,
                     public LoginOrder,
                     public LoginPolicy,
                     public LoginPushToken,
                     public LoginRegion,
                     public LoginSavedGames,
                     public LoginVersionGate,
                     public Single<LoginControl> {
public:
    LoginControl();

    /// Sends the login over the open connection; without one, it goes out as soon as there is one.
    void login(const Value& extraData = {}) override;
    /// The session starts over: with the login screen, and over a new connection if so wanted.
    void reLogin();
    void reLaunch();
    /// Whether the player is logged in, in this session or in the one before a login that is under way.
    bool isLogined() const { return state_ == State::Logined; }

    // --- The loading screen and the way to the lobby ---
    void showLoginScene();
    void setLoadingUI(Handle<LoadingView> view) { entrance_.setLoadingUI(view); }
    Handle<LoadingView> getLoadingUI() const { return entrance_.view(); }
    /// The lobby hands over the reply to its request.
    void onEnterLobby(const Value& reply) { entrance_.onEnterLobby(reply); }
    void checkEnterGame() { entrance_.checkEnterGame(); }
    /// Loading ends with a button for new players, whose first coins are still to be collected.
    bool isLoadingOverShowLetsPlay() const;
    void stopDownloadSchedule() { entrance_.downloads().stopDownloadSchedule(); }
    auto getForceDownData() const { return entrance_.downloads().getForceDownData(); }
    void showLoading(const std::function<void()>& callback) { LoginEntrance::showLoading(callback); }
    void tryPlayLabelAction();
    /// The loading screen, if it is there, shows its progress or its sign-in buttons.
    void showLoginProgressView();
    void showLoginBtnView();
    /// Whether the list of packages that came with the program is loaded.
    bool isPackageVersionMerged() const { return finshResMerge_; }
    /// The loading screen leaves, and the controller forgets it.
    void GoogleLoggedIn();

    /// The callback runs once, when the application next returns to the foreground.
    void setNotificationCallback(Once<> callback) { tasks_.notificationCallback = std::move(callback); }
    void exitGame();

private:
    friend class LoginEntrance;
    enum class State { New, Due, Logined };

    void listen();

    void onSocketState(MessageType type);
    void onSocketOpen();
    void mergePackageVersions();
    void startOver();
    void onForcedLogout();
    void onKickedOff();
    void reconnect();
    void sendReconnect();
    void requestLobby(const char* from);

    bool isRefused(const Value& reply);
    void onLogin(const Value& reply);
    void afterLogin(const Value& reply);
    void reportPushToken();
    void askForUpdate();
    void checkErrorUser();
    void onReconnect(const Value& reply);
    void resume();
    void onJsonConfig(const Value& reply);
    void onEntered();

    void onPlatformLoginFailed(const std::string& platform);
    void onPlatformConnect(const std::string& platform);
    void popFaceBindSuccess(const std::string& platform);

    static inline int mainSceneShowCount = 0; // controllers that this process has made
    State state_ = State::New;
    LoginEntrance entrance_{*this};
    LoginTasks tasks_{*this};
    double lastReconnectTs_ = -1;   // on the clock, in seconds
    bool hasSaidReconnect_ = false; // over this connection
    std::string loginUuid_;         // the device id in the latest login
    std::string platformOfLogin_;   // whose account brought the login that is under way; "" for none
    bool finshResMerge_ = false;
    bool hasOfferedUpdate_ = false; // in this run; a forced one comes with each login
};

#pragma once

#include "src/Controllers/Login/LoadingView.h"
#include "src/Controllers/Login/LoginDownloads.h"

class LoginControl;

/// Why the lobby was asked for, as request and reply say it.
namespace LobbyFrom {
inline constexpr const char* Login = "login";
inline constexpr const char* Reconnect = "reconnect"; // the player is in the game already
} // namespace LobbyFrom

/// Leads from the lobby's reply to the open lobby: downloads packages behind the loading screen, and runs the
/// steps that must come first.
class LoginEntrance {
public:
    explicit LoginEntrance(LoginControl& login) : login_(login) {}

    void setLoadingUI(Handle<LoadingView> view);
    Handle<LoadingView> view() const { return view_; }

    void onEnterLobby(const Value& reply);
    /// Opens the lobby if nothing blocks it any more. Safe to call at any time.
    void checkEnterGame();
    /// Starts over with the loading screen. No lobby counts until the login has been answered.
    void restart();
    /// After a login: the reply to the lobby's request leads on.
    void waitForLobby();
    /// Whether the lobby's reply is outstanding; it may have been lost with the connection.
    bool isWaitingForLobby() const { return step_ == Step::Asked; }

    /// Covers the whole screen with a curtain, behind which `callback` changes the scene.
    static void showLoading(const std::function<void()>& callback);

    LoginDownloads& downloads() { return downloads_; }
    const LoginDownloads& downloads() const { return downloads_; }

private:
    static constexpr double INIT_PERCENT = 5;
    enum class Step { LoggingIn, Asked, Loading, Entered };

    void downloadEntranceFile();
    void updateDownloadProgress(double received, double total);
    void askTracking();
    bool isHeldBack();
    bool showRegionNotice();
    bool showPolicy();
    void onNoticeEnd();
    void bringLobbyAgain();
    bool waitForLobbyResources();
    bool waitForDialogs();
    bool enterGame();

    LoginControl& login_;
    Handle<LoadingView> view_;
    LoginDownloads downloads_;
    double percent_ = INIT_PERCENT;
    Step step_ = Step::LoggingIn;
    bool hasNotice_ = false; // a dialog that the player must answer first is open or being downloaded
    bool isPreloading_ = false;
};

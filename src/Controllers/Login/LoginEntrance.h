#pragma once

#include "src/Controllers/Login/LoadingView.h"
#include "src/Controllers/Login/LoginDownloads.h"

class LoginControl;

/// Why the lobby was asked for, as request and reply say it.
namespace LobbyFrom {
inline constexpr const char* Login = "login";
inline constexpr const char* Reconnect = "reconnect"; // the player is in the game already
} // namespace LobbyFrom

/// The way from the lobby's reply to the open lobby: packages are brought behind the loading screen, and what
/// must come first has its turn.
class LoginEntrance {
public:
    explicit LoginEntrance(LoginControl& login) : login_(login) {}

    void setLoadingUI(Handle<LoadingView> view);
    Handle<LoadingView> view() const { return view_; }

    void onEnterLobby(const Value& reply);
    /// Opens the lobby when nothing stands before it any more. It may be asked at any time.
    void checkEnterGame();
    /// After a login: the lobby was asked for.
    void restart();
    /// A lost line may have taken the lobby's reply with it.
    bool isWaitingForLobby() const { return step_ == Step::Asked; }

    /// A curtain over the whole screen; behind it `callback` changes what is there.
    static void showLoading(const std::function<void()>& callback);

    LoginDownloads& downloads() { return downloads_; }
    const LoginDownloads& downloads() const { return downloads_; }

private:
    static constexpr double INIT_PERCENT = 5;
    enum class Step { Asked, Loading, Entered };

    void downloadEntranceFile();
    void updateDownloadProgress(double received, double total);
    void askTracking();
    bool isHeldBack();
    bool showRegionNotice();
    bool showPolicy();
    bool isLobbyMissing();
    bool waitForLobbyResources();
    void enterGame();

    LoginControl& login_;
    Handle<LoadingView> view_;
    LoginDownloads downloads_;
    Handle<CreatorNode> notice_; // what the player has to answer first
    double percent_ = INIT_PERCENT;
    Step step_ = Step::Asked;
    bool isPreloading_ = false;
};

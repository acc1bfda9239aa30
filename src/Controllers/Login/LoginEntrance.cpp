/*
 * Takes the player from the lobby's reply to the open lobby, with step_ holding how far they have
 * come. onEnterLobby() moves from Asked to Loading and starts the downloads, whose progress sets
 * percent_. checkEnterGame() is the gate: the region notice, the policy, the lobby's preload and
 * open dialogs can each hold it back, and each calls it again through a callback or timer. If the
 * lobby cannot be built, bringLobbyAgain() goes back to Loading and repeats the downloads after a
 * pause.
 */
#include "src/Controllers/Login/LoginEntrance.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/io/Store.h"
#include "engine/scene/Screen.h"
#include "engine/scene/Stage.h"
#include "engine/skeleton/Skeleton.h"
#include "platform/Device.h"
#include "platform/sdk/Sdk.h"
#include "src/Common/ClassRegistry.h"
#include "src/Common/Entrance.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Config/ClientRecord.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Controllers/Login/LoginControl.h"
#include "src/Ports/Lobby.h"
#include "src/Ports/Services.h"
#include "src/UI/Popup/OnScreen.h"
#include "src/UI/Popup/PopupController.h"

#include <cmath>

void LoginEntrance::setLoadingUI(Handle<LoadingView> view)
{
    view_ = view;
    if (view_) view_->registerCall([this] { checkEnterGame(); });
}

void LoginEntrance::restart()
{
    // hasNotice_ stays as it is, since the notice that set it clears it on closing.
    step_ = Step::LoggingIn;
    percent_ = INIT_PERCENT;
    isPreloading_ = false;
    downloads_.stopDownloadSchedule();
}

void LoginEntrance::waitForLobby()
{
    restart();
    // Must follow restart(), which sets LoggingIn.
    step_ = Step::Asked;
}

// --- Downloads ---

void LoginEntrance::onEnterLobby(const Value& reply)
{
    std::string from = reply["from"].text(LobbyFrom::Login);
    // A reply with a damaged `from` is still the one that the loading screen waits for.
    if (!isWaitingForLobby() || from == LobbyFrom::Reconnect) return;
    Entrance::getInstance().RECORD_TIME["recv_enter_lobby"] = Clock::wall();
    step_ = Step::Loading;
    bool skipsDownloads =
        Device::shared().isMac() && !login_.isLoadingOverShowLetsPlay() && !Ports::Lobby::isEnteredLobby();
    if (!skipsDownloads) return downloadEntranceFile();
    // Set by hand, because no download will raise it and the gate needs 100.
    percent_ = 100;
    checkEnterGame();
}

void LoginEntrance::downloadEntranceFile()
{
    PopupController::getInstance().clear();
    if (Store::shared().integer("download_debug_state") == 1)
        DownloadController::getInstance().showDebugText();
    percent_ = INIT_PERCENT;
    downloads_.start([this](double received, double total) { updateDownloadProgress(received, total); });
    askTracking();
}

void LoginEntrance::updateDownloadProgress(double received, double total)
{
    if (view_ && received == 0) view_->addTotalByte(total);
    if (view_ && total > 0 && view_->addDownloadLabel()) return;
    // Downloads fill the bar from 90 to 100 in whole steps: 550 of 1000 bytes gives floor(5.5) +
    // 90 = 95. The received count stays below the total until the last package has ended, so 999
    // of 1000 still gives 99.
    percent_ = total > 0 ? std::floor(received / total * 10) + 90 : 100;
    // Without a view the gate is tried from here; a view has been given checkEnterGame() in
    // setLoadingUI() instead.
    if (view_) {
        if (total > 0) view_->showDownload(received, total);
        if (percent_ >= 100 && login_.isLoadingOverShowLetsPlay()) view_->pulsePlayButton();
        view_->updateLoadingPercent(percent_);
    } else if (percent_ >= 100) {
        checkEnterGame();
    }
}

void LoginEntrance::askTracking()
{
    constexpr double kTimeToAnswer = 3;
    Sdk::of(Sdk::Kind::Attribution).call("requestTrackingAuthorization");
    // Runs three seconds after the request, so that the player has had time to answer it.
    auto tell = [] {
        double status = Sdk::of(Sdk::Kind::Attribution).ask("getAdvertisingTrackingStatus").number(-1);
        Services::tell("ImproveController.setAdTrackStatus", status);
        if (Device::shared().isIOS())
            send_codeInfo_VL(Splunk_Type::RECORD,
                             {{"pid", PID::ad_track}, {"aid", 101}, {"ad_status", status}, {"is_login", 1}});
    };
    TimerCallFunc::addCallFunc(tell, kTimeToAnswer, "LoginEntrance", "tracking");
}

// --- The gate ---

void LoginEntrance::checkEnterGame()
{
    // Only Loading passes, so a call that comes too early, or after the lobby has opened, does
    // nothing.
    if (step_ != Step::Loading || (view_ && view_->isOffering())) return;
    // isHeldBack() comes first because it also opens the notices: the player can answer them while
    // the downloads are still running.
    if (isHeldBack() || percent_ < 100) return;
    if (!Ports::Lobby::canOpen()) return bringLobbyAgain();
    if (waitForLobbyResources() || waitForDialogs()) return;
    // Leaves Loading before the lobby is built, so a call to the gate in the meantime returns at
    // once. On failure bringLobbyAgain() sets Loading again.
    step_ = Step::Entered;
    percent_ = INIT_PERCENT;
    downloads_.stopDownloadSchedule();
    if (!enterGame()) return bringLobbyAgain();
    if (view_) view_->exit();
    view_ = {};
    login_.onEntered();
    DownloadController::getInstance().startCheckNotifyEnterGameDownloadFinish();
}

bool LoginEntrance::isHeldBack()
{
    // The order matters: the last two calls open a dialog, and hasNotice_ stops the chain before
    // them while one is open. The policy is reached only when no region notice is due.
    return login_.getUpdateGameDialog() || login_.isLoadingOverShowLoginError() || hasNotice_ ||
           showRegionNotice() || showPolicy();
}

/// The notice's package is downloaded first. When that fails, the player goes on without the notice.
bool LoginEntrance::showRegionNotice()
{
    int state = login_.isShowUserIPError();
    if (state == 0) return false;
    auto closed = [this](const Value&) {
        if (step_ == Step::Loading) login_.setIPDialogChecked(); // else a new login took it away unread
        onNoticeEnd();
    };
    // Set before the popup is requested, so that a callback that runs at once can clear it. The
    // other way round, the gate would stay shut.
    hasNotice_ = true;
    PopupController::getInstance().popupDialogDirectly("invalid_ip", {{"ip_state", state}},
                                                       {closed, [this] { onNoticeEnd(); }});
    return true;
}

bool LoginEntrance::showPolicy()
{
    constexpr double kTimeForReply = 10; // the server's word opens the gate; else the player is asked again
    if (!login_.canShowPolicyDialog()) return false;
    auto dialog = ClassRegistry::create<CreatorNode>("Systems/Lobby/PolicyDialog");
    // Without a dialog there is nothing to answer, so the gate goes on instead of waiting for
    // ever.
    if (!dialog) return false;
    dialog->onClosed([this](const Value&) {
        double wait = login_.canShowPolicyDialog() ? kTimeForReply : 0;
        TimerCallFunc::addCallFunc([this] { checkEnterGame(); }, wait, "LoginEntrance", "policy");
        hasNotice_ = false;
    });
    hasNotice_ = true;
    dialog->show();
    if (view_) view_->hideFish();
    return true;
}

void LoginEntrance::onNoticeEnd()
{
    hasNotice_ = false;
    checkEnterGame();
}

/// A newer package that failed keeps nobody out, unless the one that is there makes no lobby: then the
/// loading screen stays and brings it again.
void LoginEntrance::bringLobbyAgain()
{
    constexpr double kPause = 2;
    step_ = Step::Loading;
    login_.showLoginProgressView();
    auto bringAgain = [this] {
        // A login that starts during the pause moves step_ away from Loading, and this timer then
        // does nothing.
        if (step_ == Step::Loading) downloadEntranceFile();
    };
    TimerCallFunc::addCallFunc(bringAgain, kPause, "LoginEntrance", "lobby");
}

bool LoginEntrance::waitForLobbyResources()
{
    if (!view_ || view_->isLobbyResourcePreloadFinished()) return false;
    // Further calls to the gate wait for the preload that is running and do not start a second
    // one.
    if (isPreloading_) return true;
    isPreloading_ = true;
    logs::debug("lobby preload: enter gate wait");
    auto goOn = [this] {
        // Handed to the scheduler, so the gate, which may dismiss the view, does not run inside
        // the view's own callback.
        Scheduler::shared().after(0, [this] {
            logs::debug("lobby preload: enter gate resume");
            isPreloading_ = false;
            checkEnterGame();
        });
    };
    view_->startLobbyResourcePreload({goOn, goOn});
    return true;
}

/// They would end with the loading screen, unanswered.
bool LoginEntrance::waitForDialogs()
{
    if (!view_ || OnScreen::isFree(Layer::Dialog, view_.get())) return false;
    OnScreen::await(Layer::Dialog, *view_, [this] { checkEnterGame(); });
    return true;
}

/// False when the lobby can't be built from the packages that are there.
bool LoginEntrance::enterGame()
{
    send_codeInfo_VL(Splunk_Type::ACTION, {{"pid", PID::lobby_scene}, {"aid", 102}, {"bid", "2"}});
    Services::tell("texture.report", {{"event", "enter_lobby"}, {"scene", "lobby"}});
    // Kept for the catch below. If the stage still shows this scene, the lobby never came up, and
    // the packages are checked again.
    Scene* scene = Stage::shared().scene();
    bool isLobbyMusic = scene && scene->marks()["playLobbyMusic"];
    try {
        Ports::Lobby::initScene("FacebookLoginScene", !isLobbyMusic);
    } catch (const std::exception& error) {
        if (Stage::shared().scene() != scene) throw; // it is there, and something else has failed
        logs::warn(std::string("the lobby does not open: ") + error.what());
        DownloadController::getInstance().checkAgain();
        return false;
    }
    return true;
}

void LoginEntrance::showLoading(const std::function<void()>& callback)
{
    constexpr double kCovered = 2, kOpening = 0.5;
    Scene* scene = Stage::shared().scene();
    // With no scene there is nothing to cover or to run the delay on, so the change happens at
    // once.
    if (!scene) return callback();
    Scene& overlay = Stage::shared().overlay();
    auto& curtain = overlay.add(std::make_shared<Skeleton>("mansion_quest/spines/loading_bg/spine"));
    curtain.setPosition(Screen::center());
    curtain.play("animation3", false);
    auto open = [curtain = Handle<Skeleton>(curtain)] {
        if (curtain) curtain->removeFromParent();
    };
    // The callback runs at 2 seconds and the curtain goes at 2.5, which leaves the new scene half
    // a second under cover.
    scene->run(sequence(delay(kCovered), call(callback)));
    overlay.run(sequence(delay(kCovered + kOpening), call(open))); // also when the scene has changed
}

// LoginControl: what follows a sign-in on another platform, logins on the official site, and the account's
// use on another device.

#include "src/Common/TimerCallFunc.h"
#include "src/Config/ClientRecord.h"
#include "src/Controllers/Login/ConnectLost.h"
#include "src/Controllers/Login/LoginControl.h"
#include "src/Model/DataCenter.h"
#include "src/UI/Banner.h"
#include "src/UI/Dialog.h"
#include "src/UI/Popup/PopupController.h"

void LoginControl::onPlatformLoginFailed(const std::string& platform)
{
    PopupController::getInstance().popupDialogDirectly("facebook_new_bind_error_popup",
                                                       {{"isPlayMusic", true}, {"platform", platform}});
    if (state_ == State::New) login(); // as a guest
}

/// The credential of the other account is kept already.
void LoginControl::onPlatformConnect(const std::string& platform)
{
    platformOfLogin_ = platform;
    reLogin();
    Banner::show("You are signed in with " + titleOf(platform) + ".");
}

void LoginControl::popFaceBindSuccess(const std::string& platform)
{
    bool isRewarded = platform == ACCOUNT_PLATFORM::FACEBOOK &&
                      DataCenter::get("user.facebook.first_login_reward").exists() &&
                      !playerIdOn(ACCOUNT_PLATFORM::FACEBOOK).empty();
    Handle<LoadingView> view = getLoadingUI();
    if (!isRewarded) {
        Banner::show("Your game is saved with " + titleOf(platform) + ".");
    } else {
        PopupController::getInstance().popupDialogDirectly("facebook_new_popup", {{"type", 2}});
        if (!view) DataCenter::set("user.facebook.first_login_reward", {});
    }
    if (view) view->onLoginToGame();
}

void LoginControl::GoogleLoggedIn()
{
    if (Handle<LoadingView> view = getLoadingUI()) view->exit();
    setLoadingUI({});
}

/// The player logs in again when they have read the message.
void LoginControl::onForcedLogout()
{
    showLoginScene();
    auto message = std::make_shared<Dialog>("You were be kicked out by another device");
    message->onClosed([this](const Value& isRead) {
        if (isRead) TimerCallFunc::addCallFunc([this] { reLogin(); }, 0, "LoginControl", "forced logout");
    });
    message->show();
}

/// The server answers this device nothing any more. A screen that waits for a reply would wait for ever.
void LoginControl::onKickedOff()
{
    send_codeInfo_VL(Splunk_Type::ACTION,
                     {{"pid", PID::launch}, {"aid", 106}, {"current", "kickoff_stopLogin"}});
    ConnectLost::getInstance().show();
}

/*
 * Drives the session from an open socket to the lobby. onSocketOpen() answers an open line with a
 * login, the kick-off handling, a reconnect or the first login check, depending on state_ and what
 * is known of the former session. onLogin() then hands the reply to the controllers and runs the
 * follow-up steps, while onReconnect() either resumes the session or turns into a new login.
 * startOver() marks the login as due and replaces the loading screen, so that the next open line
 * logs in. requestLobby() repeats itself for as long as the entrance waits.
 */
#include "src/Controllers/Login/LoginControl.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/io/Store.h"
#include "engine/scene/Window.h"
#include "platform/Device.h"
#include "platform/sdk/Sdk.h"
#include "src/Common/ClassRegistry.h"
#include "src/Common/DeviceFlags.h"
#include "src/Common/Entrance.h"
#include "src/Common/RunningTheme.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Config/ClientRecord.h"
#include "src/Config/Config.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Controllers/Login/ConnectLost.h"
#include "src/Controllers/Login/LoginAttribution.h"
#include "src/Controllers/Login/LoginCredential.h"
#include "src/Controllers/Login/LoginFollowUp.h"
#include "src/Controllers/Login/LoginRequest.h"
#include "src/Controllers/Login/LoginReset.h"
#include "src/Controllers/Login/LoginTopics.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/HControllers/Jukebox.h"
#include "src/Model/DataCenter.h"
#include "src/Model/User.h"
#include "src/Model/libMM.h"
#include "src/Network/FetchedFiles.h"
#include "src/Network/Keeper.h"
#include "src/Network/ReplyOrder.h"
#include "src/Network/SystemController.h"
#include "src/Ports/Ads.h"
#include "src/Ports/DeepLink.h"
#include "src/Ports/Lobby.h"
#include "src/Ports/Purchase.h"
#include "src/Ports/Services.h"
#include "src/Ports/Session.h"
#include "src/UI/Popup/PopupController.h"

namespace {

void record(PID pid, int aid, Value more = Value::table())
{
    more.set("pid", pid);
    more.set("aid", aid);
    send_codeInfo_VL(Splunk_Type::ACTION, more);
}

// A step that is reached again overwrites its earlier time, so the table holds the latest pass.
void stamp(const char* step)
{
    Entrance::getInstance().RECORD_TIME[step] = Clock::wall();
}

void recordReconnect(const Value& reply, bool isNewLogin)
{
    // -1 stands for a field the reply lacks, which keeps it apart from one sent as false or 0.
    auto mark = [&reply](const char* name) { return reply[name].exists() ? reply[name] : Value(-1); };
    Value more{{"current", "reconnect_success"},
               {"cross_day", mark("cross_day")},
               {"multi_user", mark("multi_user")}};
    // The theme is noted only when the session goes on; a new login leaves it for the login scene.
    if (auto theme = RunningTheme::get(); theme && !isNewLogin) {
        more.set("from", "on_enter_theme");
        more.set("tid", theme->getThemeId());
    }
    record(PID::network, 102, more);
}

/// Kept for resending: whatever else waits for a reply goes first.
void requestJsonConfigs()
{
    for (const char* file : {"vexa_lumo", "vl_activity_center"})
        Socket::getInstance().send("get_json_config", {{"file_name", file}}, true);
}

} // namespace

LoginControl::LoginControl()
{
    ++mainSceneShowCount;
    listen();
    ConnectLost::getInstance();
    Ports::Session::onForcedLogout.provide(*this, &LoginControl::onForcedLogout);
}

void LoginControl::listen()
{
    Socket& socket = Socket::getInstance();
    socket.registerDelegate("LoginControl", [this](MessageType type, const Value&) { onSocketState(type); });
    // These see a reply before the controllers do, since it may bring the credential.
    socket.registerCmd("login", [this](const std::string&, const Value& reply) { onLogin(reply); });
    socket.registerCmd("reconnect", [this](const std::string&, const Value& reply) { onReconnect(reply); });
    for (const std::string& command : connectCommands())
        socket.registerCmd(
            command, [this](const std::string& name, const Value& reply) { onConnectReply(name, reply); });
    for (const char* command : {"tick", "new_client_record", "update_fcm_token"})
        socket.registerCmd(command, [](const std::string&, const Value&) {});

    on("get_thirdparty_id", [this](const Value& history) { recvGetThirdPartyId(history); });
    on("get_json_config", &LoginControl::onJsonConfig);
    // The port is tested at each reply, not once at registration, so a lobby that provides it
    // later takes over from then on. requestLobby() makes the same test when it sends.
    on("enter_lobby", [this](const Value& reply) {
        if (!Ports::Lobby::sendEnterLobby.isProvided()) onEnterLobby(reply); // else the lobby hands it over
    });
    on("update_pactsafe_info", [this](const Value& reply) { onUpdatePolicyInfo(reply); });

    const auto listenTo = [](const char* event, EventCenter::Listener fn) {
        EventCenter::registerEvent(event, "LoginControl", std::move(fn));
    };
    namespace events = EVENTNAMES;
    listenTo(events::ACCOUNT_PLATFORM::LOGIN_FAILED,
             [this](const Value& data) { onPlatformLoginFailed(data.text()); });
    listenTo(events::ACCOUNT_PLATFORM::CONNECT_SUCCESS,
             [this](const Value& data) { onPlatformConnect(data.text()); });
    listenTo(events::ACCOUNT_PLATFORM::PLATFORM_CHANGE,
             [this](const Value& data) { popFaceBindSuccess(data.text()); });
    listenTo(events::PRIVACY_POLICY::STATUS_CHANGE, [this](const Value&) { checkEnterGame(); });
    listenTo(events::EVT_FACEBOOK_FIRST_LOGIN_COIN, [this](const Value&) { checkEnterGame(); });
}

// --- The connection ---

void LoginControl::onSocketState(MessageType type)
{
    // Returns before the flag is cleared: an open line reported twice in a row finds
    // hasSaidReconnect_ still set and sends no second reconnect. Another state in between clears
    // it, except an error code.
    if (type == MessageType::socket_open) return onSocketOpen();
    if (type != MessageType::error_code) hasSaidReconnect_ = false;
}

void LoginControl::onSocketOpen()
{
    record(PID::pre_login_success, 101, {{"loadingCount", mainSceneShowCount}});
    stamp("socket_open");
    // The order decides. A login that is due goes before all traces of the former session, and a
    // kicked-off session must not reach reconnect(), even if it had logged in before.
    if (state_ == State::Due)
        login();
    else if (User::getInstance().isKickOff())
        onKickedOff();
    else if (Socket::getInstance().hasLoginBefore())
        reconnect();
    else
        checkLoginOrderAfterSocket();
    mergePackageVersions();
}

void LoginControl::mergePackageVersions()
{
    // The merge is done once, at the first open line. The flag is set after the three calls, so an
    // exception in one of them leaves the work to the next open line.
    if (finshResMerge_) return;
    DownloadController& downloads = DownloadController::getInstance();
    downloads._cleanMovedToDownloadConfigModules();
    downloads.initPackageVersions();
    downloads.mergeResVersion();
    finshResMerge_ = true;
}

void LoginControl::login(const Value& extraData)
{
    Sdk::of(Sdk::Kind::Push).call("requestNotificationStatus");
    Socket& socket = Socket::getInstance();
    // On a closed line nothing is sent, and state_ stays as it was. After startOver() it is still
    // Due, so onSocketOpen() calls this again.
    if (!socket.isConnected()) return;
    socket.send("get_json_config", {{"file_name", "download_err_res"}});
    Value ids = LoginRequest::getSysInfo();
    // Kept until the reply, when afterLogin() passes it to recordCloudId().
    loginUuid_ = ids["uuid"].text();
    record(PID::success_send_login, 101,
           {{"dl", Ports::DeepLink::getDeeplinkParam()}, {"last_uuid", ids["luuid"]}});
    stamp("send_login");
    socket.send("login", LoginRequest::login(extraData, tryGetFCMToken()));
}

void LoginControl::startOver()
{
    // Set first, since onSocketOpen() chooses the login by it. If it were missing, a line opened
    // by reLaunch() could take one of the other branches.
    state_ = State::Due;
    Socket::getInstance().setLoginStatus(false);
    showLoginScene();
    // Comes after the change of scene, so that requests the old screen still made while leaving
    // are dropped as well.
    Socket::getInstance().clearUnfinishedMsg();
}

void LoginControl::reLogin()
{
    startOver();
    login();
}

void LoginControl::reLaunch()
{
    startOver();
    Socket::getInstance().reconnect(); // the open line brings the login
}

/// At most once a second: a line that comes back sooner waits for the rest of it.
void LoginControl::reconnect()
{
    if (hasSaidReconnect_) return; // the same line was reported twice
    // A negative time means that no reconnect was sent yet. With the last one at 100.0, a line
    // back at 100.3 waits 0.7 s, and one back at 101.5 gets -0.5 and sends at once.
    double wait = lastReconnectTs_ < 0 ? 0 : lastReconnectTs_ + 1 - Clock::now();
    if (wait <= 0) return sendReconnect();
    TimerCallFunc::addCallFunc([this] { sendReconnect(); }, wait, "LoginControl", "reconnect");
}

void LoginControl::sendReconnect()
{
    Socket& socket = Socket::getInstance();
    // Tested again because the call may come from the timer: meanwhile the line may have closed,
    // the session may have ended, or the reconnect may have been sent.
    if (hasSaidReconnect_ || !socket.isConnected() || !socket.hasLoginBefore()) return;
    hasSaidReconnect_ = true;
    lastReconnectTs_ = Clock::now();
    Value message = LoginRequest::reconnect(tryGetFCMToken());
    socket.send("reconnect", message);
    record(PID::network, 101, {{"current", "reconnect_send"}, {"tid", message["theme_id"]}});
}

// --- Replies ---

/// The server can't open the player's game before he has done something. It is asked again now and then.
bool LoginControl::isRefused(const Value& reply)
{
    constexpr double kPause = 10;
    std::string advice = reply["advice"].text();
    // Called with an empty text too, which tells ConnectLost that an earlier demand is met.
    ConnectLost::getInstance().takeAdvice(advice);
    if (advice.empty()) return false;
    // The new connection brings another reply, and if that is refused as well it sets the next
    // timer. The attempts thus go on about every 10 seconds until the advice is empty.
    TimerCallFunc::addCallFunc([] { Socket::getInstance().reconnect(); }, kPause, "LoginControl", "refused");
    return true;
}

void LoginControl::onLogin(const Value& reply)
{
    // A refused reply stops here, before the credential is taken and before state_ becomes
    // Logined.
    if (isRefused(reply)) return;
    LoginCredential::takeFrom(reply);
    // Must be set before the reply is handed out, so that its receivers find a table even if the
    // server sent none.
    if (!reply["event_list"].exists()) reply.set("event_list", Value::table());
    state_ = State::Logined;
    stamp("recv_login");
    // The reset goes before oncmd(); the other way round it could undo what the controllers have
    // just taken from the reply.
    LoginReset::resetControl();
    SystemController::getInstance().oncmd("login", reply); // the player model first, then all others
    Socket::getInstance().onLoginSuccess();
    afterLogin(reply);
}

/// An error in one step keeps nobody from the next.
void LoginControl::afterLogin(const Value& reply)
{
    // The lambdas refer to `reply` without owning it. That holds because the loop below runs them
    // all before this method returns; a step that is put off would need its own copy.
    const std::function<void()> steps[] = {
        [this] { LoginFollowUp::recordCloudId(loginUuid_); },
        [&] { LoginFollowUp::recordLogin(reply); },
        [this] {
            // Marked as waiting before the request, because the timer in requestLobby() asks again
            // only while this mark stands.
            entrance_.waitForLobby();
            requestLobby(LobbyFrom::Login);
        },
        [&] { LoginFollowUp::fetchSocialData(reply); },
        [] { Ports::Purchase::restorePurchase(); },
        [&] { LoginFollowUp::takeLoginReward(reply["login_reward"]); },
        [] { Ports::Lobby::loadPlayedThemes(); },
        LoginTopics::registerTimeZone,
        [] { Ports::Ads::updateUserType(); },
        [&] {
            // The rules of this reply come first, as askForUpdate() decides by them whether to
            // open a dialog and which one.
            setUpdateRules(reply["ANDROID_IOS_update"]);
            askForUpdate();
        },
        [] { Sdk::of(Sdk::Kind::Analytics).call("tryPredict"); },
        [&] { checkPlatformId(std::exchange(platformOfLogin_, ""), reply); },
        [&] {
            if (reply["daily_config"].exists())
                LoginFollowUp::setLoadingImage(reply["daily_config"]["loading"]);
        },
        [&] { setPolicyStatus(reply); },
        FetchedFiles::removeExpiredFiles,
        [&] { LoginAttribution::sendAdjustLoginDay(reply); },
        [] { Ports::DeepLink::tryCheckOut(); },
        [] { Services::tell("NotificationController.sendFCMCallbacks"); },
        [] {
            record(PID::login_success, 102, {{"loadingCount", mainSceneShowCount}});
        },
        [] { requestJsonConfigs(); },
        [this] { checkErrorUser(); },
        [this] { checkIPErrorRes(); },
        [this] { reportPushToken(); },
    };
    for (const auto& step : steps) errors::guard("after the login", step);
}

void LoginControl::reportPushToken()
{
    bool hasNotices = DeviceFlags::isOpenNotifStatus();
    // A token is asked for only if notices are allowed and none is stored; sendFCMToken() is
    // called in either case.
    if (hasNotices && getLocalFCMToken().empty()) requestAndPollFCMToken();
    sendFCMToken();
}

void LoginControl::onReconnect(const Value& reply)
{
    if (isRefused(reply)) return;
    LoginCredential::takeFrom(reply);
    bool isCurrent = !ReplyOrder::getInstance().isOvertaken(); // else the Balance asks for all blocks
    // A reply that a later one has overtaken is not taken over, lest its older blocks replace
    // newer ones.
    if (reply["user_id"].exists() && isCurrent) Keeper::takeAll(reply);
    PopupController::getInstance().setPopupState(true); // the sign of a lost connection is gone
    // Either mark means that the former session can't go on: reLogin() drops its unfinished
    // requests and opens a new loading screen, whereas resume() sends them again.
    bool isNewLogin = reply["cross_day"] || reply["multi_user"];
    recordReconnect(reply, isNewLogin);
    if (isNewLogin)
        reLogin();
    else
        resume();
    // The controllers get the reply in both cases, so on a new login they see it after the login
    // scene has been replaced.
    SystemController::getInstance().oncmd("reconnect", reply);
    Ports::DeepLink::tryCheckOut();
}

void LoginControl::resume()
{
    // The lobby is asked for again if its data never came or if the entrance still waits for it,
    // as when the line broke between the login and the lobby's reply.
    if (!Ports::Lobby::hasLobbyThemeData() || entrance_.isWaitingForLobby()) {
        record(PID::lobby_scene, 107, {{"current", "resend_enterlobby"}});
        // While the entrance waits, the request still belongs to the login and says so; otherwise
        // it counts as a reconnect.
        requestLobby(entrance_.isWaitingForLobby() ? LobbyFrom::Login : LobbyFrom::Reconnect);
    }
    Socket::getInstance().reSendUnfinishedMsg();
    Ports::Purchase::restorePurchase();
}

void LoginControl::onJsonConfig(const Value& reply)
{
    // The name in the reply, then the key in DataCenter. They differ only in the first pair, by
    // the case of one letter.
    constexpr std::pair<const char*, const char*> entries[] = {
        {"ExamineVersion", "examineVersion"},
        {"Notice", "Notice"},
        {"download_err_res", "download_err_res"},
        {"AdvantisementClosed", "AdvantisementClosed"},
        {"AdvantisementWhiteList", "AdvantisementWhiteList"},
    };
    Value content = reply["content"];
    // An entry the reply lacks keeps its stored value. The deep copy keeps the stored one
    // independent of the reply, which other code may still hold.
    for (const auto& [name, key] : entries)
        if (content[name].exists()) DataCenter::updateConfigData(key, content[name].deepCopy());
    if (Config::appDebugMode && content["servers"].exists())
        EventCenter::pushEvent("GET_TEST_SERVERS", content["servers"]);
}

// --- The loading screen and the lobby ---

/// The loading screen waits for the reply, so one that is lost is asked for again.
void LoginControl::requestLobby(const char* from)
{
    constexpr double kPatience = 10; // seconds
    if (Ports::Lobby::sendEnterLobby.isProvided())
        Ports::Lobby::sendEnterLobby({{"from", from}});
    else
        Socket::getInstance().send("enter_lobby", {{"from", from}});
    // Fires 10 seconds after the latest request and does nothing if the entrance no longer waits.
    // A request lost at 0 s is thus repeated at 10 s, then at 20 s, each time as one from the
    // login.
    auto askAgain = [this] {
        if (entrance_.isWaitingForLobby()) requestLobby(LobbyFrom::Login);
    };
    // Removes the timer of an earlier request, so that only the latest one counts and repeated
    // calls don't multiply.
    TimerCallFunc::unscheduleFunc("lobby", "LoginControl");
    TimerCallFunc::addCallFunc(askAgain, kPatience, "LoginControl", "lobby");
}

void LoginControl::showLoginScene()
{
    entrance_.restart();
    if (Handle<LoadingView> old = getLoadingUI()) old->exit();
    // The handle is empty when no loading screen is registered, which is why the methods below
    // test getLoadingUI() before they use it.
    setLoadingUI(LoadingView::openScene());
    PopupController::getInstance().clear(); // what waits belongs to the former session
    DownloadController::getInstance().reset();
    Jukebox::stopMusic();
    User::getInstance().setIsReady(false); // what a purchase still has to tell waits for the lobby
    User::getInstance().setHeader({});
    // The dialog stood on the scene that has just been replaced; show() has to open a new one
    // instead of refreshing it.
    ConnectLost::getInstance().clearDialog();
}

bool LoginControl::isLoadingOverShowLetsPlay() const
{
    return DataCenter::get("user.new_user").toNumber() == 1 || isNewPlayerPolicy();
}

void LoginControl::tryPlayLabelAction()
{
    if (Handle<LoadingView> view = getLoadingUI()) view->playLabelAction();
}

void LoginControl::showLoginProgressView()
{
    if (Handle<LoadingView> view = getLoadingUI()) view->showProgressView();
}

void LoginControl::showLoginBtnView()
{
    if (Handle<LoadingView> view = getLoadingUI()) view->showBtnView();
}

void LoginControl::askForUpdate()
{
    // A dialog that is still open is enough; a second login must not put another over it.
    if (!needUpdate() || getUpdateGameDialog()) return;
    // exchange() returns the old flag and sets it in one go, so an optional update is offered the
    // first time and skipped afterwards. A forced one never reaches the exchange and is shown at
    // each login.
    if (!isForceUpdate() && std::exchange(hasOfferedUpdate_, true)) return;
    PopupController::getInstance().popupDialogDirectly(isForceUpdate() ? "update01" : "new_version");
}

void LoginControl::checkErrorUser()
{
    Handle<LoadingView> view = getLoadingUI();
    if (!view || !isLoadingOverShowLoginError()) return;
    // Added to the loading screen itself, not opened as a popup, so it lives as long as that
    // screen. If the dialog isn't registered, nothing is added.
    if (auto dialog = ClassRegistry::create<Node>("UI/Dialog/LoginErrorDialog")) view->root().add(dialog);
}

void LoginControl::onEntered()
{
    // Written as 1 at each entrance, for new and returning players alike.
    Store::shared().set("Login_is_new_user", 1);
    resetLoginOrder();
}

void LoginControl::exitGame()
{
    // The mark and the flush come before the window closes, since what follows the close may no
    // longer run. On a Mac the flush is left out.
    libMM::setIntegerForKey("is_exit", 1);
    if (!Device::shared().isMac()) Sdk::of(Sdk::Kind::SignIn).call("eventFlush");
    Window::close();
}

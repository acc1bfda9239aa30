/*
 * Registers what happens when the application leaves the foreground and when it comes back. On
 * leaving, the time is noted and the theme, sound and listeners are told; on return, checkTimeAway
 * compares that time with the clock and either starts a new login or lets the remaining tasks run.
 * Sequential checks then look for rewards and the bonus center. The two times noted by
 * rememberLeaving are the state that ties both directions together.
 */
#include "src/Controllers/Login/LoginTasks.h"

#include "engine/audio/Sound.h"
#include "engine/core/Clock.h"
#include "engine/io/Store.h"
#include "engine/scene/Stage.h"
#include "platform/Device.h"
#include "platform/SocketBridge.h"
#include "platform/sdk/Sdk.h"
#include "src/Common/CurrentScene.h"
#include "src/Common/DeviceFlags.h"
#include "src/Common/RunningTheme.h"
#include "src/Common/ServerClock.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Config/ClientRecord.h"
#include "src/Controllers/Login/LoginControl.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/User.h"
#include "src/Network/ForegroundBackgroundManager.h"
#include "src/Ports/DeepLink.h"
#include "src/Ports/Inbox.h"
#include "src/Ports/Purchase.h"
#include "src/Ports/Services.h"
#include "src/UI/Popup/OnScreen.h"

#include <cmath>

namespace {

constexpr double kLongestAway = 3600; // seconds

void record(int aid, const char* current)
{
    send_codeInfo_VL(Splunk_Type::ACTION, {{"pid", PID::app_system}, {"aid", aid}, {"current", current}});
}

} // namespace

// The registered lambdas keep `this`, so the object has to stay where it is for as long as the
// manager can run them.
LoginTasks::LoginTasks(LoginControl& login) : login_(login)
{
    registerBackground();
    registerForeground();
    registerChecks();
}

bool LoginTasks::isAfteroon(double timestamp1, double timestamp2)
{
    // Adding 8 shifts the hour to UTC+8 before the days are cut off by fmod. Time 0 gives hour 8
    // and time 14400 gives hour 12, so that pair returns true.
    auto hourOf = [](double seconds) { return std::fmod(seconds / 3600 + 8, 24); };
    return hourOf(timestamp1) < 12 && hourOf(timestamp2) >= 12;
}

void LoginTasks::registerBackground()
{
    auto& tasks = ForegroundBackgroundManager::getInstance();
    tasks.registerAutoExecuteTaskBG([this] { rememberLeaving(); }, {10, "remember the time"});
    tasks.registerAutoExecuteTaskBG(
        [] {
            // Outside a theme there is nobody to tell.
            if (auto theme = RunningTheme::get()) theme->onEnterBackground();
        },
        {20, "theme"});
    tasks.registerAutoExecuteTaskBG([] { Sound::shared().pauseAll(); }, {30, "pause sound"});
    tasks.registerAutoExecuteTaskBG(
        [] {
            EventCenter::pushEvent(EVENTNAMES::SYSTEM::ENTER_BACKGROUND);
            record(101, "enter_BG");
        },
        {40, "tell everybody"});
}

void LoginTasks::registerForeground()
{
    auto& tasks = ForegroundBackgroundManager::getInstance();
    // These tasks have no say in whether the return goes on, so the wrapper answers true for them.
    // checkTimeAway is registered without it because its own answer counts.
    auto add = [&tasks](int priority, const char* name, std::function<void()> task) {
        tasks.registerAutoExecuteTaskFG(
            [task = std::move(task)] {
                task();
                return true;
            },
            {priority, name});
    };
    tasks.registerAutoExecuteTaskFG([this] { return checkTimeAway(); }, {20, "check the time away", false});
    add(30, "notification callback", [this] { runNotificationCallback(); });
    add(40, "keepalive", [] { Socket::getInstance().send("keepalive"); });
    add(50, "inbox", [this] { refreshInbox(); });
    add(60, "music off", [] {
        // A missing setting reads as 1, music on, and then nothing is done. With 0, paused effects
        // are stopped as well, so that they cannot be resumed later.
        if (Store::shared().integer("music", 1) != 0) return;
        Sound::shared().pauseAll();
        Sound::shared().stopPausedEffects();
    });
    add(80, "tell everybody", [] {
        EventCenter::pushEvent(EVENTNAMES::SYSTEM::ENTER_FOREGROUND);
        record(102, "enter_FG");
    });
    add(90, "notification permission", [this] { reportPermission(); });
    add(95, "notification reports", [] { Services::tell("NotificationController.sendFCMCallbacks"); });
}

void LoginTasks::registerChecks()
{
    auto& tasks = ForegroundBackgroundManager::getInstance();
    // Each check is a pair: `act` is meant for when `check` holds. The wrapper adds the true that
    // the manager expects from an action.
    auto add = [&tasks](int priority, const char* name, std::function<bool()> check,
                        std::function<void()> act) {
        tasks.registerSequentialCheckTaskFG(std::move(check),
                                            [act = std::move(act)] {
                                                act();
                                                return true;
                                            },
                                            {priority, name});
    };
    auto later = [](const char* key, const Port<void()>& port) {
        // The port is passed by reference, not copied, so the call a second later uses what the
        // port holds by then. The port must therefore outlive the timer; those passed below are
        // global.
        return [key, &port] { TimerCallFunc::addCallFunc(std::cref(port), 1, "LoginTasks", key); };
    };
    auto isInGame = [] { return User::getInstance().getIsReady(); };
    add(10, "link reward", isInGame, later("link reward", Ports::DeepLink::tryCheckOut));
    add(20, "notification reward", isInGame, [this] { checkNotificationReward(); });
    add(30, "bonus center", std::cref(Ports::Purchase::getOpenBonusCenterFlag),
        later("bonus center", Ports::Purchase::bonusCenterCheck));
}

void LoginTasks::rememberLeaving()
{
    // This task may run some time after the application really left, so `ago` takes both values
    // back to that moment. If it runs 5 seconds late and the next day is then 600 seconds off, 605
    // is kept.
    double ago = Clock::now() - SocketBridge::getInstance().leftAt();
    enterBackgroundTime_ = std::floor(Clock::wall() - ago);
    double left = User::getInstance().getNextDayTs() - ServerClock::getServerTime() / 1000 + ago;
    // A next day that is already past tells nothing, so the hour becomes the only limit.
    enterBackgroundNextDayTime_ = left > 0 ? left : kLongestAway;
}

/// False when the player has to log in anew: then nothing else is done.
bool LoginTasks::checkTimeAway()
{
    // A negative time means that no leaving was noted, or that it has been dealt with: the
    // exchange below resets it, so one absence is judged once.
    if (enterBackgroundTime_ < 0) return true;
    double away = std::floor(Clock::wall()) - std::exchange(enterBackgroundTime_, -1);
    if (User::getInstance().isKickOff()) return true; // a login would end the game on the other device
    // Both limits must hold to stay logged in. With 300 seconds left to the next day, 200 seconds
    // away is fine, while 600 leads to a new login although the hour is not over.
    if (away < kLongestAway && away <= enterBackgroundNextDayTime_) return true;
    login_.reLaunch();
    return false;
}

void LoginTasks::runNotificationCallback()
{
    constexpr double kTimeToRefresh = 1; // iOS tells the permission only a moment after it is asked
    if (!notificationCallback.waiting()) return;
    // The member is emptied before the call, so a callback that sets a new one for the next return
    // does not lose it.
    Once<> callback = std::exchange(notificationCallback, {});
    if (!Device::shared().isIOS()) return callback();
    Sdk& push = Sdk::of(Sdk::Kind::Push);
    push.call("refreshNotificationState");
    push.call("requestNotificationStatus");
    TimerCallFunc::addCallFunc([callback] { callback(); }, kTimeToRefresh, "LoginTasks");
}

void LoginTasks::refreshInbox()
{
    constexpr double kPause = 30; // seconds
    double now = std::floor(Clock::wall());
    // The first request passes because the time is still negative. After one at second 100, a
    // return at 129 is skipped and one at 130 asks again.
    if (inboxCheckCDTime_ >= 0 && now - inboxCheckCDTime_ < kPause) return;
    inboxCheckCDTime_ = now;
    Ports::Inbox::sendGetGiftList();
}

void LoginTasks::reportPermission()
{
    bool isOpen = DeviceFlags::isOpenNotifStatus();
    // The server hears of the permission only when it differs from what was last sent. The token
    // follows only when the permission has become open.
    if (notificationState_ == Value(isOpen)) return;
    notificationState_ = isOpen;
    Socket::getInstance().send("open_broadcast", {{"open", isOpen ? 1 : 0}}, true);
    if (isOpen) login_.sendFCMToken();
}

void LoginTasks::checkNotificationReward()
{
    // A reward already sent needs no second request; its mark is cleared, so the next return looks
    // for new data again.
    if (Services::value("NotificationController.isRewardSent").boolean())
        return Services::tell("NotificationController.clearRewardSent");
    if (!Services::value("NotificationController.getNotificationData", true)) return;
    // The mark for showing at once is set before the rewards are requested, so it is in place when
    // they come. It is left out inside a theme or while the bubble layer is taken.
    if (!CurrentScene::inTheme() && OnScreen::isFree(Layer::Bubble, nullptr))
        Services::tell("NotificationController.setPendingImmediateShow");
    Services::tell("NotificationController.getNotificationRewards");
}

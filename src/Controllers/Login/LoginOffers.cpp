/*
 * Decides whether the loading screen offers a login button, acts on the player's answer and
 * reports how long the launch took. The offer depends on a stored time that resetLastLogin()
 * writes and reminder() reads, both in whole seconds of the server's clock. The launch report
 * works on the time marks in Entrance::RECORD_TIME: onLoadEnd() adds the last mark, sends the
 * differences and then empties the record.
 */
#include "src/Controllers/Login/LoginOffers.h"

#include "engine/core/Clock.h"
#include "engine/core/StoredTime.h"
#include "engine/io/Store.h"
#include "src/Common/Entrance.h"
#include "src/Common/ServerClock.h"
#include "src/Config/ClientRecord.h"
#include "src/Config/Config.h"
#include "src/Controllers/Login/LoginControl.h"
#include "src/Ports/Services.h"

#include <cmath>

namespace {

constexpr const char* kReminded = "UserGuide_login_v1"; // also holds for another account of the device
constexpr int64_t kDay = 86400;                         // seconds

double serverSeconds()
{
    return std::floor(ServerClock::getServerTime() / 1000);
}

struct Reminder {
    bool isShown;
    int aid;
};

// The first check that applies decides, and its aid tells the report why. An answer given at
// 1000000 keeps the reminder away up to and including 1086400; from 1086401 on the bindings
// decide. Without a bound Facebook account the result is 102, whether or not an email is bound.
Reminder reminder()
{
    const LoginControl& login = LoginControl::getInstance();
    if (Services::value("UserBackController.isUserBackAvailable").boolean()) return {false, 105};
    auto now = static_cast<int64_t>(serverSeconds());
    if (now - storedTime(Store::shared().integer(kReminded), now) <= kDay) return {false, 101};
    if (!login.isPlatformAccountBound(ACCOUNT_PLATFORM::FACEBOOK)) return {true, 102};
    return login.isEmailBound() ? Reminder{false, 104} : Reminder{true, 103};
}

// Rounds down, so 5.38 becomes 5.3.
double toTenths(double seconds)
{
    return std::floor(seconds * 10) / 10;
}

} // namespace

// Each call sends a report, also when the answer is no, so asking twice is counted twice.
bool LoginOffers::isLoadingOverShowLoginBtn()
{
    auto [isShown, aid] = reminder();
    send_codeInfo_VL(Splunk_Type::ACTION,
                     {{"pid", PID::login_view_facebook}, {"aid", aid}, {"showState", isShown ? 1 : 0}});
    return isShown;
}

void LoginOffers::resetLastLogin()
{
    Store::shared().set(kReminded, serverSeconds());
}

void LoginOffers::onChoice()
{
    LoginControl::getInstance().stopDownloadSchedule();
    LoginControl::getInstance().agreePolicy();
}

void LoginOffers::rejectFacebookLogin()
{
    LoginControl::getInstance().stopDownloadSchedule();
    LoginControl::getInstance().checkEnterGame();
}

bool LoginOffers::isTPPLogedin()
{
    const LoginControl& login = LoginControl::getInstance();
    return !login.isLoadingOverShowLetsPlay() && login.isPlatformLoggedIn();
}

void LoginOffers::onLoadEnd(double totalBytes)
{
    LoginControl& login = LoginControl::getInstance();
    auto& marks = Entrance::getInstance().RECORD_TIME;
    // Set before the report is built, because download_time and total_time both end at this mark.
    marks["download_end"] = Clock::wall();
    login.stopDownloadSchedule();

    auto between = [&marks](const char* from, const char* to) {
        // Marks of 5.07 and 5.38 become 5.0 and 5.3, whose binary difference is slightly below 0.3
        // and would be cut to 0.2. Adding half a tenth first gives 0.35, which is cut to 0.3.
        return toTenths(toTenths(marks[to]) - toTenths(marks[from]) +
                        0.05); // a tenth is no whole binary number
    };
    auto costs = login.getForceDownData();
    LoginDownloads::Cost activity = costs[DOWN_FORCE_TYPE::C_ACTIVITY],
                         others = costs[DOWN_FORCE_TYPE::DEFAULT];
    // The steps need not add up to total_time: the wait between socket_open and send_login belongs
    // to none of them.
    send_codeInfo_VL(Splunk_Type::ACTION, {{"pid", PID::load_end},
                                           {"aid", 103},
                                           {"total", totalBytes},
                                           {"appV", Config::versionCode()},
                                           {"hotV", Config::HOTUPDATE_VERSION},
                                           {"require_time", between("require_start", "require_end")},
                                           {"connect_time", between("require_end", "socket_open")},
                                           {"login_time", between("send_login", "recv_login")},
                                           {"lobby_time", between("recv_login", "recv_enter_lobby")},
                                           {"download_time", between("recv_enter_lobby", "download_end")},
                                           {"total_time", between("require_start", "download_end")},
                                           {"download_c_time", toTenths(activity.time)},
                                           {"download_c_byte", toTenths(activity.byte)},
                                           {"download_default_time", toTenths(others.time)},
                                           {"download_default_byte", toTenths(others.byte)}});
    // Written only while the stored value is 0, so later launches keep the first time. It reads a
    // mark and therefore has to come before the record is cleared.
    if (Store::shared().integer("first_start_time") == 0)
        Store::shared().set("first_start_time", std::floor(marks["recv_enter_lobby"]));
    marks.clear();
}

/*
 * Turns server replies into the player's state and passes changes on to the header, listeners and
 * events. The constructor registers the reply handlers; a login replaces login_, which many
 * getters read directly, and then fills identity, level, balances, days and purchases. The client
 * changes balances through addCoins and addChips, the server through setCoins and setChips, which
 * let takeBalance reject unusable figures. The header may be absent: balances then change without
 * display, and a verified purchase waits in the database until setHeader takes it up.
 */
#include "src/Model/User.h"

#include "engine/core/Clock.h"
#include "engine/io/Store.h"
#include "rules/LevelTable.h"
#include "src/Common/ServerClock.h"
#include "src/Common/ThemeIds.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Common/Tracking.h"
#include "src/Config/ClientRecord.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/DataCenter.h"
#include "src/Model/LoginReports.h"
#include "src/Network/HeartBeatControl.h"
#include "src/Ports/CrossDay.h"
#include "src/Ports/Lobby.h"
#include "src/Ports/Player.h"
#include "src/Ports/Services.h"
#include "src/Ports/Session.h"

#include <cmath>

namespace {

// What the guide for new players pays out; until then it is not shown as the player's.
constexpr double kGuideCoins = 5000000, kGuideChips = 1000;
constexpr const char* kEarlyPurchase = "finish_buy_iab_verify";
constexpr const char* kPayoutGroup = "new_abtest.abtest_theme_payout_btn";

/// The purchase that was verified before the player had a header.
void takeEarlyPurchase(User& user)
{
    Database games("dizirarar.db");
    Value purchase = games.get(kEarlyPurchase);
    if (!purchase.exists()) return;
    // Erased before it is handled, so a later header does not find it again.
    games.set(kEarlyPurchase, {});
    // header_ is set by now, so onIab_verify handles the purchase instead of storing it once more.
    if (purchase["buyer"] == Value(user.getUserID())) user.onIab_verify(purchase);
}

std::optional<double> nextDayOf(const Value& reply)
{
    constexpr double kEnd = 1e11; // a later time is damaged
    Value nextDay = reply["next_today_begin"];
    // Callers keep the day they have when this returns nothing.
    if (!nextDay.exists() || std::abs(nextDay.toNumber()) >= kEnd) return {};
    return nextDay.toNumber();
}

} // namespace

User::User() : Controller(ResetTurn::User)
{
    onFirst("login", &User::onLogin);
    onFirst("keepalive", &User::onKeepAlive);
    onFirst("batch_spin", &User::onBatchSpin);
    onFirst("collect_store", &User::onCollectStore);
    // A spin that the player did not wait for may have brought a level. Its coins are in the balance already.
    auto takeBlocks = [this](const Value& told) {
        // The reply tells the start of the next day, lastDayTs_ is the start of the current one:
        // 1000000 is kept as 913600.
        if (auto nextDay = nextDayOf(told)) setLastDayTs(*nextDay - kDay);
        bool isLevelUp = told["level"].toNumber() > getLevel(); // a later spin may have told the experience
        // A missing experience falls back to the player's own, so without a level-up such a reply
        // ends here.
        if (!isLevelUp && told["experience"].toNumber(getExp()) == getExp()) return;
        Value spin{{"experience", told["experience"]}, {"max_exp", told["max_exp"]}};
        // A jump over several levels, say from 7 to 9, becomes a single entry with level 9.
        if (isLevelUp) spin.set("levelup", Value::list({Value{{"level", told["level"]}}}));
        level_.onSpin(spin);
    };
    onEvent(EVENTNAMES::USER::BLOCKS_REFRESHED, takeBlocks);
    on("reconnect", takeBlocks);
    Ports::Player::errorFields.provide(*this, &User::errorFields);
}

/// What an error report says of the player.
Value User::errorFields() const
{
    if (!hasUserID()) return {};
    return {{"id", std::to_string(user_id_)},
            {"c", coins_},
            {"lv", getLevel()},
            {"rt", loginValue("register_time")},
            {"new_ts", ServerClock::lastReceived()}};
}

// --- Identity ---

std::string User::getIp() const
{
    // The two markers differ: the one ending in 2 stands for a missing field, the one ending in 1
    // for an empty one.
    if (!loginValue("ip").exists()) return "255.255.255.002";
    std::string ip = loginValue("ip").text();
    return ip.empty() ? "255.255.255.001" : ip;
}

bool User::isIPIsUSA() const
{
    return DataCenter::get("user.ip_iso").text() == "US";
}

// --- Coins and chips ---

void User::setHeader(Handle<PlayerHeader> header)
{
    if (header == header_) return;
    // Must be set before takeEarlyPurchase, which leads to onIab_verify, and that stores the
    // purchase again while there is no header.
    header_ = header;
    refreshHeader();
    if (header_) takeEarlyPurchase(*this);
}

void User::refreshHeader() const
{
    if (header_ && hasUserID()) header_->setCoins(coins_);
}

bool User::addCoins(double amount, bool ignoreHeader)
{
    if (coins_ + amount < 0) return false;
    // The header counts from the old balance, so it is told before coins_ changes: 500 and 200 for
    // a step to 700.
    if (header_ && !ignoreHeader) header_->addCoins(coins_, amount);
    coins_ += amount;
    EventCenter::pushEvent(EVENTNAMES::USER::REFRESH_COINS);
    return true;
}

// Tells only the header; creditChips also tells the listeners.
bool User::addChips(double amount, bool ignoreHeader)
{
    if (chips_ + amount < 0) return false;
    if (header_ && !ignoreHeader) header_->addChips(chips_, amount);
    chips_ += amount;
    return true;
}

void User::creditChips(double amount, bool ignoreHeader)
{
    if (addChips(amount, ignoreHeader)) tellChipListeners();
}

/// Nothing when what the server told is no balance.
std::optional<double> User::takeBalance(const Value& told, double own)
{
    // A missing value becomes -1 and fails the same test as a negative one. NaN would pass a
    // comparison with 0, hence isfinite.
    double balance = told.toNumber(-1);
    if (!std::isfinite(balance) || balance < 0) return {};
    ++balanceNumber_;
    // Adds 1 or 0; without a header a difference is not counted.
    correctionCount_ += header_ && balance != own;
    return balance;
}

void User::setCoins(const Value& coins, bool ignoreHeader)
{
    auto told = takeBalance(coins, coins_);
    if (!told) return;
    double balance = *told;
    if (balance == kGuideCoins && isGuideRewardDue()) balance = 0;
    // The same balance leaves the counter to what still flies to it.
    if (balance != coins_) TimerCallFunc::clearGroup(TimerCallFunc::COMMON_GROUP::HEADER_NODE_FLY_COINS);
    // An own balance of 700 and a told one of 1000 add 300. An equal balance adds 0 and still
    // sends the event.
    addCoins(balance - coins_, ignoreHeader);
}

void User::setChips(const Value& data, bool need_update)
{
    auto told = takeBalance(data["chips"], chips_);
    if (!told) return;
    double before = std::exchange(chips_, *told);
    bool isChange = chips_ != before;
    // A fall below the client's own figure, say from 800 to 500, is reported as spending.
    if (chips_ < before) {
        Tracking::attribution("spend_chips");
        Tracking::advertising("SpendCredits");
    }
    if (chips_ == kGuideChips && isGuideRewardDue()) chips_ = 0;
    if (header_ && need_update) {
        if (isChange) TimerCallFunc::clearGroup(TimerCallFunc::COMMON_GROUP::HEADER_NODE_FLY_CHIPS);
        // chips_ already holds the new balance, so the amount is 0.
        header_->addChips(chips_, 0);
    }
    if (isChange) tellChipListeners();
}

void User::tellChipListeners()
{
    // Erasing an entry while looping over the map itself would break the loop. With the copy, a
    // listener removed during the round still runs in it.
    auto listeners = chipChangeListener; // one may end itself
    for (const auto& [tag, listener] : listeners) listener();
}

bool User::isGuideRewardDue() const
{
    // Needs the level and the ID of this account, so both must be taken from the login reply
    // before a balance is checked against the guide's payout.
    return !Services::isTrue("guideCtl.isFinished") && isFreshUser() &&
           Store::shared().integer("get_coin_guide_" + std::to_string(getUserID())) == 0;
}

// --- Level ---

void User::listenLevelChange(const std::string& tag, UserLevel::Listener callback)
{
    level_.listeners[tag] = std::move(callback);
}

std::optional<UserLevel::Bonus> User::getLevelUpBonus()
{
    if (level_.queue.isEmpty()) return {};
    return level_.queue.deQueue();
}

double User::getDiamondLevel(std::optional<int> level) const
{
    // At level 9, a call without a level asks for level 10.
    return LevelTable::getDiamondLevel(level.value_or(getLevel() + 1), loginValue("ABTest").toNumber() == 1);
}

void User::setStarPowerPoint(const Value& points)
{
    // A reply without the field keeps the old points, and an unchanged figure is not announced.
    if (!points.exists() || points.toNumber() == starPower_) return;
    starPower_ = points.toNumber();
    Services::tell("StarPowerControl.setCurrentLevel");
}

void User::setRLevel(const Value& type)
{
    if (!type.exists() || type == rLevel_) return;
    rLevel_ = type;
    EventCenter::pushEvent(EVENTNAMES::USER::REFRESH_R_LEVEL);
}

// --- Days and session ---

double User::getRegisterDays() const
{
    if (lastDayTs_ == 0) return 365;
    double sinceFirst = lastDayTs_ - DataCenter::get("user.flogin").toNumber(Clock::wall());
    // Measured up to the start of the current day. After a first login at 15:00 that is negative
    // on the same day, which gives 0; the next day starts 9 hours later, which gives floor(0.375)
    // + 1 = 1.
    return sinceFirst > 0 ? std::floor(sinceFirst / kDay) + 1 : 0;
}

double User::getRegisterTimeLength() const
{
    // Without a server time, the clock's time at login stands in; without a registration time the
    // length is 0.
    double now = loginValue("server_time").toNumber(loginTime_);
    return now - loginValue("register_time").toNumber(now);
}

void User::startEndToday(double delay, bool withEvent) const
{
    Ports::CrossDay::startEndToday(delay, withEvent);
}

void User::cancelEndToday() const
{
    Ports::CrossDay::cancelEndToday();
}

void User::clearKickOff()
{
    isKickOff_ = false;
    kickReason_.clear();
}

void User::setIsReady(bool isReady)
{
    isReady_ = isReady;
    if (isReady) EventCenter::pushEvent(EVENTNAMES::LOBBY::SET_READY);
}

bool User::isPerformanceRecorded() const
{
    return !Store::shared().text("PerformanceRecorded").empty();
}

// --- Player segments ---

User::PayoutTest User::getThemePayoutTest(int themeId) const
{
    constexpr int kTestedTheme = 325;
    if (ThemeIds::checkThemeID(themeId) != kTestedTheme) return PayoutTest::None;
    switch (loginValue(kPayoutGroup).integer()) {
    case 1:
    case 2:
        return PayoutTest::MaxBetButton;
    case 3:
    case 4:
        return PayoutTest::PayoutButton;
    default:
        return PayoutTest::None;
    }
}

std::string User::getDownloadUserType(const Value& user_data) const
{
    constexpr double kActiveLevel = 100;
    Value isBack = user_data["welcome_back_new"];
    if (!isBack.exists()) isBack = DataCenter::get("user.welcome_back_new");
    // A table counts when it has entries, another value when it is true and not the number 0.
    bool isReturning = isBack.isTable() ? !isBack.empty() : isBack && isBack != Value(0);
    if (isReturning) return "returning";
    // Level 99 is still "pure_new", level 100 is "active".
    return user_data["level"].toNumber(getLevel()) < kActiveLevel ? "pure_new" : "active";
}

// --- Lobby and settings ---

void User::setRecentThemeList(const Value& themeIds)
{
    if (!themeIds.exists()) return;
    recentThemes_ = Value::table();
    Value themes = Ports::Lobby::themeInfo();
    // The outer loop keeps the order of the IDs told. An ID without a lobby entry is dropped, and
    // comparing texts lets a number match the same number written as text.
    for (const Value& id : themeIds.list())
        for (const Value& theme : themes.list())
            if (theme["theme_id"].toText() == id.toText()) recentThemes_.add(theme);
}

Value User::getSetting()
{
    // Read on first use and then kept; while the settings are empty, each call reads them again.
    if (setting_.empty()) setting_ = database_.get(SETTING);
    if (!setting_.isTable()) setting_ = Value::table();
    return setting_;
}

// --- Replies ---

void User::reset()
{
    spinCount_ = 1;
    clearKickOff();
    // loginValue finds nothing from here on, while user_id_ stands until the login reply replaces
    // it.
    login_ = {};
}

void User::onLogin(const Value& reply)
{
    // Comes first, since takeIdentity stores the result of getIp(), which reads login_.
    login_ = reply;
    takeIdentity(reply);
    // Comes before setChips, whose check for the guide's payout asks for the level and experience.
    level_.onLogin(reply);
    setStarPowerPoint(reply["star_power_point"]);
    // Set without setCoins, so the header does not count up; refreshHeader below shows the figure
    // at once. An unusable figure keeps the old one.
    coins_ = takeBalance(reply["coins"], coins_).value_or(coins_);
    setChips(reply);
    takeDays(reply);
    purchases.onLogin(reply);
    refreshHeader();

    setRLevel(reply["mission_pass_r_type"]);
    LoginReports::send(reply, getUserID());
}

void User::takeIdentity(const Value& reply)
{
    constexpr double kLargestId = 1e15;
    double id = reply["user_id"].toNumber();
    // Any figure outside the range becomes 10000, so hasUserID() is true after a login. A double
    // holds whole numbers up to 1e15 exactly.
    user_id_ = id >= 1 && id <= kLargestId ? static_cast<int64_t>(id) : 10000;
    name_ = reply["nick_name"].toText();
    icon_ = reply["user_icon_id"];
    frame_ = reply["user_frame_id"];
    title_ = reply["title"];
    Store::shared().set("user_id", std::to_string(user_id_));
    Store::shared().set("default_bet", reply["default_bet"].toNumber());
    Store::shared().set("device_ip", getIp());
}

void User::takeDays(const Value& reply)
{
    ServerClock::onReply(reply);
    if (auto nextDay = nextDayOf(reply)) setLastDayTs(*nextDay - kDay);
    loginTime_ = std::floor(Clock::wall());
}

void User::onKeepAlive(const Value& reply)
{
    if (reply["multi_device_login"]) onKick(reply);
    ServerClock::onReply(reply);
    HeartBeatControl::getInstance().onReply(reply);
    // Unlike at login, the day moves only when the reply also has `day_flag`; the data store is
    // then updated to agree with lastDayTs_.
    if (auto nextDay = nextDayOf(reply); nextDay && reply["day_flag"].exists()) {
        setLastDayTs(*nextDay - kDay);
        DataCenter::set("user.next_today_begin", *nextDay);
    }
    setStarPowerPoint(reply["star_power_point"]);
}

void User::onKick(const Value& reply)
{
    send_codeInfo_VL(Splunk_Type::ACTION, {{"pid", PID::network}, {"aid", 103}, {"current", "kickoff"}});
    // The flag and the reason must both be set before isGuestMigrationKick() is asked below.
    isKickOff_ = true;
    kickReason_ = reply["kick_reason"].text();
    HeartBeatControl::getInstance().stopHeartBeat();
    // While he spins, he would wait for a reply that never comes.
    if (isGuestMigrationKick() || is_Spining) Ports::Session::showConnectLost();
}

void User::onBatchSpin(const Value& result)
{
    level_.onSpin(result);
}

void User::onCollectStore(const Value& reply)
{
    if (reply["store_info"].exists()) purchases.onStore(reply["store_info"]);
}

void User::onIab_verify(const Value& reply)
{
    if (!header_) { // neither the lobby nor a theme was shown yet
        // A deep copy keeps the added `buyer` out of the caller's reply. takeEarlyPurchase
        // compares it with the player signed in by then.
        Value kept = reply.deepCopy();
        kept.set("buyer", getUserID());
        Database("dizirarar.db").set(kEarlyPurchase, kept);
        return;
    }
    EventCenter::pushEvent(EVENTNAMES::PURCHASE::NEW_PAY);
    purchases.onVerified(reply);
    setRLevel(reply["mission_pass_r_type"]);
}

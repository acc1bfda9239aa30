#pragma once

#include "engine/core/Singles.h"
#include "src/Model/Database.h"
#include "src/Model/PlayerHeader.h"
#include "src/Model/UserLevel.h"
#include "src/Model/UserPurchases.h"
#include "src/Network/Controller.h"

/// The signed-in player as the client knows them: identity, balances, level, days and purchases. The login
/// reply fills it, later replies keep it up to date.
class User : public Controller, public Single<User> {
public:
    User();

    // --- Identity ---
    bool hasUserID() const { return user_id_ != 0; }
    /// 10000 before the first login.
    int64_t getUserID() const { return user_id_ ? user_id_ : 10000; }
    std::string getUserName() const { return name_; }
    void setUserName(std::string name) { name_ = std::move(name); }
    Value getUserIcon() const { return icon_; }
    void setUserIcon(Value id) { icon_ = std::move(id); }
    Value getUserFrame() const { return frame_; }
    void setUserFrame(Value id) { frame_ = std::move(id); }
    Value getUserTitle() const { return title_; }
    void setUserTitle(Value id) { title_ = std::move(id); }
    /// A field of the last login reply, as it came.
    Value loginValue(std::string_view path) const { return login_.at(path); }
    /// The address that the server saw, or a marker when it saw none.
    std::string getIp() const;
    bool isIPIsUSA() const;
    /// 0 is the lowest tag.
    int getVipTag() const { return vipTag; }
    int vipTag = 0;

    // --- Coins and chips ---
    double getCoins() const { return coins_; }
    double getChips() const { return chips_; }
    /// Returns false and changes nothing when the balance would fall below 0. The header counts along unless
    /// `ignoreHeader` is set.
    bool addCoins(double amount, bool ignoreHeader = false);
    bool addChips(double amount, bool ignoreHeader = false);
    /// Like addChips, for chips that were won: also notifies the chip listeners.
    void creditChips(double amount, bool ignoreHeader);
    /// Takes the server's balance. A missing value, or one that is no number, leaves the balance as it is.
    void setCoins(const Value& coins, bool ignoreHeader = false);
    /// Takes the `chips` of a reply.
    void setChips(const Value& data, bool need_update = false);
    /// Counts the balances taken from the server. A prize asked for before the latest one may be part of it.
    int balanceNumber() const { return balanceNumber_; }
    /// Counts the server balances that differed from the client's.
    int correctionCount() const { return correctionCount_; }
    std::map<std::string, std::function<void()>> chipChangeListener; // by tag
    /// In a slot theme, the server's latest balance; the player's own follows once a win is counted up.
    double serverCoins = 0;

    void setHeader(Handle<PlayerHeader> header);
    Handle<PlayerHeader> header() const { return header_; }
    void refreshHeader() const;
    void refreshHeaderCoins() const { refreshHeader(); }

    // --- Level ---
    /// 0 before the first login.
    int getLevel() const { return level_.get(); }
    void setLevel(int level) { level_.set(level); }
    double getExp() const { return level_.getExp(); }
    double getMaxExp() const { return level_.getMaxExp(); }
    double getMaxBet() const { return level_.getMaxBet(); }
    bool isFreshUser() const { return getExp() == 0 && getLevel() == 1; }
    bool isInUserGuide() const { return getLevel() < 2; }
    /// True after a level-up since the last spin outside free games.
    bool getChangeLevel() const { return level_.isChanged(); }
    void setChangeLevel(bool isChanged) { level_.setChanged(isChanged); }
    /// Listens until the next login. A tag has one callback.
    void listenLevelChange(const std::string& tag, UserLevel::Listener callback);
    void cancelLevelChangeEvent() { level_.listeners.clear(); }
    /// Takes the oldest reward of a level-up that was not paid yet.
    std::optional<UserLevel::Bonus> getLevelUpBonus();
    const MirtQueue<UserLevel::Bonus>& levelUpQueue() const { return level_.queue; }
    void clearLevelUpQueue() { level_.queue.clear(); }
    /// The experience figure of a level, or of the next one.
    double getDiamondLevel(std::optional<int> level = {}) const;
    /// Server time in seconds when this player reached the level on this device, or 0.
    double getUserLevelTime(int level) const { return level_.getTimeOf(level); }
    void setStarPowerPoint(const Value& points);
    double getStarPowerPoint() const { return starPower_; }
    /// The type of the player's mission pass.
    void setRLevel(const Value& type);

    // --- Days, in seconds of the server's clock ---
    double getLastDayTs() const { return lastDayTs_; }
    void setLastDayTs(double seconds) { lastDayTs_ = seconds; }
    double getNextDayTs() const { return lastDayTs_ + kDay; }
    /// Days since the first login: 0 on its day, 365 when not known.
    double getRegisterDays() const;
    /// Seconds from the registration to the latest login.
    double getRegisterTimeLength() const;
    bool isWithin24Hours() const
    {
        return loginValue("server_time").exists() && getRegisterTimeLength() < kDay;
    }
    /// Schedules the end of the day in `delay` seconds (Ports::CrossDay), or cancels it.
    void startEndToday(double delay, bool withEvent) const;
    void cancelEndToday() const;

    // --- Session ---
    /// The server ended this session, since the account is used on another device.
    bool isKickOff() const { return isKickOff_; }
    bool isGuestMigrationKick() const { return isKickOff_ && kickReason_ == "GUEST_MIGRATION"; }
    void clearKickOff();
    /// True once the lobby is ready.
    bool getIsReady() const { return isReady_; }
    void setIsReady(bool isReady);
    /// The spin counter that is sent with each spin.
    int getSpinCount() const { return spinCount_; }
    void increaseSpinCount() { ++spinCount_; }
    /// True while the steps of a spin run.
    bool is_Spining = false;
    /// Whether the server has asked for extra logging.
    bool crashTag() const { return loginValue("client_extra_log").toNumber() == 1; }
    /// Whether this device has made its performance record.
    bool isPerformanceRecorded() const;

    // --- Player segments ---
    bool getUserNewType() const { return loginValue("unlock_tag").toNumber() == 1; }
    bool isNewUser() const { return static_cast<bool>(loginValue("new_user")); }
    bool isRecalled() const { return loginValue("new_welcomeback_flag").toNumber() == 1; }
    /// Whether a theme shows the payout button, the button for the highest bet, or takes no part in the test.
    enum class PayoutTest { PayoutButton, MaxBetButton, None };
    PayoutTest getThemePayoutTest(int themeId) const;
    bool canShowPayOutBtn(int themeId) const
    {
        return getThemePayoutTest(themeId) == PayoutTest::PayoutButton;
    }
    bool isPayoutTest(int themeId) const { return getThemePayoutTest(themeId) != PayoutTest::None; }
    /// The player's segment for package downloads: "returning", "pure_new" or "active". Reads the reply
    /// first, when given.
    std::string getDownloadUserType(const Value& user_data = {}) const;
    bool isPureNewDownloadUser() const { return getDownloadUserType() == "pure_new"; }
    bool isActiveDownloadUser() const { return getDownloadUserType() == "active"; }

    // --- Lobby and store ---
    UserPurchases purchases;
    bool isFirstPurchase() const { return purchases.isFirstPurchase(); }
    /// Lobby entries of the themes played last.
    void setRecentThemeList(const Value& themeIds);
    Value getRecentThemeList() const { return recentThemes_; }

    // --- Settings on the device ---
    /// The table of settings; save it under SETTING after a change.
    static constexpr const char* SETTING = "setting_db_key";
    Value getSetting();
    Value getDBWithKey(std::string_view key) const { return database_.get(key); }
    void saveDBWithKey(std::string_view key, const Value& value) { database_.set(key, value); }

    // --- Replies ---
    /// Clears the previous account's state; the login reply follows.
    void reset() override;
    void onIab_verify(const Value& reply);
    void onEnterTheme(const Value& reply) { level_.onBets(reply["bet_per_line"]); }

private:
    static constexpr double kDay = 86400;

    void onLogin(const Value& reply);
    void onKeepAlive(const Value& reply);
    void onBatchSpin(const Value& reply);
    void onCollectStore(const Value& reply);
    void onKick(const Value& reply);
    void takeIdentity(const Value& reply);
    void takeDays(const Value& reply);
    bool isGuideRewardDue() const;
    std::optional<double> takeBalance(const Value& told, double own);
    void tellChipListeners();
    Value errorFields() const;

    Value login_;
    int64_t user_id_ = 0; // 0: none yet
    std::string name_ = "Master";
    Value icon_ = 2, frame_ = 2, title_;
    double coins_ = 0, chips_ = 0;
    int balanceNumber_ = 0, correctionCount_ = 0;
    Handle<PlayerHeader> header_;
    UserLevel level_;
    double starPower_ = 0;
    Value rLevel_;
    double lastDayTs_ = 0;
    double loginTime_ = 0;
    bool isKickOff_ = false;
    std::string kickReason_;
    bool isReady_ = false;
    int spinCount_ = 1;
    Value recentThemes_ = Value::table();
    Database database_{"slots.db"};
    Value setting_;
};

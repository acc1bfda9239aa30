#pragma once

#include "src/Systems/Activity/ActivityConfigEntry.h"
#include "src/Systems/Activity/ActivityTables.h"

/// The hub's answers on names, ids, levels and times (see ActivityCenterControl). They combine the registry,
/// the day's records and the server's states, change nothing and never fail. Times are in seconds.
class ActivityQueries {
public:
    using Name = std::string_view;
    enum class State { Running, NoState, Ended, NotStarted, Locked };

    // --- Names and ids ---

    /// Null when there is no entry.
    static const ActivityConfigEntry* getActivityConfig(Name name);
    static const ActivityConfigEntry* getActivityByActivityNumberConfig(int id);
    /// Empty for an unknown id.
    static std::string getActivityName(int id);
    /// The main id, or -1. A theme quest's name may end with its theme: "theme_quest25_10024".
    static int getActivityID(Name name);
    static bool isBlankActivity(Name name);
    /// An id from the server, as a number or a text; -1 unless it is a whole number.
    static int idOf(const Value& id);

    // --- May it be played? ---

    /// It has a state and time left, is unlocked and has started.
    bool canPlay(Name name, bool is_ignore_start_time = false, bool is_ignore_unlock_level = false) const;
    bool canPlay(int id, bool is_ignore_start_time = false, bool is_ignore_unlock_level = false) const
    {
        return canPlay(getActivityName(id), is_ignore_start_time, is_ignore_unlock_level);
    }
    /// Unlike canPlay(), it asks for level 2 instead of the unlock level.
    bool canShowActBSidebarAndThemeBroad(Name name) const;
    State getActivityState(Name name) const;
    /// The ends of seasons, which run with an empty state.
    static bool isActivityEmptyData(int id)
    {
        constexpr int kCardSeasonEnd = 50021, kStampSeasonEnd = 50025;
        return id == kCardSeasonEnd || id == kStampSeasonEnd;
    }
    static bool getActivityEnableByID(Name name);

    static double getActivityUnlockLevel(Name name);
    static double getActivityUnlockLevel(int id) { return getActivityUnlockLevel(getActivityName(id)); }
    /// What has no entry counts as unlocked.
    static bool isActivityUnlockedByName(Name name);
    static bool isActivityUnlocked(int id) { return isActivityUnlockedByName(getActivityName(id)); }

    // --- Times: ends by the server's clock, starts by its new clock ---

    /// Above 0, or -1.
    double getActivityLeftTime(Name name) const;
    /// Below 0 after the end; -1 without an end time.
    double getActivityLeftTimeByType(int id) const;
    /// 0 without one.
    double getActivityEndTimeByType(int id) const { return endTime(id).value_or(0); }
    /// -1 when no start lies ahead.
    double getActivityStartLeftTime(Name name) const;
    double getActivityStartTimeByType(int id) const { return activityData[id]["start"].number(-1); }

    // --- The day's records ---

    Value getActivityData(int id = 1) const { return activityData[id]; }
    /// The table itself, by id as a number.
    Value getAllActivityData() const { return activityData; }
    /// A copy without the mini-games that the player did not choose.
    Value getActivityCenterData() const;
    bool isActivityShowInActivityCenter(int id) const;
    /// The theme in the day's record.
    std::optional<int> getActivityThemeID(Name name) const;
    /// The theme in the state of a theme activity.
    static std::optional<int> getThemeActivityTid(Name name);

    // --- Tokens and stakes ---

    static double getActTokenDictById(int id);
    static const auto& getSpinTokenNum() { return ActivityTables::SpinTokenNum; }
    /// An event's switch is on, which makes spins cost more.
    static bool getIsAnyExtraCoinRateActivityAvailable();

protected:
    /// `user.activity_data`, by id as a text; null before the first login.
    static Value states();

    Value activityData = Value::table();

private:
    std::optional<double> endTime(int id) const;
    bool isInItsTime(Name name) const
    {
        return getActivityLeftTime(name) > 0 && getActivityStartLeftTime(name) <= 0;
    }
};

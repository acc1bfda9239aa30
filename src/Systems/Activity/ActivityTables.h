#pragma once

#include "src/Common/Once.h"

#include <map>

/// The registry's smaller tables, which say what else concerns an activity. The hub reads them.
namespace ActivityTables {

// --- After the server has changed a state ---

struct DataUpdate {
    using Step = std::function<void(const Value& reply)>;
    std::vector<int> key; // each id that the reply holds runs the step once
    Step update_func, collect_func = {};
};
const std::vector<DataUpdate>& activityDataUpdateConfig();

/// Activities that run in one slot theme, the `tid` of their state.
inline constexpr int themeActivityIDRefresh[] = {10001, 10002, 10003, 10004, 10005, 10006, 10008,
                                                 10014, 10016, 10007, 10015, 10017, 10018, 10019,
                                                 10020, 10021, 30073, 30074, 30075};
/// Activities whose updates refresh the sidebar.
inline constexpr int activityIDRefresh[] = {30061, 30072, 30066, 50007};

// --- Popups that open by themselves ---

struct SignAct {
    int id;
    const char* popKey;
    /// Has the last word on whether the popup is due.
    bool (*specialCheckFunc)(int id, bool bWillShowSignPopup) = nullptr;
};
const std::vector<SignAct>& SignActConfig();

/// A pass that tells the player when its coin box is full.
struct HolidayPass {
    int ActivityType;
    const char* ActivityName;

    bool CheckShowNotify() const;
    void ShowNotifyDialog() const;
};
const std::vector<HolidayPass>& HolidayPassConfig();

/// An event whose features are played in a reward theme. The rows stand in the order of their popups.
struct RewardThemeAct {
    int ActivityType;
    const char* ActivityName;
    bool isInPackage; // its controller answers only once its package is there
    const char* mainDialog;
    const char* tipDialog = nullptr; // without one, the event never reminds
    bool needsTimeLeft = false;      // to resume

    bool RemindPlayAutoPop() const;
    void RemindPlayPop() const;
    bool ResumeFeatureAutoPop() const;
    void ResumeFeaturePop() const;
};
const std::vector<RewardThemeAct>& RewardThemeActAutoPopConfig();

struct OnePlusOne {
    int ActivityType;
    const char* ActivityName;
    const char* DownloadKey;

    bool checkActHasValidCollectData() const;
    void showActPopup(Once<Value> callback) const;
};
inline constexpr OnePlusOne onePlusOne_Free[] = {{40133, "c_act_40133", "c_act_40133"}};

// --- The lobby ---

/// An advert that the client adds to the server's.
struct FixedAdvert {
    int type; // the activity's id and two digits
    bool (*show_func)();
    int group = 1;
};
struct FixedAdverts {
    std::vector<FixedAdvert> head, tail;
};
const FixedAdverts& special_adv_config();

/// The side of an activity's theme icon by its id: 1 left, 2 right. No activity has one at present.
inline const std::map<int, int> lobbyThemeIcon;

/// The promotions whose package, once downloaded, dresses the deal's advert.
inline constexpr int ActivityHolidayPromotionList[] = {
    20000, 20010, 20015, 20007, 20002, 20004, 40037, 20014, 20016, 20022, 40001, 40006,
    40010, 40014, 40022, 40016, 40032, 40035, 40044, 40046, 40049, 40066, 40054, 40056,
    40059, 40062, 40123, 40130, 40140, 40150, 40145, 40151, 40161, 40177};

// --- Tokens ---

/// By a mini-game's id, the factor on the tokens that a spin earns.
const std::map<int, double>& ActTokenDict();
/// A mini-game takes the one at the `rlv` of its state, counted from 0.
inline constexpr double SpinTokenNum[] = {5, 2.5, 1, 0.8};
/// Activities whose tokens fly to the theme's board.
inline constexpr int ActivityThemeFlyToken[] = {10011, 10012};
inline constexpr int QuestChallengeConfig[] = {50004, 50005};

// --- Downloads ---

/// A package that a login may need although the day's configuration does not ask for it, such as that of an
/// ended event with a prize left to collect.
struct ConditionalActivity {
    const char* ActivityName;
    int ActivityId;
    bool (*isConditionalConfigNeeded)(const ConditionalActivity&);
    bool isDownloadOnGameLoading = false;
    bool hasResourceKey = false; // only the package named like the activity, without the related ones
};
const std::vector<ConditionalActivity>& ConditionalActivityConfig();

} // namespace ActivityTables

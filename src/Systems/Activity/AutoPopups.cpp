/*
 * Lays out a chain of steps each time the lobby is ready and runs them one after the other.
 * start() collects the steps, wraps each so that it waits for open windows, and hands them to
 * `chain_`. A step must call `next` on every path, or the chain stops there. The steps share
 * `greeted_`, which limits the popups of a round and keeps an activity from greeting twice. note()
 * also stores the time of a popup, from which hasPaused() tells in later rounds whether enough
 * time has passed.
 */
#include "src/Systems/Activity/AutoPopups.h"

#include "src/Common/CurrentScene.h"
#include "src/Common/Feature.h"
#include "src/Common/ServerClock.h"
#include "src/Event/EventNames.h"
#include "src/Model/DataCenter.h"
#include "src/Model/User.h"
#include "src/Model/libMM.h"
#include "src/Systems/Activity/ActivityCenter/ActivityCenterController.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Activity/ActivityDialogsCreator.h"
#include "src/UI/Popup/MayOpen.h"
#include "src/UI/Popup/OnScreen.h"
#include "src/UI/Popup/PopupController.h"

#include <algorithm>

namespace {

constexpr int kUsualPause = 86'400; // seconds between two popups of an activity whose row names none
constexpr size_t kMostAfterLogin = 3, kMostAfterTheme = 1;
constexpr int kAfterLogin = 1, kAfterTheme = 2;

/// A callback for a popup. Whether it is called or dropped, the chain goes on.
Once<Value> goingOn(const Once<>& next)
{
    return {[next](const Value&) { next(); }, [next] { next(); }};
}

/// Promotions and offers have ids of their own.
bool isSale(int id)
{
    // The division drops the last four digits: 40133 gives 4 and is a sale, 50021 gives 5 and is
    // not.
    return id / 10'000 == 2 || id / 10'000 == 4;
}

Value automaticData()
{
    return {{"from", Origin::kAutoPop}, {"process_type", DataCenter::get("config.enter_lobby_process_type")}};
}

void resumeFeatures(const Once<>& next)
{
    // Several events may resume in this one step. It does not wait for them; the wait in front of
    // the next step does.
    for (const auto& event : ActivityTables::RewardThemeActAutoPopConfig())
        if (event.ResumeFeatureAutoPop()) event.ResumeFeaturePop();
    next();
}

const ActivityTables::HolidayPass* passWithNotice()
{
    // The first row that is playable and has something to tell wins, so the order of the table
    // decides.
    for (const auto& pass : ActivityTables::HolidayPassConfig())
        if (ActivityCenterControl::getInstance().canPlay(pass.ActivityName) && pass.CheckShowNotify())
            return &pass;
    return nullptr;
}

/// A notice opens at once, outside the queue, so queued popups would cover it.
void showPassNotice(const Once<>& next)
{
    if (!passWithNotice()) return next();
    OnScreen::await(Layer::Win, [next] {
        const auto* pass = CurrentScene::isInLobby() ? passWithNotice() : nullptr; // he may have left since
        if (pass) pass->ShowNotifyDialog();
        // ShowNotifyDialog() takes no callback, so the chain is held by waiting for the window
        // layer again. If no notice was opened, this simply goes on.
        OnScreen::await(Layer::Win, next);
    });
}

/// The ids of the activities that begin today and have a tab in the events center.
std::set<int> newInCenter()
{
    auto& hub = ActivityCenterControl::getInstance();
    std::set<int> ids;
    for (const auto& [key, record] : hub.getAllActivityData().fields())
        if (int id = hub.idOf(key); record["start"].number() >= User::getInstance().getLastDayTs() &&
                                    hub.isActivityShowInActivityCenter(id) && hub.canPlay(id))
            ids.insert(id);
    return ids;
}

bool hasPaused(int id, int pause = kUsualPause)
{
    // The key must be the one that note() writes. With the usual pause, a popup at second
    // 1,000,000 makes the next one due from 1,086,400 on.
    double last = libMM::getTimeForKey(ActivityBaseDialogCreator::autoPopKey(id));
    return ServerClock::getNewServerTime() / 1000 - last >= pause;
}

} // namespace

const Feature<AutoPopups> autoPopupsFeature;

AutoPopups::AutoPopups()
{
    onEvent(EVENTNAMES::LOBBY::ON_STAGE_READY,
            [this](const Value& lobby) { start(lobby["is_login"].boolean()); });
}

void AutoPopups::reset()
{
    // Steps still waiting must not run on into the next session. Clearing the sign-ins lets each
    // of them greet again; a return from a theme does not clear them.
    chain_.cancel();
    checkedSignIns_.clear();
}

void AutoPopups::start(bool isLogin)
{
    // Set before any step runs, because automaticData() reads it back for the popups' data.
    DataCenter::set("config.enter_lobby_process_type", isLogin ? kAfterLogin : kAfterTheme);
    // The limits of hasRoom() apply to one round, so the count starts anew here.
    greeted_.clear();
    std::vector<Chain::Step> steps = {{"reward themes", resumeFeatures}};
    addSignIns(steps);
    steps.push_back({"pass notice", showPassNotice});
    addActivities(steps, isLogin);
    if (isLogin) steps.push_back({"events center", [this](const Once<>& next) { showNewProgramme(next); }});
    // The reminders come last and so get only the room that the other steps have left.
    steps.push_back({"reminders", [this, isLogin](const Once<>& next) {
                         remindOfTokens(isLogin);
                         next();
                     }});
    // A greeting may have led the player to a game's board, or into a theme.
    for (Chain::Step& step : steps)
        step.run = [run = std::move(step.run)](const Once<>& next) {
            // Away from the lobby a step is skipped but still calls `next`, so the chain runs
            // through to its end.
            OnScreen::await(Layer::Win, [run, next] { CurrentScene::isInLobby() ? run(next) : next(); });
        };
    chain_.start(std::move(steps), [] {});
}

void AutoPopups::note(int id)
{
    // Takes up room in this round and starts the activity's pause. The clock's milliseconds are
    // stored as seconds, the unit that hasPaused() compares.
    greeted_.insert(id);
    libMM::setIntegerForKey(ActivityBaseDialogCreator::autoPopKey(id),
                            ServerClock::getNewServerTime() / 1000);
}

bool AutoPopups::hasRoom(bool isLogin) const
{
    // With two activities greeted after a login there is room for a third, with three there is
    // none. Sign-ins and forced activities add to the count without asking, so it may go beyond
    // the limit.
    return greeted_.size() < (isLogin ? kMostAfterLogin : kMostAfterTheme);
}

void AutoPopups::remindOfTokens(bool isLogin)
{
    auto& hub = ActivityCenterControl::getInstance();
    for (const auto& event : ActivityTables::RewardThemeActAutoPopConfig()) {
        // The room is checked anew for each event, because note() below uses it up. After a theme,
        // one reminder at most can follow.
        if (!hub.canPlay(event.ActivityName) || !hasRoom(isLogin) || !hasPaused(event.ActivityType) ||
            !event.RemindPlayAutoPop())
            continue;
        note(event.ActivityType);
        event.RemindPlayPop();
    }
}

/// When much begins on one day, most of it has not popped up. The events center starts with that, once.
void AutoPopups::showNewProgramme(const Once<>& next)
{
    constexpr size_t kMuch = 4;
    double shownAt = libMM::getTimeForKey("login_handle_events_offer");
    std::set<int> events = newInCenter();
    // Three things each skip the step: no room left, a stored time that is not before the start of
    // the day, or fewer than four activities that begin today.
    if (!hasRoom(true) || shownAt >= User::getInstance().getLastDayTs() || events.size() < kMuch)
        return next();
    // This must come before the merge, so that the list gets only those that have really greeted
    // the player. The merge then adds at least four ids, which leaves no room for the reminders
    // after it.
    for (int id : greeted_) ActivityCenterController::getInstance().addKeyToEnterList(id);
    greeted_.merge(events);
    Value data = automaticData();
    data.set("form", Origin::kAutoPop);
    PopupController::getInstance().addDialogToPopupTail(ActivityCenterController::kPopup, data,
                                                        goingOn(next));
}

/// Each greets the player once after a login. One that unlocks later does so on the next return from a theme.
void AutoPopups::addSignIns(std::vector<Chain::Step>& steps)
{
    auto& hub = ActivityCenterControl::getInstance();
    for (const auto& sign : ActivityTables::SignActConfig()) {
        std::string name = hub.getActivityName(sign.id);
        // An activity without a state gets no step at all in this round.
        if (activity(sign.id).empty()) continue;
        steps.push_back({name, [this, &hub, sign, name](const Once<>& next) {
                             // The order matters: only a playable, downloaded activity is entered
                             // in the set, so a locked one gets another chance later. One that is
                             // entered but not due is not asked again until reset().
                             if (!hub.canPlayAndDownloaded(name) || !checkedSignIns_.insert(sign.id).second)
                                 return next();
                             bool isDue = activity(sign.id)["is_sign"] != 1;
                             // The row's function receives the first verdict and may overturn it
                             // either way.
                             if (sign.specialCheckFunc) isDue = sign.specialCheckFunc(sign.id, isDue);
                             if (!isDue) return next();
                             // Unlike note(), this stores no time: a sign-in takes up room but
                             // starts no pause.
                             greeted_.insert(sign.id);
                             // The key must have a dialog behind it before the popup is queued
                             // under it.
                             hub.preparePopup(name, sign.popKey);
                             PopupController::getInstance().addDialogToPopupTail(sign.popKey, automaticData(),
                                                                                 goingOn(next));
                         }});
    }
}

/// A record's `login` and `popup` say whether, and in which order, it pops up on the two occasions.
void AutoPopups::addActivities(std::vector<Chain::Step>& steps, bool isLogin)
{
    auto& hub = ActivityCenterControl::getInstance();
    auto& candidates = hub.getPopupList(isLogin);
    // The list belongs to the hub, so the candidates of the last round are removed first. It must
    // be filled before managePopopList() is asked for the names. An order of 0 or less keeps an
    // activity out.
    candidates.clear();
    for (const auto& [id, record] : hub.getAllActivityData().fields())
        if (double order = record[isLogin ? "login" : "popup"].number(); order > 0)
            candidates.emplace(order, record["activityName"].text());

    auto names = hub.managePopopList(isLogin);
    auto forced = isLogin ? hub.getActivityHotPop(names) : std::vector<std::string>{};
    for (const std::string& name : names) {
        bool isForced = std::ranges::count(forced, name) > 0;
        steps.push_back(
            {name, [this, &hub, name, isForced, isLogin](const Once<>& next) {
                 // Asked when the step runs, not when it is built, since earlier popups may have
                 // taken a while. A true answer also means that there is an entry, so the pointer
                 // below is not null.
                 if (!hub.canPlay(name)) return next();
                 const ActivityConfigEntry& entry = *hub.getActivityConfig(name);
                 int pause = (isLogin ? entry.login_cd : entry.back_lobby_cd).value_or(kUsualPause);
                 bool isDue = hasRoom(isLogin) && hasPaused(entry.id(), pause);
                 // Being forced overrides the limit and the pause, but neither an earlier greeting
                 // in this round nor the entry's own refusal.
                 if (greeted_.contains(entry.id()) || !entry.mayPopUpByItself() || !(isForced || isDue))
                     return next();
                 // This comes before note(), so a sale that may not open takes up no room and
                 // starts no pause.
                 if (isSale(entry.id()) && !mayOpen(Reason::Offer, "sale")) return next();
                 note(entry.id());
                 entry.touch({{{"data", automaticData()}, {"from", Origin::kAutoPop}, {"act_id", entry.id()}},
                              goingOn(next),
                              hub.getActivityData(entry.id())});
             }});
    }
}

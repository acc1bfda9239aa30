/*
 * Picks at most one event to remind the player of, and passes the caller's continuation on to its
 * dialog. The events are tried in the order of their registration. Each has its own stored time,
 * which noteShown() writes, but the check reads the times of all, so one reminder silences every
 * event for the interval.
 */
#include "src/Systems/Activity/EActivities/EActivityRemindManager.h"

#include "engine/core/Text.h"
#include "src/Common/CurrentScene.h"
#include "src/Common/Feature.h"
#include "src/Common/ServerClock.h"
#include "src/Model/libMM.h"
#include "src/Ports/MiniGames.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Activity/ActivityController.h"
#include "src/UI/Popup/MayOpen.h"

#include <algorithm>

const Feature<EActivityRemindManager> remindManagerFeature;

EActivityRemindManager::EActivityRemindManager()
{
    // The key for the time is built from the name, as in "big_win_wheel_remind_dialog_show_ts", so
    // renaming an event loses its stored time.
    auto add = [this](const std::string& name, const char* switchKey, bool needsPackage = false) {
        registerActivity({ActivityQueries::getActivityID(name), name, name + "_remind_dialog_show_ts",
                          switchKey, needsPackage});
    };
    add("easter_mini_game", "Easter_Switch_State", true);
    add("summer_mini_game", "summer_mini_game_switch_state");
    add("circus_carnival_game", "circus_carnival_game_switch_state");
    add("joyful_harvest", "joyful_harvest_switch_state");
    add("big_win_wheel", "50036_Switch_State", true);
    add("genie_treasure", "genie_treasure_switch_state");
    Ports::MiniGames::checkAndShowRemind.provide(*this,
                                                 [this](const Once<>& next) { checkAndShowRemind(next); });
}

bool EActivityRemindManager::registerActivity(Config config)
{
    // Ids must stay unique, because noteShown() finds an event by its id alone.
    if (config.activityType == 0 || config.activityName.empty() ||
        std::ranges::count(activityConfigs, config.activityType, &Config::activityType) > 0)
        return false;
    activityConfigs.push_back(std::move(config));
    return true;
}

bool EActivityRemindManager::shouldShowRemind(const Config& config) const
{
    return ActivityCenterControl::getInstance().canPlay(config.activityName) &&
           libMM::getIntegerForKey(config.switchCacheTag) == 0 && CurrentScene::inTheme() &&
           !hasRemindedLately();
}

bool EActivityRemindManager::hasRemindedLately() const
{
    return std::ranges::any_of(activityConfigs, [this](const Config& config) {
        double shownAt = Value(libMM::getStringForKey(config.remindTsKey, "0")).toNumber();
        // Both times are in milliseconds: ten hours ago gives 36000 seconds, which is within the
        // default 86400. A missing time reads as 0 and so lies far back. The absolute value lets a
        // stored time that is far in the future count as old too, instead of blocking reminders
        // until then.
        return std::abs(ServerClock::getNewServerTime() - shownAt) / 1000 <= remindIntervalSeconds;
    });
}

EActivityRemindManager::Event* EActivityRemindManager::getController(const Config& config)
{
    auto& hub = ActivityCenterControl::getInstance();
    // The cast also gives null when the hub has no controller to offer.
    return dynamic_cast<Event*>(config.needsPackage ? hub.getPackageController(config.activityName)
                                                    : hub.getController(config.activityName));
}

bool EActivityRemindManager::checkAndShowRemind(const Once<>& callback) const
{
    for (const Config& config : activityConfigs) {
        Event* event = shouldShowRemind(config) ? getController(config) : nullptr;
        if (!event) continue;
        // Asked only once an event is ready. A refusal ends the search, and the caller goes on at
        // once.
        if (!mayOpen(Reason::Offer, "higher bet")) break;
        event->openRemindDialog(Value::table(), [callback](const Value&) { callback(); });
        return true;
    }
    callback();
    return false;
}

void EActivityRemindManager::noteShown(int activityType) const
{
    auto config = std::ranges::find(activityConfigs, activityType, &Config::activityType);
    // Written in full, without decimals or exponent, to be read back as a number.
    if (config != activityConfigs.end())
        libMM::setStringForKey(config->remindTsKey, format("%.0f", ServerClock::getNewServerTime()));
}

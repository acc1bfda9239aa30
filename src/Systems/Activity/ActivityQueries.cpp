/*
 * Answers questions about activities by joining the registry's entry, the day's records in
 * `activityData` and the server's states. A name leads to its entry, whose `activity_type` lists
 * the ids under which the records are read. The questions on time and theme walk that list and
 * take the first id that fits, so its order matters. canPlay() and its relatives are built from
 * these smaller answers. A missing entry or record ends in a default such as -1, 0 or an empty
 * result.
 */
#include "src/Systems/Activity/ActivityQueries.h"

#include "src/Common/ServerClock.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/DataCenter.h"
#include "src/Model/User.h"
#include "src/Ports/MiniGames.h"
#include "src/Systems/Activity/ActivityConfig.h"

#include <cmath>

namespace {

std::vector<int> idsOf(std::string_view name)
{
    const ActivityConfigEntry* entry = ActivityQueries::getActivityConfig(name);
    return entry ? entry->activity_type : std::vector<int>{};
}

std::optional<int> themeOf(const Value& block)
{
    // idOf() turns a missing or malformed `tid` into -1, so below 0 means no theme.
    int theme = ActivityQueries::idOf(block["tid"]);
    return theme < 0 ? std::nullopt : std::optional(theme);
}

bool holdsATable(const Value& state)
{
    // One field that is not empty is enough; a state without fields gives false.
    for (const auto& [key, field] : state.fields())
        if (!field.empty()) return true;
    return false;
}

} // namespace

// --- Names and ids ---

const ActivityConfigEntry* ActivityQueries::getActivityConfig(Name name)
{
    return ActivityConfig::getInstance().find(name);
}

const ActivityConfigEntry* ActivityQueries::getActivityByActivityNumberConfig(int id)
{
    return ActivityConfig::getInstance().find(id);
}

std::string ActivityQueries::getActivityName(int id)
{
    const ActivityConfigEntry* entry = getActivityByActivityNumberConfig(id);
    return entry ? entry->name : "";
}

int ActivityQueries::getActivityID(Name name)
{
    const ActivityConfigEntry* entry = getActivityConfig(name);
    // The search starts at index 9 to pass the underscore inside "theme_quest". In
    // "theme_quest25_10024" it finds the one at index 13, which leaves "theme_quest25". Without a
    // second underscore the whole name is looked up again and the result stays -1.
    if (!entry && name.starts_with("theme_quest"))
        entry = getActivityConfig(name.substr(0, name.find('_', 9)));
    return entry ? entry->id() : -1;
}

bool ActivityQueries::isBlankActivity(Name name)
{
    const ActivityConfigEntry* entry = getActivityConfig(name);
    return entry && entry->blankData;
}

int ActivityQueries::idOf(const Value& id)
{
    double number = id.toNumber(-1);
    // The range is checked before the cast below, since casting a double that does not fit an int
    // is undefined. A NaN fails the first comparison.
    bool isWhole = number >= 0 && number <= std::numeric_limits<int>::max() && number == std::floor(number);
    // The text is checked as well, so "5.0" gives -1 although its number is whole.
    return isWhole && id.toText().find('.') == std::string::npos ? static_cast<int>(number) : -1;
}

Value ActivityQueries::states()
{
    return DataCenter::get("user.activity_data");
}

// --- May it be played? ---

bool ActivityQueries::canPlay(Name name, bool is_ignore_start_time, bool is_ignore_unlock_level) const
{
    const ActivityConfigEntry* entry = getActivityConfig(name);
    if (!entry) return false;
    // A blank activity skips all the checks below, those of level and time included.
    if (entry->blankData) return true;
    if (entry->state().empty() && !isActivityEmptyData(entry->id())) return false;
    // Without an end time the time left is -1, so such an activity cannot be played.
    if (getActivityLeftTime(name) <= 0) return false;
    if (!is_ignore_unlock_level && !isActivityUnlockedByName(name)) return false;
    return is_ignore_start_time || getActivityStartLeftTime(name) <= 0;
}

bool ActivityQueries::canShowActBSidebarAndThemeBroad(Name name) const
{
    const ActivityConfigEntry* entry = getActivityConfig(name);
    if (!entry) return false;
    if (entry->blankData) return true;
    // For these two a state with fields is not enough: one of the fields must itself hold
    // something.
    bool needsATable = name == "beer_mini_game_2025" || name == "labor_mini_game_2025";
    bool hasData = needsATable ? holdsATable(entry->state()) : !entry->state().empty();
    return hasData && isInItsTime(name) && User::getInstance().getLevel() >= 2;
}

ActivityQueries::State ActivityQueries::getActivityState(Name name) const
{
    // The order of the checks decides the answer: an activity that is both locked and over is
    // reported as Locked. Only the state of the main id is looked for.
    if (!DataCenter::get("user.activity_data." + std::to_string(getActivityID(name))).exists())
        return State::NoState;
    if (!isActivityUnlockedByName(name)) return State::Locked;
    // The time left is either above 0 or -1, so this also covers an activity without an end time.
    if (getActivityLeftTime(name) < 0) return State::Ended;
    return getActivityStartLeftTime(name) > 0 ? State::NotStarted : State::Running;
}

bool ActivityQueries::getActivityEnableByID(Name name)
{
    const ActivityConfigEntry* entry = getActivityConfig(name);
    // Only an entry's own function can switch an activity off; an unknown name counts as enabled.
    return !entry || !entry->enable_func || entry->enable_func();
}

double ActivityQueries::getActivityUnlockLevel(Name name)
{
    const ActivityConfigEntry* entry = getActivityConfig(name);
    return entry ? entry->unlockLevel() : 0;
}

bool ActivityQueries::isActivityUnlockedByName(Name name)
{
    // A level below 1 counts as 1, so what unlocks at level 1 is open even then.
    return getActivityUnlockLevel(name) <= std::max(1, User::getInstance().getLevel());
}

// --- Times ---

std::optional<double> ActivityQueries::endTime(int id) const
{
    const ActivityConfigEntry* entry = getActivityByActivityNumberConfig(id);
    // The entry's own end time goes before the record's, but only while its `enable_func` exists
    // and agrees.
    if (entry && entry->enable_func && entry->end_time && entry->enable_func()) return entry->end_time();
    Value end = activityData[id]["end_time"];
    return end.isNumber() ? std::optional(end.number()) : std::nullopt;
}

double ActivityQueries::getActivityLeftTimeByType(int id) const
{
    auto end = endTime(id);
    // The clock is in milliseconds and is rounded down to a second: with an end at 1000 and the
    // clock at 999,700, 1 second is left.
    return end ? *end - std::floor(ServerClock::getServerTime() / 1000) : -1;
}

double ActivityQueries::getActivityLeftTime(Name name) const
{
    for (int id : idsOf(name))
        if (double left = getActivityLeftTimeByType(id); left > 0) return left;
    return -1;
}

double ActivityQueries::getActivityStartLeftTime(Name name) const
{
    double now = std::floor(ServerClock::getNewServerTime() / 1000);
    // One id whose start lies ahead makes the whole activity wait, even if another id has begun.
    // In the second of the start the result is 0, which canPlay() takes as started.
    for (int id : idsOf(name))
        if (double left = getActivityStartTimeByType(id) - now; left >= 0) return left;
    return -1;
}

// --- The day's records ---

Value ActivityQueries::getActivityCenterData() const
{
    Value copy = Value::table();
    // The records are copied deeply, so a caller may change them without touching the day's own.
    for (const auto& [id, record] : activityData.fields())
        if (!Ports::MiniGames::isGameLeftOut(idOf(id))) copy.set(id, record.deepCopy());
    return copy;
}

bool ActivityQueries::isActivityShowInActivityCenter(int id) const
{
    return activityData[id]["center_order"].number() != 0 && !Ports::MiniGames::isGameLeftOut(id);
}

std::optional<int> ActivityQueries::getActivityThemeID(Name name) const
{
    for (int id : idsOf(name))
        if (auto theme = themeOf(activityData[id])) return theme;
    return {};
}

std::optional<int> ActivityQueries::getThemeActivityTid(Name name)
{
    const ActivityConfigEntry* entry = getActivityConfig(name);
    // The flag is checked first, so a `tid` in the state of any other activity is not taken for a
    // theme.
    return entry && entry->theme_activity ? themeOf(entry->state()) : std::nullopt;
}

// --- Tokens and stakes ---

double ActivityQueries::getActTokenDictById(int id)
{
    auto found = ActivityTables::ActTokenDict().find(id);
    return found == ActivityTables::ActTokenDict().end() ? 0 : found->second;
}

bool ActivityQueries::getIsAnyExtraCoinRateActivityAvailable()
{
    auto rate = std::make_shared<double>(1); // a listener may keep the function
    // Listeners answer by calling the function, and the highest answer is kept. Only answers given
    // before pushEvent() returns count, as the rate is read right after it.
    EventCenter::pushEvent(EVENTNAMES::THEME::IS_ANY_EXTRA_COIN_RATE,
                           Value::function([rate](const Value& answer) {
                               *rate = std::max(*rate, answer.number());
                               return Value();
                           }));
    return *rate == 1.1;
}

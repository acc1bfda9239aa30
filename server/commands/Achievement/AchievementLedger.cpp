/*
 * Keeps a player's progress on achievements and works out what the client is to hear of it. A deed
 * comes in through count or reach, advanceAll finds what counts it, setProgress stores the new
 * value, and noteNews runs when that earns a seal. Progress lies in the achievement block, while
 * news and the mark that something is untold lie in the server's notes. They wait there until tell
 * or tellNews puts them in a reply.
 */
#include "server/commands/Achievement/AchievementLedger.h"

#include "engine/core/Clock.h"
#include "engine/core/Text.h"
#include "server/Achievements.h"

#include <chrono>
#include <cmath>
#include <stdexcept>

namespace {

/// The table under a key, made when it is missing.
Value tableAt(const Value& owner, const Value& key)
{
    // Anything that is not a table is replaced. The result refers to the table inside `owner`, so
    // what callers set in it is stored.
    if (!owner[key].isTable()) owner.set(key, Value::table());
    return owner[key];
}

// Made afresh for each caller, since tables are shared by reference and two themes must not write
// to the same one.
Value fiveZeros()
{
    return Value::list({0, 0, 0, 0, 0});
}

std::string todayAsText()
{
    using namespace std::chrono;
    // The day changes at midnight UTC. The first of March 2024 is written 03/01/2024.
    year_month_day date{floor<days>(sys_seconds(seconds(static_cast<int64_t>(Clock::wall()))))};
    return format("%02u/%02u/%d", unsigned(date.month()), unsigned(date.day()), int(date.year()));
}

/// Gives each achievement that counts the deed, and each such task of the theme, the progress that `next`
/// returns.
void advanceAll(Player& player, std::string_view deed, int64_t theme,
                const std::function<double(double)>& next)
{
    AchievementLedger ledger(player);
    bool isKnown = false;
    for (AchievementCategory category : kAchievementCategories)
        for (const AchievementDefinition& definition : ledger.definitions().of(category)) {
            bool isTheme = definition.id.isTheme();
            // Each task of a theme may count a deed of its own, so all are looked at. For other
            // achievements the first level's deed stands for all levels.
            for (int level = 1; level <= (isTheme ? kThemeTasks : 1); ++level) {
                if (definition.level(level).counts != deed) continue;
                // Set before the checks below, so a misspelt deed throws even while achievements
                // are off or another theme is played.
                isKnown = true;
                if (ledger.notes()["is_off"] || (isTheme && definition.id.index != theme)) continue;
                AchievementState item = *ledger.getState({definition.id, isTheme ? level : 0});
                ledger.setProgress(item, next(item.progress));
            }
        }
    // After the loop, because the last task depends on the progress that the loop has just stored.
    // reach passes theme 0 and never gets here.
    if (theme > 0 && !ledger.notes()["is_off"]) ledger.raiseLastTask(static_cast<int>(theme));
    if (!isKnown) throw std::logic_error("no achievement counts " + std::string(deed));
}

std::vector<Achievements::Listener::Hear>& deedListeners()
{
    // Listeners register from static objects, whose order across source files is not fixed. A
    // static inside the function exists from the first call on.
    static std::vector<Achievements::Listener::Hear> listeners;
    return listeners;
}

} // namespace

Achievements::Listener::Listener(Hear hear)
{
    deedListeners().push_back(hear);
}

void Achievements::count(Player& player, std::string_view deed, double amount, int64_t theme)
{
    // Listeners hear of counted deeds only, before any progress is stored; reach does not tell
    // them.
    for (auto hear : deedListeners()) hear(player, deed, amount);
    advanceAll(player, deed, theme, [amount](double progress) { return progress + amount; });
}

void Achievements::reach(Player& player, std::string_view deed, double value)
{
    // A lower value changes nothing: after 9, reaching 7 leaves 9.
    advanceAll(player, deed, 0, [value](double progress) { return std::max(progress, value); });
}

double Achievements::storeBonus(const Player& player)
{
    return AchievementLedger(player).getBenefitsValueByType(PrivateBenefit::Store);
}

Value AchievementLedger::themeRecord(int64_t theme) const
{
    Value record = tableAt(tableAt(getAchievementData(), "themes"), std::to_string(theme));
    if (!record["current"]) record.set("current", fiveZeros());
    return record;
}

void AchievementLedger::setProgress(const AchievementState& item, double progress)
{
    // What is done takes no more progress, which also protects the -1 that markCollected leaves.
    if (item.state == AchievementStage::Done || progress == item.progress) return;
    const AchievementKey& key = item.ach_key;
    if (key.id.isTheme())
        themeRecord(key.id.index)["current"].set(key.task, progress);
    else
        tableAt(tableAt(getAchievementData(), "missions"), key.text()).set("progress", progress);
    // `item` still holds the state from before, so the two can be compared. With seals at 10 and
    // 50, going from 9 to 10 is news and from 10 to 11 is not; from 9 to 60 is a single piece of
    // news, for the higher seal.
    AchievementState after = *getState(key);
    if (after.sealLevel() <= item.sealLevel()) return;
    noteNews(after);
}

void AchievementLedger::raiseLastTask(int theme) const
{
    auto state = getThemeState(theme);
    if (!state || !state->tasks.back().isReached()) return;
    Value current = themeRecord(theme)["current"];
    // 0 means not yet reached, 1 reached and -1 collected, so the last task makes news once only.
    if (current[kThemeTasks] != 0) return; // told already
    current.set(kThemeTasks, 1);
    noteNews(*getState({state->definition->id, kThemeTasks}));
}

void AchievementLedger::noteNews(const AchievementState& item) const
{
    constexpr size_t kRecentEntries = 5;
    const AchievementKey& key = item.ach_key;
    Value recent = tableAt(getAchievementData(), "record");
    // The newest entry comes first. One is added per call, so removing one is enough to keep five.
    recent.insert(1, Value::list({key.text(), item.sealLevel(), todayAsText()}));
    if (recent.length() > kRecentEntries) recent.removeItem(recent.length());
    // While achievements are locked, the entry above is kept but no news is gathered.
    if (!isOpen()) return;

    notes().set("is_untold", true);
    Value news = tableAt(notes(), "news");
    if (!key.id.isTheme()) return tableAt(news, "new_ach").set(key.text(), item.progress);
    std::string theme = std::to_string(key.id.index);
    // A copy, so that the news keeps the progress of this moment while the record moves on.
    tableAt(news, "new_theme_ach").set(theme, themeRecord(key.id.index)["current"].deepCopy());
    Value deltas = tableAt(news, "delta_theme_ach");
    // A 1 marks a task reached since the last telling. Several may gather before then, so an
    // existing list is added to and not replaced.
    if (!deltas[theme]) deltas.set(theme, fiveZeros());
    deltas[theme].set(key.task, 1);
}

void AchievementLedger::markCollected(const AchievementState& item)
{
    const AchievementKey& key = item.ach_key;
    if (!key.id.isTheme()) {
        Value record = getAchievementData()["missions"][key.text()];
        // The highest level collected is stored, while a theme's task has its progress itself
        // replaced by -1.
        record.set("collect", item.cur_level);
        if (item.definition->single_task) record.set("progress", -1);
        return;
    }
    themeRecord(key.id.index)["current"].set(key.task, -1);
}

/// The seals reached of each star, and sixth the final marks of themes.
Value AchievementLedger::marks() const
{
    Value counts = Value::list({0, 0, 0, 0, 0, 0});
    for (AchievementCategory category : kAchievementCategories)
        for (const AchievementState& item : getSinglepageData(category))
            for (int level = std::max(1, item.ach_key.task); level <= item.sealLevel(); ++level) {
                int place = item.ach_key.task == kThemeTasks ? 6 : item.definition->level(level).star;
                counts.set(place, counts[place].number() + 1);
            }
    return counts;
}

void AchievementLedger::tell(const Value& reply) const
{
    Value stored = getAchievementData();
    // Stamped the first time the block is told while open, and kept from then on.
    if (isOpen() && !stored["unlock_ts"]) stored.set("unlock_ts", std::floor(Clock::wall()));
    // Makes a record for each theme, played or not, so the client finds all of them in the block.
    for (const AchievementDefinition& theme : definitions().of(AchievementCategory::Slots))
        if (Value record = themeRecord(theme.id.index); !record["spin"]) record.set("spin", 0);
    // The values below are worked out for the client. Setting them on a copy keeps them out of the
    // stored data.
    Value block = stored.deepCopy();
    block.set("collected", getPrivateLevelData());
    block.set("token", getToken());
    block.set("total_exp", getTotalExp());
    block.set("marks", marks());
    block.set("guide", stored["guide"].integer());
    reply.set("achievement", block);
    notes().set("is_untold", {});
}

void AchievementLedger::tellNews(const Value& reply) const
{
    if (notes()["news"].empty()) return;
    // Each part goes to the top of the reply under its own name, such as `new_ach`, and must be
    // copied over before the news is forgotten.
    for (const auto& [part, entries] : notes()["news"].fields()) reply.set(part, entries);
    forgetNews();
    // The block goes along with the news, and telling it also clears `is_untold`, so the next
    // keepalive does not repeat it.
    tell(reply);
}

/*
 * Works out from the server's records what a player has reached, can collect and has collected.
 * Ordinary achievements go through ofMission(), which compares one progress with several targets;
 * themes go through ThemeState::of(), which builds five task states and sums them up. The lists,
 * red counts and favourites are all derived from these states. Nothing is cached:
 * getAchievementData() is the only source of player data, and definitions() supplies the targets.
 */
#include "rules/Achievement/AchievementProgress.h"

#include <algorithm>

namespace {

int countIn(const Value& value)
{
    // Limited while still 64 bits wide, so a huge value cannot wrap when narrowed, and adding 1 to
    // the result stays within int.
    return static_cast<int>(std::clamp<int64_t>(value.integer(), 0, 1'000'000'000));
}

} // namespace

/// A progress of -1 marks a finished single task.
AchievementState AchievementState::ofMission(const AchievementDefinition& definition, const Value& record)
{
    AchievementState item{&definition, {definition.id}};
    int collect = record["progress"] == -1 ? 1 : countIn(record["collect"]);
    // The -1 of a finished task is a mark, not an amount, and becomes 0 here.
    item.progress = std::max(0.0, record["progress"].number());
    item.cur_level = std::min(collect + 1, definition.levelCount());
    // One collection finishes a single task, however many levels it has. Returning here leaves
    // NeedCollect at 0.
    if (collect >= (definition.single_task ? 1 : definition.levelCount())) {
        item.state = AchievementStage::Done;
        return item;
    }
    // One progress can satisfy several levels at once. With targets 10, 50 and 100, one level
    // collected and a progress of 120, cur_level is 2 and NeedCollect becomes 2.
    for (int level = item.cur_level; level <= definition.levelCount(); ++level)
        item.NeedCollect += item.progress >= definition.level(level).target;
    if (item.NeedCollect > 0) item.state = AchievementStage::Collectable;
    return item;
}

/// A value of -1 marks a collected task.
AchievementState AchievementState::ofTask(const AchievementDefinition& theme, int task, double value)
{
    AchievementState item{&theme, {theme.id, task}, AchievementStage::Open, std::max(0.0, value), task};
    // A task has one target, so this is 0 or 1. A negative value stays below any target, as those
    // are above 0, and is turned into Done further down.
    item.NeedCollect = value >= item.level().target;
    if (item.NeedCollect > 0) item.state = AchievementStage::Collectable;
    if (value < 0) item.state = AchievementStage::Done;
    return item;
}

int AchievementState::sealLevel() const
{
    if (state == AchievementStage::Done) return cur_level;
    // A task goes by its own progress, not its state: a last task that is collectable only because
    // the other four are reached still has progress 0 and gives no seal.
    if (ach_key.id.isTheme()) return progress >= level().target ? cur_level : 0;
    // With cur_level 2 and nothing to collect this is 1, the level already collected; with two
    // levels to collect it is 3.
    return cur_level + NeedCollect - 1;
}

int AchievementState::percent() const
{
    // An open state is below its target, so the division stays under 100, and the cast rounds
    // down: 199 of 200 shows 99.
    return isReached() ? 100 : static_cast<int>(progress * 100 / level().target);
}

ThemeState ThemeState::of(const AchievementDefinition& theme, const Value& record)
{
    ThemeState all{.definition = &theme, .theme_id = theme.id.index, .spin = record["spin"].integer(-1)};
    for (int task = 1; task <= kThemeTasks; ++task) {
        double value = record["current"][task].number();
        // The reference holds only until the next emplace_back, so the task is finished and
        // counted within this round.
        auto& item = all.tasks.emplace_back(AchievementState::ofTask(theme, task, value));
        // The last task is to reach the others. It can be collected before the server counts it.
        if (task == kThemeTasks && value == 0 && all.completed + all.NeedCollect == task - 1) {
            item.state = AchievementStage::Collectable;
            item.NeedCollect = 1;
        }
        // Counted after the special case, so a last task made collectable there is included. With
        // three tasks collected, one collectable and the last at 0, NeedCollect ends at 2.
        all.completed += item.state == AchievementStage::Done;
        all.NeedCollect += item.NeedCollect;
    }
    // Done needs five collected tasks, which leaves none to collect, so the two conditions exclude
    // each other. A theme with some tasks collected and none waiting stays Open.
    if (all.completed == kThemeTasks) all.state = AchievementStage::Done;
    if (all.NeedCollect > 0) all.state = AchievementStage::Collectable;
    return all;
}

std::optional<AchievementState> AchievementProgress::getState(const AchievementKey& key) const
{
    if (key.id.isTheme()) {
        auto theme = getThemeState(key.id.index);
        // The task comes from the caller and is used as a place in the vector, so it is checked
        // first.
        if (!theme || key.task < 1 || key.task > kThemeTasks) return {};
        return theme->tasks[static_cast<size_t>(key.task) - 1];
    }
    const AchievementDefinition* definition = definitions().find(key.id);
    if (!definition) return {};
    auto item = AchievementState::ofMission(*definition, getAchievementData()["missions"][key.text()]);
    // The stage is worked out with the current targets, and only then may a finished achievement
    // get its older definition. level() copes with an older one that has fewer levels, as it gives
    // the nearest.
    item.definition = definitions().find(key.id, item.state == AchievementStage::Done);
    return item;
}

std::vector<AchievementState> AchievementProgress::getSinglepageData(AchievementCategory category) const
{
    std::vector<AchievementState> items;
    for (const AchievementDefinition& definition : definitions().of(category)) {
        // Both results can be used unchecked, because the ids come from the very definitions that
        // the lookups search.
        if (!definition.id.isTheme())
            items.push_back(*getState({definition.id}));
        else
            std::ranges::copy(getThemeState(definition.id.index)->tasks, std::back_inserter(items));
    }
    return items;
}

std::optional<ThemeState> AchievementProgress::getThemeState(int theme_id) const
{
    const AchievementDefinition* theme = definitions().find({AchievementCategory::Slots, theme_id});
    if (!theme) return {};
    return ThemeState::of(*theme, getAchievementData()["themes"].at(std::to_string(theme_id)));
}

std::vector<ThemeState> AchievementProgress::getSlotsData() const
{
    std::vector<ThemeState> themes;
    for (const AchievementDefinition& theme : definitions().of(AchievementCategory::Slots))
        themes.push_back(*getThemeState(theme.id.index));
    return themes;
}

bool AchievementProgress::isAchievementUnlocked(AchievementId id) const
{
    if (!definitions().find(id)) return false;
    // For a theme, one collectable task is enough. Three collected tasks and two open ones give
    // false.
    return (id.isTheme() ? getThemeState(id.index)->state : getState({id})->state) != AchievementStage::Open;
}

int AchievementProgress::getPageRedCount(AchievementCategory category) const
{
    int count = 0;
    // Adds levels, not achievements: one with two levels waiting counts as 2.
    for (const AchievementState& item : getSinglepageData(category)) count += item.NeedCollect;
    return count;
}

int AchievementProgress::getAchievementRedCount() const
{
    int count = 0;
    for (AchievementCategory category : kAchievementCategories) count += getPageRedCount(category);
    return count;
}

int AchievementProgress::getToken() const
{
    return countIn(getAchievementData()["token"]);
}

int AchievementProgress::getTotalExp() const
{
    return countIn(getAchievementData()["total_exp"]);
}

int AchievementProgress::getPrivateLevelData() const
{
    // The count of collected seals serves as the level's number, kept within the table: 0 gives
    // level 1, and a count beyond the last level gives the last.
    return definitions().privateLevel(countIn(getAchievementData()["collected"])).number;
}

double AchievementProgress::getBenefitsValueByType(PrivateBenefit kind) const
{
    return definitions().privateLevel(getPrivateLevelData()).benefit(kind);
}

std::vector<FavouriteKey> AchievementProgress::getFavoriteAchData(AchievementCategory category) const
{
    std::vector<FavouriteKey> seals;
    for (const AchievementState& item : getSinglepageData(category))
        if (item.sealLevel() > 0) seals.push_back({item.ach_key.id, item.sealLevel()});
    return seals;
}

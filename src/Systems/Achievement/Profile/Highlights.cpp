/*
 * Turns seals, record keys and progress into the texts and figures that are shown. The functions
 * keep no state and build on levelOf, which gives null for a seal without a valid level, so each
 * caller has its own answer for that case. For a theme, the level of a seal is the number of its
 * task.
 */
#include "src/Systems/Achievement/Profile/Highlights.h"

#include "engine/core/Text.h"
#include "src/Common/Counted.h"
#include "src/Config/ThemeList.h"
#include "src/Systems/Achievement/Base/AchievementItemNode.h"

#include <algorithm>
#include <cmath>

namespace {

std::string cutName(const std::string& name, size_t longest, size_t shown)
{
    // The limit is compared with the size in bytes, so a name in a script with longer characters
    // reaches it sooner.
    return name.size() > longest ? std::string(cutUtf8(name, shown)) + "..." : name;
}

} // namespace

const AchievementLevel* Highlights::levelOf(const FavouriteKey& seal)
{
    const AchievementDefinition* definition = AchievementDefinitions::get().find(seal.id, true);
    // Levels count from 1, and the range is checked before level() is asked.
    if (!definition || seal.level < 1 || seal.level > definition->levelCount()) return nullptr;
    return &definition->level(seal.level);
}

bool Highlights::isFinalMark(const FavouriteKey& seal)
{
    // Looks at the key alone, so it also holds for a theme without a definition.
    return seal.id.isTheme() && seal.level == kThemeTasks;
}

std::string Highlights::descriptionOf(const FavouriteKey& seal)
{
    const AchievementLevel* level = levelOf(seal);
    // A theme's seal without a level gets this text too; an unknown seal of another kind gets an
    // empty one.
    if (isFinalMark(seal) || (seal.id.isTheme() && !level)) return "Collect all other 4 Marks.";
    return level ? AchievementItemNode::describe(*level) : "";
}

std::string Highlights::shortPlayerName(const std::string& name)
{
    return cutName(name, 12, 12);
}

std::string Highlights::shortAchievementName(const std::string& name)
{
    // In plain ASCII a name of 19 letters stays whole, while one of 20 keeps 15 and the dots.
    return cutName(name, 19, 15);
}

std::string Highlights::getAchievementName(std::string_view recordKey, int level)
{
    constexpr const char* kUnknown = "Unknown Achievement";
    std::vector<std::string> parts = split(recordKey, '_');
    if (parts.size() < 2) return kUnknown;
    // The record may name a hidden achievement by the number of its tab.
    auto key = AchievementKey::parse((parts[0] == "4" ? "3" : parts[0]) + "_" + parts[1]);
    if (!key) return kUnknown;
    // For a theme the task in the key takes the place of the level argument, which is then
    // ignored.
    FavouriteKey seal{key->id, key->id.isTheme() ? key->task : level};
    // The final mark bears the name of its theme. When the theme is not listed, the name of the
    // level is used, if there is one.
    if (const ThemeEntry* theme = isFinalMark(seal) ? findTheme(seal.id.index) : nullptr) return theme->name;
    return levelOf(seal) ? levelOf(seal)->name : kUnknown;
}

int Highlights::getCompletedAchievements(const AchievementProgress& progress)
{
    using enum AchievementCategory;
    std::ptrdiff_t count = 0;
    for (AchievementCategory category : {Career, Events, Hidden})
        count += std::ssize(progress.getFavoriteAchData(category));
    // A theme with three reached tasks adds nothing until one is completed; then it adds all
    // three.
    for (const ThemeState& theme : progress.getSlotsData())
        if (theme.completed > 0) count += std::ranges::count_if(theme.tasks, &AchievementState::isReached);
    return static_cast<int>(count);
}

std::string Highlights::durationText(double seconds)
{
    // One second gives 1 day, 86400 seconds still 1, and 86401 give 2. Zero and negative times
    // give 0.
    double days = seconds > 0 ? std::ceil(seconds / 86400) : 0;
    return counted("{} day(s)", days);
}

/*
 * Builds the popup's page list from two maps in the announcement's data. Theme tasks and the other
 * achievements both resolve their keys through one lookup, so a key that can't be parsed or has no
 * state adds no page.
 */
#include "src/Systems/Achievement/Finish/AnnouncedAchievements.h"

#include "engine/core/Text.h"
#include "src/Systems/Achievement/AchievementController.h"

std::vector<OpenKey> announcedAchievements(const Value& data)
{
    auto stateOf = [](const std::string& text) {
        auto key = AchievementKey::parse(text);
        return key ? AchievementController::getInstance().getState(*key) : std::nullopt;
    };
    std::vector<OpenKey> pages;
    for (const auto& [theme, current] : data["new_theme_ach"].fields())
        for (int task = 1; task <= kThemeTasks; ++task) {
            if (data["delta_theme_ach"].at(theme.toText())[task] != 1) continue;
            if (auto item = stateOf(format("%s_%d", theme.toText().c_str(), task)))
                pages.push_back({item->ach_key.id, task});
        }
    for (const auto& [key, progress] : data["new_ach"].fields()) {
        auto item = stateOf(key.text());
        if (!item) continue;
        OpenKey& page = pages.emplace_back(item->ach_key.id, item->cur_level);
        // The last level whose target is met wins: with targets of 10, 50 and 100, a progress of
        // 60 gives level 2. If none is met, the stored current level stays.
        for (int level = 1; level <= item->definition->levelCount(); ++level)
            if (progress.number() >= item->definition->level(level).target) page.level = level;
    }
    return pages;
}

/*
 * Checks that the pictures which the achievement and market definitions call for exist as files.
 * It goes through the definitions twice, first the achievements with their seals and titles, then
 * the store's items, and names the missing path in each failure.
 */
#include "engine/io/Files.h"
#include "rules/Achievement/AchievementDefinitions.h"
#include "src/Systems/Achievement/AchievementIcons.h"
#include "src/Systems/CommonUI/ProfilePicture.h"
#include "tools/scenario/Scenario.h"

#include <gtest/gtest.h>

namespace {

TEST(AchievementArt, everySealTitleAndProfileItemHasItsPicture)
{
    Scenario scenario{Files::temporaryFolder("achievement_art")};
    scenario.playLine("start");
    auto expectPicture = [](const std::string& path) { EXPECT_TRUE(Files::exists(path)) << path; };
    const auto& definitions = AchievementDefinitions::get();
    for (AchievementCategory category : kAchievementCategories)
        for (const AchievementDefinition& achievement : definitions.of(category)) {
            // Slots achievements have a picture for each level, so one with 5 levels needs 5
            // files; in the other categories level 1 stands for all.
            int pictures = category == AchievementCategory::Slots ? achievement.levelCount() : 1;
            for (int level = 1; level <= pictures; ++level)
                expectPicture(AchievementIcons::getAchievementIconPath(achievement.id, level));
            // Zero means that the achievement brings no title.
            if (achievement.title_id == 0) continue;
            expectPicture(AchievementIcons::getAchievementTitleIconPath(achievement.title_id, true));
            expectPicture(profilePicture(ProfileItems::kTitle, achievement.title_id));
        }
    for (const MarketItem& item : definitions.market())
        for (const auto* kind : ProfileItems::kKinds) {
            // An item whose field names no profile kind matches nothing here and needs no profile
            // picture.
            if (std::string_view(item.field()) != kind->name) continue;
            expectPicture(profilePicture(*kind, item.index));
            // Indices up to `free` belong to everyone, so a sold item has to lie above it.
            EXPECT_GT(item.index, kind->free) << "the store sells a free " << kind->name;
        }
}

} // namespace

/*
 * Checks how highlight names are shortened by bytes without splitting a UTF-8 character, and how
 * seconds become days.
 */
#include "src/Systems/Achievement/Profile/Highlights.h"

#include <gtest/gtest.h>

TEST(Highlights, LongNamesAreCutBetweenCharacters)
{
    EXPECT_EQ(Highlights::shortPlayerName("Twelve bytes"), "Twelve bytes");
    EXPECT_EQ(Highlights::shortPlayerName("Thirteen byte"), "Thirteen byt...");
    // At most 12 bytes stay: 1 for the letter and 3 for each of three characters make 10, and a
    // fourth would make 13.
    EXPECT_EQ(Highlights::shortPlayerName("A幸运的玩家"), "A幸运的...");
    EXPECT_EQ(Highlights::shortAchievementName("Nineteen bytes long"), "Nineteen bytes long");
    EXPECT_EQ(Highlights::shortAchievementName("Twenty bytes in all!"), "Twenty bytes in...");
    EXPECT_EQ(Highlights::shortAchievementName("Победитель"), "Победит...");
}

TEST(Highlights, ADayThatHasBegunCounts)
{
    const std::pair<double, const char*> cases[] = {
        {-90000, "0 days"}, {0, "0 days"}, {1, "1 day"}, {86400, "1 day"}, {86401, "2 days"}};
    for (const auto& [seconds, text] : cases) EXPECT_EQ(Highlights::durationText(seconds), text);
}

/*
 * Checks how an activity's technical name is turned into a title, a season and two motifs. Each
 * row gives a name and the look expected from it, and one loop compares all four results.
 */
#include "src/Systems/Activity/Generic/ActivityLook.h"

#include <gtest/gtest.h>

TEST(ActivityLook, followsFromTheWordsOfTheName)
{
    // Years and numbers do not show in the title. Longer matches go before shorter ones:
    // "spring_festival" gives festival and lantern, where "spring" alone gives spring and flower.
    // An id can have a look of its own, as act_5007804 does, while names without a known word, and
    // the empty one, share the look of "Special Event".
    const struct {
        const char *name, *title, *season, *motif, *secondMotif;
    } cases[] = {
        {"beer_festival_pass_2026", "Beer Festival Pass", "amber", "pretzel", "ticket"},
        {"halloween_sign_2025", "Halloween Daily Gifts", "halloween", "pumpkin", "calendar"},
        {"new_year_signIn", "New Year Daily Gifts", "night", "firework", "calendar"},
        {"labor_day_enter2", "Labor Day", "festival", "hammer", "gift"},
        {"enter_fake_sp_day_mb", "St. Patrick's Day Piggy Bank", "spring", "clover", "pig"},
        {"xmax_july_shop_2026", "Christmas in July Shop", "summer", "snowflake", "cart"},
        {"mb_sale_promo_40053", "Piggy Bank Sale", "love", "pig", "coins"},
        {"pick_one_easter_egg_2026", "Pick an Easter Egg", "spring", "egg", "gift"},
        {"spring_sale", "Spring Sale", "spring", "flower", "coins"},
        {"spring_festival_offer", "Spring Festival Offer", "festival", "lantern", "coins"},
        {"quest_challenge_adv", "Quest Challenge", "spring", "map", "trophy"},
        {"labor_mini_game_2025", "Brick Mining", "carnival", "pickaxe", "dice"},
        {"spring_festival_mini_game_2026", "Lantern Road", "festival", "lantern", "dice"},
        {"labor_day_mini_games", "Tool Tiles", "sea", "hammer", "dice"},
        {"act_5007804", "Cake Climb", "carnival", "cake", "dice"},
        {"skill_offer", "Skill Offer", "festival", "coins", "star"}, // "ski" counts only as a whole word
        {"c_act_40133", "Special Event", "carnival", "star", "coins"},
        {"40133", "Special Event", "carnival", "star", "coins"},
        {"", "Special Event", "carnival", "star", "coins"},
    };
    for (const auto& expected : cases) {
        // Names the row in each failure message, since the checks below look alike for all rows.
        SCOPED_TRACE(expected.name);
        ActivityLook look = ActivityLook::of(expected.name);
        EXPECT_EQ(look.title, expected.title);
        EXPECT_EQ(look.season, expected.season);
        EXPECT_EQ(look.motif, expected.motif);
        EXPECT_EQ(look.secondMotif, expected.secondMotif);
    }
}

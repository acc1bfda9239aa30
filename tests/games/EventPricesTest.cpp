#include "rules/Pass/LongPassRows.h"
#include "tests/games/Gamer.h"

#include <gtest/gtest.h>

namespace {

/// The fields stand for those that an earlier version has written, with other prices.
TEST(EventPrices, areTodaysFromTheNextLoginOnAlsoInARunThatBeganBeforeTheyChanged)
{
    const std::pair<int, std::vector<const char*>> events[] = {
        {50028, {"pur_prize_list", "product"}},
        {5004803, {"pro_prize", "deluxe_prize", "holiday_pass"}},
        {40011, {"product_info"}},
        {LongPassRows::kAll[0].id, {"sale_prize", "product"}},
        {40012, {"product_info"}},
        {40040, {"product", "task_prize"}},
        {40116, {"product", "least_cash"}},
        {5005702, {"wh_token_booster_list", "pass_level_reward"}},
        {5005502, {"sales", "pass_level_reward"}},
    };
    for (const auto& [id, sold] : events) {
        Gamer gamer(id);
        gamer.ask("login", {{"uuid", "phone"}});
        Value today = gamer.state().deepCopy();
        gamer.state().set("priced_at", {});
        for (const char* field : sold) gamer.state().set(field, Value::list({1}));
        gamer.ask("login", {{"uuid", "phone"}});
        for (const char* field : sold) {
            ASSERT_TRUE(today[field].exists()) << id << " " << field;
            EXPECT_TRUE(gamer.state()[field].sameAs(today[field])) << id << " " << field;
        }
    }
}

} // namespace

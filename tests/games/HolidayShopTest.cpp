/*
 * Asks the server for the shop's tokens, daily gift and sales, as a client would. The fixture
 * keeps the latest reply to each command, and shop() refers to the stored state, so a test can set
 * a balance and read the result in place.
 */
#include "engine/core/Clock.h"
#include "engine/io/Files.h"
#include "server/Days.h"
#include "server/GameServer.h"
#include "server/Levels.h"

#include <gtest/gtest.h>

namespace {

/// A player of level 100 beside the Boxing Day shop, asked directly.
struct HolidayShopRules : testing::Test {
    HolidayShopRules()
    {
        Clock::useVirtual(1767225600);
        server.calendar.addTrial(5005602, static_cast<int64_t>(Clock::wall()));
        // Has to be set before the login below, which creates the player.
        server.onNewPlayer = [](Player& player) {
            Levels::startAt(player, 100);
            player.coins = 1e13;
        };
        ask("login", {{"uuid", "phone"}});
    }
    Value ask(const char* command, const Value& fields = Value::table())
    {
        server.receive(*guest, Value::list({command, fields.deepCopy()}));
        return replies[command];
    }
    Value shop() const { return guest->player->data["activity_data"]["5005602"]; }

    // The order of these members matters: the guest is made by the server, and its callback writes
    // into replies, so both must exist before it.
    Value replies = Value::table();
    GameServer server{Files::temporaryFolder("shop"), 3};
    std::shared_ptr<Guest> guest = server.enter(
        [this](std::string_view command, const Value& fields) { replies.set(command, fields.deepCopy()); });
};

TEST_F(HolidayShopRules, aBonusEarnsTokensUpToTheDaysLimitAndANewDayBringsAGift)
{
    // Five short of the limit, so the bonus can earn no more than 5.
    shop().set("today_token", shop()["today_limit"].number() - 5);
    ask("enter_theme", {{"theme_id", 1}});
    Value result = {{"free_game", false}, {"bonus_game", {{"bonus_id", 1}}}};
    server.lay("batch_spin", {{"list", Value::list({result})}});
    ask("batch_spin", {{"bet", Levels::defaultBet(*guest->player)}});
    EXPECT_EQ(ask("collect_coins", {{"type", 1}}).at("activity_data.delta_holiday_store_token"), 5);

    EXPECT_EQ(ask("collect_activity", {{"id", 5005602}})["delta_holiday_store_token"], 50);
    // The gift is given once a day, so the second request on the same day is refused.
    EXPECT_EQ(ask("collect_activity", {{"id", 5005602}})["error"], "no_reward");
    Clock::advance(Days::kSeconds);
    ask("collect_activity", {{"id", 5005602}});
    // Includes the 5 from the bonus and the 50 of the first gift; the rest was there at the start
    // or came with the second gift.
    EXPECT_EQ(shop()["token"], 1105);
    EXPECT_EQ(shop()["today_token"], 0);
}

TEST_F(HolidayShopRules, sellsOnlyWhatIsOnItsShelves)
{
    shop().set("token", 5000);
    auto buy = [this](const Value& index) {
        return ask("buy_holiday_store", {{"id", 5005602}, {"index", index}});
    };
    EXPECT_EQ(buy(6)["delta_wild_card"], 1);
    // Sold already, below the first, not on a shelf, a text instead of a number, and no index.
    for (const Value& index : {Value(6), Value(0), Value(7), Value("1"), Value()})
        EXPECT_EQ(buy(index)["error"], "sold_out");
    // The one sale cost 2000, and the refused ones took nothing.
    EXPECT_EQ(shop()["token"], 3000);
}

} // namespace

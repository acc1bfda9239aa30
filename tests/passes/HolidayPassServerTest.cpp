/*
 * Checks the server's side of a holiday pass without a client. Commands go straight into the
 * GameServer, whose answers land in reply, and the clock is virtual, so a test can jump to the end
 * of the pass. Tokens are added directly to the player's state with earn(); collecting, buying,
 * ranking and the closing mail then run as commands, just as a client would send them.
 */
#include "engine/core/Clock.h"
#include "engine/io/Files.h"
#include "platform/sdk/Receipt.h"
#include "rules/Store/StoreItems.h"
#include "server/GameServer.h"
#include "server/Levels.h"
#include "server/commands/Pass/HolidayPass.h"

#include <gtest/gtest.h>

#include <set>

namespace {

/// A player on the server, in a pass that runs for a day.
struct HolidayPassServer : testing::Test {
    static constexpr int kPass = 5004803, kLength = 86'400;

    HolidayPassServer()
    {
        // The clock has to stand at the start of the pass before the player enters, or the login
        // would not find it running.
        Clock::useVirtual(1767225600);
        server.calendar.addTrial(kPass, 1767225600, kLength);
        // The copy keeps a reply as it was sent, even when the server changes the same data later.
        guest = server.enter([this](std::string_view, const Value& fields) { reply = fields.deepCopy(); });
        ask("login", {{"uuid", "phone"}});
        // Levels and totals in the tests count from zero, whatever the login has given.
        HolidayPass::setTokens(state(), 0);
    }
    // The answer arrives within receive(). A command without one would leave the previous reply in
    // place.
    Value ask(const char* command, const Value& fields = Value::table())
    {
        server.receive(*guest, Value::list({command, fields}));
        return reply;
    }
    Value state() const { return guest->player->of("activity_data")[std::to_string(kPass)]; }
    void earn(double tokens) const { HolidayPass::addTokens(state(), tokens); }
    Value collect(int track, int level)
    {
        return ask("collect_holiday_pass",
                   {{"id", kPass}, {"c_type", 1}, {"p_type", track}, {"index", level}});
    }
    // Pays for the offer with a receipt, then collects the order. The order's name comes from the
    // offer's number, so buying the same offer twice in one test would repeat it.
    Value buy(int offer)
    {
        int64_t item = state()["holiday_pass"][offer]["item_id"].integer();
        std::string order = "o" + std::to_string(offer);
        Receipt receipt{"GooglePlay", STORE_ITEMS::find(item)->productId(), order, guest->player->id, item};
        ask("new_pay", {{"data", receipt.write()}});
        return ask("collect_store", {{"order_id", order}});
    }
    Value mailAtTheEnd()
    {
        // Moves past the end of the pass; the keepalive gives the server a command to act on
        // before the mail is read.
        Clock::advance(kLength);
        ask("keepalive");
        return ask("get_gift_list")["inbox_expired_prize"][std::to_string(kPass)];
    }
    double dollars(double cash) const { return cash * Levels::oneDollarCoins(*guest->player); }

    GameServer server{Files::temporaryFolder("pass"), 3};
    std::shared_ptr<Guest> guest;
    Value reply;
};

TEST_F(HolidayPassServer, tokensClimbTheLevelsAndThenFillTheBox)
{
    // The amounts add up. 100 tokens make level 1, 360 make level 3 with 10 over, and 4600 reach
    // level 15. After that 400 tokens fill one step of the box, so 450 give one step and 50 over.
    // At ten steps the box is full and the rest is lost.
    const struct {
        double earned, level, token, piggy;
    } steps[] = {{99, 0, 99, 0},   {1, 1, 0, 0},     {260, 3, 10, 0},
                 {4240, 15, 0, 0}, {450, 15, 50, 1}, {1e6, 15, 0, 10}};
    for (const auto& [earned, level, token, piggy] : steps) {
        earn(earned);
        EXPECT_EQ(state()["level"], level) << earned;
        EXPECT_EQ(state()["token"], token) << earned;
        EXPECT_EQ(state()["piggy"], piggy) << earned;
    }
    EXPECT_EQ(state()["piggy_level"], 20);
}

TEST_F(HolidayPassServer, onlyReachedRewardsOfOwnedTracksArePaidAndEachOnce)
{
    earn(200);
    // 200 tokens reach level 2. Level 3 is too high, 0 and -1 are no levels, tracks 2 and 3 are
    // not bought, and tracks 0 and 4 do not exist.
    for (auto [track, level] : {std::pair{1, 3}, {1, 0}, {1, -1}, {2, 1}, {3, 1}, {0, 1}, {4, 1}})
        EXPECT_EQ(collect(track, level)["error"], "no_reward") << track << " " << level;
    EXPECT_EQ(collect(1, 2)["delta_chips"], 20);
    EXPECT_EQ(collect(1, 2)["error"], "no_reward");

    // Offer 1 opens track 2, so collecting everything now pays its two levels and what is left of
    // the free track.
    buy(1);
    Value all = ask("collect_holiday_pass", {{"id", kPass}, {"c_type", 2}});
    EXPECT_NEAR(all["win"].number(), dollars(1.3), 0.5);
    EXPECT_EQ(all["delta_chips"], 60);
    EXPECT_EQ(ask("collect_holiday_pass", {{"id", kPass}, {"c_type", 2}})["error"], "no_reward");
    EXPECT_EQ(buy(3)["type"], "converted"); // both are for sale only while neither is bought
    EXPECT_EQ(collect(3, 1)["error"], "no_reward");
}

TEST_F(HolidayPassServer, bothTracksTogetherBringTokens)
{
    Value told = buy(3)["activity_data_updated"][std::to_string(kPass)];
    EXPECT_TRUE(told["purchase_flag"].sameAs(Value::list({1, 1})));
    // The player started at zero, so the total is exactly what the offer brings.
    EXPECT_EQ(told["total_token"], told.at("holiday_pass.3.buy_all_token"));
}

TEST_F(HolidayPassServer, rivalsGainPointsAndOvertakeAPlayerWhoRests)
{
    auto ranking = [this] { return ask("get_pass_ranking", {{"id", kPass}}); };
    earn(1149);
    // 1149 tokens are not yet enough for a place; 2649 lead the board until the rivals catch up.
    EXPECT_FALSE(ranking()["focus"].has("placing"));
    earn(1500);
    Value early = ranking();
    Clock::advance(kLength / 2);
    Value late = ranking();
    EXPECT_EQ(early.at("focus.placing"), 1);
    int place = static_cast<int>(late.at("focus.placing").integer());
    EXPECT_GT(place, 5);
    // The list counts from 1, so the place is also the index of the player's entry.
    EXPECT_EQ(late["leader_board"][place]["user_id"], guest->player->id);

    std::set<std::string> names;
    double above = 1e9;
    for (const Value& entry : late["leader_board"].list()) {
        names.insert(entry["nick_name"].text());
        // The set grows by one only for a new name, so this checks at once that places run 1, 2, 3
        // and that no name appears twice.
        EXPECT_EQ(entry["placing"], names.size());
        EXPECT_LE(entry["score"].number(), above);
        above = entry["score"].number();
    }
    EXPECT_EQ(names.size(), 100);
    EXPECT_EQ(ask("get_pass_ranking", {{"id", 5004203}})["error"], "no_activity");
}

TEST_F(HolidayPassServer, whatIsLeftAtTheEndWaitsInTheInbox)
{
    earn(20'000);
    buy(1);
    // One reward is taken in time, so the mail must hold the others without it.
    collect(2, 15);
    Value mail = mailAtTheEnd();
    EXPECT_EQ(mail["pass_rank_place"], 1);
    EXPECT_TRUE(mail["purchase_flag"].sameAs(Value::list({1, 0})));
    EXPECT_EQ(mail.at("all_pass.card_list").length(), 8);
    auto take = [this](const char* type) {
        return ask("collect_inbox_expired_prize", {{"id", kPass}, {"prize_type", type}});
    };
    // This is a field of the mail but no prize, and must not be paid out.
    EXPECT_EQ(take("purchase_flag")["error"], "no_prize");
    for (auto [type, cash] : {std::pair{"all_pass", 14.7}, {"piggy", 10}, {"pass_rank", 30}}) {
        EXPECT_NEAR(take(type)["win"].number(), dollars(cash), 0.5) << type;
        // The second request for the same prize must fail, so each is paid once.
        EXPECT_TRUE(take(type).has("error")) << type;
    }
    EXPECT_TRUE(reply["inbox_expired_prize"].empty());
}

TEST_F(HolidayPassServer, withoutAPurchaseTheBoxStaysShut)
{
    // 4600 tokens for the levels and 10 * 400 for the box fill both exactly. The free rewards are
    // collected next, so no track has anything left to mail, while the ranking prize needs no
    // purchase.
    earn(8600);
    ask("collect_holiday_pass", {{"id", kPass}, {"c_type", 2}});
    Value mail = mailAtTheEnd();
    EXPECT_FALSE(mail.has("piggy"));
    EXPECT_FALSE(mail.has("all_pass"));
    EXPECT_TRUE(mail.has("pass_rank"));
}

} // namespace

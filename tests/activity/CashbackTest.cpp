/*
 * Tells the cashback controller what the server would send and reads back its tiers, its switch
 * and the start of the next day. The controller is a singleton, so each message meets what the
 * earlier ones left, and the order of the calls within a test matters.
 */
#include "src/Systems/BuckbackBonanza/BuckbackBonanzaController.h"
#include "tests/activity/Events.h"

namespace {

struct CashbackFigures : Events {
    static BuckbackBonanzaController& cashback() { return BuckbackBonanzaController::getInstance(); }
    static void tell(const char* command, const std::string& reply)
    {
        hear(command, json::parseRelaxed(reply).value);
    }
};

TEST_F(CashbackFigures, offerTheTiersFromTheDealOrTodaysPaymentUpwards)
{
    // Tiers below the starting one are dropped, but the last stays even when the payment exceeds
    // its price: 50 leaves product 3. A payment of 4.9900005 still matches the price 4.99, while 5
    // is past it. Product 2 in cur_pid outranks deal_tier 3, and a payment of 9.99 outranks
    // deal_pid 1.
    const std::pair<const char*, std::vector<double>> fieldsAndProducts[] = {
        {"", {1, 2, 3}},
        {R"("max_web_pay":4.9900005)", {2, 3}},
        {R"("today_web_pay_max":"5")", {3}},
        {R"("max_web_pay":50)", {3}},
        {R"("max_web_pay":0,"today_max_web_pay":50)", {1, 2, 3}},
        {R"("cur_pid":2,"deal_tier":3)", {2, 3}},
        {R"("deal_pid":0,"recommend_pid":3,"cur_tier":2.9)", {2, 3}},
        {R"("deal_tier":1e300,"recommend_price":2)", {2, 3}},
        {R"("deal_pid":1,"max_web_pay":9.99)", {3}},
    };
    for (const auto& [fields, expected] : fieldsAndProducts) {
        // Three of the six rows survive: a bare text, product 0 and price 0 are dropped, while a
        // price given as text is read as a number.
        tell("keepalive",
             R"({"buckback":{"recommend":[[1,1.99,5],"x",[0,3],[2,"4.99"],[9,0],[3,9.99,"x"]],)" +
                 std::string(fields) + "}}");
        std::vector<double> products;
        for (const auto& tier : cashback().getRecommendCarouselList()) products.push_back(tier.pid);
        EXPECT_EQ(products, expected) << fields;
    }
}

TEST_F(CashbackFigures, areMergedByAPushAndReplacedByOtherReplies)
{
    auto& updates = record(BuckbackBonanzaController::EVENT_DATA_UPDATED);
    tell("get_gift_list", R"({"bucks_switch":"1","buckback":{"recommend":[[1,1.99,0]]}})");
    EXPECT_TRUE(cashback().isAvailable());
    // The push has no recommend list, so the one told before must remain; the keepalive below
    // lacks it too, and there the list becomes empty.
    tell("inbox_new_gift_spc", R"({"buckback":{"max_web_pay":9.99}})");
    EXPECT_EQ(cashback().getRecommendList().size(), 1u);
    EXPECT_DOUBLE_EQ(cashback().getTomorrowInboxBuckback(), 1);
    tell("keepalive", R"({"bucks_switch":2,"buckback":{"max_web_pay":9.99,"inbox_bucks_back":3}})");
    EXPECT_FALSE(cashback().isAvailable());
    EXPECT_TRUE(cashback().getRecommendCarouselList().empty());
    EXPECT_EQ(cashback().getTomorrowInboxBuckback(), 3);
    tell("keepalive", "{}");
    tell("keepalive", R"({"bucks_switch":1,"buckback":false})");
    EXPECT_FALSE(cashback().isAvailable());
    // Five messages were told, so one of them passed without an update.
    EXPECT_EQ(updates.size(), 4u);
}

TEST_F(CashbackFigures, knowTheNextDayInSecondsOrMilliseconds)
{
    // 2e12 + 999 is taken as milliseconds and cut to 2e9 whole seconds; a negative time is
    // replaced by one day from now.
    const std::pair<double, double> toldAndExpected[] = {{2e9, 2e9}, {2e12 + 999, 2e9}, {-5, now() + 86'400}};
    for (const auto& [told, expected] : toldAndExpected) {
        DataCenter::set("user.next_today_begin", told);
        EXPECT_EQ(cashback().getNextCrossDayTs(), expected);
    }
    tell("keepalive", R"({"day_flag":1,"next_today_begin":2000086400})");
    EXPECT_EQ(cashback().getNextCrossDayTs(), 2e9 + 86'400);
}

} // namespace

/*
 * Covers payments made outside the store's own billing: a payment page in the browser, bucks
 * bought in the web shop and spent in the game, and the reporting of web payments. The scripts
 * lose, repeat or delay the server's replies, or leave the game and come back. What is compared
 * afterwards is the balance, the events and the revenue reports, so that a payment neither counts
 * twice nor vanishes.
 */
#include "server/Levels.h"
#include "src/Ports/Purchase.h"
#include "src/Ports/Tickets.h"
#include "tests/purchase/Buyer.h"

#include <cmath>

namespace {

TEST(PaymentLink, paysItsBonusOnceOrNothing)
{
    // `before` is played while the choice between store and web is open, `after` once the web has
    // been chosen. The amount 16.5 is 15 and a tenth more, the bonus for paying on the web; the
    // row that ends at the store button gets 15.
    struct Case {
        const char *before, *after;
        double dollars; // in coins
        const char* events;
    };
    const Case cases[] = {
        {"purchase succeed", "", 16.5, "SUCCESS "},
        {"purchase succeed\ntwice payment_link_check", "", 16.5, "SUCCESS "},
        {"purchase succeed\nsilence payment_link_check\nsilence payment_link_cancel", "", 16.5, "SUCCESS "},
        {"purchase silent\nsilence payment_link_check", "step 1\nkill\nenter", 16.5, ""},
        {"purchase cancel", "step 2\nexpect popup bonus_center", 0, "FAILED CANCELLED "},
        {"purchase cancel", "step 2\npurchase succeed\ntap store_node.btn", 15, "FAILED SUCCESS "},
        // The game was looked at while the page was open, which cancelled the order.
        {"", "step 1\naway 1\ncalm 3\ntap pay_btn", 16.5, "FAILED CANCELLED SUCCESS "},
        {"",
         "step 1\naway 1\nstep 3\nsend check_new_pay {\"item_id\":5,\"payment_link_flag\":1}\ncalm 2\ntap "
         "pay_btn",
         16.5, "FAILED CANCELLED SUCCESS "},
        {"purchase fail", "step 2\nexpect gone choice", 0, "FAILED "},
        // The page was left open until the player had to log in anew.
        {"", "step 1\naway 4000\nuntil 20 shown later_btn\ntap cancel_btn\nstep 4\nexpect popup none", 0, ""},
        {R"(answer check_new_pay {"payment_link_info":{"bi_url":"file:///etc/passwd"}})", "", 0, "FAILED "},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(std::string(c.before) + ", then " + c.after);
        Buyer buyer("level 30");
        buyer.play("calm 2\npurchase succeed\nbuy 5 0.5\ncalm 4"); // the web is offered from the second on
        // Computed before the purchase from the rate of the server's user: 16.5 times the coins of
        // one dollar, rounded.
        double due =
            buyer.onServer().coins + std::round(c.dollars * Levels::oneDollarCoins(buyer.onServer()));
        // Drops the SUCCESS of the preparatory purchase, so that a row lists only its own events.
        buyer.events.clear();
        // The closing `away 1` returns to the game once more after the order is settled, which
        // must not change the balance.
        buyer.play(format("buy 5 0.5\nstep 1\n%s\ntap special_node.btn\n%s\ncalm 8\naway 1\ncalm 3", c.before,
                          c.after));
        buyer.play(format("expect coins %.0f\nexpect owned", due));
        EXPECT_EQ(buyer.events, c.events);
        auto revenue = Buyer::calls(Sdk::Kind::Attribution, "trackRevenue2");
        // The preparatory purchase always leaves one report, so a paid row has two and an unpaid
        // one has one.
        ASSERT_EQ(revenue.size(), c.dollars ? 2 : 1);
        // Only a payment with the bonus, so above 15, is marked as a token. In unpaid rows the
        // last report is that of the first purchase.
        EXPECT_EQ(revenue.back().at("parameters.is_token") == 1, c.dollars > 15);
        EXPECT_FALSE(Ports::Purchase::getOpenBonusCenterFlag());
        for (const Value& opened : Buyer::calls(Sdk::Kind::Browser, "openURL"))
            EXPECT_TRUE(opened["url"].text().starts_with("https://"));
    }
}

TEST(PaymentLink, checksFifteenTimesAndNeverTakesARefusedPurchaseForItsOwn)
{
    Buyer buyer("level 30");
    // The pushed new_pay with status 9 arrives while the link is being checked and must not end
    // the wait. The final step of 40 is long enough for the checks to run out.
    buyer.play("calm 2\npurchase succeed\nbuy 5\ncalm 4\nbuy 5 0.5\nstep 1\npurchase cancel\n"
               "refuse payment_link_cancel {\"err_code\":4}\ntap special_node.btn\nstep 0.5\npush new_pay "
               "{\"status\":9}\nstep 40");
    EXPECT_EQ(buyer.sent("payment_link_check"), 15);
    EXPECT_EQ(buyer.sent("payment_link_cancel"), 1);
    EXPECT_EQ(buyer.events, "SUCCESS RECOVERY ")
        << "the first purchase, and the end of the wait for the second";
}

TEST(Bucks, comeFromTheWebShopAndPayOnce)
{
    for (const char* fault :
         {"", "twice consume_user_bucks", "silence consume_user_bucks", "late consume_user_bucks 12"}) {
        SCOPED_TRACE(fault);
        Buyer buyer;
        buyer.play("purchase succeed");
        Ports::Tickets::openWebShopWeb("test");
        // The web pack brings 11 bucks, and two reconnections must not credit them again.
        buyer.play("step 1\ntap pack_2\ncalm 5\nexpect data user.bucks 11\nline down\nline up\ncalm 3\nline "
                   "down\nline up\ncalm 3");
        // Item 5 costs 5 of the 11 bucks and leaves 6. The consume message sent by hand at the end
        // would leave 1 if it were charged again. The wait of 16 outlasts the reply that is 12
        // late.
        buyer.play(
            format("buy 5\nstep 1\nexpect popup ticket_confirm_popup\nexpect unsent check_new_pay\n%s\n"
                   "tap special_node.btn\ncalm 16\nsend consume_user_bucks {\"item_id\":5}\ncalm 1",
                   fault));
        buyer.play("expect data user.bucks 6\nexpect coins 32500000\nexpect owned");
        // Spending bucks must not reach the store's billing, nor add a second revenue report.
        EXPECT_TRUE(Buyer::calls(Sdk::Kind::Billing, "buy").empty());
        auto revenue = Buyer::calls(Sdk::Kind::Attribution, "trackRevenue2");
        ASSERT_EQ(revenue.size(), 1) << "only the web shop's";
        EXPECT_EQ(revenue[0].at("parameters.estimatedPublisherNetAmount"), 9.49);
    }
}

TEST(WebShop, reportsWhatIsNotConfirmedOneBatchAtATime)
{
    Buyer buyer;
    // `web_adjust_id` 4 marks entries 3 and 4 as already reported, so only entry 5 is tracked and
    // confirmed.
    buyer.play(R"(answer reconnect {"web_adjust_id":4,"web_adjust_upload":[[3,1,1],[4,1,1],[5,2.99,2]]})"
               "\nlate confirm_adjust_web_pay 5\nline down\nline up\nuntil 5 sent confirm_adjust_web_pay "
               "{\"id\":5}");
    // Entry 6 arrives while the confirmation of 5 is still unanswered, so the count stays at 1
    // until that reply is in.
    buyer.play(R"(push get_gift_list {"web_adjust_new":[[6,4.99,4]]})"
               "\nstep 1");
    EXPECT_EQ(Buyer::calls(Sdk::Kind::Attribution, "trackRevenue2").size(), 1);
    buyer.play("until 6 sent confirm_adjust_web_pay {\"id\":6}");
    EXPECT_EQ(Buyer::calls(Sdk::Kind::Attribution, "trackRevenue2").size(), 2);
}

} // namespace

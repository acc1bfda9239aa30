/*
 * Plays one purchase per table row through Buyer and compares what the simulated analytics and
 * attribution SDKs were told with what the row lists. The script in `before` sets the device or
 * the login answer first, and that decides which events are due. Event names are joined in call
 * order with a trailing space after each, so a row fixes their order as well as their number.
 */
#include "tests/purchase/Buyer.h"

namespace {

TEST(PurchaseAnalytics, followStoreTotalAndAge)
{
    struct Case {
        const char* before;
        int item;
        const char* events;
        // A row names `revenues` only to expect none; otherwise one purchase must be reported as
        // revenue once.
        size_t milestones, revenues = 1;
    };
    const Case cases[] = {
        {"", 10, "GP_Payments GP_LtvUser_d7 GP_NewPayer ", 3},
        {"device ios", 13, "GP_Payments GP_LtvUser_d7 GP_Payments1799 GP_Payments1199 GP_NewPayer ", 4},
        {"device amazon", 13, "GP_LtvUser_d7 ", 0},
        {"device windows_store", 10, "GP_LtvUser_d7 ", 1},
        {"device samsung_cloud", 10, "GP_Payments GP_LtvUser_d7 GP_NewPayer ", 1},
        {R"(answer login {"login_in_cn":10})", 5, "GP_LtvUser_d7 GP_NewPayer ", 2, 0},
        {R"(answer login {"flogin":1766534400})", 5, "GP_Payments GP_NewPayer ", 1},
        // 20 + 4.99 does not exceed 24.99.
        {R"(answer login {"total_purchase":20,"store_info":{"purchase_count":1}})", 5,
         "GP_Payments GP_LtvUser_d7 GP_Payments2099 GP_Payments1799 GP_Payments1199 ", 4},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.before);
        Buyer buyer(c.before);
        buyer.play(format("purchase succeed\nbuy %d\nuntil 2 popup purchase_success", c.item));
        std::string events;
        for (const Value& event : Buyer::calls(Sdk::Kind::Analytics, "logEvent2"))
            events += event["name"].text() + " ";
        EXPECT_EQ(events, c.events);
        EXPECT_EQ(Buyer::calls(Sdk::Kind::Attribution, "trackEvent2").size(), c.milestones);
        EXPECT_EQ(Buyer::calls(Sdk::Kind::Attribution, "trackRevenue2").size(), c.revenues);
    }
}

} // namespace

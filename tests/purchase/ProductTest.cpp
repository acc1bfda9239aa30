/*
 * Checks that the server pays a purchase once, in full and to the right player. A product made for
 * these tests hangs on a calendar event and is sold through the client, with and without
 * interruption; the last test sends receipts directly. Coins are compared with the purse of
 * 10,000,000 a Buyer starts with.
 */
#include "server/Product.h"
#include "platform/sdk/Receipt.h"
#include "rules/Store/StoreItems.h"
#include "src/Network/Socket.h"
#include "tests/purchase/Buyer.h"

namespace {

constexpr int kSale = 30059; // an event of the calendar that sells nothing itself
const int64_t kSaleItem = STORE_ITEMS::idOf(kSale, 2, 4.99);

// Offers nothing while the event is not running or once it is marked as purchased, which limits
// the sale to one.
std::vector<Offer> saleOffers(Call& call)
{
    Value state = call.activity(kSale);
    if (!state || state["purchased"] == 1) return {};
    return {{2, 4.99, {{"cash", 2}, {"chips", 50}, {"vboost", 1}}}};
}

// The second function sets the mark that saleOffers() checks.
const Product saleProduct("test_sale", kSale, {saleOffers, [](Call& call, Order&, const Value&) {
                                                   call.activity(kSale).set("purchased", 1);
                                               }});

TEST(Product, ofAnEventIsSoldOnceAndItsStateReachesTheHub)
{
    Buyer buyer(format("event %d", kSale));
    // Played twice, but only the first is paid: cash 2 adds 3,000,000 coins to the purse, and the
    // 50 chips come once.
    std::string buy = format("purchase succeed\nbuy %lld\ncalm 3\n", static_cast<long long>(kSaleItem));
    buyer.play(
        buy + buy +
        format("expect data user.activity_data.%d.purchased 1\nexpect coins 13000000\nexpect owned", kSale));
    EXPECT_EQ(buyer.onServer().chips, 2050);
    EXPECT_EQ(buyer.events, "SUCCESS RECOVERY ");
}

TEST(Product, thatIsGonePaysAllItPromisedAndAtLeastThePricesWorth)
{
    // Breaks the purchase off at two points: no answer to the purchase itself, or none to new_pay.
    for (const char* fault : {"purchase silent", "purchase succeed\nsilence new_pay"}) {
        SCOPED_TRACE(fault);
        Buyer buyer(format("event %d 600", kSale));
        // After the restart the offer is gone. The order pays kPack, 22,500,000, instead of the
        // 3,000,000 for cash 2, and the chips and the boost still come.
        buyer.play(format("%s\nbuy %lld\nstep 1\nkill\nclock 1767229200\nenter\ncalm 5\nexpect coins "
                          "32500000\nexpect owned",
                          fault, static_cast<long long>(kSaleItem)));
        EXPECT_EQ(buyer.onServer().chips, 2050);
        EXPECT_TRUE(buyer.onServer().data["vip"].has("vboost_end"));
    }
}

TEST(Receipt, paysOnceAndOnlyItsOwnItemToItsOwnPlayer)
{
    Buyer buyer;
    Receipt own{"GooglePlay", "com.vexalumo.slots.499", "order-1", buyer.onServer().id, 5};
    Receipt others = own, cheaper = own;
    ++others.account;
    cheaper.item = 18;
    auto send = [&](const char* command, const std::string& data) {
        // The message always names item 18, yet the accepted receipt pays the coins of item 5: the
        // receipt decides.
        Socket::getInstance().send(command, {{"data", data}, {"item_id", 18}});
        buyer.play("calm 3");
    };
    // Four refusals: no receipt at all, an order number changed after writing, another account,
    // and another item.
    for (const std::string& bad : {std::string("paid"), replaceAll(own.write(), "order-1", "order-2"),
                                   others.write(), cheaper.write()})
        send("new_pay", bad);
    // Neither web_payment nor collect_store pays for this order, so the coins stay at 10,000,000
    // until new_pay.
    send("web_payment", own.write());
    buyer.play("send collect_store {\"order_id\":\"order-1\"}\ncalm 1\nexpect coins 10000000");
    send("new_pay", own.write());
    buyer.play("expect coins 32500000\nquit\nenter");
    // The order stays used after a restart, so the same receipt now fails.
    send("new_pay", own.write());
    buyer.play("expect coins 32500000");
    EXPECT_EQ(buyer.events, "FAILED FAILED FAILED FAILED SUCCESS FAILED ");
}

} // namespace

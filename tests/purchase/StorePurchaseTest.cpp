/*
 * Drives purchases from the order to the delivered coins against a simulated store and server, and
 * checks that what was paid arrives once and what was not paid never does. Most tests arm an
 * outcome or a fault through a script, buy, let time pass and then compare the balance. Faults are
 * armed before the message they hit, so the order of script lines matters. A killed or restarted
 * game picks its open orders up again on `enter`, which is how the recovery paths are reached.
 */
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/io/Store.h"
#include "platform/sdk/BillingSimulator.h"
#include "rules/Store/StoreItems.h"
#include "src/Controllers/Purchase/ProductIds.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Event/EventNames.h"
#include "src/Model/Database.h"
#include "src/Model/User.h"
#include "src/Systems/Activity/ActivityDialogsCreator.h"
#include "tests/purchase/Buyer.h"

namespace {

// `packs` counts from the creation of the buyer, not from the previous call, because the expected
// balance is kPurse plus `packs` times kPack. A test that buys twice therefore passes 1 after the
// first purchase and 2 after the second.
void expectDelivered(Buyer& buyer, int packs)
{
    buyer.play(format("until 10 coins %.0f\nuntil 5 owned", Buyer::kPurse + packs * Buyer::kPack));
    // The right balance is not enough: an order still unfinished in the store would be sent again
    // at the next login.
    EXPECT_TRUE(BillingSimulator::unfinished().empty());
    EXPECT_FALSE(Ports::Purchase::isProcessingSuccess());
}

TEST(StorePurchase, paysToTheCoinInEveryStore)
{
    // Pairs a device with the verification command its receipts must carry in new_pay. Several
    // devices share one, such as android, amazon and huawei with iab_verify.
    const std::pair<const char*, const char*> stores[] = {{"android", "iab_verify"},
                                                          {"aptoide", "aptoide_verify"},
                                                          {"amazon", "iab_verify"},
                                                          {"facebook", "facebook_verify"},
                                                          {"samsung", "samsung_verify"},
                                                          {"samsung_cloud", "samsung_verify"},
                                                          {"huawei", "iab_verify"},
                                                          {"ios", "ios_verify"},
                                                          {"windows_store", "microsoft_verify"}};
    for (const auto& [device, command] : stores) {
        SCOPED_TRACE(device);
        Buyer buyer(format("device %s", device));
        buyer.play(format("purchase succeed\nbuy 5\ncalm 3\nexpect sent new_pay {\"cmd\":\"%s\"}", command));
        expectDelivered(buyer, 1);
        // The second order is paid, but the game is killed before it hears of it, so the pack can
        // only come from the recovery after `enter`.
        buyer.play("purchase silent\nbuy 5\nstep 1\nkill\nenter\ncalm 5");
        expectDelivered(buyer, 2);
    }
}

TEST(StorePurchase, ofTheDeveloperBuildNeedsItsKey)
{
    Buyer buyer("device mac");
    buyer.play(
        "buy 5\ncalm 2\nexpect unsent test_new_pay\nsend test_new_pay {\"pid\":5,\"key\":\"\"}\ncalm 2");
    expectDelivered(buyer, 0);
    // The variable is set when the buyer already exists and still takes effect on the next
    // purchase. It is removed right after, so that later tests in the same process do not inherit
    // it.
    setenv("VEXA_TEST_PURCHASE_KEY", "a developer's own", 1);
    buyer.play("buy 5\ncalm 3");
    unsetenv("VEXA_TEST_PURCHASE_KEY");
    expectDelivered(buyer, 1);
}

TEST(StorePurchase, isDeliveredOnceWhateverHappensToIt)
{
    struct Case {
        const char *before, *after;
        int packs;
        // Null leaves the events unchecked, as in the rows that kill the game.
        const char* events = nullptr;
        // Counts runs of the callback given to betterBuy. Rows killed during the check, the
        // payment or the verification expect none, and those killed from the verification's reply
        // on expect one.
        int callbacks = 0;
    };
    // A purchase that fails and is delivered only after a new login, as in the row with status 7,
    // still brings its pack but no longer its callback: FAILED SUCCESS with 0 callbacks.
    const Case cases[] = {
        {"", "", 1, "SUCCESS ", 1},
        {"purchase cancel", "", 0, "CANCELLED "},
        {"purchase fail", "", 0, "FAILED "},
        {"purchase defer", "", 1, "DEFERRED SUCCESS ", 1},
        {"purchase silent", "step 1\nline down\nline up", 1, "SUCCESS ", 1},
        {"silence check_new_pay", "", 0, "FAILED "},
        {"twice check_new_pay", "", 1, "SUCCESS ", 1},
        {R"(refuse check_new_pay {"err_code":4})", "", 0, "RECOVERY "},
        {"silence new_pay", "", 1, "SUCCESS ", 1},
        {"silence new_pay", "step 1\nline down\nline up", 1, "SUCCESS ", 1},
        {"late new_pay 20", "", 1, "SUCCESS ", 1},
        {"twice new_pay", "", 1, "SUCCESS ", 1},
        {R"(refuse new_pay {"order_status":4})", "", 1, "SUCCESS ", 1},
        {R"(refuse new_pay {"order_status":1,"status":7})", "calm 20\nexpect coins 10000000\nquit\nenter", 1,
         "FAILED SUCCESS "},
        {"silence collect_store", "", 1, "SUCCESS ", 1},
        {"twice collect_store", "", 1, "SUCCESS ", 1},
        {"late collect_store 15", "", 1, "SUCCESS ", 1},
        {R"(refuse collect_store {"error":"busy"})", "", 1, "SUCCESS ", 1},
        // Killed after each stage: the check, the payment, the verification, its reply, the collect, its
        // reply.
        {"silence check_new_pay", "step 1\nkill\nenter", 0},
        {"purchase silent", "step 1\nkill\nenter", 1},
        {"silence new_pay", "step 1\nkill\nenter", 1},
        {"refuse collect_store {}\nsilence collect_store", "step 1\nkill\nenter", 1, nullptr, 1},
        {"silence collect_store", "step 1\nkill\nenter", 1, nullptr, 1},
        {"", "until 2 popup purchase_success\nkill\nenter", 1, nullptr, 1},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(std::string(c.before) + ", then " + c.after);
        Buyer buyer;
        int callbacks = 0;
        // The row's script comes second, so a row such as "purchase cancel" replaces the default
        // outcome.
        buyer.play(std::string("purchase succeed\n") + c.before);
        // Bought through betterBuy and not by a `buy` line, because the test has to pass its own
        // callback to count it.
        PurchaseControl::getInstance().betterBuy(
            {.item_id = 5, .callback = [&](const Value&) { ++callbacks; }});
        // The wait must outlast the slowest row, where the reply to new_pay is 20 late.
        buyer.play(std::string(c.after) + "\ncalm 25");
        expectDelivered(buyer, c.packs);
        EXPECT_EQ(callbacks, c.callbacks);
        if (c.events) {
            EXPECT_EQ(buyer.events, c.events);
        }
        // An upper bound only: a pack may go without a revenue report, but must not be reported
        // twice.
        EXPECT_LE(Buyer::calls(Sdk::Kind::Attribution, "trackRevenue2").size(), c.packs);
        // The local record of open purchases must be gone too, including after cancelled and
        // refused ones.
        EXPECT_FALSE(Database("dizirarar.db").get("all_unresumed_purchase").exists());
    }
}

TEST(StorePurchase, survivesAChangeOfSceneAtEachStageAndLeavesNoDeadDialog)
{
    // Each script stops in the middle of a stage, and the scene change follows at once. A reply
    // that is 2 late, for instance, meets only 0.5 of waiting and so arrives in the new scene.
    const char* const stages[] = {
        "late check_new_pay 2\nbuy 5\nstep 0.5",
        "purchase defer\nbuy 5\nuntil 1 popup none",
        "late new_pay 2\nbuy 5\nstep 0.5",
        "late collect_store 2\nbuy 5\nstep 0.5",
        "buy 5\nuntil 2 popup purchase_success",
        "buy 5\nstep 1\ntap collect_node.btn\nstep 0.2",
        "buy 5\nstep 1\ntap collect_node.btn\nuntil 5 popup ChargeBonusDialog",
        "refuse collect_store {}\nsilence collect_store\nbuy 5\nstep 1\nkill\nenter",
    };
    for (const char* stage : stages) {
        SCOPED_TRACE(stage);
        Buyer buyer;
        buyer.play(format("purchase succeed\n%s\nvisit 12002\ncalm 25", stage));
        buyer.play("expect gone ChargeBonusDialog\nexpect gone purchase_success");
        expectDelivered(buyer, 1);
        // A popup that still opens shows that no dialog of the old scene blocks the popup queue.
        buyer.play("tap deal_btn1\nuntil 2 popup deal_special_popup");
    }
}

TEST(StorePurchase, ofAnOfferDoesNotSetAsideTheRecoveredOneThatWaitsBehindIt)
{
    Buyer buyer("event beer_pass");
    // The using declaration makes the inherited method public, so that the purchase callback below
    // can call it.
    struct Deal : ActivityBaseDialogCreator {
        Deal() : ActivityBaseDialogCreator("beer_pass", "", {}) {}
        using ActivityBaseDialogCreator::delegateCallbackToPurchaseQueue;
    };
    buyer.play("calm 5");
    // One shared creator is handed out by the popup entry and kept by the test, so the callback
    // acts on the very offer that is on screen.
    auto offer = std::make_shared<Deal>();
    auto& popups = PopupController::getInstance();
    PopupEntry entry;
    entry.create = [offer](const std::string&, const Value&) { return offer; };
    popups.mergePopupConfig("offer", entry);
    popups.addDialogToPopupTail("offer", {}, [](const Value&) {});
    buyer.play("step 1\npurchase succeed");
    // This purchase is made while the offer is open. The `expect popup offer` after it shows that
    // its own popup has not pushed the offer aside.
    PurchaseControl::getInstance().betterBuy({.item_id = 5, .collectStoreStyle = OpenStyle::Front});
    buyer.play("step 1\nexpect popup offer\npurchase succeed");
    // The second purchase belongs to the offer and hands over to the purchase queue in its
    // callback. Both packs must arrive, so the handover may not drop the purchase already waiting.
    PurchaseControl::getInstance().betterBuy(
        {.item_id = 5, .callback = [&](const Value&) { offer->delegateCallbackToPurchaseQueue(); }});
    buyer.play("step 1\ncalm 10");
    expectDelivered(buyer, 2);
}

TEST(StorePurchase, isSentFiveTimesAndAskedForNineTimes)
{
    Buyer buyer;
    buyer.play("purchase succeed\nrefuse new_pay {}");
    PurchaseControl::getInstance().betterBuy(
        {.item_id = 5, .whereTag = "header", .couponID = 7, .optArgs = {{"x", 1}}});
    // A round lasts 7 + 8 = 15 and must contain one new_pay with the next `count`. `expect sent`
    // uses up the message it matches, so the `expect unsent` behind it rules out a second one. The
    // refusal is armed anew for the following round, and the optional arguments must survive in
    // each repeat.
    for (int count = 1; count <= 5; ++count)
        buyer.play(
            format("step 7\nexpect sent new_pay {\"count\":%d,\"coupon_id\":7,\"where\":\"header\",\"x\":1}\n"
                   "expect unsent new_pay\nrefuse new_pay {}\nstep 8",
                   count));
    buyer.play("step 30\nexpect unsent new_pay");

    PurchaseControl::getInstance().restorePurchase();
    // Twelve rounds arm 24 refusals, more than the client uses up, so the count of 10 below shows
    // that it stops asking by itself.
    for (int i = 0; i < 12; ++i)
        buyer.play(
            "refuse new_pay {\"order_status\":4}\nstep 1\nrefuse new_pay {\"order_status\":4}\nstep 2.5");
    EXPECT_EQ(buyer.sent("new_pay"), 10);
    EXPECT_EQ(BillingSimulator::unfinished().count(), 1) << "the next login sends it again";
}

TEST(StorePurchase, severalUnfinishedOnesAreReplayedLatestFirstAsTheirOwnItems)
{
    Buyer buyer("device amazon");
    // Three orders are paid without an answer, in the order 5, 1, 2, and are all still open when
    // the game is killed.
    buyer.play("purchase silent\nbuy 5\nstep 1\npurchase silent\nbuy 1\nstep 1\npurchase silent\nbuy 2\nstep "
               "1\nkill\nenter\ncalm 9");
    // Items are expected in reverse order of purchase, and each new_pay must name its own item,
    // not that of the latest order.
    for (int item : {2, 1, 5}) buyer.play(format("expect sent new_pay {\"item_id\":%d}", item));
    buyer.play("expect unsent new_pay\nexpect coins 43750000");
}

TEST(StorePurchase, runsTheBuyersChecksAfterThePopupAndLogsNoReceipt)
{
    Buyer buyer;
    std::string log, order;
    logs::setLevel(logs::Level::Debug);
    // The sink holds a reference to the local `log`, so it has to be taken away before the test
    // returns.
    logs::setSink([&](logs::Level, std::string_view line) { log += line; });
    Value unlocked;
    // Only stores the event's data: the callback in it is called later by hand, to show that the
    // sequence waits for it.
    EventCenter::registerEvent(EVENTNAMES::STORE::UNLOCK_PASS, "test",
                               [&](const Value& data) { unlocked = data; });
    for (const char* event :
         {EVENTNAMES::STORE::COLLECT_STORE, EVENTNAMES::STORE::CLOSE_PURCHASE_SUCCESS_DIALOG})
        EventCenter::registerEvent(event, "test",
                                   [&, event](const Value&) { order += std::string(event) + " "; });
    // The buyer's own check, run after the built-in "unlock_pass" as `register_key` lists them. It
    // returns false and leaves its Once uncalled, and the sequence still goes on.
    auto own = [&](const Value& purchase, const Value& collected, const Once<>&) {
        order += purchase["type"].text() + " " + collected["win"].toText() + " ";
        return false;
    };
    buyer.play("purchase succeed");
    PurchaseControl::getInstance().betterBuy(
        {.item_id = 5, .register_key = {"unlock_pass", "own"}, .register_func = {{"own", own}}});
    buyer.play("until 2 popup purchase_success");
    // Registered while the popup is still open, yet it must run last, after the dialog's close
    // event.
    Ports::Purchase::afterSuccess([&] { order += "done"; });
    EXPECT_FALSE(unlocked.exists());
    buyer.play("calm 3");
    EXPECT_EQ(order, "STORE.COLLECT_STORE ");
    // Until this call neither the own check nor "done" has run. It releases them in order: the
    // check, the close event, then "done".
    unlocked["callback"]();
    buyer.play("calm 3");
    EXPECT_EQ(order, "STORE.COLLECT_STORE coins 22500000 STORE.CLOSE_PURCHASE_SUCCESS_DIALOG done");

    logs::setSink(nullptr);
    logs::setLevel(logs::Level::Info);
    std::string token;
    // Field 1 of a sent message is its command, and its data is JSON text inside field 2, hence
    // the second parse.
    for (const Value& message : buyer.scenario.server().network().sent)
        if (message[1] == "new_pay")
            token = json::parse(message[2]["data"].text()).value["purchaseToken"].text();
    // The log may hold six characters of the token followed by dots, so the first eight in a row
    // must not occur.
    EXPECT_NE(log.find(token.substr(0, 6) + "..."), log.npos);
    EXPECT_EQ(log.find(token.substr(0, 8)), log.npos);
}

TEST(StorePurchase, findsTheItemOfAProduct)
{
    Buyer buyer;
    // Item 10110 for suffix 999 is found because of this call; the other suffixes below resolve
    // without one.
    ProductIds::remember("com.vexalumo.slots.999", 10110, 1);
    const std::pair<const char*, int> items[] = {
        {"999", 10110}, {"099", 1}, {"points1452", 1452}, {"other", 17}};
    for (const auto& [suffix, item] : items)
        EXPECT_EQ(ProductIds::storeIdOf(PURCHASE_ITEM_PREFIX + std::string(suffix)), item);
    EXPECT_EQ(ProductIds::adjustIdWithNewPay("com.vexalumo.slots.50000.99", false).id,
              "com.vexalumo.slots.099");
    EXPECT_EQ(ProductIds::adjustIdWithNewPay("com.vexalumo.slots.10000.99", false).id,
              "com.vexalumo.slots.10000.99");
}

TEST(StorePurchase, manyWithAFaultEachDeliverWhatWasPaidAndNoMore)
{
    // The environment variable turns the short run of 40 purchases into a long one of 500.
    const int purchases = std::getenv("VEXA_LONG") ? 500 : 40;
    const char* const outcomes[] = {"succeed", "succeed", "succeed", "succeed",
                                    "silent",  "defer",   "cancel",  "fail"};
    const char* const commands[] = {"check_new_pay", "new_pay", "collect_store"};
    const char* const faults[] = {
        "kill\nenter", "quit\nenter", "line down\nstep 2\nline up",    "restart", "silence %s",
        "twice %s",    "late %s 17",  "refuse %s {\"error\":\"busy\"}"};
    // A fixed seed, so that a failing run can be repeated.
    Random random(11);
    // Both bounds are inclusive, hence the size less one: 0 to 7 for a list of eight.
    auto anyOf = [&](const auto& list) { return list[random.whole(0, std::ssize(list) - 1)]; };
    Buyer buyer;
    // Stops at the first failure, because the balance is cumulative and later purchases would fail
    // with it.
    for (int i = 0; i < purchases && !HasFailure(); ++i) {
        // The fault strikes within 0.12 of the purchase, so it can hit different stages. Faults
        // without %s, such as the restart, pass through replaceAll unchanged.
        std::string steps =
            format("purchase %s\nbuy 5\nstep %.3f\n", anyOf(outcomes), random.between(0, 0.12)) +
            replaceAll(anyOf(faults), "%s", anyOf(commands)) + "\ncalm 4";
        SCOPED_TRACE(steps);
        buyer.play(steps);
        // What is due follows from the orders the simulated store counted as paid, not from the
        // outcome drawn: after three paid orders it is the purse and three packs, whatever
        // happened on the way.
        double due = Buyer::kPurse + Buyer::kPack * Store::shared().number("simulated_orders");
        // Waits for at most 89 turns, and turns 40 and 80 drop the connection instead of idling.
        for (int wait = 1;
             wait < 90 && (User::getInstance().getCoins() != due || Ports::Purchase::isProcessingSuccess());
             ++wait)
            buyer.play(wait % 40 == 0 ? "line down\nline up"
                                      : "calm 1"); // a silent store is asked again then
        buyer.play(format("expect coins %.0f", due));
    }
    printf("%d purchases, %d paid and delivered once\n", purchases,
           static_cast<int>(Store::shared().integer("simulated_orders")));
    // Guards against a run that passes because hardly anything was paid: 40 purchases need more
    // than 13 paid orders.
    EXPECT_GT(Store::shared().integer("simulated_orders"), purchases / 3);
}

} // namespace

/*
 * Checks the totem deal from the drawn reveal to the paid prize. The first test feeds the server's
 * draws straight into the client's TotemFeature and compares the two sides, without a Buyer. The
 * others go through TotemDealActController and read the balance from the server, so a number shown
 * only by the client cannot pass for a payment. A prize needs two requests in order: one without a
 * choice begins the reveal, and one with a choice collects it.
 */
#include "engine/core/Clock.h"
#include "rules/Store/StoreItems.h"
#include "server/Product.h"
#include "server/commands/TotemDeal2025/TotemReveal.h"
#include "src/Model/DataCenter.h"
#include "src/Systems/Activity/Activities/TotemDeal2025/TotemDealActController.h"
#include "src/Systems/Activity/Activities/TotemDeal2025/TotemFeature.h"
#include "tests/purchase/Buyer.h"

namespace {

using namespace TotemDealBoard;

/// What the client makes of a reveal must add up to what the server pays.
TEST(TotemReveal, fillsTheOpenBoardAndItsCoinsAddUpToThePrize)
{
    constexpr int kRounds = 2000;
    constexpr double kLeast = packCash(9.99);
    // A fixed seed keeps the average checked at the end from varying between runs.
    Random random(7);
    double dollars = 0;
    int heights = 0, landings = 0;
    for (int round = 0; round < kRounds; ++round) {
        Value block = TotemReveal::draw(random, round, kLeast);
        // The test sets a rate of 1000 coins to the dollar, so the feature has a total to split
        // between board and wheel.
        block.set("coins", TotemReveal::dollarsOf(block) * 1000);
        TotemFeature feature(block);
        dollars += TotemReveal::dollarsOf(block);
        ASSERT_GE(TotemReveal::dollarsOf(block), kLeast);

        int last = feature.steps() - 1, rows = feature.rowsAfter(last), totems = 0;
        // Collects the final heights as bits: a board of 4 rows sets bit 4, one of 8 rows sets bit
        // 8.
        heights |= 1 << rows;
        for (int column = 0; column < kColumns; ++column) {
            totems += feature.totemOf(column) != 0;
            // Open rows are the ones with the highest row numbers, and exactly their cells hold a
            // coin: with 4 open rows, the last four.
            for (int row = 0; row < kRows; ++row)
                ASSERT_EQ(feature.cell(last, {column, row}) >= kLeastCoin, row >= kRows - rows);
        }
        ASSERT_GE(totems, 1);
        for (int step = 0; step <= last; ++step) {
            auto landing = feature.landingIn(step);
            if (!landing) continue;
            // Each landing takes one totem off the count, so 0 at the end means that every totem
            // of the board has landed once.
            --totems;
            ++landings;
            ASSERT_EQ(feature.totemOf(landing->place.column), landing->type);
            ASSERT_EQ(landing->targets.empty(), landing->type == Elephant);
            // A Caiman doubles its targets and other types with targets add `extra`: a cell of 3
            // becomes 6, or 3 + `extra`.
            for (auto target : landing->targets)
                ASSERT_EQ(feature.settledCell(step, target),
                          landing->type == Caiman ? 2 * feature.cell(step, target)
                                                  : feature.cell(step, target) + landing->extra);
        }
        ASSERT_EQ(totems, 0);
        // The wheel's cash is summed over the sectors where the spins stop, and together with the
        // board's coins it must give the announced total.
        double wheel = 0;
        for (int spin = 0; spin < feature.spins(); ++spin)
            wheel += feature.sectors().at(static_cast<size_t>(feature.stopOf(spin))).cash;
        // Both are shown in whole coins.
        ASSERT_NEAR(feature.coinsOfCash(wheel) + feature.coinsAfter(last), feature.coins(), 1);
    }
    EXPECT_EQ(heights, 0b111110000) << "four to eight rows";
    // The average reveal is worth about twice the least one, between 1.7 and 2.3 times.
    EXPECT_NEAR(dollars / kRounds / kLeast, 2, 0.3);
}

const std::string kBuy = format("buy %lld", static_cast<long long>(STORE_ITEMS::idOf(40116, 1, 9.99)));

double waitingInInbox()
{
    return DataCenter::get("user.inbox_expired_prize.40116.prize.coins").number();
}

// Members are initialised in order of declaration, so the game with its event is set up before the
// controller is fetched.
struct TotemDeal : testing::Test {
    Buyer buyer{"level 100\nevent totem_deal_2025 600"};
    TotemDealActController& deal = TotemDealActController::getInstance();

    double waitingInInbox() const
    {
        return DataCenter::get("user.inbox_expired_prize.40116.prize.coins").number();
    }
};

TEST(TotemDealOrder, thatOutlivesItsEventIsPaidOnceFromTheInbox)
{
    // "step 5" stands for no fault; the other two lose a reply before the game is killed.
    for (const char* fault : {"step 5", "silence new_pay", "silence collect_store"}) {
        SCOPED_TRACE(fault);
        Buyer late{"level 100\nevent totem_deal_2025 600"};
        double before = late.onServer().coins;
        // The clock moves on while the game is dead, so the next login finds the order but no
        // longer the event.
        late.play(format("purchase succeed\n%s\n%s\nstep 2\nkill\nclock 1767229200\nenter\ncalm 5", fault,
                         kBuy.c_str()));
        // Logging in alone pays nothing: the prize waits in the inbox until it is requested.
        EXPECT_EQ(late.onServer().coins, before);
        double prize = waitingInInbox();
        EXPECT_GT(prize, 0);
        // The second request finds the inbox empty and must add nothing.
        for (int i = 0; i < 2; ++i) {
            TotemDealActController::getInstance().requestCollectActivity(1, {});
            late.play("step 3");
        }
        late.play("expect owned");
        EXPECT_EQ(late.onServer().coins, before + prize);
        EXPECT_EQ(waitingInInbox(), 0);
    }
}

TEST_F(TotemDeal, paysARevealOnlyOnceItHasBegun)
{
    double before = buyer.onServer().coins;
    // Returns the server's balance after the request, so the checks below read as a sequence of
    // balances.
    auto ask = [&](std::optional<int> choice) {
        deal.requestCollectActivity(choice, {});
        buyer.play("step 2");
        return buyer.onServer().coins;
    };
    EXPECT_EQ(ask({}), before);
    EXPECT_FALSE(deal.checkCanPopupOnEnterLobby());
    buyer.play("purchase succeed\n" + kBuy + "\ncalm 5\npurchase succeed\n" + kBuy + "\ncalm 5");
    EXPECT_EQ(deal.getActData()["chance"], 2);
    EXPECT_TRUE(deal.checkCanPopupOnEnterLobby());
    // Two chances are owned here, but no reveal has begun, so a choice pays nothing. The next
    // request begins one, and only then is there a prize to read.
    EXPECT_EQ(ask(1), before);
    EXPECT_EQ(ask({}), before);
    double prize = deal.getActData().at("feature.coins").number();
    EXPECT_GT(prize, 0);
    EXPECT_EQ(ask(1), before + prize);
    // The repeated choice pays nothing, although one chance is left, because that one has not
    // begun.
    EXPECT_EQ(ask(1), before + prize);
    EXPECT_EQ(deal.getActData()["chance"], 1);
    buyer.play("expect owned");
}

TEST_F(TotemDeal, keepsTheProgressOfOneRevealWithItsNumberKeys)
{
    // Covers how text keys come back: "007" is found as the number 7 and "-3" as -3, while "1.5"
    // and "+2" stay text.
    deal.saveFeatureData({{"bonus_id", 7}, {"a", {{"007", "12"}, {"-3", 1}, {"1.5", 1}, {"+2", 1}}}});
    Value kept = deal.getFeatureData(7)["a"];
    EXPECT_EQ(kept[7], "12");
    EXPECT_TRUE(kept.has(-3) && kept.has("1.5") && kept.has("+2"));
    // Asking for another reveal finds nothing and also drops the saved progress, so number 7 is
    // gone afterwards.
    EXPECT_FALSE(deal.getFeatureData(8));
    EXPECT_FALSE(deal.getFeatureData(7));
}

TEST_F(TotemDeal, countsItsShowingsOfALocalDay)
{
    EXPECT_EQ(deal.showMaindDialogRecord(), 1);
    EXPECT_EQ(deal.showMaindDialogRecord(), 2);
    // With the clock and the time zone moved the count starts again at 1. Reading it through
    // getShowMainDialogCnt does not raise it.
    buyer.play("clock 1767312000");
    Clock::setZone(3600);
    EXPECT_EQ(deal.showMaindDialogRecord(), 1);
    EXPECT_EQ(deal.getShowMainDialogCnt(), 1);
}

} // namespace

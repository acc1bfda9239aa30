/*
 * Checks how the client adds up, shows and credits the prizes of the ladder. The fixture offers a
 * sidebar icon that never finishes its action, puts nodes directly on the scene, and lays extra
 * prizes with chosen times. One test checks the sums of a payout as plain data; the others step
 * the scene and look at what the prize bar and the extra prize item show.
 */
#include "engine/core/Json.h"
#include "engine/scene/Stage.h"
#include "src/Network/Keeper.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarController.h"
#include "src/Systems/ActivitySidebar/TipItems/SidebarItem.h"
#include "src/Systems/Challenge/ChallengeControl.h"
#include "src/Systems/Challenge/ChallengePrizeBar.h"
#include "src/Systems/Challenge/ExtraPrizeItem.h"
#include "tests/activity/Events.h"

namespace {

struct LadderPayout : Events {
    /// Never gets to play its tokens.
    struct BusyIcon : SidebarItem {
        BusyIcon() : SidebarItem("treasure_miner") {}
        // Keeps the callback without ever calling it, so whoever waits for the icon has to give up
        // by itself.
        void onSidebarAction(Once<> callback) override { held = std::move(callback); }
        Once<> held;
    };
    // Static because the rows are read through functions that know no fixture. The destructor
    // lowers it again, or the icon would turn up in later tests.
    static inline bool hasMinerIcon = false;
    static SidebarEntries::Rows rows()
    {
        return {{"treasure_miner", [](auto&) { return hasMinerIcon; },
                 [](auto&) { return std::make_shared<BusyIcon>(); }}};
    }
    // Registered once for the program and not per test, so the condition in rows is what brings
    // the icon in or keeps it out.
    static inline const SidebarEntries line{SidebarGroup::feature_storage_center_lobby, -1, rows};
    ~LadderPayout() override { hasMinerIcon = false; }

    // The order of the rewards is part of the text, and a space follows each one: "coins:3000
    // chips:5 ".
    static std::string listed(const Rewards& rewards)
    {
        std::string text;
        for (const Reward& reward : rewards)
            text += reward.name() + ":" + Value(reward.amount).toText() + " ";
        return text;
    }
    template <class T>
    static T& show(std::shared_ptr<T> node)
    {
        node->setPosition(360, 900);
        // The scene takes over the node, so the reference holds only as long as the node stays
        // there.
        return Stage::shared().scene()->add(std::move(node), 1000);
    }
    static void setExtraPrize(double end, double freeze)
    {
        Keeper::replace({{"challenge", json::parse(R"({"level":1,"prize_list":[{"coins":1}],
                                                                "extra_prize":{"chips":4}})")
                                           .value}});
        // The block laid above carries no times, so they follow it. The event comes last, when
        // listeners can read both.
        DataCenter::set("user.challenge.extra_prize_ts", end);
        DataCenter::set("user.challenge.extra_prize_freeze", freeze);
        EventCenter::pushEvent(EVENTNAMES::CHALLENGE::UPDATE_EXTRA_TS);
    }
};

TEST_F(LadderPayout, repeatedKindsAreMerged)
{
    struct {
        // Amounts of one kind are added, 1000 and 2000 coins to 3000, or a pack with two of card 1
        // and a single one to card_1:3. The tokens of 50011 take a cell but appear in no total,
        // and an unknown reward has neither.
        const char *list, *totals;
        size_t cells;
        // Does not follow from the totals: a card pack before a card needs a merge, the same two
        // in the other order do not.
        bool merges;
    } cases[] = {
        {R"([{"chips":5},{"coins":1000},{"coins":2000}])", "coins:3000 chips:5 ", 3, true},
        {R"([{"card_pack":[[1,2]]},{"card":[0,1]}])", "card_1:3 ", 2, true},
        {R"([{"card":[0,1]},{"card_pack":[[1,2]]}])", "card_1:3 ", 2, false},
        {R"([{"card":[0,2]},{"card_list":[[0,1],[0,2]]}])", "card_1:1 card_2:1 ", 2, false},
        {R"([{"stamp_list":[[3,1],[1,2]]},{"stamp_list":[[3,4]]}])", "stamp_1:2 stamp_3:5 ", 2, true},
        {R"([{"wild_card":1},{"50011_token":2},{"50028_token":3}])", "50028_token:5 wild_card:1 ", 3, false},
        {R"([{"unknown":1},{"exp_booster":10}])", "exp_booster:10 ", 1, false},
    };
    for (const auto& [list, totals, cells, merges] : cases) {
        ChallengePayout payout(json::parse(list).value);
        EXPECT_EQ(listed(payout.totals), totals) << list;
        EXPECT_EQ(payout.cells.size(), cells) << list;
        EXPECT_EQ(payout.needsMerge, merges) << list;
    }
}

TEST_F(LadderPayout, coinsWithoutACellAreCreditedAndTheBarWaitsForTheTokens)
{
    // Raised before the visit, so that the sidebar finds the icon when it is filled.
    hasMinerIcon = true;
    play({"visit 12002", "until 20 rest", "step 2"});
    BaseTipItem* icon =
        ActivitySidebarController::getInstance().getSideBarItemNode(hub().getActivityName(50011));
    Node& scene = *Stage::shared().scene();
    auto& bar = show(std::make_shared<ChallengePrizeBar>(scene));
    User& user = User::getInstance();
    double before = user.getCoins();
    int calls = 0;
    // The 700 coins are in the record, while the bar gets a cell for the token alone. No cell can
    // bring the coins in, so they have to be credited without one.
    Value paid{{"win", 700}};
    bar.createPrize(json::parse(R"([{"50011_token":2}])").value);
    bar.showPrize({paid, Prize(paid, user.balanceNumber())}, [&] { ++calls; });
    play({"step 0.7"});
    EXPECT_EQ(user.getCoins(), before + 700);
    ASSERT_TRUE(icon);
    EXPECT_TRUE(icon->isFlyingFromChallenge());
    // The icon never calls back. The bar is still there 8.6 seconds after showPrize and gone after
    // 9.6, and it reports its end once.
    play({"step 7.9", "expect shown prize_bar", "step 1", "expect hidden prize_bar"});
    EXPECT_EQ(calls, 1);
}

TEST_F(LadderPayout, theExtraPrizeIsMissedOnlyWhenTheServerWouldNotPayIt)
{
    setExtraPrize(now() + 3, 0);
    show(std::make_shared<ExtraPrizeItem>(ExtraPrizeItem::Params{}));
    // Three seconds are left, and the five stepped here run past them.
    play({"expect shown label_countdown", "expect hidden sprt_miss", "step 5", "expect shown sprt_miss",
          "expect hidden extra_prize.root"});
    // The freeze began 1000 seconds before the end, 1010 less 10, which reads 00:16:40 and does
    // not run down. An end in the past is no miss here.
    setExtraPrize(now() - 10, now() - 1010); // held in time, and for longer than was left
    play({"step 2", "expect shown label_freeze", R"(expect text label_freeze "00:16:40")",
          "expect shown sprt_freeze", "expect hidden sprt_miss"});
    setExtraPrize(0, 0); // not begun
    play({"step 2", "expect shown extra_prize.root.node_prize.chips", "expect hidden label_countdown"});
    setExtraPrize(now() - 1, 0);
    play({"expect shown sprt_miss"});

    // One full day still reads in hours. Beyond it days and hours are shown and the minutes
    // dropped: 90'060 is a day, an hour and a minute. Negative times read as zero.
    EXPECT_EQ(ExtraPrizeItem::formatTime(86'400), "24:00:00");
    EXPECT_EQ(ExtraPrizeItem::formatTime(90'060), "1D 1H");
    EXPECT_EQ(ExtraPrizeItem::formatTime(-5), "00:00:00");
}

} // namespace

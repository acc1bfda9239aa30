/*
 * Follows a player who can't pay for the next spin through the chain of offers: one sale, then the
 * help popups, ending in free coins or the wheel. Some tests reach the chain by spinning in a
 * theme, others call outOfCoins() directly. declineUntil() closes what comes before the popup
 * under test. The chain counts as in process until its last popup has gone, and several tests
 * check that it ends even when a popup is dropped or the player gets coins on the way.
 */
#include "rules/CashBonus/FreeCoinRules.h"
#include "src/Network/Keeper.h"
#include "src/Ports/Ads.h"
#include "src/Systems/Lobby/LobbyControl.h"
#include "src/Systems/OutOfCoins/DialogControl.h"
#include "src/Systems/OutOfCoins/HotDeals.h"
#include "tests/activity/Events.h"

namespace {

struct OutOfCoins : Events {
    /// Closes one popup after the other until this one is open.
    void declineUntil(const std::string& key)
    {
        // Looks for the key before closing anything, so the popup asked for stays open. The limit
        // of nine rounds ends the search when it never comes, but FAIL() leaves only this helper
        // and the calling test goes on.
        for (int offers = 0; offers < 9; ++offers) {
            play({"step 1"});
            if (popups().getDialogByKey(key)) return;
            for (const auto& dialog : popups().openDialogs()) dialog->hide();
        }
        FAIL() << key << " did not open";
    }
    // The coins have to be fewer than the bet, or the tap would start a spin instead of the chain.
    void runOutInTheme(const std::string& coins)
    {
        play({"coins " + coins, "visit 1", "until 10 rest", "tap spin_btn"});
    }
    static DialogControl& chain() { return DialogControl::getInstance(); }
};

TEST(RescueWheel, isGreenForEachTenthOfTheBetThatIsBegun)
{
    // With a bet of 1000 a tenth is 100, so 100 coins give one green sector and 101 give two. The
    // result stays between 1 and 9: no coins still give 1, and 950 coins would reach ten but stop
    // at 9.
    const std::pair<double, int> cases[] = {{0, 1},   {100, 1}, {101, 2}, {200, 2}, {201, 3},
                                            {500, 5}, {800, 8}, {801, 9}, {950, 9}, {1e15, 9}};
    for (auto [coins, green] : cases) EXPECT_EQ(FreeCoinRules::greenSectors(coins, 1000), green) << coins;
}

TEST_F(OutOfCoins, theWheelStopsOnTheColourThatTheServerDrew)
{
    for (int round = 0; round < 6; ++round) {
        bool isGreen = round % 2;
        // 1000 coins leave a single green sector, 9000 leave nine and so a single one of the other
        // colour. With only one sector to hit, the expected angle is known.
        runOutInTheme(isGreen ? "1000" : "9000"); // one sector of that colour
        declineUntil("lowest_free_wheel");
        play({std::string(R"(answer get_lowest_free_spin_coins {"wheel_res":)") + (isGreen ? "1}" : "0}"),
              "tap wheel_node.spin_btn", "step 9"});
        // Ten sectors take 36 degrees each. The green one starts at 0 and the other at 9 * 36 =
        // 324, and stopping between 6 and 30 keeps the pointer 6 degrees away from either edge.
        float intoSector = scenario.need("wheel_node.wheel").rotation() - (isGreen ? 0 : 324);
        EXPECT_GE(intoSector, 6);
        EXPECT_LE(intoSector, 30);

        // The theme ends before the prize is handed over, and the player still has it.
        LobbyControl::getInstance().initScene("LobbyScene", false);
        play({"step 3"});
        for (const auto& dialog : popups().openDialogs()) dialog->hide();
        play({"step 1", "until 5 owned"});
    }
}

TEST_F(OutOfCoins, theFirstRunningDealIsOffered)
{
    const Value unbought{{"purchased", 0}}, bought{{"purchased", 1}};
    // The order in which events are listed doesn't matter: 40033 stands first in several cases and
    // still gives way. 40040 counts only while its state says that it is unbought; once bought,
    // the choice falls to 40033.
    const std::pair<std::vector<Event>, std::string> cases[] = {
        {{}, ""},
        {{{40032}, {40033}}, "new_years_eve_offer_popup"},
        {{{40033}, {40013}, {40011}}, "pick_one_briefcase_popup"},
        {{{40011}, {40138}}, "butterfly_sale_popup"},
        {{{40033}, {40040, {}, unbought}}, "new_game_sale"},
        {{{40033}, {40040, {}, bought}}, "new_years_eve_offer_popup"},
        {{{40040}}, ""},
    };
    for (const auto& [events, popup] : cases) {
        // Empties the stored states first, so that no deal of the case before is still running.
        Keeper::replace({{"activity_data", Value::table()}});
        run(events);
        // No deal is a null pointer, which has to be replaced before the comparison with a string.
        const char* chosen = HotDeals::choosePopup();
        EXPECT_EQ(chosen ? chosen : "", popup);
    }
}

TEST_F(OutOfCoins, oneSaleComesBeforeTheHelpAndTheNextTimeAnotherInTheOrderOfThePlayersGroup)
{
    // The two advert services and the plain nodes for their popups make every link of the chain
    // available. Without them the chain would skip those popups and the expected sequence would
    // not match.
    Ports::Ads::hasDoubleAdRewards.provide(chain(), [] { return true; });
    Ports::Ads::checkCanPopupEnterLobby.provide(chain(), [] { return true; });
    for (const char* key : {"double_ad_rewards_popup", "ad_free_coins"})
        popups().mergePopupConfig(
            key, {[](const std::string&, const Value&) { return std::make_shared<CreatorNode>(); }});
    std::string seen;
    // Writes down each popup as it opens, followed by a space. The leading space in help fits
    // this: "ooc_popup" + help equals the record of a complete chain.
    popups().opened = [&](const std::string& key) { seen += key + " "; };
    const std::string help = " community_dialog ad_free_coins lowest_free ";
    const char *ooc = "ooc_popup", *boost = "double_ad_rewards_popup", *deal = "new_years_eve_offer_popup",
               *store = "store_main_popup";
    // Each player group has its own order of four sales. The fifth entry repeats the first, which
    // shows that the turn starts over.
    for (const auto& [id, sales] : {std::pair(160, std::vector{boost, ooc, deal, store, boost}),
                                    {159, {ooc, boost, deal, store, ooc}}}) {
        // The copy keeps the new id out of the live data until the login reply brings it in.
        Value login = DataCenter::get("user").deepCopy();
        login.set("user_id", id);
        hear("login", login);
        play({R"(set user.store_info {"ooc":{"item_id":32,"price":1.99,"benefits":{"cash":3}}})"});
        for (const char* sale : sales) {
            run({{40033}});
            User::getInstance().setCoins(0);
            seen.clear();
            chain().outOfCoins(10'000);
            // The second call comes while the chain is in process and must add nothing, or popups
            // would appear twice in seen.
            chain().outOfCoins(10'000);
            declineUntil("lowest_free");
            play({"step 1", "back", "step 2", "expect popup none"});
            EXPECT_EQ(seen, sale + help);
            EXPECT_FALSE(chain().isInProcess());
        }
    }
    // The callback refers to the local string seen, so it must not outlive the test.
    popups().opened = {};
}

TEST_F(OutOfCoins, aDroppedPopupDoesNotBlockLaterOffers)
{
    // The held queue keeps the first popup waiting, so reset() drops it without it ever having
    // opened or closed. The chain has to notice that by itself.
    popups().setPopupState(false);
    chain().outOfCoins(10'000);
    ASSERT_TRUE(chain().isInProcess());
    popups().reset();
    play({"step 0.1"});
    EXPECT_FALSE(chain().isInProcess());
}

TEST_F(OutOfCoins, theTimeBonusOnTheWayMakesTheWheelNeedless)
{
    runOutInTheme("5000");
    declineUntil("community_dialog");
    // The bonus adds 10,000,000 to the 5,000 coins left. That is enough to play on, so the chain
    // ends without showing the wheel.
    play({"tap node_item.timebonus.buy_btn", "until 6 shown cash_bonus.root.btn_collect", "step 0.5",
          "tap cash_bonus.root.btn_collect", "step 5", "expect popup none", "expect coins 10005000"});
    EXPECT_FALSE(chain().isInProcess());
}

TEST_F(OutOfCoins, freeCoinsThatComeAfterTheirPopupHasClosedAreCredited)
{
    runOutInTheme("0");
    declineUntil("lowest_free");
    // The reply takes 9 seconds, while the popup has to be gone within 8.5, so the coins arrive
    // when it can no longer receive them.
    play({"step 6", "late get_lowest_free_spin_coins 9", "tap collect_btn.btn", "until 8.5 popup none",
          "until 3 owned"});
    EXPECT_GT(User::getInstance().getCoins(), 10'000);
}

} // namespace

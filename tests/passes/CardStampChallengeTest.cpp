/*
 * Tests the stamp challenge from two sides. Some tests put a state straight into the client with
 * give() and read the controller's sums or its dialogs; the last one starts a whole session and
 * earns levels by sending a game's command to the server. That game is made up here from a config
 * row and a command of its own, both set up before the first test runs.
 */
#include "server/commands/CardStampChallenge/CardStampChallenge.h"
#include "src/Systems/Activity/Activities/CardStampChallenge/CardStampChallengeController.h"
#include "tests/activity/Events.h"

#include <gtest/gtest.h>

namespace {

// A game that takes part, with the lines that each real one has.
constexpr int kStampTestGame = 50011;
// Nothing below uses these two objects by name. Constructing them is what makes the game and its
// command known, and the row's "test_move" must match the command's name.
const CardStampChallengeConfig::Game stampTestGame(kStampTestGame, {"test_move"});
const Command stampTestMove("test_move", [](Call& call) {
    Value reply = {{"moved", 1}};
    // The reply is handed over as well, so it has to exist before the tokens are counted.
    CardStampChallenge::countTokens(call, call.fields["tokens"].number(), reply);
    return reply;
});

struct StampChallenge : Events {
    using Track = CardStampChallengeController::Track;
    static CardStampChallengeController& challenge() { return CardStampChallengeController::getInstance(); }
    static void give(int version, int is_purchase)
    {
        Value state =
            json::parse(R"({"level": 3, "can_collect_flag": [1, 1, 0, 0], "pur_collect_flag": [1, 0, 0, 0],
            "prize_list": [{"coins": 5, "stamp_list": [[3, 2], [4, 1]]},
                           {"card": [0, 2], "card_list": [[0, 1], [0, 2]], "stamp_list": [[1, 5]]}, {"coins": 70}, {"coins": 900}],
            "pur_prize_list": [{"cash": 2, "wild_card": 1}, {"cash": 1}, {"cash": 1}, {"cash": 6}]})")
                .value;
        state.set("version", version);
        state.set("is_purchase", is_purchase);
        // Cash prizes are turned into coins at this rate, so 2 of cash counts as 200 coins.
        DataCenter::set("user.one_dollar_coins", 100);
        run({{50028, {}, state, 0}});
    }
};

TEST_F(StampChallenge, countsTheDeluxeTrackOnlyWhereItExistsAndIsBought)
{
    EXPECT_EQ(challenge().getRedNum(), 0);
    EXPECT_TRUE(challenge().getLBCanCollectPrize().empty());
    give(1, 0);
    // Two prizes are waiting, but until markOpened() is called the answer is -99 instead of their
    // number.
    EXPECT_EQ(challenge().getRedNum(), -99);
    challenge().markOpened();
    const struct {
        int version, is_purchase, red, coins, wild;
    } cases[] = {{0, 1, 2, 5, 0}, {1, 0, 2, 5, 0}, {1, 1, 3, 205, 1}};
    // In version 0 the bought flag has no effect. In version 1 it adds the deluxe prize of the
    // first level: 2 + 1 = 3 prizes, and 5 + 2 * 100 = 205 coins.
    for (const auto& [version, is_purchase, red, coins, wild] : cases) {
        give(version, is_purchase);
        EXPECT_EQ(challenge().getRedNum(), red);
        // Card 2 comes once from "card" and once from "card_list", which makes 2. Of the stamp
        // list [[3, 2], [4, 1]] only the first entry counts here, so stamp_3 is 1 and stamp_4
        // stays 0.
        EXPECT_TRUE(challenge().getLBCanCollectPrize().sameAs({{"coins", coins},
                                                               {"card_1", 1},
                                                               {"card_2", 2},
                                                               {"wild_card", wild},
                                                               {"stamp_2", 0},
                                                               {"stamp_3", 1},
                                                               {"stamp_4", 0},
                                                               {"stamp_5", 0}}));
    }
    // With true the last level is left out: (2 + 1 + 1) * 100 = 400. The free track in full is 5 +
    // 70 + 900 = 975.
    EXPECT_EQ(challenge().getValue("coins", Track::Deluxe, true), 400);
    EXPECT_EQ(challenge().getValue("coins", Track::Free), 975);
    EXPECT_EQ(challenge().getValue("chips", Track::Free), 0);
}

TEST_F(StampChallenge, itsExpiredPrizeClosesOnlyOnItsOwnReply)
{
    give(1, 0);
    auto& pushes = record(EVENTNAMES::CARD_STAMP_CHALLENGE::COLLECT_PASS);
    popups().popupDialogDirectly(challenge().kCollectAllPopup, {{"is_disconnection", true}});
    play({"until 3 shown collect_all", "step 1"});
    // This reply belongs to another event and must leave the dialog open. The one with id 50028
    // closes it, even though it carries an error.
    hear("collect_inbox_expired_prize", {{"id", 5004803}, {"error", "no_mail"}});
    play({"step 1", "expect shown collect_all"});
    hear("collect_inbox_expired_prize", {{"id", 50028}, {"error", "no_mail"}});
    play({"until 2 gone collect_all"});
    EXPECT_EQ(pushes.size(), 2u);
}

TEST_F(StampChallenge, itsFirstVersionHasTheFreeTrackAlone)
{
    give(0, 0);
    challenge().openPassDialog(kStampTestGame);
    play({"until 3 popup card_stamp_challenge_pass", "step 1", "expect hidden deluxe_head",
          "tap collect_node.btn", "until 3 shown collect_all", "expect gone deluxe_items"});
}

TEST_F(StampChallenge, aGameWithoutARowIsCalledAsItsEvent)
{
    give(1, 0);
    // This id has no game row, so the dialog shows the name of the event instead.
    challenge().openPassDialog(5006202);
    play({"until 3 popup card_stamp_challenge_pass", R"(expect text game_node.name "Lucky Clover")"});
}

TEST_F(StampChallenge, aGamesMovesReachLevelsAndItsButtonLeadsToThem)
{
    play({"kill", "event card_stamp_challenge", "start", "until 10 shown later_btn", "tap later_btn",
          "settle 20", "popup inbox", "step 1"});
    // The entrance is hung into the topmost dialog so that the script can reach and tap it; the
    // inbox opened above guarantees that there is one.
    popups().openDialogs().back()->add(challenge().createEntrance(kStampTestGame));
    // Nine tokens are not enough for a level; with 31 more, 40 in all, the label moves from 3 to
    // 5.
    play({R"(expect text level_label "3/10")", R"(send test_move {"tokens": 9})", "step 1",
          R"(expect text level_label "3/10")", R"(send test_move {"tokens": 31})",
          R"(until 1 text level_label "5/10")", "tap stamp_entrance.entrance.root.btn",
          "until 3 popup card_stamp_challenge_pass", "step 1",
          R"(expect text game_node.name "Treasure Miner")"});
    EXPECT_EQ(challenge().getRedNum(), 5);
    // Far more tokens than needed stop at level 10, and collecting then leaves nothing waiting.
    play({R"(send test_move {"tokens": 9000})", R"(until 1 text level_label "10/10")", "tap collect_node.btn",
          "step 1", "tap collect_btn.btn", "step 1"});
    EXPECT_EQ(challenge().getRedNum(), 0);
}

} // namespace

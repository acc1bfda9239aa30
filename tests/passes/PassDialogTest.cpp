/*
 * Plays the pass dialog as a player would, with script lines run by a Scenario. A test first sets
 * up the event and the pass, then enters the lobby, and only then opens the dialog and taps in it.
 * What the script does not reach is done directly: events are pushed through EventCenter, and open
 * dialogs are taken from PopupController. The last test builds reward items by key and needs no
 * dialog.
 */
#include "engine/io/Files.h"
#include "rules/Pass/HolidayPassRows.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/HolidayPasses.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/MainDialog/BasePassDialog.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/PassRewardItem.h"
#include "src/Systems/CommonRewards/RewardCell.h"
#include "src/UI/Popup/PopupController.h"
#include "tools/scenario/Scenario.h"

#include <gtest/gtest.h>

namespace {

struct PassDialog : testing::Test {
    void enterLobby()
    {
        // The waits come before the taps that depend on them, and the last second lets the lobby
        // settle before a test opens something.
        play({"level 100", "start", "until 10 shown play_btn", "tap play_btn", "until 5 shown theme_12002",
              "step 1"});
    }
    void play(std::initializer_list<std::string> steps)
    {
        for (const std::string& step : steps) scenario.playLine(step);
    }

    // The test library builds a fixture for each test, so each one has a scenario of its own.
    Scenario scenario{Files::temporaryFolder("pass_dialog")};
};

TEST_F(PassDialog, opensForEveryPassByItsRow)
{
    // All passes are started before the login, so that the one session can open them in turn.
    for (const auto& row : HolidayPassRows::kAll) play({std::string("event ") + row.name});
    enterLobby();
    play({"dismiss 3"}); // much begins today, which opens the events center
    for (const auto& row : HolidayPassRows::kAll) {
        play({std::string("open ") + row.name, "step 0.5"});
        auto dialogs = PopupController::getInstance().openDialogs();
        // An assertion that ends the test, because the next line reads the first dialog.
        ASSERT_EQ(dialogs.size(), 1u) << row.name;
        EXPECT_TRUE(dynamic_cast<BasePassDialog*>(dialogs[0].get())) << row.name;
        // The dialog has to be gone before the next pass opens, or the count above would be two.
        play({"tap default_close", "until 1 popup none", "step 0.3"});
    }
}

TEST_F(PassDialog, outlastsThePassButNotTheDay)
{
    // The event is given 30, and the step of 45 below goes past that while both dialogs are open.
    // They must stay: the collect tap is then answered by the banner, and the tapped free prize
    // gets no tick.
    play({"event beer_pass 30", R"(pass beer_pass {"tokens":240})"});
    enterLobby();
    play({"open beer_pass", "step 4", "tap btn_collect", "step 45", "expect popup beer_pass_collect_all",
          "tap item1.btn.btn",
          R"(until 1 text banner.desc "This pass has ended. Your rewards wait in the Inbox.")",
          "until 2 gone collect_all", "tap free_prize_4.kong_btn", "step 1", "expect hidden free_prize_4.gou",
          "expect owned"});
    // The end of the pass left the dialog standing; the change of day closes it.
    EventCenter::pushEvent(EVENTNAMES::LOBBY::REFRESH_DAY);
    play({"until 1 popup none"});
}

TEST_F(PassDialog, aPurchaseOpensItsLocksAndTheBoxAndThenTheEarlierRewardsCanBeCollected)
{
    play({"event beer_pass", R"(pass beer_pass {"tokens":100})"});
    enterLobby();
    // The outcome of the purchase is set before the tap that starts it.
    play({"open beer_pass", "step 2", "tap pro_pass_node.btn", "until 2 popup beer_pass_sale", "step 1",
          "purchase succeed", "tap pass1_node.btn_buy.btn"});
    // mask_btn covers the dialog while the locks open, so the script waits for it to appear and to
    // go before it reads the text. By then the offer of the bought pass is hidden and the deluxe
    // one is still shown. ChargeBonusDialog comes up afterwards and has to be closed, and the
    // three drags bring pro_prize_1 into reach before it is tapped.
    play(
        {"until 5 popup purchase_success",
         "step 1",
         "tap collect_node.btn",
         "until 10 shown mask_btn",
         "expect hidden pro_pass_node",
         "expect shown deluxe_pass_node",
         "until 6 hidden mask_btn",
         "step 1",
         R"(expect text describe_lbl "Reach Lv. 15 to progress\nthe Bonus Bank and collect\nextra rewards in Inbox\nwhen the event ends!")",
         "until 5 popup ChargeBonusDialog",
         "step 1",
         "back",
         "step 2",
         "drag ScrollView 0 -700",
         "step 2",
         "drag ScrollView 0 -700",
         "step 2",
         "drag ScrollView 0 -700",
         "step 2",
         "tap pro_prize_1.kong_btn",
         "until 6 shown pro_prize_1.gou",
         "expect owned"});
}

TEST_F(PassDialog, whatIsBoughtAmongTheWaitingRewardsStaysLockedUntilTheLocksOpen)
{
    play({"event beer_pass", R"(pass beer_pass {"tokens":200})"});
    enterLobby();
    play({"open beer_pass", "step 4", "tap btn_collect", "until 2 popup beer_pass_collect_all", "step 1",
          "purchase succeed", "tap item4.btn.btn", "until 5 popup purchase_success", "step 1"});
    // The success popup is still open here. The lock is looked up in the pass dialog below it, and
    // it must still have its drawing although the pass is already bought; the locks open only
    // after the popup is closed.
    auto* lock = PopupController::getInstance()
                     .getDialogByKey("beer_pass")
                     ->findDeep("pro_prize_15")
                     ->find("lock_node");
    EXPECT_FALSE(lock->children().empty());
    play({"tap collect_node.btn", "until 20 popup ChargeBonusDialog"});
    EXPECT_EQ(HolidayPasses::getInstance().find("beer_pass")->getCollectPointNum(), 0)
        << "the tokens bought would fly again after the next spin";
}

TEST_F(PassDialog, thePurchaseOfAnotherPassLeavesTheBoxLocked)
{
    play({"event beer_pass", R"(pass beer_pass {"tokens":0})"});
    enterLobby();
    play({"open beer_pass", "step 1"});
    // The id is that of another pass, so the mask that goes with opening locks must not appear.
    EventCenter::pushEvent(
        EVENTNAMES::STORE::UNLOCK_PASS,
        {{"type", "holiday_pass"}, {"id", 5005003}, {"callback", callable(Once<>([] {}))}});
    play({"step 0.1", "expect hidden mask_btn"});
    // The callback owns a share of the flag, so it may be kept and run later without writing to a
    // variable that is gone.
    auto wentOn = std::make_shared<bool>(false);
    // Without an id the event names no pass. The box stays locked, yet the callback must run, or
    // whoever waits for it would never go on.
    EventCenter::pushEvent(
        EVENTNAMES::STORE::UNLOCK_PASS,
        {{"type", "holiday_pass"}, {"callback", callable(Once<>([wentOn] { *wentOn = true; }))}});
    // Seven seconds pass before the second look, so that an opening that starts late is noticed
    // too.
    play(
        {"step 7", "expect hidden mask_btn",
         R"(expect text describe_lbl "Purchase Pro Pass\nor Deluxe Pass to unlock\nand reach Pass LV.15\nto progress!")"});
    EXPECT_TRUE(*wentOn);
}

TEST_F(PassDialog, whatJumpsIntoTheIconFollowsItsKey)
{
    play({"event beer_pass"});
    enterLobby();
    // The reward ids follow no single pattern: one prefix gives booster_50007, another
    // 5002202_booster_new and a third 5003102_booster. Each key is therefore checked against its
    // full id.
    const std::pair<const char*, Reward> cases[] = {
        {"5003203_token", {RewardKind::Token, 5, "5003203"}},
        {"40104_token", {RewardKind::Token, 5, "40104"}},
        {"l7_token", {RewardKind::Token, 5, "50007"}},
        {"l7_double_token_booster", {RewardKind::GameItem, 5, "booster_50007"}},
        {"ts_double_token_booster", {RewardKind::GameItem, 5, "5002202_booster_new"}},
        {"ml_double_token_booster", {RewardKind::GameItem, 5, "5003102_booster"}},
        {"ff_wild_2", {RewardKind::GameItem, 5, "5003802_wild_2"}},
        {"card_2", {RewardKind::CardPack, 5, "2"}}};
    auto create = [](const char* key) { return PassRewardItem::create({key, 5}); };
    for (const auto& [key, reward] : cases) {
        auto item = create(key);
        auto* cell = item->find<RewardCell>("reward_node");
        // The cell is tested first, so a key that gives no cell fails the check instead of ending
        // the program.
        EXPECT_TRUE(cell && cell->reward() == reward && cell->num.text() == "+5") << key;
    }
    // A pass is shown as a plain sprite in the same node, not as a reward cell with a count.
    EXPECT_TRUE(create("5004803_pro_pass")->find<Sprite>("reward_node"));
    // An unknown key still makes an item, only without a reward in it; an empty key makes no item
    // at all.
    for (const char* unknown : {"lpz_double_token_booster", "ws_wild_2", "nothing"})
        EXPECT_FALSE(create(unknown)->find("reward_node")) << unknown;
    EXPECT_FALSE(create(""));
}

} // namespace

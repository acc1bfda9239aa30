/*
 * Plays a mini game's shared sidebar icon and promotion through scripted scenes and checks what
 * the player sees. A fixture gives one event a fixed state. A test then writes new fields as a
 * reply would, hands the icon the gain of that spin, and lets the sidebar action run while
 * scripted seconds pass. The state holds the final figures at once, whereas the labels follow the
 * animation, so the checks fall at chosen moments. The closing fixture takes its prizes from a
 * scenario server and compares the promised sum with the one after the choice.
 */
#include "engine/core/Text.h"
#include "engine/text/Label.h"
#include "server/Levels.h"
#include "src/Common/FONTS.h"
#include "src/Model/libMM.h"
#include "src/SlotGameTheme/core/BaseSlotControl.h"
#include "src/Systems/Activity/MiniGame/BaseMiniGameSideBar.h"
#include "src/Systems/Activity/MiniGame/MiniGameController.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarController.h"
#include "src/Systems/Challenge/ChallengeControl.h"
#include "src/Systems/CommonRewards/Balance.h"
#include "tests/activity/Events.h"
#include "tools/scenario/ScenarioServer.h"

#include <gtest/gtest.h>

namespace {

/// A game that has nothing but a descriptor, and so the shared icon and promotion. It borrows the
/// registry's row of an event that has no controller.
struct GameIcon : Events {
    static constexpr int kMoon = 5004702;
    static MiniGameDescriptor moon()
    {
        return MiniGameDescriptor::framework({.spins = "moon"}, "moon_mini_game", "MOON", "Moon");
    }

    GameIcon()
    {
        game.addDialog("MAIN_DIALOG", [](const Value&) {
            return std::make_shared<CreatorNode>("activity_common/ui/dialog");
        });
        // These figures are the base of the sums below: 10 tokens of 100 and a bar at 0.8, shown
        // as "10 80%". The last level's 630000 coins are the prize that the promotion multiplies.
        run({{kMoon,
              {},
              json::parse(R"({"token": 10, "token_count": 100, "spin_progress": 0.8, "confirm_flag": 0,
                  "chosen_multi": 3, "one_dollar_coins": 1, "pass_level_reward": [{"coins": 5}, {"coins": 630000}]})")
                  .value}});
        EventCenter::pushEvent(EVENTNAMES::SIDEBAR::UPDATE_LOBBY_ICON);
    }
    void enterTheme() { play({"visit 12002", "until 20 rest", "step 1"}); }
    static ActivitySidebarController& sidebar() { return ActivitySidebarController::getInstance(); }
    static BaseMiniGameSideBar& icon()
    {
        // The icon is looked up again at each call, so no test holds on to one across a change of
        // scene. The cast to a reference throws if the item is of another type.
        return dynamic_cast<BaseMiniGameSideBar&>(*sidebar().getSideBarItemNode("moon_mini_game"));
    }
    // Stands in for a reply: the fields go straight into the game's state, and only then does the
    // event tell listeners to read it.
    void store(const Value& fields)
    {
        for (const auto& [key, value] : fields.fields()) game.state().set(key, value);
        EventCenter::pushEvent(EVENTNAMES::ACTIVITY_C::UPDATE_DATA, {{"act_id", kMoon}});
    }
    // The state gets the result before the icon hears of the gain, the order in which a spin's
    // reply comes in. The gain's first number is in percent of a bar and its second in tokens.
    // Tokens from the ladder enter the state but not the gain, so the icon has to learn of them
    // separately.
    void spin(const MiniGameIcon::SpinGain& gain, double progressAfter, double fromLadder = 0)
    {
        store({{"token", game.getToken() + gain.token + fromLadder}, {"spin_progress", progressAfter}});
        icon().prepareForFlyToken(gain);
    }
    /// "10 80%"
    static std::string shown(Node& item = icon())
    {
        return item.need<Label>("root.game.content.token_num").text() + " " +
               item.need<Label>("root.game.progress_node.label").text();
    }
    void act()
    {
        // Runs the animations prepared so far; the callback counts how often the icon reports its
        // action as done.
        icon().onSidebarAction([this] { ++actionsDone; });
    }

    // Member initializers run before the constructor's body, which already adds a dialog to this
    // game.
    MiniGameController game{moon()};
    int actionsDone = 0;
};

TEST_F(GameIcon, eachFullBarRollsTheCountAndALaterReplyWaitsItsTurn)
{
    enterTheme();
    // 80% and 150% make 230%: two full bars, which bring the two tokens, and 30% left over.
    spin({150, 2}, 0.3);
    EXPECT_EQ(shown(), "10 80%");
    act();
    play({"step 1.3"});
    EXPECT_EQ(shown(), "10 100%");
    // The action is reported as done while the count is still rolling, so whoever waits for it
    // isn't held up until the last bar.
    EXPECT_EQ(actionsDone, 1);
    store({{"token", 17}, {"spin_progress", 0.57}}); // the next spin's reels still turn
    play({"step 0.85"});
    EXPECT_EQ(shown(), "11 100%");
    play({"step 1.5"});
    EXPECT_EQ(shown(), "12 30%");
    EXPECT_EQ(libMM::getIntegerForKey("moon_mini_game_first_tip"), 1);
    // Two gains are prepared before one action and play in turn. 30% and 127% give one full bar
    // and 57%, with 12 + 5 = 17 tokens; then 57% and 43% fill the bar exactly, which shows as 0%,
    // with 17 + 3 = 20.
    icon().prepareForFlyToken({127, 5});
    spin({43, 3}, 0);
    act();
    play({"step 2.2"});
    EXPECT_EQ(shown(), "17 57%");
    play({"step 2"});
    EXPECT_EQ(shown(), "20 0%");
}

TEST_F(GameIcon, ladderTokensAreCountedWhenTheyLandOrCannotFly)
{
    enterTheme();
    for (bool canFly : {true, false}) {
        double before = game.getToken();
        // The state rises by 32, but the icon may show only the 2 of the spin until the other 30
        // arrive. The bar goes from 80% through 180% back to 80%.
        spin({100, 2}, 0.8, 30);
        act();
        play({"step 3"});
        EXPECT_EQ(shown(), numberText(before + 2) + " 80%");
        Node& start = Stage::shared().scene()->add(std::make_shared<Node>());
        icon().flyFromChallengePrepare({start, 30});
        // Without a parent the start node is no longer in the scene, so there is no place to fly
        // from. The tokens must be counted all the same.
        if (!canFly) start.removeFromParent();
        act();
        play({"step 2.5"});
        EXPECT_EQ(shown(), numberText(before + 32) + " 80%");
    }
    // Two actions in each of the two passes.
    EXPECT_EQ(actionsDone, 4);
}

TEST_F(GameIcon, aTapEndsThePlayAndTheCountFollowsTheGame)
{
    enterTheme();
    spin({150, 2}, 0.3);
    act();
    // The tap comes after one second, when the first bar has not yet rolled over. The labels must
    // jump to the final figures instead of playing on behind the dialog.
    play({"step 1", "tap icon_moon_mini_game.root.enter_btn", "until 2 popup Moon_MainDialog"});
    EXPECT_EQ(shown(), "12 30%");
    // Tokens spent in the dialog lower the state; the icon has to follow that too, and must not
    // return to the 12 it had reached.
    store({{"token", 2}});
    EXPECT_EQ(icon().getRedPointResult(), 0);
    play({"back", "step 3"});
    EXPECT_EQ(shown(), "2 30%");

    // With the sidebar hidden, the final figures stand after one second, sooner than a visible
    // play takes. 30% and 80% give one full bar and 10%, and 2 + 4 tokens give 6.
    sidebar().getSideBarNode()->hideSidebar();
    play({"step 1"});
    spin({80, 4}, 0.1);
    act();
    play({"step 1"});
    EXPECT_EQ(shown(), "6 10%");
}

TEST_F(GameIcon, showsBoosterFullMarkHintAndTime)
{
    store({{"booster", 1}});
    play({"step 1", "expect text game.booster_node.spin_count \"1 spin\"", "expect hidden game.max"});
    // 100 tokens reach token_count, so the full mark takes the place of the booster's spin count,
    // while the booster's own effect stays.
    store({{"token", 100}});
    play({"expect shown game.max", "expect hidden game.booster_node", "expect shown haver_booster_spine"});
    // A temporary copy starts from the count before a gain still to be shown: 100 - 3 = 97.
    BaseMiniGameSideBar copy(game, {{"is_temp", true}, {"extra", {{"delta_count", 3}}}});
    EXPECT_EQ(shown(copy), "97 80%");

    sidebar().sendSidebarPopUpInfo("moon_mini_game");
    enterTheme();
    double bet = CurrentScene::getThemeCtl<BaseSlotControl>()->getCurBet();
    // The hint depends on the bet in dollars. Here the bet is worth 0.19 dollars and the hint
    // shows; below it is worth 1 / 5 = 0.2 and the hint is gone, so the limit lies between the
    // two.
    store({{"one_dollar_coins", bet / 0.19}});
    play({"expect shown raise_bet"});
    store({{"one_dollar_coins", bet * 5}});
    // The bar and the remaining time take turns, so each wait allows up to six seconds for the
    // change.
    play({"expect hidden raise_bet", "until 6 hidden game.progress_node", "step 1",
          "expect shown icon_moon_mini_game.root.time_node", "until 6 shown game.progress_node"});
}

TEST_F(GameIcon, theNewMarkGivesWayToTheBar)
{
    // The event runs again with an end time of its own and a copy of the present state, so the
    // other figures stay as they were.
    run({{kMoon, {{"end_time", now() + 200'000}}, game.state().deepCopy()}});
    EventCenter::pushEvent(EVENTNAMES::SIDEBAR::UPDATE_LOBBY_ICON);
    play({"step 1", "expect shown game.newly_node.newly_opened", "expect hidden game.progress_node"});
    enterTheme();
    EventCenter::pushEvent(EVENTNAMES::SIDEBAR::UPDATE_LOBBY_ICON);
    play({"step 1", "expect hidden game.newly_node.newly_opened", "expect shown game.progress_node"});
}

TEST_F(GameIcon, bubblesComeAtThresholdsAndWhenFull)
{
    enterTheme();
    // Marks the first tip as already given; otherwise it could come up in place of the bubbles
    // expected here.
    libMM::setIntegerForKey("moon_mini_game_first_tip", 1);
    // The count before each flight is the token less the flown ones: 30 to 50 crosses a threshold,
    // 50 to 60 crosses none, and 60 to 100 fills the store. An empty line means that no bubble is
    // visible.
    for (auto [token, flown, line] : {std::tuple(50, 20, "Your tokens are piling up!"),
                                      {60, 10, ""},
                                      {100, 40, "You have plenty of tokens. Play now!"}}) {
        store({{"token", token}});
        icon().challengeFlyCallback({{}, static_cast<double>(flown)});
        play({"step 1.5"});
        auto* bubble = dynamic_cast<Label*>(Stage::shared().scene()->findDeep("line"));
        EXPECT_EQ(bubble && bubble->isShown() ? bubble->text() : "", line);
        EXPECT_EQ(shown(), std::to_string(token) + " 80%");
        // Gives the bubble time to leave, so that the next case can't find the old text.
        play({"step 12"});
    }
}

TEST_F(GameIcon, promotionCyclesThePrizesAndLeadsIntoTheGame)
{
    game.openPromoDialog();
    // The prize is multiplied by the step on show: 630000 * 2 = 1,260,000, and some seconds later
    // 630000 * 3 = 1,890,000.
    play({"until 2 popup Moon_PromoDialog", "step 1", R"(expect text label_mul "X2")",
          R"(expect text Label_Coin "1,260,000")", "step 5.5", R"(expect text Label_Coin "1,890,000")"});
    EventCenter::pushEvent(EVENTNAMES::LOBBY::REFRESH_DAY);
    play({"until 2 popup none"});

    // With grand_up set, the stored prize is reduced first: 630000 / 1.05 = 600000 at the chosen
    // multiplier 3, so X2 promises two thirds of it, 400,000.
    store({{"grand_up", 1}});
    game.openPromoDialog();
    play({"until 2 popup Moon_PromoDialog", "step 1", R"(expect text Label_Coin "400,000")",
          "tap Node_Redirect.btn", "step 1", "expect popup Moon_MainDialog", "expect gone Node_Redirect"});
}

TEST_F(GameIcon, thePromotionIsAlsoAPageThatClosesTheEventsCenter)
{
    auto page = ActivityPackages::createObject<CreatorNode>("moon_mini_game", "ActivityCenterDialog");
    page->showInActivityCenter(Stage::shared().scene()->add(std::make_shared<Node>()));
    play({"step 1", "expect shown Node_Redirect"});
    EXPECT_FALSE(page->root().need("default_close").isShown());
    // Recording has to begin before the new day is announced, since the page answers that event by
    // asking the center to close.
    auto& closings = record(EVENTNAMES::ACTIVITY_CENTER::CLOSE);
    EventCenter::pushEvent(EVENTNAMES::LOBBY::REFRESH_DAY);
    EXPECT_FALSE(closings.empty());
}

using GamePromotion = Events;

TEST_F(GamePromotion, namesThePrizeThatTheServerPaysAtThatMultiplier)
{
    play({"event words_mini_game", "until 10 data user.activity_data.5004302.confirm_flag 1", "settle 20"});
    MiniGameController& game = *MiniGameController::find("words_mini_game");
    Levels::startAt(*scenario.server().player(), 200); // the prizes grow until the choice
    scenario.server().player()->coins = 1e12;
    Balance::getInstance().refresh();
    play({"step 1", "settle 20", "visit 1", "until 10 rest",
          R"(answer batch_spin {"list": [{"base_win": 0, "free_game": null, "bonus_game": null}]})",
          "tap spin_btn", "step 3", "settle 20"});
    // Opens the promotion and waits until its cycle reaches X3, since the coins change with the
    // multiplier. The short step after that comes before the label is read.
    auto promised = [&] {
        game.openPromoDialog();
        play({"until 3 popup Words_Mini_Game_PromoDialog", R"(until 20 text label_mul "X3")", "step 0.6",
              "expect shown Node_Reward.raise"});
        return Stage::shared().scene()->findDeep("Node_CoinLabel")->need<Label>("Label_Coin").text();
    };
    std::string before = promised();
    game.sendChooseMulti(3);
    play({"back", "until 2 popup none", "expect data user.activity_data.5004302.chosen_multi 3"});
    // After the choice the game's grand prize carries a factor of 1.05 that the promotion leaves
    // out, so it is divided away before the texts are compared. The promotion must also name the
    // same sum before and after the choice.
    EXPECT_EQ(before, FONTS::formatCoinsByCount(std::round(game.getGrandPrize() / 1.05)));
    EXPECT_EQ(promised(), before);
}

} // namespace

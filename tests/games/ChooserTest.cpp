/*
 * Tests the dialog that offers another mini game when a round is over, and the daily reminder of
 * events that are switched off. Scripts drive the client against a local server, while CountedGame
 * takes the place of the real controllers and counts openings. The chooser's fixture prepares a
 * finished round on the server and waits until the client knows of it; the tests then open the
 * dialog and compare both sides.
 */
#include "server/GameServer.h"
#include "server/commands/ChooseMiniGame/ChooseMiniGame.h"
#include "src/Model/DataCenter.h"
#include "src/Model/libMM.h"
#include "src/Ports/MiniGames.h"
#include "src/Systems/Activity/ActivityBase/BaseActController.h"
#include "src/Systems/Activity/ChooseMiniGame/ChooseMiniGameActController.h"
#include "src/Systems/Activity/EActivities/EActivityRemindManager.h"
#include "src/Systems/CommonRewards/Balance.h"
#include "tests/activity/Events.h"
#include "tools/scenario/ScenarioServer.h"

#include <gtest/gtest.h>

namespace {

/// Stands in for an event's controller, and counts how often it is opened.
struct CountedGame : BaseActController, EActivityRemindManager::Event {
    explicit CountedGame(const char* name) : BaseActController({.name = name}) {}
    void openMainDialog(const Value&, Once<Value>) override { ++opened; }
    void openRemindDialog(const Value&, Once<Value> callback) override
    {
        ++opened;
        EActivityRemindManager::getInstance().noteShown(getActId());
        // Kept, so that the test decides when the dialog closes.
        closed = std::move(callback);
    }
    int opened = 0;
    Once<Value> closed;
};

/// The player has the coin pusher, whose round is over, and is offered the bingo game too.
struct GameChooser : Events {
    GameChooser()
    {
        play({"event beer_mini_game_2025 300", "event xmas_mini_game_2025 300", "event choose_mini_game 300",
              "until 10 data user.activity_data.50061.act_id 5004802"});
        // Written straight into the server's data once the client has its events. The choice now
        // is 5005502, with tokens and items to lose, while 5004802 has 7 tokens waiting.
        DataCenter::mergeInto(onServer(),
                              json::parse(R"({"50061": {"act_id": 5005502}, "5004802": {"token": 7},
            "5005502": {"token": 1250, "booster": 4, "act_wild_2": 3, "act_wild": 0, "round": 2, "suggest_multi": 20}})")
                                  .value);
        onServer()["5005502"].set("catalog", json::parse("[[1, 1], [1, 0]]").value);
        Guest guest({});
        // The server keeps the player, so this pointer has a deleter that does nothing.
        guest.player = std::shared_ptr<Player>(&*scenario.server().player(), [](Player*) {});
        Call call(scenario.server().server(), guest, "", {});
        ChooseMiniGame::finishRound(call, 5005502);
        // The client has not seen the changes made behind its back; it fetches them now, and the
        // script waits for the finished flag.
        Balance::getInstance().refresh();
        play({"until 5 data user.activity_data.5005502.is_finish 1", "settle 20"});
    }
    // The result shares its content with the player's data, so what is set through it changes the
    // server.
    Value onServer() { return scenario.server().player()->data["activity_data"]; }
    void open()
    {
        ASSERT_TRUE(Ports::MiniGames::openChooserIfAnyFinished());
        play({"until 3 popup Choose_Mini_Game_MainDialog", "step 1"});
    }

    // Members are built before the constructor's body runs, so both controllers exist when the
    // script there starts the events.
    CountedGame bingo{"beer_mini_game_2025"}, pusher{"xmas_mini_game_2025"};
};

TEST_F(GameChooser, switchesAfterTellingWhatItCosts)
{
    // The game that was not chosen is hidden from the client, although the server still has its
    // tokens.
    play({"expect data user.activity_data.5004802 null"});
    EXPECT_FALSE(hub().getActivityCenterData().has(5004802));
    open();
    // The first attempt is refused and must change nothing. The second request arrives twice, yet
    // the switch happens once and the other game still has its 7 tokens.
    play({"tap game_5004802.root.btn_node.btn", "step 1",
          R"(expect text rows.tokens.root.count "1,250 TOKENS")", R"(expect text desc_5.Label_Push "3")",
          "expect gone desc_1", "expect gone desc_4", R"(refuse transfer_game {"error": "not_offered"})",
          "tap switch_node.btn", "step 4", "expect data user.activity_data.error null", "twice transfer_game",
          "tap switch_node.btn", "until 3 popup none", "step 3",
          R"(expect data user.activity_data.5004802 {"token": 7})",
          "expect data user.activity_data.5005502 null"});
    EXPECT_EQ(bingo.opened, 1);
    EXPECT_FALSE(Ports::MiniGames::openChooserIfAnyFinished());
    EXPECT_FALSE(hub().getActivityCenterData().has(5005502));
    EXPECT_TRUE(ChooseMiniGame::isLeftOut(*scenario.server().player(), 5005502));
    // Switching costs the old game its tokens, and the suggested multiplier falls from 20 to the
    // first in the list. In the catalog the complete row stays, while the half-filled one is
    // emptied.
    EXPECT_EQ(onServer()["5005502"]["token"], 0);
    EXPECT_EQ(onServer()["5005502"]["suggest_multi"], onServer()["5005502"]["multi_list"][1]);
    EXPECT_TRUE(onServer()["5005502"]["catalog"].sameAs(json::parse("[[1, 1], [0, 0]]").value));
}

TEST_F(GameChooser, playsTheSameGameAgainForNothing)
{
    open();
    // The tokens stay at 1250 and only the finished flag is cleared.
    play({"tap game_5005502.root.btn_node.btn", "until 3 popup none",
          R"(expect data user.activity_data.5005502 {"token": 1250, "is_finish": 0})"});
    EXPECT_EQ(pusher.opened, 1);
}

TEST_F(GameChooser, learnsOfASwitchWhoseReplyWasLostAndEndsWithItsEvent)
{
    open();
    // The server makes the switch but its reply never arrives, so the client has to learn of it
    // from the state. The events were started for 300, and staying away that long outlasts them,
    // after which no game may count as left out.
    play({"tap game_5004802.root.btn_node.btn", "step 1", "silence transfer_game", "tap switch_node.btn",
          "until 15 data user.activity_data.5004802.token 7", "until 1 data user.activity_data.5005502 null",
          "until 3 popup none", "away 300", "until 10 popup none"});
    EXPECT_FALSE(ChooseMiniGameActController::isGameLeftOut(5005502));
}

TEST_F(GameChooser, prunesByTheChoiceThatComesWithTheStates)
{
    Value states = onServer().deepCopy();
    // The choice inside the states must win over the one the client knew before.
    states["50061"].set("act_id", 5004802); // on another device
    // Puts the same game under a number as well as under its text key, and both must go.
    states.set(5005502, {{"token", 1}});
    ChooseMiniGameActController::getInstance().chooseGameCheck(states);
    EXPECT_TRUE(states.has("5004802"));
    EXPECT_FALSE(states.has("5005502") || states.has(5005502));
}

using SwitchReminder = Events;

TEST_F(SwitchReminder, remindsOfOneEventThatIsOffOnceADay)
{
    auto& manager = EActivityRemindManager::getInstance();
    CountedGame summer("summer_mini_game"), harvest("joyful_harvest"), genie("genie_treasure");
    play({"event summer_mini_game", "event joyful_harvest", "event genie_treasure", "step 8", "settle 20"});
    // Harvest gets another switch state and genie a time that cannot be read. Neither may be
    // opened during the whole test.
    libMM::setIntegerForKey("joyful_harvest_switch_state", 2);
    libMM::setStringForKey("genie_treasure_remind_dialog_show_ts", "no number");
    EXPECT_FALSE(manager.checkAndShowRemind({})) << "in the lobby";
    DataCenter::set("user.offer_pause", {});

    play({"visit 1", "step 8"});
    EXPECT_EQ(summer.opened, 1);
    EXPECT_EQ(genie.opened, 0);
    summer.closed({});
    int calls = 0;
    // Nothing is shown, yet the callback must still run, and only once, or whoever waits for it
    // would hang.
    EXPECT_FALSE(manager.checkAndShowRemind([&calls] { ++calls; })) << "another event's would follow at once";
    EXPECT_EQ(calls, 1);

    const auto& config = manager.getActivityConfigs()[1];
    constexpr int kDay = 86'400;
    // The times lie one second on either side of a full day. They are stored in milliseconds,
    // hence the factor of 1000.
    for (auto [seconds, isDue] : {std::pair{kDay - 1, false}, {kDay + 1, true}}) {
        libMM::setStringForKey(config.remindTsKey,
                               std::to_string(ServerClock::getNewServerTime() - seconds * 1000.0));
        // Asked before the reminder is shown, since showing it notes a new time.
        EXPECT_EQ(manager.shouldShowRemind(config), isDue);
        EXPECT_EQ(manager.checkAndShowRemind({}), isDue);
    }
    EXPECT_EQ(summer.opened, 2);
    EXPECT_EQ(genie.opened, 0);
    EXPECT_EQ(harvest.opened, 0);
    // A second registration of the same event is refused.
    EXPECT_FALSE(manager.registerActivity(config));
}

} // namespace

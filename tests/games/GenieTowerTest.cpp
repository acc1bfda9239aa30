/*
 * Plays the lamp tower through the server's commands and checks the client's controller for the
 * same game. The server tests write a board straight into the player's stored data, send a request
 * with ask() and compare the reply and the stored state with what the rules promise. One of them
 * climbs tower after tower by chance and compares the totals with the planned worth of a staff.
 * The LampTower tests hand states or scripted replies to the shared controller and read its
 * getters and events. Most checks read the board through Values that refer to the stored data, so
 * a snapshot needs deepCopy().
 */
#include "rules/GenieTreasure/GenieTower.h"
#include "engine/core/Json.h"
#include "server/commands/FeatureTrip/FeatureTrip.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/Activity/Activities/GenieTreasure/GenieTreasureController.h"
#include "tests/activity/Events.h"
#include "tests/games/Gamer.h"

#include <gtest/gtest.h>

namespace {

// The server keeps the board under this id in activity_data. Some paths below spell the number out
// as text and have to change with it.
constexpr int kTower = 50071;

// Ends the waiting feature at once, so that a test can go on climbing without playing the
// feature's own game. It is built at namespace scope and so exists before a test sends its name.
const Command playTowerFeature("test_play_tower_feature", [](Call& call) {
    Value reply{{"is_played", true}};
    FeatureTrip::finish(call, 30009, Value::table(), reply);
    return reply;
});

// Adds two things to a Gamer: laying out a board, and making a legal move by chance.
struct Climber : Gamer {
    Climber() : Gamer(kTower) {}

    // It is const although it changes the board, because state() gives a Value that refers to the
    // player's stored data and the Climber itself stays as it is.
    void arrange(const char* fields) const
    {
        // Fields that the text leaves out keep their values. What stands under "secret" goes to
        // game_secrets instead of the state, since the lamps' contents are kept apart from the
        // board.
        for (const auto& [name, value] : json::parse(fields).value.fields()) {
            if (name == "secret")
                player().of("game_secrets").set(std::to_string(id), value);
            else
                state().set(name, value);
        }
    }
    /// What a player can do now, chosen by chance.
    Value move()
    {
        // The order of the checks follows the server's refusals: a climb is answered with
        // choice_waits while a wild is unspent and with lamp_waits while lamps are closed, so both
        // have to be settled before climbing.
        Value buffs = state()["buff_info"], one = Value::list({0, 0, 0});
        // Lists count from 1, so a draw of 2 makes [0, 1, 0]: one wild spent on the second kind.
        one.set(random.whole(1, 3), 1);
        if (buffs["wild_gem"].number() > 0) return ask("genie_treasure_wild_choose", {{"gem_info", one}});
        if (buffs["wild_booster"].number() > 0)
            return ask("genie_treasure_wild_choose", {{"booster_info", one}});
        // The type of the floor is looked up only above level 0, where a floor has been reached.
        bool hasLamps = state()["level"].number() > 0 &&
                        GenieTower::hasLamps(static_cast<int>(state()["cur_type"].integer()));
        // After a pick is_pick is no longer 0 and another choice would be refused with
        // no_such_lamp, so the move is then a climb.
        if (hasLamps && state()["is_pick"] == 0)
            return ask("genie_treasure_choose", {{"index", random.whole(1, 3)}});
        return ask("genie_treasure_climb");
    }

    // A fixed seed makes the chosen moves the same in every run of the test.
    Random random{5};
};

// Buying staffs with chips may raise the staffs but must leave the booster field as it was, here
// with three different counts so that a shift between them would show as well.
TEST(GenieTowerRules, staffsForChipsLeaveTheBoostersOfTheFeatureAlone)
{
    Climber climber;
    climber.arrange(R"({"booster": [1, 0, 2]})");
    climber.player().chips = 1000;
    double before = climber.state()["staff"].number();
    climber.ask("consume_chips", {{"type", "b_system"}, {"id", kTower}, {"index", 2}});
    EXPECT_GT(climber.state()["staff"].number(), before);
    EXPECT_TRUE(climber.state()["booster"].sameAs(Value::list({1, 0, 2})));
}

// The loop counts a tower when its top feature has been played, and adds up the wins on the way.
// Features opened on lower floors are played too but do not count as towers.
TEST(GenieTowerRules, towersLeadToTheirFeatureAndPayWhatTheirStaffsAreWorth)
{
    constexpr double kStaffs = 1e6;
    constexpr int kTowers = 80;
    Climber climber;
    // Far more than eighty towers use up, so no climb is refused for lack of staffs.
    climber.state().set("staff", kStaffs);
    std::map<int64_t, int> jars;
    double worth = 0;
    for (int towers = 0; towers < kTowers;) {
        Value reply = climber.move();
        ASSERT_FALSE(reply.has("error")) << json::write(reply);
        worth += reply["win"].number();
        if (!reply.has("delta_feature")) continue;
        // A copy, because the feature played below changes the stored board and the checks compare
        // it with the board before.
        Value state = climber.state().deepCopy();
        // The feature blocks climbing until it has been played, and this refused climb leaves it
        // waiting.
        EXPECT_EQ(climber.ask("genie_treasure_climb")["error"].text(), "feature_waits");
        ++jars[state["fg_type"].integer()];
        climber.ask("test_play_tower_feature");
        // The top sends the player back to level 0 with other gems. A feature on a lower floor
        // leaves both level and gems alone.
        bool isTop = state["level"] == GenieTower::kTop;
        towers += isTop;
        EXPECT_EQ(climber.state()["level"], isTop ? Value(0) : state["level"]);
        EXPECT_EQ(climber.state()["gem"].sameAs(state["gem"]), !isTop);
    }
    constexpr double kStaffCoins = 48e4; // at this level
    // Staffs found on the way are put back into the balance, so this is the net cost, which is
    // what the expected 21 for a tower means.
    double spent = kStaffs - climber.state()["staff"].number();
    EXPECT_GE(jars.size(), 5) << "the feature opens any of the jars";
    EXPECT_NEAR(spent / kTowers, 21, 3) << "of thirty climbs, some are free and some staffs are found";
    // The coins won for one staff, as a multiple of its worth of 480,000 coins, have to lie
    // between 1.0 and 1.4.
    EXPECT_NEAR(worth / spent / kStaffCoins, 1.2, 0.2);
}

// Each case spoils one condition of a request. Two gems for one wild are too many, and [2, -1, 0]
// adds up to one but has a negative part. A wild gem cannot be spent on a booster, and four of the
// five catalog places earn no prize.
TEST(GenieTowerRules, refusedRequestsChangeNothing)
{
    const struct {
        const char *board, *command, *fields, *error;
    } cases[] = {
        {R"({"staff": 0})", "genie_treasure_climb", "{}", "no_tokens"},
        {R"({"level": 1})", "genie_treasure_climb", "{}", "lamp_waits"},
        {R"({"buff_info": {"wild_gem": 1}})", "genie_treasure_climb", "{}", "choice_waits"},
        {R"({"feature_state": 1})", "genie_treasure_climb", "{}", "feature_waits"},
        {R"({"level": 1, "feature_state": 1})", "genie_treasure_choose", R"({"index": 1})", "feature_waits"},
        {R"({"level": 1, "is_pick": 1})", "genie_treasure_choose", R"({"index": 1})", "no_such_lamp"},
        {R"({"level": 1})", "genie_treasure_choose", R"({"index": 4})", "no_such_lamp"},
        {R"({"buff_info": {"wild_gem": 1}})", "genie_treasure_wild_choose", R"({"gem_info": [1, 1, 0]})",
         "no_such_choice"},
        {R"({"buff_info": {"wild_gem": 1}})", "genie_treasure_wild_choose", R"({"gem_info": [2, -1, 0]})",
         "no_such_choice"},
        {R"({"buff_info": {"wild_gem": 1}})", "genie_treasure_wild_choose", R"({"booster_info": [1]})",
         "no_such_choice"},
        {R"({"catalog": [1, 1, 1, 1, 0]})", "genie_treasure_collect_catalog", "{}", "no_prize"},
    };
    for (const auto& [board, command, fields, error] : cases) {
        Climber climber;
        // Three lamps lie ready before the case's own board is laid, so index 4 is one past the
        // last.
        climber.arrange(R"({"secret": {"lamps": [1, 2, 3]}})");
        climber.arrange(board);
        // Without the copy the state would be compared with itself and the last check could not
        // fail.
        Value before = climber.state().deepCopy();
        EXPECT_EQ(climber.ask(command, json::parse(fields).value)["error"].text(), error) << board << fields;
        EXPECT_TRUE(climber.state().sameAs(before)) << board << fields;
    }
}

// With all_get a single pick brings the gem, the staffs and the way back together, and double
// raises the gem to 2.
TEST(GenieTowerRules, buffsHoldForTheirFloors)
{
    Climber climber;
    climber.arrange(R"({"staff": 0, "level": 7, "cur_type": 2, "secret": {"lamps": [5, 11, 21]},
                        "buff_info": {"double": 1, "all_get": 1}})");
    // The state is taken after the request and keeps referring to the stored board, so the checks
    // after the next climb read fresh values from it.
    Value reply = climber.ask("genie_treasure_choose", {{"index", 1}}), state = climber.state();
    EXPECT_EQ(state["gem"][1], 2);
    EXPECT_EQ(state["staff"], 6);
    EXPECT_EQ(state["level"].number(), 7 - reply["delta_replay"].number());
    EXPECT_EQ(state["is_pick"], 0) << "its new lamps can be opened";
    // The buff was good for one floor, which this pick has used up.
    EXPECT_EQ(state["buff_info"]["double"], 0);
    // Marks the lamps as opened; otherwise the climb would be refused with lamp_waits and the
    // check on the staffs would prove nothing.
    state.set("is_pick", 1);
    climber.ask("genie_treasure_climb");
    EXPECT_EQ(state["staff"], 6) << "the way back is free";
}

/// The lamps hold a wild gem, three floors of DOUBLE WIN, and a fifth more of the feature's bet.
TEST(GenieTowerRules, doubleWinDoublesWhateverALampHolds)
{
    Climber climber;
    climber.arrange(R"({"level": 7, "cur_type": 2, "secret": {"lamps": [12, 14, 16]},
                        "buff_info": {"double": 1, "all_get": 1}})");
    climber.ask("genie_treasure_choose", {{"index", 1}});
    EXPECT_EQ(climber.state()["buff_info"]["wild_gem"], 2);
    // Three floors doubled are 6. The one floor that was in force is gone with this pick.
    EXPECT_EQ(climber.state()["buff_info"]["double"], 6);
    // Twice a fifth on top of 1 gives 1.4; the tolerance is for the rounding of doubles.
    EXPECT_NEAR(climber.state()["bet_rate"].number(), 1.4, 1e-9);
}

TEST(GenieTowerRules, catalogPrizesLeftAtTheEndWaitInTheInbox)
{
    // Each call makes its own Climber, whose constructor sets the virtual clock back to the start,
    // so the days passed in one call do not reach into the next.
    auto coinsFor = [](const char* catalog) {
        Climber climber;
        climber.arrange(R"({"staff": 0, "confirm_flag": 0})");
        climber.state().set("catalog", json::parse(catalog).value);
        // Far past the end of the run. The login that follows is the request after which the prize
        // is looked for in the inbox.
        Clock::advance(61 * 86400);
        climber.ask("login", {{"uuid", "phone"}});
        return climber.player().of("inbox_expired_prize")["50071"]["prize"]["coins"].number();
    };
    // Four of five places leave no prize, and the missing path then reads as 0.
    EXPECT_EQ(coinsFor("[1, 1, 1, 1]"), 0);
    EXPECT_EQ(coinsFor("[1, 1, 1, 1, 1]"), 4'800'000);
}

// Starts the event in the client and waits until its data has arrived before a test begins.
struct LampTower : Events {
    LampTower() { play({"event genie_treasure", "until 10 data user.activity_data.50071 {}", "settle 20"}); }
    void give(const char* fields) const { game.mergeRemoteData(json::parse(fields).value); }

    // The instance is fetched before the constructor's body runs, so the controller exists when
    // play() brings the event's data. All tests of this fixture use the same one.
    GenieTreasureController& game = GenieTreasureController::getInstance();
};

TEST_F(LampTower, readsTheStateInAllItsForms)
{
    give(R"({"level": 3, "cur_type": 7, "history": {"1": [7, 2], "2": 0, "3": 5}})");
    EXPECT_EQ(game.getFloorIndex(), 2) << "an unknown floor";
    // An entry of the history may be a list or a plain number; from the list [7, 2] the first is
    // taken.
    EXPECT_EQ(game.getHistory(1), 7);
    EXPECT_EQ(game.getHistory(2), 0);
    give(R"({"staff": 50, "buff_info": {"wild_gem": 1, "feature_from": "12"}})");
    // Fifty staffs do not help while a wild gem waits to be spent.
    EXPECT_FALSE(game.canClimb());
    EXPECT_TRUE(game.hasFeatureFrom());
    // Caching the same origin as in the state, 12 against the text "12", marks it as told. The
    // request to climb below drops that mark.
    game.setFeatureFromCache(12);
    EXPECT_FALSE(game.hasFeatureFrom());
    game.requestClimb({});
    EXPECT_TRUE(game.hasFeatureFrom()) << "until the screens have told him";

    const struct {
        const char* state;
        bool isClaimable;
        int tiers;
    } catalogs[] = {
        {R"({"collect_limit": [3, 6, 10], "collect_level": 1, "catalog": [1, 1, 1, 1, 1, 1, 1]})", true, 1},
        {R"({"collect_limit": [10, 6], "collect_level": 0, "catalog": [1, 1, 1, 1, 1, 1]})", true, 0},
        {R"({"collect_limit": [], "collect_level": 0})", false, 0}};
    // With limits 3, 6 and 10 and level 1 the next limit is 6, which seven places reach. In [10,
    // 6] six places reach just the smaller limit, and that one counts although it is listed
    // second. Without limits there is nothing to claim.
    for (const auto& [state, isClaimable, tiers] : catalogs) {
        give(state);
        EXPECT_EQ(game.hasClaimableCatalogReward(), isClaimable) << state;
        EXPECT_EQ(game.getCatalogRewardCount(), tiers) << state;
    }
}

TEST_F(LampTower, tellsAfterARewindWhereItHasLed)
{
    Value told;
    // Registered before the request, since the outcome is told as soon as the reply is handled.
    EventCenter::registerEvent("GENIE_TREASURE.ON_CHOOSE", "test",
                               [&told](const Value& outcome) { told = outcome; });
    play(
        {R"(refuse genie_treasure_choose {"delta_replay": 2, "pre_type": 2, "activity_data": {"50071": {"level": 4, "cur_type": 1, "reward_info": [5]}}})"});
    game.requestChoose(1, {});
    play({"step 1"});
    EXPECT_EQ(told["__gt_replay_floor_index"], 3);
    EXPECT_EQ(told["__gt_replay_pre_type"], 2);
    EXPECT_EQ(told["__gt_replay_reward_info"][1], 5);
    // The listeners get the outcome without the state that came with it.
    EXPECT_FALSE(told.has("activity_data"));
}

TEST_F(LampTower, remembersTheSpeedForOneRun)
{
    game.setSpeedLevel(3);
    EXPECT_EQ(game.getSpeedLevel(), 3);
    // Another end time means another run, and the speed falls back to 1.
    give(R"({"end_ts": 1900000000})");
    EXPECT_EQ(game.getSpeedLevel(), 1);
    // The first multiplier stays: neither 0 nor 4 replaces the 2.
    for (int multiplier : {2, 0, 4}) game.setMultiCache(multiplier);
    EXPECT_EQ(game.getMultiCache(), 2);
}

} // namespace

/*
 * Feeds server replies to the activity hub and checks what it then holds to be playable, visible
 * and worth announcing. Most tests set up a programme with run(), send further replies with
 * hear(), and read the result from the hub, from DataCenter or from recorded events. The kind of
 * reply decides how much of the stored state is replaced. The last tests cover the data prepared
 * for the lobby: the grouping of adverts and the marks kept in Store.
 */
#include "engine/core/Log.h"
#include "engine/io/Store.h"
#include "src/Network/Keeper.h"
#include "src/Systems/Activity/ActivityBase/BaseActController.h"
#include "tests/activity/Events.h"

namespace {

constexpr int kBeerPass = 5004803, kSkiPass = 5005903, kSummerPass = 5004203; // from level 2, 100 and 2
using State = ActivityQueries::State;
using Hub = Events;

TEST_F(Hub, anActivityIsPlayableWithAStateInItsTimeAndFromItsLevel)
{
    // One event at one player level, with the three answers expected from the hub. They are
    // checked separately because they can differ: a locked event may still have its icon, and an
    // event with an empty state is Running yet not playable.
    struct Case {
        const char* what;
        Event event;
        int level;
        bool canPlay, hasIcon;
        State state;
    };
    // The start second belongs to the event and the end second does not. For the ski pass, level
    // 99 is enough for the icon but not for playing, and at level 1 the icon is gone too.
    const Case cases[] = {
        {"running", {kSkiPass}, 100, true, true, State::Running},
        {"starts this second", {kSkiPass, {{"start", now()}}}, 100, true, true, State::Running},
        {"starts later", {kSkiPass, {{"start", now() + 9}}}, 100, false, false, State::NotStarted},
        {"ends this second", {kSkiPass, {{"end_time", now()}}}, 100, false, false, State::Ended},
        {"locked", {kSkiPass}, 99, false, true, State::Locked},
        {"level 1", {kSkiPass}, 1, false, false, State::Locked},
        {"empty state", {kSkiPass, {}, Value::table()}, 100, false, false, State::Running},
        {"no state", {kSkiPass, {}, Value()}, 100, false, false, State::NoState},
    };
    for (const Case& c : cases) {
        User::getInstance().setLevel(c.level);
        run({c.event});
        EXPECT_EQ(hub().canPlay(kSkiPass), c.canPlay) << c.what;
        EXPECT_EQ(hub().canShowActBSidebarAndThemeBroad("ski_fun_pass"), c.hasIcon) << c.what;
        EXPECT_EQ(hub().getActivityState("ski_fun_pass"), c.state) << c.what;
    }
    EXPECT_FALSE(hub().canPlay("5005903"));
    // An unknown name gives -1, which can't be mistaken for an activity whose time has just run
    // out.
    EXPECT_EQ(hub().getActivityLeftTime("nobody"), -1);
}

TEST_F(Hub, aSpinReplacesSingleStatesAndAKeepaliveAll)
{
    run({{kBeerPass}, {kSkiPass}});
    // The reference stays bound to the recorded list, so it grows with every reply below and is
    // never cleared in between.
    auto& updates = record(EVENTNAMES::ACTIVITY_C::UPDATE_DATA);
    Value one = {{"5004803", {{"points", 7}}}};

    hear("batch_spin", {{"activity_data_updated", one}});
    EXPECT_TRUE(DataCenter::get("user.activity_data.5004803").sameAs({{"points", 7}}));
    EXPECT_TRUE(hub().canPlay(kSkiPass));
    ASSERT_EQ(updates.size(), 1u);
    EXPECT_EQ(updates[0]["act_id"], kBeerPass);

    // A keepalive normally drops the states it doesn't name, but one with is_level_up leaves them
    // alone. Without that exception the ski pass would vanish here already, not at the next
    // keepalive.
    hear("keepalive", {{"activity_data_updated", one}, {"is_level_up", 1}});
    EXPECT_TRUE(hub().canPlay(kSkiPass));
    hear("keepalive", {{"activity_data_updated", one}});
    EXPECT_FALSE(hub().canPlay(kSkiPass));
    // With both tables in one reply, activity_data decides: the ski pass comes back from it, and
    // the beer pass goes although activity_data_updated still names it.
    hear("keepalive", {{"activity_data_updated", one}, {"activity_data", {{"5005903", {{"runs", 1}}}}}});
    EXPECT_TRUE(hub().canPlay(kSkiPass));
    EXPECT_FALSE(hub().canPlay(kBeerPass));
    EXPECT_EQ(updates.size(), 3u);
}

TEST_F(Hub, aCollectReplyCountsOnlyWhileTheActivityHasTimeLeft)
{
    run({{kBeerPass}, {kSkiPass, {{"end_time", now()}}}});
    // Both replies carry both states. The ski state must stay out even when the reply for the
    // running beer pass brings it along.
    Value collected = {{"5004803", {{"got", 1}}}, {"5005903", {{"got", 1}}}};
    for (int id : {kBeerPass, kSkiPass})
        hear("collect_activity", {{"act_id", id}, {"activity_data", collected}});
    EXPECT_EQ(DataCenter::get("user.activity_data.5004803.got"), 1);
    EXPECT_FALSE(DataCenter::get("user.activity_data.5005903.got"));
}

TEST_F(Hub, aPassGetsThePointsOfTheReplyThatChangedIt)
{
    // Keeps each number of points it is given. Nothing here hands it to the hub, so constructing
    // it under the name beer_pass is enough for it to be reached.
    struct Pass : BaseActController {
        Pass() : BaseActController({.name = "beer_pass"}) {}
        void setCollectPointNum(double number) override { points.push_back(number); }
        std::vector<double> points;
    } pass;
    Value beer = {{"5004803", {{"runs", 1}}}}, ski = {{"5005903", {{"runs", 1}}}};
    hear("batch_spin", {{"activity_data_updated", beer}, {"delta_holiday_pass_token", 12}});
    hear("batch_spin", {{"activity_data_updated", ski}, {"delta_holiday_pass_token", 5}});
    hear("batch_spin", {{"activity_data_updated", beer}});
    // The first reply gives 12, the ski reply gives no call at all, and the beer reply without a
    // token gives 0. The 5 that came with the ski state must not show up.
    EXPECT_EQ(pass.points, (std::vector<double>{12, 0}));
}

TEST_F(Hub, badRecordsArePassedOverWithOneLineEachAndTheOthersRun)
{
    run({});
    Value reply = programme({{kBeerPass}, {777, {}, {{"runs", 1}}, 0}, {kSkiPass}});
    // Entry 3 is the ski pass, the third event of the programme. Without an end time it must not
    // become playable, and the beer pass before it must stay so.
    reply.at("daily_config.lobby_display.3").set("end_time", {});
    // The key contains a dot and so reads like a path into the beer pass's own state. It must not
    // end up there as a field named coins.
    reply["activity_data"].set("5004803.coins", {{"runs", 1}});
    std::vector<std::string> lines;
    logs::setSink([&](logs::Level level, std::string_view line) {
        if (level >= logs::Level::Warn) lines.emplace_back(line);
    });
    hear("keepalive", reply);
    hub().updateLobbyAdv();
    hear("batch_spin", {{"activity_data_updated", {{"5004803.coins", 1}}}});
    // The sink writes to a local vector by reference, so it has to be taken out before the test
    // returns.
    logs::setSink({});

    EXPECT_EQ(lines.size(), 3u) << testing::PrintToString(lines);
    EXPECT_TRUE(hub().canPlay(kBeerPass));
    EXPECT_FALSE(hub().canPlay(kSkiPass));
    EXPECT_FALSE(DataCenter::get("user.activity_data.5004803.coins"));
}

TEST_F(Hub, advertsAreGroupedInTheirOrderAndFilteredByLevel)
{
    // The ski pass needs level 100 and drops out at 50. Summer and beer share the number 5, so one
    // group remains, in the order in which they were listed.
    User::getInstance().setLevel(50);
    run({{kSummerPass, {}, {}, 5}, {kSkiPass, {}, {}, 3}, {kBeerPass, {}, {}, 5}});
    Value groups = hub().getActivityGroup();
    ASSERT_EQ(groups.length(), 1u);
    EXPECT_EQ(groups.at("1.1.activityName"), "summer_pass");
    EXPECT_EQ(groups.at("1.2.type"), kBeerPass); // the record's fields lie over the advert's

    // Groups and orders are renumbered without gaps while the entries keep their places: group 2
    // becomes 1, group 5 becomes 2, and the orders 7 and 9 within it become 1 and 2. The ski entry
    // is left out at level 50, and its group 1 takes up no number.
    hub().lobbyShowInfo = Value::list({{{"group", 5}, {"order", 7}},
                                       {{"group", 2}, {"order", 4}},
                                       {{"group", 5}, {"order", 9}},
                                       {{"type", kSkiPass * 100}, {"group", 1}}});
    EXPECT_TRUE(hub().dealLobbyShowInfo().sameAs(Value::list(
        {{{"group", 2}, {"order", 1}}, {{"group", 1}, {"order", 1}}, {{"group", 2}, {"order", 2}}})));
}

TEST_F(Hub, aThemeQuestsMarksLastWhileItRunsInTheSameTheme)
{
    Store& store = Store::shared();
    // This mark equals the tid of the running quest and survives. The one below holds 12001,
    // another theme, and is reset to 0.
    store.set("current_theme_quest_10016", 12002);
    store.set("current_theme_quest_pop_10016", 12001);
    store.set("is_first_see_theme_quest25_10024_activity", 1);
    Keeper::replace({{"activity_data.10016", {{"tid", 12002}}}});
    hub().updateLobbyAdv();
    EXPECT_EQ(store.integer("current_theme_quest_10016"), 12002);
    EXPECT_EQ(store.integer("current_theme_quest_pop_10016"), 0);
    EXPECT_EQ(store.integer("is_first_see_theme_quest25_10024_activity"), 1);

    // With the state gone the quest no longer runs, so the next updateLobbyAdv() also clears the
    // marks that it spared before.
    DataCenter::set("user.activity_data.10016", {});
    hub().updateLobbyAdv();
    EXPECT_EQ(store.integer("current_theme_quest_10016"), 0);
    EXPECT_EQ(store.integer("is_first_see_theme_quest25_10024_activity"), 0);
}

} // namespace

/*
 * Checks the two boosters of a first purchase, all slots open and double experience, from the mark
 * that allows them to the end of their time. Tests put the mark on client and server, or let the
 * client hear of a start directly, and then follow popups, lobby tags and theme locks as the clock
 * runs. The end times in booster_info are the state that both sides share.
 */
#include "engine/scene/Stage.h"
#include "src/Common/ClassRegistry.h"
#include "src/Network/Keeper.h"
#include "src/Ports/ChargeBonus.h"
#include "src/Systems/ChargeBonus/ChargeBonusController.h"
#include "tests/activity/Events.h"
#include "tools/scenario/ScenarioServer.h"

namespace {

struct FirstPurchaseBoosters : Events {
    static ChargeBonusController& boosters() { return ChargeBonusController::getInstance(); }
    static Value parsed(const char* text) { return json::parseRelaxed(text).value; }

    /// The lobby has a theme that the player's level does not open yet, also after the next reply.
    void lockATheme()
    {
        std::string list = R"([{"theme_id":12002},{"theme_id":1,"need_level":150}])";
        play({"set user.lobby.themeInfo " + list, R"(answer enter_lobby {"theme_info":)" + list + "}"});
    }
    /// Both sides hold the mark, as after a first purchase.
    void mark()
    {
        scenario.server().change([](Player& player) {
            player.of("booster_info").set("disconnection", {{"first_buy", 1}});
        });
        play({R"(set user.booster_info {"disconnection":{"first_buy":1}})"});
    }
    // Sets the end times to so many seconds from now, as if the server had announced the start; 0
    // stands for a booster that is already over.
    void startFor(double allSlots, double doubleExp)
    {
        hear("start_booster",
             {{"booster_info", {{"all_slots_ts", now() + allSlots}, {"double_xp_ts", now() + doubleExp}}}});
    }
};

// What is merged depends on the stored value. With nothing stored the mark is dropped; with other
// fields it comes whole, including "other"; beside an own disconnection only first_buy is added
// and "own" stays.
TEST_F(FirstPurchaseBoosters, takeOnlyTheMarkOfWhatAPurchaseLeaves)
{
    const char* reply = R"({"disconnection":{"first_buy":1,"other":2},"double_xp_ts":5})";
    const std::pair<const char*, const char*> storedAndExpected[] = {
        {"null", R"({"double_xp_ts":5})"},
        {R"({"all_slots_ts":4})",
         R"({"all_slots_ts":4,"disconnection":{"first_buy":1,"other":2},"double_xp_ts":5})"},
        {R"({"disconnection":{"own":7}})", R"({"disconnection":{"own":7,"first_buy":1},"double_xp_ts":5})"},
    };
    for (const auto& [stored, expected] : storedAndExpected) {
        // Clearing the client's data first keeps the former row's result from being merged into
        // this one.
        DataCenter::set("user.booster_info", {});
        Keeper::replace({{"booster_info", parsed(stored)}});
        Keeper::take("new_pay", {{"booster_info", parsed(reply)}});
        EXPECT_EQ(json::write(boosters().getChargeBonusData()), expected);
    }
}

TEST_F(FirstPurchaseBoosters, areNotStartedWithoutAPurchase)
{
    // Neither side may start without the mark: the client shows no dialog, and the server ignores
    // a request sent past it.
    EXPECT_FALSE(boosters().createChargeBonusDialog());
    play({R"(send start_booster {"source":"first_buy"})", "step 1", "expect gone exp_double_tag"});
    EXPECT_FALSE(scenario.server().player()->data["booster_info"].has("all_slots_ts"));
}

TEST_F(FirstPurchaseBoosters, runAndEndAlsoWhenTheReplyToTheirStartIsLost)
{
    lockATheme();
    mark();
    DataCenter::set("user.booster_info.double_xp_ts", now() + 20);
    boosters().announceStart(); // of a prize
    // The server still handles the request, but its reply never arrives, so the client has to
    // learn of the boosters in another way.
    play({"silence start_booster"});
    // The steps below tap this dialog, so the test cannot go on without it.
    ASSERT_TRUE(boosters().createChargeBonusDialog({}, OpenStyle::AtOnce));
    play({"step 1", "tap tip_pop.root.btn_close"});
    // A shorter end on the server lets the test see double experience run out within the 30
    // seconds it waits.
    double end = now() + 30;
    scenario.server().change([end](Player& player) { player.of("booster_info").set("double_xp_ts", end); });
    play({"until 15 shown all_unlock_ad", "expect shown exp_double_tag", "until 30 gone exp_double_tag"});
    EXPECT_FALSE(boosters().checkChargeBonusCollected());

    play({R"(send start_booster {"source":"first_buy"})", "step 1"});
    // The client's time equals the one set on the server, so it came from there and the second
    // request did not move it.
    EXPECT_EQ(boosters().getDoubleExpEndTs(), end) << "a repeated request must not start them again";
}

TEST_F(FirstPurchaseBoosters, endOneByOneAndCloseTheirPopupButNotTheirPage)
{
    auto& refreshes = record(EVENTNAMES::ACTIVITY_CENTER::REFRESH);
    auto& closes = record(EVENTNAMES::ACTIVITY_CENTER::CLOSE);
    lockATheme();
    // All slots end after 4 seconds and double experience after 12. The popup opens within 2 and
    // the step of 6 passes only the first end; the wait of up to 7 reaches the second.
    startFor(4, 12);
    Stage::shared().scene()->add(ClassRegistry::create<Node>("Systems/ChargeBonus/AllUnLockMission"), -1);
    int callbacks = 0;
    EXPECT_TRUE(boosters().createAllThemeUnlockDialog([&](const Value&) { ++callbacks; }));
    play({"until 2 popup AllUnLockDialog", "expect hidden tag_node.time_label", "step 6", "expect popup none",
          "expect gone all_unlock_ad", "expect shown exp_double_ad", "expect shown tag_node.time_label",
          "expect hidden tag_node.label"});
    EXPECT_EQ(callbacks, 1);
    // Each end asks for one refresh of the page, and none asks for it to close.
    EXPECT_EQ(refreshes.size(), 1u);
    play({"until 7 gone exp_double_tag", "expect gone exp_double_ad"});
    EXPECT_EQ(refreshes.size(), 2u);
    EXPECT_TRUE(closes.empty());
}

TEST_F(FirstPurchaseBoosters, liftLevelLocksWithoutAnnouncingThemesAtALevelUp)
{
    lockATheme();
    // For 3 seconds the theme is open although 101 is below its 150. The level-up must not
    // announce it, and its lock returns when the time is over.
    startFor(3, 0);
    User::getInstance().setLevel(101);
    EventCenter::pushEvent(EVENTNAMES::USER::LEVEL, {{"level", 101}});
    play({"step 1", "expect popup none", "expect hidden theme_1.theme_icon.root.lock",
          "until 4 shown theme_1.theme_icon.root.lock"});
}

} // namespace

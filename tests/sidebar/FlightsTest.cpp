/*
 * Exercises the pictures that fly tokens and prizes to the icons of the sidebar: from the reels,
 * as jump-ins, from a node and from a dialog. The tests start flights on an icon or through the
 * sidebar, advance time, and find those under way by their node name. They check where a flight
 * is, when the icon refreshes and what state the sidebar is in. The shared counter `calls` shows
 * that callers are called back even when a flight cannot start or its icon or scene ends.
 */
#include "tests/sidebar/Sidebar.h"

#include "src/SlotGameTheme/core/BaseSlotControl.h"
#include "src/Systems/ActivitySidebar/TipItems/SidebarItem.h"
#include "src/Systems/Challenge/ChallengeControl.h"
#include "src/Systems/HeaderFooter/HeaderFooterControl.h"

namespace {

/// A theme with generic icons "g1" to "g7" on the open sidebar.
struct Flights : Sidebar {
    // Overrides the two methods a landing calls and only counts them, so a test can tell how often
    // its icon was refreshed and showed its tip.
    struct Icon : SidebarItem {
        using SidebarItem::SidebarItem;
        void updateWithData() override { ++refreshes; }
        void playCollectTokenTip() override { ++tips; }
        int refreshes = 0, tips = 0;
    };
    // Icon g1 is shown while 101 is in the set and g7 while 107 is; erasing a number takes its
    // icon away.
    static constexpr int kFirst = 101; // in `shown`
    static inline const std::string kToken = IconFlights::tokenPictureOf("treasure_miner");
    // The icons alternate between two events: g1, g3, g5 and g7 belong to "treasure_miner", the
    // others to "beer_pass". `i` is captured by value because the functions are called after the
    // loop has ended.
    static SidebarEntries::Rows rows()
    {
        SidebarEntries::Rows all;
        for (int i = 0; i < 7; ++i)
            all.push_back(
                {"g" + std::to_string(i + 1), [i](auto&) { return shown.contains(kFirst + i); },
                 [i](auto&) { return std::make_shared<Icon>(i % 2 ? "beer_pass" : "treasure_miner"); }});
        return all;
    }
    static inline const SidebarEntries line{SidebarGroup::feature_storage_center_lobby, -2, rows};

    // The numbers go in before the theme is entered, so that the sidebar is built with its icons.
    Flights()
    {
        for (int i = 0; i < 7; ++i) shown.insert(kFirst + i);
        enterTheme();
    }
    // The cast to a reference throws if the key belongs to another kind of item, instead of
    // returning null.
    static Icon& generic(const char* key) { return dynamic_cast<Icon&>(*sidebar().getSideBarItemNode(key)); }
    // Searches depth first and does not look inside a flight it has found. The results come in the
    // order of the scene tree, which the tests rely on when they pick one by index. The default
    // argument is evaluated at each call, so it follows a change of scene.
    static std::vector<Handle<Node>> flying(Node& node = *Stage::shared().scene())
    {
        if (node.name() == "fly_in") return {node};
        std::vector<Handle<Node>> all;
        for (const auto& child : node.children())
            for (const auto& flight : flying(*child)) all.push_back(flight);
        return all;
    }
    static void expectAt(const Handle<Node>& flight, Vec2 place, float tolerance = 1)
    {
        EXPECT_NEAR(flight->worldCenter().x, place.x, tolerance);
        EXPECT_NEAR(flight->worldCenter().y, place.y, tolerance);
    }
    Node& cell() { return scenario.need("maxbet_btn"); }
    /// One of each kind, each of which counts its callback; the icon must still live then.
    void startAll(Icon& target)
    {
        // Adds 1 while the icon lives and 100 once it is gone. Three flights ended in time give 3;
        // a single late one would give 102.
        auto count = [this, icon = Handle(target)] { calls += icon ? 1 : 100; };
        target.collectBActivityToken({kToken}, count);
        target.jumpFlyItem(0.7, target.createRewardItem({"50011_token", 5}), count);
        // A flight of this kind takes two calls: one prepares it, the next starts what was
        // prepared.
        target.flyFromChallengePrepare({.start_node = cell(), .delta_count = 3, .picture = kToken});
        target.flyFromChallenge(count);
        ASSERT_EQ(flying().size(), 3u);
    }
    // Returns what the sidebar returns, 0 when nothing flies, and counts the callback in `calls`.
    double fly(const char* key, double amount, const FlyFrom& from)
    {
        return sidebar().fly(key, amount, from, [this] { ++calls; });
    }
    size_t calls = 0;
};

TEST_F(Flights, reelTokensAppearBesideEachOtherAboveTheWinAndHoldTheSidebarOpenUntilTheySetOff)
{
    Vec2 middle = CurrentScene::getThemeCtl<BaseSlotControl>()->getAutoNode();
    // A picture that does not exist starts no flight, but the caller is still called back at once.
    generic("g4").collectBActivityToken({"no/such.png"}, [this] { ++calls; });
    EXPECT_EQ(calls, 1u);
    for (const char* key : {"g1", "g2", "g3"})
        generic(key).collectBActivityToken({kToken}, [this] { ++calls; });
    auto tokens = flying();
    ASSERT_EQ(tokens.size(), 3u);
    // The first token stands in the middle, the second to its right and the third as far to its
    // left, so the offset of the second predicts the third.
    Vec2 aside = tokens[1]->worldCenter() - middle;
    EXPECT_GT(aside.x, 100);
    EXPECT_GT(aside.y, 100);
    expectAt(tokens[0], middle + Vec2{0, aside.y});
    expectAt(tokens[2], middle + Vec2{-aside.x, aside.y});

    // Stopped in time, this token drops out without calling back. The final count of 3 is the
    // missing picture, g1 and g3.
    generic("g2").stopCollectBActivityToken();
    // The tap is meant to close the sidebar, but the waiting tokens keep it visible.
    play({"tap change_btn", "step 0.3"});
    EXPECT_EQ(state(), "visible");
    play({"step 0.2"});
    generic("g1").stopCollectBActivityToken(); // too late
    EXPECT_EQ(calls, 1u);
    play({"tap change_btn", "step 0.3", "expect gone fly_in"});
    EXPECT_EQ(state(), "hidden");
    EXPECT_EQ(calls, 3u);
}

TEST_F(Flights, jumpInsAimAtTheArrowOfAHiddenIconAndAtTheButtonOfTheClosedSidebar)
{
    constexpr float kLastFrames = 100; // they come from the reels
    generic("g7").jumpFlyItem(0.7, std::make_shared<Node>(), {});
    play({"step 1"});
    // Icon g7 is scrolled out of view, so its prize aims at the arrow button below the list.
    expectAt(flying().at(0), scenario.need("bottom_btn").worldCenter(), kLastFrames);
    play({"tap change_btn", "step 1.5"});
    // With the sidebar closed, a visible and a scrolled-out icon are both reached through the
    // button that opens it.
    for (const char* key : {"g1", "g6"}) EXPECT_GT(fly(key, 12, SidebarAction::JumpIn), 0);
    play({"step 0.5", R"(expect text 50011_token.num "+12")"});
    play({"step 0.5"});
    expectAt(flying().at(1), view().change_btn().worldCenter(), kLastFrames);
    play({"step 0.3", "expect gone fly_in"});
    // The icon is refreshed though the sidebar stayed closed during the flight.
    EXPECT_EQ(generic("g6").refreshes, 1);
    EXPECT_EQ(state(), "hidden");
}

TEST_F(Flights, theGenericIconPlaysAllThatWasPreparedInOneAction)
{
    Icon& target = generic("g2");
    // Four requests are queued for one icon. The token and the jump-in refresh it once each, and
    // the two from the cell fly together, so their gain reads +4 and the refreshes end at 3.
    for (const FlyFrom& from :
         {FlyFrom(SidebarAction::FromReels), {SidebarAction::JumpIn}, {cell()}, {cell()}})
        fly("g2", 2, from);
    play({"step 1.9"}); // 0.75 for the token, then 74 frames until the icon has bounced
    EXPECT_EQ(target.refreshes, 2);
    EXPECT_TRUE(target.isFlyingFromChallenge());
    expectAt(flying().at(0), target.worldCenter());
    play({"step 0.3", R"(expect text gain "+4")"});
    EXPECT_EQ(target.refreshes, 3);
    EXPECT_FALSE(target.isFlyingFromChallenge());
    // The sidebar stays in this state until the gain has gone, not merely until the flight has
    // landed.
    EXPECT_EQ(state(), "collecting");
    play({"step 0.3", "expect gone fly_in"});
    EXPECT_EQ(state(), "visible");
}

TEST_F(Flights, aHighlightStopsThemAndLetsAPrizeJumpInAboveThePausedTheme)
{
    fly("g1", 2, SidebarAction::FromReels);
    fly("g2", 2, SidebarAction::JumpIn);
    fly("g2", 2, cell());
    play({"step 0.2"});
    ASSERT_EQ(flying().size(), 3u);
    popups().popupDialogDirectly("exit");
    // The highlight ends the running flights at once, and with them the hold on the hide button. A
    // flag left set would keep the sidebar from being closed.
    sidebar().setHighLight(*popups().getDialogByKey("exit"), {"g7"});
    play({"expect gone fly_in"});
    EXPECT_FALSE(generic("g2").isFlyingFromChallenge());
    EXPECT_FALSE(view()._collect_token_hide_btn_disabled);
    // A prize that starts during the highlight must still land. Its callback ends the highlight,
    // which is why the sidebar is visible afterwards.
    generic("g7").jumpFlyItem(0.7, std::make_shared<Node>(), [] { sidebar().resetHighLight(); });
    play({"step 1.2", "expect gone fly_in"});
    EXPECT_EQ(state(), "visible");
}

TEST_F(Flights, tokensOfADialogLiftTheSidebarUntilTheLastHasLanded)
{
    popups().popupDialogDirectly("exit");
    Node& dialog = *popups().getDialogByKey("exit");
    // An unknown icon and an amount of 0 both return 0 and call back immediately, without lifting
    // the sidebar.
    EXPECT_EQ(fly("no_icon", 3, dialog), 0);
    EXPECT_EQ(fly("g7", 0, dialog), 0);
    EXPECT_EQ(calls, 2u);
    EXPECT_EQ(state(), "visible");

    EXPECT_EQ(fly("g7", 3, dialog), 2);
    play({"step 1"});
    // Starts 1 after the first flight, so the two overlap: the first lands while the second is
    // still on its way.
    EXPECT_EQ(fly("g7", 4, dialog), 2);
    expectAt(flying().at(0), generic("g7").worldCenter());
    play({"step 0.7", R"(expect text gain "+3")"});
    EXPECT_EQ(calls, 3u);
    EXPECT_EQ(generic("g7").refreshes, 1);
    EXPECT_EQ(generic("g6").refreshes, 0) << "another event's";
    // The second flight is still under way, so the first landing must not end the highlight.
    EXPECT_EQ(state(), "highlight");
    popups().getDialogByKey("exit")->hide();
    play({"step 1", "expect gone fly_in"});
    EXPECT_EQ(generic("g7").refreshes, 2);
    EXPECT_EQ(calls, 4u);
    play({"step 0.8"}); // in which the gain can be read
    EXPECT_EQ(state(), "visible");
    // The view has to return to its place in the theme after being lifted above the dialog.
    EXPECT_EQ(view().parent()->name(), "theme_top");
}

TEST_F(Flights, areAnnouncedAndReachAnIconOutsideTheSidebarToo)
{
    namespace Told = EVENTNAMES::ACTIVITY_B;
    auto &starts = record(Told::FLY_TOKEN_START), &ends = record(Told::FLY_TOKEN_END),
         &errors = record(Told::FLY_TOKEN_ERROR);
    auto& ladder = ChallengeControl::getInstance();
    popups().popupDialogDirectly("exit");
    Node& dialog = *popups().getDialogByKey("exit");
    auto flyToken = [&](double count) {
        return ladder.flyToken({.start_node = dialog,
                                .delta_count = count,
                                .act_id = "user_back_4",
                                .from = CHALLENGE_FLY_TOKEN_FROM::DM},
                               [this] { ++calls; });
    };
    // Neither request starts a flight and both call back, but only one error is announced for the
    // two.
    EXPECT_EQ(flyToken(0), 0);
    EXPECT_EQ(flyToken(3), 0) << "it has no icon";
    EXPECT_EQ(calls, 2u);
    EXPECT_EQ(errors.size(), 1u);

    // This icon hangs directly in the scene and becomes a target only through setSidebarNode,
    // which ties it to the id used in flyToken.
    auto& own = Stage::shared().scene()->add(std::make_shared<Icon>("treasure_miner"));
    own.setPosition(100, 300);
    ladder.setSidebarNode(own, "user_back_4");
    EXPECT_EQ(flyToken(3), 2);
    play({"step 0.7"});
    // The start is announced before the landing, and the end event carries the source as well,
    // here 2.
    EXPECT_TRUE(starts.at(0).sameAs({{"act_id", "user_back_4"}, {"delta_count", 3}}));
    EXPECT_TRUE(ends.empty());
    play({"step 0.2"});
    expectAt(flying().at(0), own.worldCenter());
    EXPECT_TRUE(ends.at(0).sameAs({{"act_id", "user_back_4"}, {"delta_count", 3}, {"from", 2}}));
    EXPECT_EQ(state(), "visible") << "nothing flies there";
    // The tip waits while the dialog is open and is played, together with the callback, after it
    // has been hidden.
    EXPECT_EQ(own.tips, 0);
    popups().getDialogByKey("exit")->hide();
    play({"step 1"});
    EXPECT_EQ(own.tips, 1);
    EXPECT_EQ(calls, 3u);
    EXPECT_EQ(errors.size(), 1u);
}

TEST_F(Flights, aTemporaryIconGoesOnceItsTokensHaveBeenSeen)
{
    // A Handle does not keep its node alive and turns false when the node goes, which is how the
    // removal is seen.
    Handle<Icon> shownOnce(Stage::shared().scene()->add(std::make_shared<Icon>("treasure_miner")));
    shownOnce->isTemp = true;
    sidebar().fly(*shownOnce, {.start_node = cell(), .delta_count = 2}, [this] { ++calls; });
    // The tokens get their time on screen first: at 2.4 the icon is still there and the callback
    // is pending, and by 3.0 the icon is gone and the callback has run.
    play({"step 2.4"});
    EXPECT_TRUE(shownOnce);
    EXPECT_EQ(calls, 0u);
    play({"step 0.6"});
    EXPECT_FALSE(shownOnce);
    EXPECT_EQ(calls, 1u);
}

TEST_F(Flights, callBackAndLeaveNothingWhenTheirIconEnds)
{
    startAll(generic("g1"));
    play({"step 0.2"});
    // Erasing its number ends g1 in the middle of three flights. They vanish with it, and `calls`
    // at exactly 3 shows that the callbacks ran while the icon still existed.
    shown.erase(kFirst);
    showIcons(0);
    EXPECT_TRUE(flying().empty());
    EXPECT_FALSE(view()._collect_token_hide_btn_disabled);
    play({"step 0.1"});
    EXPECT_EQ(calls, 3u);
}

TEST_F(Flights, callBackWhenThePlayerLeavesTheTheme)
{
    Handle<Node> last(generic("g2"));
    startAll(generic("g2"));
    // The 60 keeps this flight from ending by itself before the theme is left.
    generic("g1").jumpFlyItem(60, std::make_shared<Node>(), [this] { ++calls; });
    fly("g3", 2, SidebarAction::FromReels);
    HeaderFooterControl::leaveTheme();
    play({"until 10 shown theme_12002", "step 0.1", "expect gone fly_in"});
    // Three callbacks come from startAll, one from the long jump-in and one from the token of g3.
    EXPECT_EQ(calls, 5u);
    EXPECT_FALSE(last);
}

} // namespace

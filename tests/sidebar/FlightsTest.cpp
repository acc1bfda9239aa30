#include "tests/sidebar/Sidebar.h"

#include "src/SlotGameTheme/core/BaseSlotControl.h"
#include "src/Systems/ActivitySidebar/TipItems/SidebarItem.h"
#include "src/Systems/Challenge/ChallengeControl.h"
#include "src/Systems/HeaderFooter/HeaderFooterControl.h"

namespace {

/// A theme with generic icons "g1" to "g7" on the open sidebar.
struct Flights : Sidebar {
    struct Icon : SidebarItem {
        using SidebarItem::SidebarItem;
        void updateWithData() override { ++refreshes; }
        int refreshes = 0;
    };
    static constexpr int kFirst = 101, kMiner = 50011; // in `shown`; an activity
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

    Flights()
    {
        for (int i = 0; i < 7; ++i) shown.insert(kFirst + i);
        enterTheme();
    }
    static Icon& generic(const char* key) { return dynamic_cast<Icon&>(*sidebar().getSideBarItemNode(key)); }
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
    ChallengeFlight prize() { return {scenario.need("maxbet_btn"), 3, kMiner}; }
    /// One of each kind, each of which counts its callback; the icon must still live then.
    void startAll(Icon& target)
    {
        auto count = [this, icon = Handle(target)] { calls += icon ? 1 : 100; };
        target.collectBActivityToken({IconFlights::tokenPictureOf("treasure_miner")}, count);
        target.flyToken({"50011_token", 5}, count);
        target.flyFromChallengePrepare(prize());
        target.flyFromChallenge(count);
        ASSERT_EQ(flying().size(), 3u);
    }
    size_t calls = 0;
};

TEST_F(Flights, reelTokensLineUpAndHoldTheSidebarOpenUntilTheySetOff)
{
    Vec2 middle = CurrentScene::getThemeCtl<BaseSlotControl>()->getAutoNode();
    generic("g4").collectBActivityToken({"no/such.png"}, [this] { ++calls; });
    EXPECT_EQ(calls, 1u);
    for (const char* key : {"g1", "g2", "g3"})
        generic(key).collectBActivityToken({IconFlights::tokenPictureOf(key)}, [this] { ++calls; });
    auto tokens = flying();
    ASSERT_EQ(tokens.size(), 3u);
    expectAt(tokens[0], middle + Vec2{0, 75});
    expectAt(tokens[1], middle - Vec2{0, 75});
    expectAt(tokens[2], middle - Vec2{0, 300});

    generic("g2").stopCollectBActivityToken();
    play({"tap change_btn", "step 0.3"});
    EXPECT_EQ(state(), "visible");
    play({"step 0.2"});
    generic("g1").stopCollectBActivityToken(); // too late
    EXPECT_EQ(calls, 1u);
    play({"tap change_btn", "step 0.3", "expect gone fly_in"});
    EXPECT_EQ(state(), "hidden");
    EXPECT_EQ(calls, 3u);
}

TEST_F(Flights, jumpInsStackBesideTheClosedSidebarAndAimAtTheArrowOfAHiddenIcon)
{
    float scale = view().worldScale().x;
    generic("g7").flyToken({"pass", 2}, {});
    expectAt(flying()[0], scenario.need("bottom_btn").worldCenter() - Vec2{123 * scale, 0});
    play({"tap change_btn", "step 1.5"});
    for (const char* key : {"g1", "g6"}) EXPECT_TRUE(sidebar().jumpIn(key, {"5001803_token", 12}));
    EXPECT_FALSE(sidebar().jumpIn("no_icon", {"pass", 1}));
    play({"step 0.5", R"(expect text 5001803_token.num "+12")"});
    expectAt(flying().at(1), view().change_btn().worldCenter() + Vec2{-123, 110} * scale);
    play({"step 0.7", "expect gone fly_in"});
    EXPECT_EQ(generic("g6").refreshes, 1);
    EXPECT_EQ(state(), "hidden");
}

TEST_F(Flights, theGenericIconPlaysAllThatWasPreparedInOneAction)
{
    Icon& target = generic("g2");
    sidebar().flyFromReels("g2");
    sidebar().jumpIn("g2", {"pass", 2});
    sidebar().flyFromChallenge("g2", prize());
    play({"step 1.9"}); // 0.75 for the token, then 74 frames until the icon has bounced
    EXPECT_EQ(target.refreshes, 2);
    EXPECT_TRUE(target.isFlyingFromChallenge());
    expectAt(flying().at(0), target.worldCenter());
    play({"step 0.3"});
    EXPECT_EQ(target.refreshes, 3);
    EXPECT_FALSE(target.isFlyingFromChallenge());
    EXPECT_EQ(state(), "collecting");
    play({"step 0.3", "expect gone fly_in"});
    EXPECT_EQ(state(), "visible");
}

TEST_F(Flights, aHighlightStopsThemAndLetsAPrizeJumpInAboveThePausedTheme)
{
    sidebar().flyFromReels("g1");
    sidebar().jumpIn("g2", {"pass", 2});
    sidebar().flyFromChallenge("g3", prize());
    play({"step 0.2"});
    ASSERT_EQ(flying().size(), 3u);
    popups().popupDialogDirectly("exit");
    sidebar().setHighLight(*popups().getDialogByKey("exit"), {"g7"});
    play({"expect gone fly_in"});
    EXPECT_FALSE(generic("g3").isFlyingFromChallenge());
    EXPECT_FALSE(view()._collect_token_hide_btn_disabled);
    generic("g7").flyToken({"pass", 2}, [] { sidebar().resetHighLight(); });
    play({"step 1.2", "expect gone fly_in"});
    EXPECT_EQ(state(), "visible");
}

TEST_F(Flights, aFeaturesTokenLiftsTheSidebarAndCallsBackAlsoWhenItsDialogGoes)
{
    namespace Told = EVENTNAMES::ACTIVITY_B;
    auto &starts = record(Told::FLY_TOKEN_START), &ends = record(Told::FLY_TOKEN_END),
         &errors = record(Told::FLY_TOKEN_ERROR);
    auto& flights = ChallengeControl::getInstance();
    popups().popupDialogDirectly("exit");
    Node& dialog = *popups().getDialogByKey("exit");
    auto fly = [&](Value id, double count) {
        return flights.flyToken({.start_node = dialog, .act_id = id, .delta_count = count},
                                [this] { ++calls; });
    };
    EXPECT_EQ(fly(kMiner, 3), 0) << "it has no icon";
    flights.setSidebarNode(generic("g7"), kMiner);
    EXPECT_EQ(fly(kMiner, 0), 0);
    EXPECT_EQ(calls, 2u);
    EXPECT_EQ(errors.size(), 1u);

    EXPECT_EQ(fly(kMiner, 3), 2);
    EXPECT_EQ(starts.size(), 1u);
    play({"step 1.5"});
    EXPECT_EQ(state(), "highlight");
    expectAt(flying().at(0), generic("g7").worldCenter());
    EXPECT_TRUE(ends.at(0).sameAs({{"delta_count", 3}, {"act_id", kMiner}, {"from", 0}}));
    EXPECT_EQ(generic("g7").refreshes, 1);
    EXPECT_EQ(generic("g6").refreshes, 0) << "another event's";
    play({"step 0.2", "expect gone fly_in"});
    EXPECT_EQ(calls, 3u);
    EXPECT_EQ(state(), "visible");

    fly(kMiner, 3);
    popups().getDialogByKey("exit")->hide();
    play({"step 2", "expect gone fly_in"});
    EXPECT_EQ(calls, 4u);
    EXPECT_EQ(state(), "visible");
}

TEST_F(Flights, callBackAndLeaveNothingWhenTheirIconOrSceneEnds)
{
    startAll(generic("g1"));
    play({"step 0.2"});
    shown.erase(kFirst);
    showIcons(0);
    EXPECT_TRUE(flying().empty());
    EXPECT_FALSE(view()._collect_token_hide_btn_disabled);
    play({"step 0.1"});
    EXPECT_EQ(calls, 3u);

    Handle<Node> last(generic("g2"));
    startAll(generic("g2"));
    Stage::shared().scene()->need("theme_top").removeAllChildren();
    play({"step 0.1", "expect gone fly_in"});
    EXPECT_EQ(calls, 6u);
    EXPECT_FALSE(last);
}

TEST_F(Flights, callBackWhenThePlayerLeavesTheTheme)
{
    for (const char* key : {"g1", "g2"})
        generic(key).jumpFlyItem(60, std::make_shared<Node>(), [this] { ++calls; });
    sidebar().flyFromReels("g3");
    HeaderFooterControl::leaveTheme();
    play({"until 10 shown theme_12002", "step 0.1", "expect gone fly_in"});
    EXPECT_EQ(calls, 2u);
}

} // namespace

/*
 * Checks the rows that the game registers for the sidebar against its activities: which keys
 * exist, when a row shows, where a tap on its icon leads and which class the icon has. The tests
 * of single events start one activity with runAlone, then call hasSlot, which has the lobby
 * refreshed and asks the row's own condition. Running an empty list of events takes the icon away
 * again before the next round. The rows come from the live sidebar list, in which the fixtures'
 * rows stand as well.
 */
#include "engine/core/Log.h"
#include "src/Model/libMM.h"
#include "src/Ports/Inbox.h"
#include "src/Ports/Services.h"
#include "src/Systems/Activity/ActivityBase/BaseActController.h"
#include "src/Systems/ActivitySidebar/TipItems/SidebarItem.h"
#include "tests/sidebar/Sidebar.h"

#include <span>

namespace {

// Registered while the program starts, so the name is already taken by TestIcon when a test asks
// for the icon of triggered_mission1.
const auto missionIcon =
    ClassRegistry::entryOf<TestIcon>("Systems/TriggeredMission/TriggeredMissionSidebar1");
const auto repeatWinIcon = ClassRegistry::entryOf<TestIcon>("repeat_win/RepeatWinSidebarItem");

struct IconRows : Sidebar {
    /// Without the fixtures' rows, which stand above the first of these.
    static std::span<const SidebarEntry> gameRows()
    {
        // If the key were missing, the span would be empty and the count of 129 rows would fail.
        const auto& all = sidebar().getActivityIconList();
        return {std::ranges::find(all, "feature_storage_center", &SidebarEntry::key), all.end()};
    }
    static const SidebarEntry& row(const std::string& key)
    {
        // Callers pass only keys that have a row, since the search result is dereferenced as it
        // is. Of two rows with one key, the first counts.
        return *std::ranges::find(gameRows(), key, &SidebarEntry::key);
    }
    /// Without a slot there is neither a placeholder nor a download.
    static bool hasSlot(const std::string& key)
    {
        // The refresh comes first, so that an icon looked up after this call belongs to the state
        // that was just set.
        EventCenter::pushEvent(EVENTNAMES::SIDEBAR::UPDATE_LOBBY_ICON);
        return row(key).is_show(row(key));
    }
    static void runAlone(const std::string& key, const Value& state)
    {
        // The end lies three days ahead, 3 * 86400 = 259200 seconds, so the event does not run out
        // during a test.
        run({{hub().getActivityID(key), {{"end_time", now() + 3 * 86400}}, state, 0}});
    }
};

TEST_F(IconRows, agreeWithTheRegistry)
{
    std::multiset<std::string> keys;
    std::set<std::string> flags, withoutActivity;
    for (const SidebarEntry& entry : gameRows()) {
        keys.insert(entry.key);
        int id = hub().getActivityID(entry.key);
        if (id < 0) withoutActivity.insert(entry.key);
        if (!entry.newly_opened) continue;
        const std::string& flag = entry.newly_opened->keyFlag;
        EXPECT_TRUE(flags.insert(flag).second) << flag;
        // A flag may belong to no activity, which gives an id below 0, or to the same activity as
        // its row. One that belongs to another activity fails.
        EXPECT_TRUE(hub().idOf(flag) < 0 || hub().idOf(flag) == id) << entry.key;
    }
    // Counts rows, not different keys: 127 keys, two of which stand twice, make 129.
    EXPECT_EQ(keys.size(), 129u);
    for (const std::string& key : keys) // two stand once for the lobby and once for a theme
        EXPECT_EQ(keys.count(key), key == "feature_storage_center" || key == "common_theme" ? 2u : 1u) << key;
    EXPECT_EQ(withoutActivity,
              (std::set<std::string>{"ad_common", "badge", "buckback_bonanza", "collection", "common_theme",
                                     "feature_storage_center", "hidden_temple", "new_voyages_cash_party",
                                     "stamp", "stamp_sprint", "triggered_mission1", "triggered_mission2",
                                     "user_back_4_store", "user_back_common", "user_back_pass",
                                     "user_back_popular_theme", "week_tournament", "winner_union"}));
}

TEST_F(IconRows, ofEveryEventShowAnIconThatOpensItOrStayHidden)
{
    // These ask a module of their own; the event alone does not show them.
    const std::set<std::string> ofModules = {"rookie_riches_rush", "bingo_and_painting", "guide_pass",
                                             "back_week",          "wealth_vault",       "union_treasure",
                                             "quest_challenge",    "quest_challenge3"};
    const std::set<std::string> needingController = {"new_scratch_card", "new_firework_party"};
    const Value state = {{"round_ac", 0}, {"board", {{"cells", 1}}}};
    int errorsBefore = errors::count();
    for (const SidebarEntry& entry : gameRows()) {
        const std::string& key = entry.key;
        if (hub().getActivityID(key) < 0) continue;
        SCOPED_TRACE(key);
        runAlone(key, state);
        if (ofModules.contains(key)) {
            EXPECT_FALSE(hasSlot(key));
            continue;
        }
        std::optional<BaseActController> standIn;
        if (!hub().getController(key)) {
            EXPECT_EQ(hasSlot(key), hub().canPlay(key) && !needingController.contains(key));
            standIn.emplace(ActivityBaseConfig{.name = key});
        }
        ASSERT_TRUE(hasSlot(key));
        BaseTipItem* icon = sidebar().getSideBarItemNode(key);
        ASSERT_TRUE(icon);
        EXPECT_EQ(icon->findDeep("newly_opened") != nullptr, entry.newly_opened.has_value());

        // Compares the exact class, so an icon of a class derived from SidebarItem is not tapped
        // here.
        if (standIn && typeid(*icon) == typeid(SidebarItem)) { // a feature's own tests tap its own
            icon->onEnterBtnClick();
            scenario.step(0.05);
            EXPECT_GT(popups().getDialogCount(), 0) << "its icon leads nowhere";
            // The tap has to take away the mark that the row gave the icon.
            EXPECT_FALSE(icon->findDeep("newly_opened"));
            for (const auto& dialog : popups().openDialogs()) dialog->removeFromParent();
            scenario.step(0.05);
        }
        run({});
        EXPECT_FALSE(sidebar().getSideBarItemNode(key));
    }
    EXPECT_EQ(errors::count(), errorsBefore);
}

TEST_F(IconRows, followLevelAndState)
{
    struct Case {
        const char *key, *state;
        int level;
        bool shows, canCollect = false;
    };
    const char* any = R"({"runs":1})";
    // Neighbouring cases stand on both sides of a limit: big_win_wheel is hidden at level 34 and
    // shown at 35. The lighting_challenge cases follow one task: 5 without a target shows, 5 of 5
    // can be collected, and once collected it hides.
    const Case cases[] = {
        {"beer_pass", any, 1, false},
        {"beer_pass", any, 2, true},
        {"easter_pass", any, 99, false}, // the registry's level holds for a pass,
        {"c_act_50072", any, 2, true},   // but not for a game
        {"big_win_wheel", any, 34, false},
        {"big_win_wheel", any, 35, true},
        {"boxing_shop", any, 99, false},
        {"repeat_win", any, 99, false},
        {"stamps_pass", R"({"is_open":0})", 100, false},
        {"stamps_pass", R"({"is_open":1})", 100, true},
        {"lighting_challenge", R"({"current":5})", 40, true},
        {"lighting_challenge", R"({"current":5,"target":5})", 40, true, true},
        {"lighting_challenge", R"({"current":5,"target":5,"collected":1})", 40, false},
        {"theme_quest25", R"({"replay":1,"round_ac":2,"task_info":{"current":9,"target":8}})", 15, true,
         true},
        {"theme_quest25", R"({"replay":0,"round_ac":0,"task_info":{"current":7,"target":8}})", 15, true},
        {"theme_quest25", R"({"replay":0,"round_ac":2})", 15, false},
        {"theme_quest25", any, 15, false},
        {"mount_challenge", any, 2, true},
        {"mount_challenge", R"({"replay":0})", 2, false},
    };
    DataCenter::set("user.gift_list",
                    json::parse(R"([{"name":"Coins"},{"name":"Mountain Challenge"}])").value);
    Ports::Inbox::chestEmailIsShow.provide(hub(), [](const Value&) { return true; });
    for (const Case& c : cases) {
        SCOPED_TRACE(std::string(c.key) + " " + c.state + " " + std::to_string(c.level));
        User::getInstance().setLevel(c.level);
        runAlone(c.key, json::parse(c.state).value);
        const SidebarEntry& entry = row(c.key);
        EXPECT_EQ(hasSlot(c.key), c.shows);
        // A row without a can_collect function counts as having nothing to collect.
        EXPECT_EQ(entry.can_collect && entry.can_collect(entry), c.canCollect);
    }
}

TEST_F(IconRows, takeTheClassThatAFeatureRegisters)
{
    // Both missions are answered with yes, yet only the first has a class registered at the top,
    // and only the first gets an icon.
    for (const char* question :
         {"triggeredMissionCtl.canPlayMission1", "triggeredMissionCtl.canPlayMission2"})
        Services::provideValue(question, hub(), [](const Value&) { return true; });
    runAlone("repeat_win", {{"runs", 1}});
    for (const char* key : {"triggered_mission1", "repeat_win"})
        EXPECT_TRUE(dynamic_cast<TestIcon*>(sidebar().getSideBarItemNode(key))) << key;
    for (const char* key : {"triggered_mission2", "winner_union"}) EXPECT_FALSE(hasSlot(key)) << key;
}

TEST_F(IconRows, ofTheRechargeGiftsForgetTheFirstEntryOnceARun)
{
    BaseActController offer({.name = "recharge_gifts"});
    for (auto [end, entered] : {std::pair{1000, 0}, {1000, 1}, {2000, 0}}) {
        // Set to 1 anew in each round, so the value read below shows what this start did. The
        // first start with end 1000 clears it, the second with the same end leaves 1, and end 2000
        // clears it again: a different end_ts means a new run.
        libMM::setIntegerForKey("act_40008_first_enter", 1);
        runAlone("recharge_gifts", {{"end_ts", end}});
        EXPECT_EQ(libMM::getIntegerForKey("act_40008_first_enter"), entered) << end;
        run({});
    }
}

} // namespace

/*
 * Runs over the whole activity table and holds it to rules that no single event's test would
 * notice. It checks that names and ids are unique and that the smaller tables agree with them,
 * then switches each usable row on, shows it and taps it from several origins. The last two tests
 * look at rows that need a controller and at sales that hide themselves when used up. All of them
 * go through the hub, which resolves ids and names, so a wrong row shows up as a wrong lookup.
 */
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/scene/Stage.h"
#include "src/Network/Keeper.h"
#include "src/Systems/Activity/ActivityBase/BaseActController.h"
#include "src/Systems/Activity/ActivityConfig.h"
#include "tests/activity/Events.h"

namespace {

using EveryRow = Events;

const ActivityConfig::Rows& allRows()
{
    return ActivityConfig::getInstance().activityConfig();
}

TEST_F(EveryRow, hasANameAndIdsOfItsOwn)
{
    std::set<std::string> names;
    std::set<int> ids;
    std::map<int, std::string> shared; // ids that two entries list, with the entry that they resolve to
    for (const ActivityConfigEntry& row : allRows()) {
        names.insert(row.name);
        // An id that is already in the set belongs to an earlier row as well; the hub's answer
        // then tells which of the two it resolves to.
        for (int id : row.activity_type)
            if (!ids.insert(id).second) shared[id] = hub().getActivityName(id);
    }
    // The number is fixed, so adding or removing a row means changing it here. Comparing the names
    // with the rows shows that none is used twice.
    EXPECT_EQ(allRows().size(), 487u);
    EXPECT_EQ(names.size(), allRows().size());
    EXPECT_EQ(shared, (decltype(shared){
                          {1011, "ticket_inbox"}, {1017, "matching_loves_offer"}, {30052, "free_coins"}}));
}

TEST_F(EveryRow, ofTheSmallerTablesNamesAnEntryWithItsId)
{
    using namespace ActivityTables;
    // Prints the id on failure, since the loops below would otherwise not tell which row is wrong.
    auto expectEntry = [](int id, const char* name) { EXPECT_EQ(hub().getActivityName(id), name) << id; };
    for (const auto& pass : HolidayPassConfig()) expectEntry(pass.ActivityType, pass.ActivityName);
    for (const auto& event : RewardThemeActAutoPopConfig())
        expectEntry(event.ActivityType, event.ActivityName);
    for (const auto& offer : onePlusOne_Free) {
        expectEntry(offer.ActivityType, offer.ActivityName);
        EXPECT_EQ(hub().getResourceKeyByName(offer.ActivityName), offer.DownloadKey);
    }
    for (const auto& download : ConditionalActivityConfig()) {
        EXPECT_EQ(hub().getResourceKeyByName(download.ActivityName), download.ActivityName);
        // An entry without an id only names a package.
        if (hub().getActivityID(download.ActivityName) >= 0)
            expectEntry(download.ActivityId, download.ActivityName);
    }
    for (const auto& sign : SignActConfig()) {
        // Easter's popups have "main" in their keys.
        std::string name = hub().getActivityName(sign.id), key = replaceAll(sign.popKey, "_main", "");
        EXPECT_TRUE(key == name || key == name + "_popup") << sign.id << " " << name;
    }

    // Collects the ids that lead to no entry instead of failing on each, so the whole set can be
    // compared at once. An id that gains an entry must also leave the expected set.
    std::set<int> unknown;
    auto lookUp = [&unknown](const auto& ids) {
        for (int id : ids)
            if (hub().getActivityName(id).empty()) unknown.insert(id);
    };
    for (const auto& row : activityDataUpdateConfig()) lookUp(row.key);
    // An advert's type is the id of its activity times 100 plus a number of its own, so 3000901 /
    // 100 gives 30009.
    for (const auto& adverts : {special_adv_config().head, special_adv_config().tail})
        for (const FixedAdvert& advert : adverts) lookUp(std::array{advert.type / 100});
    for (const auto& [id, ratio] : ActTokenDict()) lookUp(std::array{id});
    lookUp(QuestChallengeConfig);
    lookUp(activityIDRefresh);
    lookUp(themeActivityIDRefresh);
    lookUp(ActivityHolidayPromotionList);
    // Activities without an entry, whose states the server may still send.
    EXPECT_EQ(unknown, (std::set{10001, 10002, 10003, 10004, 10005, 10006, 10007, 10008, 10014, 10015, 10017,
                                 10018, 10019, 10020, 10021, 20000, 20002, 20003, 20007, 20017, 20021, 30014,
                                 30036, 30045, 30056, 30060, 30061, 30062, 30072, 40006, 50006}));
}

TEST_F(EveryRow, isSwitchedOnShownAndTappedAndTheAutomaticPopupsGoOn)
{
    // One state serves all rows, with fields that different kinds of events read.
    const Value state = {{"runs", 1}, {"round_ac", 0}, {"collected_i", 0}, {"tid", 12002}};
    int errorsBefore = errors::count();
    for (const ActivityConfigEntry& row : allRows()) {
        // Rows without an id cannot be switched on by a keepalive. One whose id resolves to
        // another row is passed over, as the hub would answer for the other.
        if (row.id() < 0 || hub().getActivityName(row.id()) != row.name) continue;
        SCOPED_TRACE(row.name);
        // Group 0 keeps the event out of the advertised list; its advert is built directly from
        // the row below.
        hear("keepalive", programme({{row.id(), {}, state, 0}}));
        // Rows with blankData can be played at any level. The loop ends at 100, and the taps below
        // rely on that level.
        for (int level : {1, 30, 100}) {
            User::getInstance().setLevel(level);
            EXPECT_EQ(hub().canPlay(row.name), row.blankData || row.unlockLevel() <= level) << level;
        }

        auto slot = std::make_shared<Node>();
        slot->setSize({343, 180});
        Node* advert = row.showFunc ? row.showFunc(row, *slot, hub().getActivityData(row.id())) : nullptr;
        // A row with a show function may still return no advert, which is accepted only while no
        // controller is registered for it.
        if (row.showFunc && hub().getController(row.name)) {
            EXPECT_TRUE(advert) << "it has no advert";
        }
        if (row.showFestivalFunc) row.showFestivalFunc(row, *slot, {});

        for (const char* origin : {Origin::kLobby, Origin::kAutoPop, Origin::kStore, Origin::kFestival}) {
            // Both callbacks raise the same count, so exactly one of them must run, and only once.
            // With 0 the automatic popups would stop at this event; with 2 the queue would move on
            // twice.
            int ends = 0;
            row.touch({{{"data", Value::table()}, {"from", origin}, {"act_id", row.id()}},
                       {[&](const Value&) { ++ends; }, [&] { ++ends; }}});
            scenario.step(0.05);
            // The dated adverts act only on days that have passed.
            bool isDated = row.id() > 1000 && row.id() < 1090;
            // These sales open the quest screen, which this product does not have.
            bool isQuestSale = row.name.starts_with("endless_sale_quest");
            // The seasons open the album's main popup, so a dialog can be expected only where that
            // popup is registered.
            bool lacksAlbum = row.name.starts_with("collection_season") &&
                              !popups().getPopupDialogConfig("collection_main_popup");
            // Only a tap in the lobby on an unlocked event with an advert has to open something;
            // from the other origins it is enough that the callback ends.
            if (advert && !isQuestSale && !lacksAlbum && hub().isActivityUnlockedByName(row.name) &&
                std::string_view(origin) == Origin::kLobby && !isDated) {
                EXPECT_GT(popups().getDialogCount(), 0) << "its advert leads nowhere";
            }
            // One whose packages are looked at first opens some frames later.
            for (int wait = 0; wait == 0 || (wait < 20 && popups().isPopupProcessing()); ++wait) {
                for (const auto& dialog : popups().openDialogs()) dialog->removeFromParent();
                scenario.step(0.05);
            }
            EXPECT_EQ(ends, 1) << origin;
            // Stops the whole test, because a queue that is stuck here would make every later row
            // fail as well.
            ASSERT_FALSE(popups().isPopupProcessing()) << origin;
        }
    }
    EXPECT_EQ(errors::count(), errorsBefore);
}

TEST_F(EveryRow, ofAGameOpensItOnceItsControllerIsThere)
{
    for (const char* name : {"wool_swipe", "labor_day_mini_games", "words_mini_game", "xmas_mini_game_2025",
                             "gow_act", "magic_merge", "genie_treasure", "totem_deal_2025"}) {
        SCOPED_TRACE(name);
        // The pointer is followed unchecked, so each name in the list has to be in the table.
        const ActivityConfigEntry& row = *hub().getActivityConfig(name);
        run({{row.id(), {}, {{"runs", 1}}, 0}});
        if (hub().getController(name)) continue; // the game's own tests play it
        // The server has switched the event on, yet without a controller it cannot be played;
        // constructing one below is all that changes the answer.
        EXPECT_FALSE(hub().canPlay(name));
        // Lives until the end of this pass, so the popup has to be opened and left before then.
        BaseActController game({.name = name});
        EXPECT_TRUE(hub().canPlay(name));
        row.touch({{{"from", Origin::kLobby}}});
        play({std::string("until 1 popup ") + name, "step 0.5", "back", "step 1"});
    }
}

TEST_F(EveryRow, ofASaleIsHiddenOnceThePlayerIsDoneWithIt)
{
    constexpr double kHidden = ActivityConfigEntry::kHidden;
    // The level is the one from which the sale can be played with that state, or kHidden when it
    // is not to be shown at all.
    struct Case {
        const char *name, *state;
        double level;
    };
    // The pairs show what decides. Three bought flags hide magic_deal, unless a chest with coins
    // is still to be had. One purchase hides pass_rush_offer when no limit is given, but 2 of 3
    // leaves it at level 2. snowy_sale takes its level 7 from the state and hides when its prize
    // list is empty, while endless_sale_quest stays at 5 whatever unlock_lv says. memories_2025
    // needs show to be exactly 1.
    const Case cases[] = {
        {"summer_sale", "{}", 100},
        {"summer_sale", R"({"coupon_flag":2})", kHidden},
        {"super_bowl_coupon", R"({"coupon_flag":2})", 2},
        {"veterans_day_sale", R"({"runs":1})", 100},
        {"endless_sale_new_year", R"({"runs":1})", 0},
        {"snowy_sale", R"({"unlock_lv":7,"prize_list":[1]})", 7},
        {"snowy_sale", R"({"unlock_lv":7,"prize_list":[]})", kHidden},
        {"magic_deal", "{}", 100},
        {"magic_deal", R"({"purchase_flag":[1,1,1],"chest":{"coins":5}})", 100},
        {"magic_deal", R"({"purchase_flag":[1,1,1]})", kHidden},
        {"stamp_rush_sale", "{}", kHidden},
        {"stamp_rush_sale", R"({"purchase_flag":[1,1,0]})", 100},
        {"card_rush_sale", "{}", 100},
        {"theme_quest25", "{}", kHidden},
        {"theme_quest25", R"({"round_ac":3,"replay":1})", 15},
        {"pick_one_pack", R"({"purchase_flag":0})", 0},
        {"pick_a_ball", R"({"pick_idx":-1})", kHidden},
        {"beer_festival_all", "{}", kHidden},
        {"new_game_sale", R"({"task":{"collect":1}})", kHidden},
        {"box_sale", "{}", 100},
        {"box_sale", R"({"open":-1})", kHidden},
        {"pass_rush_offer", R"({"purchased_count":1})", kHidden},
        {"pass_rush_offer", R"({"purchased_count":2,"max_purchase_limit":3})", 2},
        {"endless_sale_quest", R"({"unlock_lv":7})", 5},
        {"big_win_wheel", R"({"level":1})", 35},
        {"memories_2025", R"({"runs":1})", kHidden},
        {"memories_2025", R"({"show":1})", 100},
        {"memories_2025", R"({"show":2})", kHidden},
    };
    for (const Case& c : cases) {
        // Puts the state straight into the player's data under the event's id, without a
        // keepalive, so only the row's own rule decides the level. Each case replaces the state of
        // the one before, which matters where a name comes several times in a row.
        Keeper::replace(
            {{"activity_data." + std::to_string(hub().getActivityID(c.name)), json::parse(c.state).value}});
        EXPECT_EQ(hub().getActivityUnlockLevel(c.name), c.level) << c.name << " " << c.state;
    }
}

} // namespace

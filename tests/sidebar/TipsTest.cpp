/*
 * Tests the tips that slide out of the sidebar as pages of one panel. A tip is added by key, needs
 * a row and, where it belongs to an icon, that icon; new tips are merged into the pages already
 * open, which turn and close with time. The merging is tested alone on short words, the rest in a
 * running lobby or theme, where page() tells which tip the player sees. Time matters throughout:
 * add() lets half a second pass, and the steps in the scripts are chosen around the turning and
 * closing of pages.
 */
#include "tests/sidebar/Sidebar.h"

#include "engine/text/Label.h"
#include "rules/Pass/HolidayPassRows.h"
#include "src/Model/libMM.h"
#include "src/Systems/Activity/ActivityBase/BaseActController.h"
#include "src/Systems/ActivitySidebar/Tips/ActivitySidebarTipParentNode.h"
#include "src/Systems/ActivitySidebar/Tips/SidebarTip.h"
#include "src/Systems/ActivitySidebar/Tips/SidebarTipsNode.h"

#include <sstream>

namespace {

/// The lobby with test icons under the keys that real tips belong to.
struct Tips : Sidebar {
    // Read by the rows each time they are asked, so a test takes an icon away by erasing its key
    // and calling showIcons(0).
    static inline std::set<std::string> icons;
    static inline int collected = 0;
    static SidebarEntries::Rows tipIcons()
    {
        SidebarEntries::Rows all;
        for (const char* key :
             {"beer_pass", "magic_merge", "fishing_frenzy", "back_week", "easter_mini_game"})
            all.push_back({key, [](const auto& entry) { return icons.contains(entry.key); },
                           [](const auto&) { return std::make_shared<TestIcon>(); }});
        return all;
    }
    static inline const SidebarEntries tipsLine{SidebarGroup::feature_storage_center_lobby, -2, tipIcons};
    // Puts a bubble of the test's own behind this class name, so that collecting can be counted.
    // The event after the count tells the sidebar of it.
    static inline const ClassRegistry::Entry ownBubble{
        "Systems/WelcomeBack/Week/BackWeekSidebarTips1", [](const Value&, const Once<>&) {
            auto bubble = std::make_shared<SidebarTip>("back_week");
            bubble->collect_func = [] {
                ++collected;
                EventCenter::pushEvent(EVENTNAMES::SIDEBAR::TIPS_COLLECT);
            };
            return bubble;
        }};

    Tips()
    {
        collected = 0;
        // Filled before showIcons, whose event has the sidebar ask the rows.
        icons = {"beer_pass", "magic_merge", "fishing_frenzy", "back_week", "easter_mini_game"};
        showIcons(0);
    }
    ~Tips() override { icons.clear(); }

    void add(std::initializer_list<const char*> keys)
    {
        // The keys go in together, before any time passes, so they reach the panel as one batch.
        for (const char* key : keys) sidebar().addTips(key);
        play({"step 0.5"});
    }
    /// The key of the tip that the player sees.
    static std::string page()
    {
        SidebarTipsNode* panel = view().tips().panel();
        // A panel that exists but is hidden, or has no pages yet, counts as showing nothing.
        if (!panel || !panel->isShown() || !panel->getGroup()) return "none";
        const SidebarTipsPages& pages = panel->getGroup()->pages();
        // pageIndex counts from 1, hence the subtraction.
        return pages.dataList[pages.pageIndex - 1].tip.key;
    }
    static int tapsOn(const char* key)
    {
        return dynamic_cast<TestIcon&>(*sidebar().getSideBarItemNode(key)).taps;
    }
};

// A tip is a word: its first letter is its type, "+" says seen, ">" current and "!" that it cannot be closed.
TEST(TipsPages, placesNewTipsByTypeAndUrgency)
{
    auto read = [](const std::string& words) {
        SidebarTipsPages pages;
        std::istringstream stream(words);
        for (std::string word; stream >> word;) {
            auto has = [&](char sign) { return word.find(sign) != std::string::npos; };
            // The type may be empty, written as "_", and such a tip takes no other's place.
            pages.dataList.push_back({{.key = word.substr(0, 2),
                                       .type = word[0] == '_' ? "" : word.substr(0, 1),
                                       .cannot_be_closed = has('!')},
                                      has('+')});
            // The page has just been added, so the count is its index counted from 1.
            if (has('>')) pages.pageIndex = pages.count();
        }
        return pages;
    };
    struct Case {
        const char *before, *added, *after;
    };
    // New tips follow the unseen pages but precede seen ones, and one that cannot be closed goes
    // right behind the current page. A tip of a type already present replaces the old page in its
    // place, even the current one, as a2 does with a1. If the old page was seen and is not
    // current, the new tip moves behind the current page: "a1+ b1+>" with a2 gives "b1> a2". The
    // current page stays if the newcomer cannot be closed, so a1 and a2! both remain.
    for (const auto& [before, added, after] :
         {Case{"a1+> b1", "c1 d1", "a1> b1 c1 d1 "}, Case{"a1+> b1", "c1 d1!", "a1> d1 b1 c1 "},
          Case{"a1+> b1+", "c1 d1", "a1> c1 d1 b1 "}, Case{"a1+> b1", "a2", "a2> b1 "},
          Case{"a1+> b1 c1", "b2", "a1> b2 c1 "}, Case{"a1+ b1+>", "a2", "b1> a2 "},
          Case{"a1+ b1+> c1", "a2 b2", "b2> c1 a2 "}, Case{"a1+>", "a2!", "a1> a2 "},
          Case{"_1+>", "_2", "_1> _2 "}}) {
        SidebarTipsPages pages = read(before);
        SidebarTipsQueue::Records queue;
        // Only the tips are passed on; whether a page was seen is known only for those already
        // open.
        for (const auto& page : read(added).dataList) queue.push_back(page.tip);
        pages.merge(queue);
        std::string result;
        for (const auto& page : pages.dataList)
            result += page.tip.key + (&page == pages.current() ? "> " : " ");
        EXPECT_EQ(result, after) << before << " and " << added;
    }
}

TEST_F(Tips, everyRowHasAKeyOfItsOwnAndBuildsItsBubbleOrNothing)
{
    // The flag moves this row: index 2 with true, index 57 with false.
    EXPECT_EQ(SidebarTipsRow::all(true)[2].key, "advantisement");
    EXPECT_EQ(SidebarTipsRow::all(false)[57].key, "advantisement");
    std::set<std::string> keys;
    for (const SidebarTipsRow& row : sidebar().getTipsOrderConfig()) {
        EXPECT_TRUE(keys.insert(row.key).second) << row.key;
        // A row may have no function, and a function may return no bubble; both are accepted.
        auto bubble = row.show_func ? row.show_func({}) : nullptr;
        if (auto* text = bubble ? bubble->find<Label>("root.line") : nullptr) {
            EXPECT_GE(text->fontSize(), 22) << row.key;
        }
    }
    for (const auto& pass : HolidayPassRows::kAll) EXPECT_TRUE(keys.contains(pass.name)) << pass.name;
}

TEST_F(Tips, turnsItsPagesAndClosesByItself)
{
    add({"beer_pass", "no_such_tip", "wool_swipe"});
    add({"fishing_frenzy", "easter_mini_game", "fishing_frenzy"}); // in one frame
    // Of six keys added, three tips remain: the two other keys leave no data, and fishing_frenzy
    // counts once.
    EXPECT_EQ(sidebar().getTipsData().size(), 3u);
    for (const char* key : {"beer_pass", "fishing_frenzy", "easter_mini_game"}) {
        EXPECT_EQ(page(), key);
        // Each page stays for three seconds before the next one takes its place.
        play({"step 3"});
    }
    // The last page is followed by a ring that runs before the panel closes, so it stays longer
    // than the others.
    play({"expect shown close_btn_node.progress_bar", "step 2"});
    EXPECT_EQ(page(), "none");
    EXPECT_TRUE(sidebar().getTipsData().empty());

    add({"beer_pass"});
    play({"step 2"});
    // A refresh without new tips must keep the page that is shown.
    view().tips().refreshTips(false); // nothing is new
    play({"step 0.1"});
    EXPECT_EQ(page(), "beer_pass");
    play({"step 2.1"});
    // Added about 4.7 seconds after beer_pass. The panel turns to the new tip and stops the ring
    // instead of closing.
    add({"fishing_frenzy"}); // while the ring runs
    EXPECT_EQ(page(), "fishing_frenzy");
    play({"expect hidden close_btn_node.progress_bar", "tap close_btn_node.close_btn"});
    add({"beer_pass"}); // while the panel slides out
    EXPECT_EQ(page(), "beer_pass");
    // Closing by the button drops the tip that was open, even though a new one brings the panel
    // back.
    EXPECT_FALSE(sidebar().getTipsKey("fishing_frenzy"));
}

TEST_F(Tips, swipesTurnPagesAndATapPressesTheIconWhereTheRowAllows)
{
    add({"beer_pass", "easter_mini_game_on"});
    libMM::setIntegerForKey("5004803_FirstGetToken", 1);
    // A drag to the right on the first page changes nothing, so the first tap presses beer_pass.
    // The drag to the left opens the next page, where the tap reaches no icon.
    play({"drag slider_btn 80 0", "tap slider_btn", "drag slider_btn -80 0", "tap slider_btn"});
    EXPECT_EQ(page(), "easter_mini_game_on");
    EXPECT_EQ(tapsOn("beer_pass"), 1);
    EXPECT_EQ(tapsOn("easter_mini_game"), 0);
    // A drag to the left on the last page comes round to the first.
    play({"drag slider_btn -80 0"});
    EXPECT_EQ(page(), "beer_pass");

    sidebar().addTips("beer_pass", {{"line", "A prize is waiting!"}, {"progress", 3}, {"target", 8}});
    play({"step 0.5", "expect text ad_1.show_node.root.line \"A prize is waiting!\"", "tap slider_btn"});
    // Still 1: the tap on a tip that was added with a line and progress of its own does not press
    // the icon.
    EXPECT_EQ(tapsOn("beer_pass"), 1);
}

TEST_F(Tips, aTipThatCannotBeClosedCollectsUntilItsOwnerRemovesIt)
{
    add({"back_week", "beer_pass"});
    // The script cannot tap the close button while this tip is open, and play throws.
    EXPECT_ANY_THROW(play({"tap close_btn_node.close_btn"}));
    // Far longer than a page normally stays, yet the tip remains and its collecting has run once.
    play({"step 20"});
    EXPECT_EQ(page(), "back_week");
    EXPECT_EQ(collected, 1);

    sidebar().removeTipWithKey("back_week");
    add({"fishing_frenzy"}); // in the same frame
    play({"tap slider_btn"});
    // With back_week gone, the panel shows beer_pass and the tap reaches that icon.
    EXPECT_EQ(tapsOn("beer_pass"), 1);
    sidebar().removeTipWithKey("fishing_frenzy");
    play({"step 6"});
    EXPECT_EQ(page(), "none");
}

TEST_F(Tips, waitsForDialogsAndDropsATipWhoseIconHasGone)
{
    play({"popup exit", "step 1"});
    add({"beer_pass", "fishing_frenzy"});
    // The icon goes while its tip still waits behind the dialog, so the tip must be dropped and
    // not shown later.
    icons.erase("beer_pass");
    showIcons(0);
    play({"step 20"});
    EXPECT_EQ(page(), "none");
    play({"back", "step 1.5"});
    EXPECT_EQ(page(), "fishing_frenzy");
    EXPECT_FALSE(sidebar().getTipsKey("beer_pass"));
}

TEST_F(Tips, stepsAsideForAFeatureAndLeavesTheSpinButtonFree)
{
    auto startFeature = [] { EventCenter::pushEvent(EVENTNAMES::THEME::START_FEATURE); };
    auto endFeature = [] {
        EventCenter::pushEvent(EVENTNAMES::THEME::SPIN_OR_FEATURE, {{"spin_or_feature", false}});
    };
    add({"fishing_frenzy"});
    play({"coins 90000000000"});
    enterTheme();
    // Entering the theme clears the tips that were added in the lobby.
    EXPECT_TRUE(sidebar().getTipsData().empty());
    add({"beer_pass"});
    startFeature();
    // A feature puts the panel away, but its button can bring the tip back while the feature
    // lasts.
    play({"step 1", "tap feature_tips_node.btn", "step 2"});
    EXPECT_EQ(page(), "beer_pass");
    startFeature();
    play({"step 30", "expect hidden tips_panel", "tap tips_btn", "step 0.5", "expect hidden tips_btn"});
    startFeature();
    play({"step 3"});
    // The end of the feature brings back the panel that the feature had put away.
    endFeature();
    play({"step 0.5"});
    EXPECT_EQ(page(), "beer_pass");

    startFeature();
    play({"step 3"});
    // Dismissed during the feature, so its end must not bring the panel back.
    sidebar().collapseSidebarAndDismissTips();
    play({"step 0.5", "expect hidden tips_btn"});
    endFeature();
    play({"step 0.5", "expect hidden tips_panel", "size 720 960", "step 1"});
    add({"beer_pass"});
    // On this small screen the open tip must not cover the spin button: the tap has to reach the
    // server as a spin.
    play({"tap spin_btn", "expect sent batch_spin {}"});
}

TEST_F(Tips, aPassBringsItsOwnBubble)
{
    struct Pass : BaseActController {
        Pass() : BaseActController({.name = "beer_pass"}) {}
        std::shared_ptr<Node> createSideTipNode(const Value& data) override
        {
            // Shows the class name it is given as the title, so the check below proves both that
            // the pass was asked and which name it received.
            return std::make_shared<SidebarTip>("", Value{{"title", data["clsName"]}});
        }
    };
    auto pass = std::make_shared<Pass>();
    add({"beer_pass"});
    play({"expect text show_node.root.title \"BeerPass_SideTip\""});
}

TEST_F(Tips, theBareFramePopsUpAgainAfterItHasLeft)
{
    auto& frame = view().add(std::make_shared<ActivitySidebarTipParentNode>());
    // popUp is called from within the callback that ends the narrow movement, so the frame has to
    // accept a new movement at that moment and come to rest at x 0.
    frame.popNarrow(0, [&] { frame.popUp(); });
    play({"step 1"});
    EXPECT_TRUE(frame.isShown());
    EXPECT_EQ(frame.x(), 0);
}

} // namespace

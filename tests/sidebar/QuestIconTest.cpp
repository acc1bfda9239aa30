/*
 * Tests the bubbles that an icon shows beside itself and the quest icon that fills them from its
 * task. A tip enters the queue of the icon's TipItemsControl with a priority and reaches the
 * bubble only once a bubble node is set. TestBubble stands in for the real bubble and holds back
 * the end of each movement, so a test decides when the next tip may follow. The quest tests write
 * a task into the stored activity data, push an update event and then read the queue empty to see
 * what was told.
 */
#include "tests/sidebar/Sidebar.h"

#include "engine/text/Label.h"
#include "engine/widgets/Gauge.h"
#include "src/Network/Keeper.h"
#include "src/Ports/Services.h"
#include "src/Systems/ActivitySidebar/TipItems/QuestBaseSideBar.h"
#include "src/Systems/ActivitySidebar/TipItems/TipProgressComponent.h"
#include "src/UI/CreatorUITools.h"

namespace {

/// Its movements end when the test says so.
struct TestBubble : TipItemsControl::Bubble {
    void updateContentWithData(const TipItemsControl::Tip& tip) override { text = tip.desc; }
    // The callback is kept instead of called, so the control goes on believing that the bubble
    // moves until the test calls endMove.
    void popUp(Once<> done) override { endMove = done; }
    void changeTo(const TipItemsControl::Tip& tip, Once<> done) override
    {
        text = tip.desc;
        endMove = done;
    }
    void popNarrow(double, Once<> done) override { endMove = done; }
    void hidePop() override { text.clear(); }
    void setPopTouchFunc(TipItemsControl::TouchFunc func) override { touched = func; }

    std::string text;
    Once<> endMove;
    TipItemsControl::TouchFunc touched;
};

TEST_F(Sidebar, showsAnIconsBubblesByPriorityOnceItHasABubbleNode)
{
    showIcons(1);
    TipItemsControl& tips = icon(1).getTipsCtl();
    for (auto [text, priority] : {std::pair("last", 4), {"first", 0}, {"second", 2}})
        tips.addTip({.desc = text, .key = text}, priority);
    // There is no bubble node yet, so nothing shows, and neither this call nor hideAllTips loses
    // the queued tips.
    tips.showTipsAndKeep();
    tips.hideAllTips();
    EXPECT_FALSE(sidebar().isPopShowing());
    EXPECT_FALSE(tips.isListEmpty());

    auto& bubble = icon(1).add(std::make_shared<TestBubble>());
    tips.setTipNode(bubble);
    auto& opened = record(EVENTNAMES::SIDEBAR::FORCE_SHOW_SIDEBAR);
    tips.showTipsAndKeep();
    tips.showTipsAndKeep(); // goes back into the queue, since the bubble moves
    // The lowest number goes first: 0 is "first", then 2 is "second", though "last" with 4 was
    // added before them.
    EXPECT_EQ(tips.getPopKey(), "first");
    EXPECT_TRUE(sidebar().isPopShowing());
    bubble.endMove();
    tips.showTipsAndKeep();
    EXPECT_EQ(bubble.text, "second");
    // The request to open the sidebar went out once, not again for the second tip.
    EXPECT_EQ(opened.size(), 1u);
    tips.hideTips();
    // The bubble counts as showing until its movement ends. After that nothing is left in the
    // queue, "last" included.
    EXPECT_TRUE(tips.isPopShowing());
    bubble.endMove();
    EXPECT_TRUE(tips.isListEmpty());
    EXPECT_FALSE(tips.popNextTip());
}

TEST_F(Sidebar, countsABubblesProgressUpButNeverDown)
{
    Node& bar = view()
                    .add(CreatorUITools::getInstance().createUi("sidebar/ui/pop_progress"))
                    .need("root.progress_node");
    auto& progress = *bar.component<TipProgressComponent>();
    progress.setProgress(5, 50);
    progress.reload();
    // 3 is below the 5 already shown, so the text stays at 5/50.
    progress.updateProgressWith(3);
    play({"step 0.5", R"(expect text progress_node.progress_lbl "5/50")"});
    progress.updateProgressWith(45);
    // After 0.16 seconds the count is halfway from 5 to 45, which is 25. At the end the gauge
    // stands at 45 / 50 = 90 percent.
    play({"step 0.16", R"(expect text progress_node.progress_lbl "25/50")", "step 0.5",
          R"(expect text progress_node.progress_lbl "45/50")"});
    EXPECT_EQ(bar.need<Gauge>("progress_bar").getPercentage(), 90);
}

struct QuestIcon : Sidebar {
    // kShown lies outside the 1 to 25 of the test icons, so putting it into the shared set shows
    // the quest and no test icon. kId has to match the id in the data path that setTask writes.
    static constexpr int kShown = 200, kId = 50011;
    static SidebarEntries::Rows rows()
    {
        QuestBaseSideBar::Config config{.popupName = "exit",
                                        .activityName = "treasure_miner",
                                        .activityId = kId,
                                        .eventHeader = "TEST",
                                        .isNewClock = true,
                                        .isRaiseBetNode = true};
        return {{"quest", [](auto&) { return shown.contains(kShown); },
                 [config](auto&) { return std::make_shared<QuestBaseSideBar>(config); }}};
    }
    static inline const SidebarEntries line{SidebarGroup::feature_storage_center_lobby, -3, rows};

    QuestIcon()
    {
        // Has to precede showIcons, whose event makes the sidebar ask the rows. The count 0 adds
        // no test icon.
        shown.insert(kShown);
        showIcons(0);
    }
    static QuestBaseSideBar& quest()
    {
        // Works only while the quest icon is in the sidebar; an icon of another class makes the
        // cast throw.
        return dynamic_cast<QuestBaseSideBar&>(*sidebar().getSideBarItemNode("quest"));
    }
    static void setTask(const Value& task)
    {
        Keeper::replace({{"activity_data.50011", {{"task_info", task}}}});
        EventCenter::pushEvent(EVENTNAMES::SIDEBAR::UPDATE_ACTIVITY_SIDEBAR);
    }
    /// The texts of the queued bubbles, which leave the queue.
    static std::string told()
    {
        std::string all;
        // Some tips carry their text in a label of their own node, the others in desc. As reading
        // empties the queue, each call returns only what was added since the last one.
        while (auto tip = quest().getTipsCtl().popNextTip())
            all += (tip->custom_node ? tip->custom_node->need<Label>("root.label").text() : tip->desc) + "|";
        return all;
    }
    static void giveBubble() { quest().getTipsCtl().setTipNode(quest().add(std::make_shared<TestBubble>())); }
};

TEST_F(QuestIcon, tellsOfItsTaskAtEachStepAndOfItsRewardOnce)
{
    play({R"(expect text percent_lbl "0%")"});
    giveBubble();
    run({{kId}});
    // Called twice, but the greeting for a new quest is queued once.
    quest().updateTip(true);
    quest().updateTip(true);
    EXPECT_EQ(told(), "New QUEST\n is here!|");

    struct Case {
        int type;
        double current, target;
        std::string percent, bubbles;
    };
    // The cases build on each other. Going from 24 to 58 passes the steps 25 and 50 but gives one
    // bubble, and 74 stays below 75. 3e12 of 8e12 is 37.5 percent and shows as 37%, while 150 of
    // 100 is not cut to 100%. A target of 0 gives 0% and still counts as reached, but the reward
    // is not told again.
    for (const Case& c : {Case{1, 24, 100, "24%", ""},
                          {1, 58, 100, "58%", "Spin 100 times\n in any slot!|"},
                          {1, 74, 100, "74%", ""},
                          {8, 3e12, 8e12, "37%", "Spin to win\n8000000000000 COINS!|"},
                          {1, 150, 100, "150%", "Collect reward\nnow!|"},
                          {1, 5, 0, "0%", ""}}) {
        setTask({{"type", c.type}, {"current", c.current}, {"target", c.target}});
        play({"expect text percent_lbl \"" + c.percent + "\""});
        EXPECT_EQ(told(), c.bubbles) << c.percent;
        EXPECT_EQ(quest().getRedPointResult(), c.current >= c.target);
    }
    // The event name begins with the eventHeader from the quest's config.
    EventCenter::pushEvent("TEST.ON_COLLECT_REWARDS");
    setTask({{"type", 2}, {"current", 1}, {"target", 3}});
    EXPECT_EQ(told(), "Spin to take 3\nFORTUNE CHESTS!|");
}

TEST_F(QuestIcon, greysBelowItsBetLevelAndRestsDuringASpin)
{
    double level = 1;
    // Holds level by reference, so changing the variable below changes the answer without
    // providing it again.
    Services::provideValue("StarPowerControl.getLevelByBet", User::getInstance(),
                           [&level](const Value&) { return level; });
    setTask({{"current", 0}, {"target", 9}, {"target_slv", 3}});
    enterTheme();
    giveBubble();
    Node& picture = quest().root().need("item_node.icon_node");
    // Bet level 1 is below the task's target_slv of 3, so the picture is grey.
    EXPECT_EQ(picture.color(), (Color{153, 153, 153}));
    quest().addBetPopTip();
    level = 3;
    play({"tap maxbet_btn", "step 0.5"});
    EXPECT_EQ(picture.color(), Color{});
    quest().addBetPopTip();
    // The repeated call adds no second bubble: the text below has one tip for the low bet and one
    // for the reached level.
    quest().addBetPopTip();
    EXPECT_EQ(told(), "Bet      or higher \nto play|Your bet\n is now eligible!|");

    // The spin comes first, because the tap after it leaves a popup open.
    for (bool spins : {true, false}) {
        EventCenter::pushEvent(EVENTNAMES::THEME::SPIN_OR_FEATURE, {{"spin_or_feature", spins}});
        quest().onEnterBtnClick();
        play({"step 0.5", spins ? "expect popup none" : "expect popup exit"});
    }
}

} // namespace

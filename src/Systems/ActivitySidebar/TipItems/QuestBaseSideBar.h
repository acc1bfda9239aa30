#pragma once

#include "src/Systems/ActivitySidebar/TipItems/BaseTipItem.h"

/// Base of the icon of an event that sets one task at a time: it shows the task's progress and the time left,
/// greys out below the task's bet level, and queues bubbles in its TipItemsControl.
///
/// Deprecated; a new icon derives from SidebarItem.
class QuestBaseSideBar : public BaseTipItem {
public:
    struct Config {
        std::string popupName, activityName;
        int activityId = 0;
        std::string eventHeader = {};                // the group whose ON_COLLECT_REWARDS refreshes the icon
        std::string resourcePath = "sidebar/quest/"; // holds the layout "ui/sidebar_item"
        int totalTaskCount = 1;
        bool isNewClock = false, isRaiseBetNode = false;
    };
    enum TaskType { SPIN = 1, FORTUNE_CHEST, BADGE_SPIN, LUCKY_BALL };
    struct BadgeInfo {
        Vec2 position;
        float scale;
    };
    struct TipConfig {
        std::string desc = {}; // "%s" stands for the target
        bool need_progress = false;
        std::optional<float> font_scale = {};
        std::optional<BadgeInfo> badge_info = {}; // of the task's bet level
        std::string path = {}; // a layout of its own, which may have `badge`, `pop_progress` and `lbl`
        bool collectable = false;
    };
    struct TipParams {
        double current_progress = 0, target_progress = 1;
        float badgeB = 1; // the scale of an own layout's badge
    };

    explicit QuestBaseSideBar(Config questConfig);

    void updateWithData();
    /// Gives the bubble its touch; after a level-up it may also announce the event.
    void updateTip(bool is_level_up);
    void addSideBarTipPopup(const TipConfig& tip, const TipParams& params);
    /// Announces the event, or tells of the task or its reward.
    void playDefaultTip();

    // --- The bet was raised, set to its maximum or lowered ---

    void addBetPopTip();
    void maxBetPopTip();
    void subBetPopTip();

    void on_enter_btn_clicked() override;
    void onSidebarHide() override;
    /// The sidebar does not call this; a derived icon may, from onSidebarShowed().
    void onSidebarShow();

protected:
    // --- For derived icons. The first two return true when they have queued a bubble themselves ---

    virtual bool checkAddCustomTipPopup(const TipConfig&, const TipParams&) { return false; }
    virtual bool checkPlayCustomTip() { return false; }
    virtual void refreshTimerAnimation() {}
    virtual void initTaskDataBeforeUpdate(const Value& /*task_data*/) {}
    virtual void handleActivitySpecialData(const Value& /*task_data*/) {}
    virtual void handleDataUpdate() {}
    virtual void playMissionTipWithData(const Value& /*mission*/) {}

    /// The first refresh is here, where the hooks of a derived icon answer.
    void onEnter() override;
    bool completeTask() const { return current >= target; }

    const Config config;
    /// "FirstLogin", "Task1" to "Task10", "SubBet", "AddBet" and "Collect". A derived icon may change them.
    std::map<std::string, TipConfig> tipConfig;
    int task_type = SPIN, showTask = 1;
    double current = 0, target = 1;
    std::optional<double> target_slv; // the bet level that the task requires
    bool timeIconInChange = false, isSideBarHidden = false;

private:
    void listen();
    void initTaskState();
    void updateIconProgress();
    void setBoxBtnEnable(bool spin_or_feature);
    void whetherToDarkenIcon();
    void readCurBet();
    void declareBet(bool isEligible);
    void queueTip(const std::string& name);
    void tryPopProgress();
    bool isFirstSeeThisActivityTipPopup();
    void fillOwnBubble(Node& bubble, const TipConfig& tip, const TipParams& params);
    void fillCommonBubble(Node& bubble, const TipConfig& tip, const TipParams& params);
    void addBadge(Node& holder, float scale) const;

    Node& item_node;
    const Size maskContentSize;
    Handle<Node> raiseBetNode;
    Handle<Node> current_tip;                // the progress of the last bubble that had one
    std::optional<double> currentBf, CurBet; // the progress at the last bubble; the level of the bet
    bool oneShownCollectBubble = false, isUnlocked = false, disable = false;
};

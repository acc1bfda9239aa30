#pragma once

#include "engine/scene/Node.h"
#include "src/Common/Once.h"
#include "src/Systems/ActivitySidebar/SidebarEntry.h"
#include "src/Systems/ActivitySidebar/SidebarStates.h"
#include "src/Systems/ActivitySidebar/TipItems/IconFlights.h"
#include "src/Systems/ActivitySidebar/TipItems/TipItemsControl.h"
#include "src/UI/RedPointTools.h"

/// Base of the sidebar's icons. Its layout has a `root`, centred on the icon, and in it may have the button
/// `enter_btn` and a `time_node`, which gives way to the NEW mark. SidebarItem is the plainest example.
///
/// While the sidebar is closed, the actions of everything inside the icon are paused, but not its own.
class BaseTipItem : public Node {
public:
    enum class IconState { SHOW = 1, HIDE_ON_TOP, HIDE_ON_BOTTOM };
    struct RedPoint {
        /// 0 for none, a count, or RedPointTools::kExclamation.
        std::function<int()> func;
        bool isDot = false; // a pulsing dot for any result but 0
        std::optional<float> red_scale = {};
        Node* relate_node = nullptr; // breathes with the red point; usually the root
        bool ignore_anim = false;
        RedPointTools::Look look = {};
    };

    struct FlyItem {
        std::string key; // as in a reward's descriptor: "5001803_token"
        double num = 0;
        int type = 0; // of "new_quest_pass": 1 pro, else deluxe
    };

    explicit BaseTipItem(std::string_view layout);

    Node& root() const { return root_; }
    /// Null, empty and -1 for an icon that a feature shows outside the sidebar.
    const SidebarEntry* origin_config() const { return entry_; }
    std::string getKey() const { return entry_ ? entry_->key : ""; }
    int activity_id() const;
    TipItemsControl& getTipsCtl() { return tip_ctl; }
    /// A copy that is shown only for one flight; it takes no part in the sidebar's actions.
    bool isTemp = false;

    // --- For subclasses to override ---

    /// Plays what the feature has prepared, then calls back. The open sidebar also asks icons that have
    /// nothing to play.
    virtual void onSidebarAction(Once<> callback) { callback(); }
    /// Stops what onSidebarAction() has started.
    virtual void stopSidebarAction() {}
    /// Its key was queued again before it had played.
    virtual void resetSingleSidebarAction() {}
    /// The sidebar begins to open, and has closed. These come often, so they build nothing.
    virtual void onSidebarShowed() {}
    virtual void onSidebarHide() {}
    /// Opens the feature.
    virtual void on_enter_btn_clicked() {}
    /// A locked icon gets no NEW mark.
    virtual bool _isUnlock() const { return true; }

    /// These keep the event's tokens for the next onSidebarAction().
    virtual void prepareReelToken(double /*tokens*/) {}
    virtual void prepareFlyItem(double /*tokens*/) {}
    /// The node that jumps in; null when the key names no reward.
    virtual std::shared_ptr<Node> createRewardItem(const FlyItem& prize);
    /// Tokens set off from the node that showed them. The stored data may have them already.
    virtual void onFlyTokenStart(const ChallengeFlight&) {}
    /// They have landed, and the icon has bounced.
    virtual void challengeFlyCallback(const ChallengeFlight&) {}
    /// They have landed. From a dialog, this comes when the last one has closed.
    virtual void playCollectTokenTip() {}
    /// The event's leaderboard has come.
    virtual void refreshRankView(const Value& /*data*/) {}

    /// Runs the tap and reports it; `from` says where it came from, unless from the icon itself.
    void onEnterBtnClick(const std::string& from = "");

    // --- Fly-ins. Each calls back once: at its end, at once when it cannot be shown, or in the frame after
    // the icon has left the screen. The icon lives until then. Only stopping one drops its callback ---

    /// From the middle of the reels to the icon, or to the button of the closed sidebar.
    void collectBActivityToken(const ReelToken& data, const Once<>& callback = {})
    {
        flights_.flyReelToken(data, callback);
    }
    /// The node appears beside the icon or that button, waits and jumps in.
    virtual void jumpFlyItem(std::optional<double> wait, std::shared_ptr<Node> node, Once<> callback)
    {
        flights_.jump(wait.value_or(10 / 30.0), std::move(node), callback);
    }
    /// What has set off already still arrives.
    void stopCollectBActivityToken() { flights_.stopWaiting(FlyingNode::Kind::ReelToken); }
    void stopJumpFlyItem() { flights_.stopWaiting(FlyingNode::Kind::JumpIn); }

    void flyFromChallengePrepare(const ChallengeFlight& params) { flights_.prepareChallenge(params); }
    /// Has no tokens when none is prepared.
    const ChallengeFlight& preparedChallengeFlight() const { return flights_.prepared; }
    void flyFromChallenge(const Once<>& callback = {}) { flights_.flyChallenge(callback); }
    void stopFlyFromChallenge() { flights_.stopChallenge(); }
    /// From the preparation until the icon has bounced.
    bool isFlyingFromChallenge() const { return flights_._is_flying_from_challenge; }
    void setFlyFromChallengeFinish() { flights_._is_flying_from_challenge = false; }

    /// Calls back when its next action has been played.
    void callAfterAction(Once<> callback) { afterAction_.push_back(std::move(callback)); }
    std::vector<Once<>> takeActionCallbacks() { return std::exchange(afterAction_, {}); }

    // --- Red point ---

    void registerRedPoint(RedPoint config);
    /// Asks the rule again; call it when the feature's data have changed.
    void updateBaseRedPoint(bool is_init = false);
    /// The count; 1 for an exclamation mark.
    int getRedPointResult() const { return redResult_ == RedPointTools::kExclamation ? 1 : redResult_; }

    // --- NEW mark ---

    void updateNewlyOpened(const NewlyOpened& mark);
    void hideNewlyOpened();

    // --- Places, in the world ---

    /// From 1; 0 outside the sidebar.
    int getSidebarIndex() const { return index_; }
    IconState getIconState() const { return iconState_; }
    /// Where a reward flies to: the icon, or the arrow behind which it is scrolled.
    std::optional<Vec2> getSideBarPos() const;
    /// Where the icon will be once the sidebar is open.
    Vec2 getOpenStateWorldPos() const;
    /// The button that opens the sidebar.
    Vec2 getButtonWorldPos() const;

    /// The steps of a task at which a bubble tells its progress.
    static std::vector<double> getTaskBubblesConfig(double target, int type);

    // --- For the sidebar ---

    void enterSidebar(const SidebarEntry& entry, SidebarState state);
    void setSidebarShown(bool isShown);
    void setSidebarIndex(int index) { index_ = index; }
    void onSidebarSlideDone(int top_index, int bottom_index);

protected:
    int tid = 0; // a slot theme, for the tap's record

private:
    void updateBreathing();
    bool isActivityWithinLastDays(double days) const;

    Node& root_;
    Node& redHost_;
    IconFlights& flights_;
    std::vector<Once<>> afterAction_;
    TipItemsControl tip_ctl;
    const SidebarEntry* entry_ = nullptr;
    int index_ = 0;
    IconState iconState_ = IconState::SHOW;
    RedPoint red_;
    int redResult_ = 0;
    bool isSidebarShown_ = false, isBreathing_ = false;
    Handle<Node> newMark_;
};

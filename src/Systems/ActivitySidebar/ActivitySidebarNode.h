#pragma once

#include "src/Systems/ActivitySidebar/SidebarActionRunner.h"
#include "src/Systems/ActivitySidebar/SidebarColumn.h"
#include "src/Systems/ActivitySidebar/Tips/SidebarTipsHost.h"

/// The column of event icons at the right edge of lobby and theme. Features talk to
/// ActivitySidebarController; this class slides open and shut and ties its parts together: SidebarSlots
/// (which icons), SidebarColumn (scrolling), SidebarStates, SidebarActionRunner and SidebarTipsHost.
///
/// Its origin is the upper right corner of its frame while it is open.
class ActivitySidebarNode : public Node {
public:
    static constexpr float open_pos = 0, close_pos = 132;

    ActivitySidebarNode();

    /// Stands below the header at the right edge; in the lobby, at the top of its parent, whose height is the
    /// room that it has.
    void adaptToScreen();
    /// Told whether the open sidebar has icons to show, now and at each change.
    void watchRoom(std::function<void(bool isTaken)> tell);

    /// Asks the entries again. The list stays where it is scrolled to unless the slots have changed, and
    /// after a download.
    void updateTipsView(bool is_download_success = false);
    void onUpdateDisplayLimit(bool show_all_icon = false);

    // --- Open and shut ---

    void showSidebar(bool not_change_state = false);
    void hideSidebar();
    /// Closes it for a feature of the theme; it opens again when the spin is over.
    void makeRoom();
    void forceShowSidebar();
    void forceHideSidebar();
    /// Replaces an earlier delayed change. A touch on the sidebar cancels it.
    void delayChangeSideBar(SidebarState state, double seconds);
    void cancelDelayedChange();
    /// Opens, and closes after four seconds.
    void onAutoShow();
    void showSidebarAndAutoHide();
    bool isSidebarOpen() const;
    /// From the open place to the present one, leftwards: 0 to -132.
    float getSidebarTolerance() const { return -root_.x(); }
    /// Runs once, when the sidebar has next come to rest open or shut.
    Once<> slide_done_function;

    // --- Highlight: lifted above a dialog, for a reward that flies from there ---

    void setHighLight(Node& new_parent, int zorder, bool show_all_icon);
    /// Also happens by itself when the dialog goes. Flights under way keep the sidebar lifted until their
    /// end.
    void resetHighLight();
    /// For a flight: the sidebar stays in `new_parent` until the last copy of all results is gone. It is open
    /// and takes no touches when it `highlights`; else it goes on with what it does.
    std::shared_ptr<void> lift(Node& new_parent, int zorder, bool highlights);
    bool isLifted() const { return origin_.has_value(); }
    /// The sidebar is then seen only while it is highlighted.
    void setAutoHightLightVisibility(bool bAuto) { bAutoHightLightVisibility = bAuto; }
    bool getAutoHightLightVisibility() const { return bAutoHightLightVisibility; }

    // --- For icons and the controller ---

    void delayCheckAction(double seconds = 0);
    void onAllReelStop();
    void refreshRedPoint();
    /// Lifts an icon's bubble out of the clipped column. It returns, hidden, when the list moves or closes.
    void addBubbleTip(Node& bubble);
    void clearBubbleTip();
    void setChangeBtnOpacity(int opacity);
    /// {act_name, isShowSide}
    static Value getQuestChallengeInfo();

    SidebarStates& states() { return states_; }
    const SidebarSlots& slots() const { return slots_; }
    SidebarColumn& column() { return column_; }
    SidebarActionRunner& runner() { return runner_; }
    SidebarTipsHost& tips() { return tips_; }
    Button& change_btn() const { return change_btn_; }
    /// The node in whose space icons compute their fly-ins. It slides with the sidebar.
    Node& fly_target_node() const { return root_.need("fly_target_node"); }
    /// While tokens fly into the open sidebar, its button does not close it.
    bool _collect_token_hide_btn_disabled = false;

private:
    struct Origin {
        Handle<Node> parent;
        int z;
        Vec2 position, scale;
        SidebarState state;
    };

    void onExit() override;
    void putBack();
    void stayOpen();
    void listen();
    void onEntry(SidebarState state);
    void onLeave(SidebarState state);
    void slideTo(float x, std::optional<SidebarState> arrival);
    void pauseIcons(bool isPaused);
    void on_change_btn_clicked();
    void recordTap() const;
    void updateBtnImage();
    float roomInTheme() const;
    void tellRoom();
    void sidebarIconDisappear(const Value& data);
    void dismiss(BaseTipItem& icon);

    Node& root_;
    Button& change_btn_;
    Node& red_point_node; // on the button of the closed sidebar
    SidebarStates states_;
    SidebarSlots slots_;
    SidebarColumn column_;
    SidebarActionRunner runner_{*this};
    SidebarTipsHost tips_{*this, root_.need("icons_node")};

    int max_count = 0;
    bool showsAll_ = false;        // the list may then reach down to the screen's edge
    std::optional<Origin> origin_; // before it was lifted
    std::weak_ptr<void> lifted_;   // what lift() has given out
    std::shared_ptr<void> highlight_;
    bool bAutoHightLightVisibility = false, isSpinOrFeature_ = false, hasMadeRoom_ = false;
    std::vector<std::pair<Handle<Node>, Handle<Node>>> bubbleParents_;
    std::function<void(bool)> tellRoom_;
    std::optional<bool> isRoomTaken_;
};

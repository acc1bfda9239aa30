#pragma once

#include "engine/core/Singles.h"
#include "src/Network/Controller.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarNode.h"
#include "src/Systems/ActivitySidebar/SidebarEvents.h"
#include "src/Systems/ActivitySidebar/Tips/SidebarTipsQueue.h"

/// Why an icon is asked to play.
enum class SidebarAction {
    JumpIn = 1,       // a pass's points
    FromReels = 2,    // an event's tokens that a spin produced
    FromChallenge = 3 // a prize of the challenge ladder
};

/// What features know of the sidebar, whichever scene shows it. An icon is named by the key of its
/// SidebarEntry. Without a sidebar on the screen, requests do nothing.
///
///     ActivitySidebarController::getInstance().flyFromReels("raffle");
///
/// lets the event's token fly into that icon in its turn. Tips are queued by the base SidebarTipsQueue.
class ActivitySidebarController : public Controller,
                                  public SidebarTipsQueue,
                                  public Single<ActivitySidebarController> {
public:
    using Keys = std::set<std::string>;

    ActivitySidebarController();

    /// From level 2 on.
    bool isAvailable() const;
    /// Makes the sidebar of a scene, and forgets the one before.
    ActivitySidebarNode& configSideBarNode(Node& parent, int z = 0);
    ActivitySidebarNode* getSideBarNode() const { return sidebarNode.get(); }
    /// Null while the entry has no icon.
    BaseTipItem* getSideBarItemNode(std::string_view key) const;
    /// Every entry that may become an icon, from the top down.
    const std::vector<SidebarEntry>& getActivityIconList();

    // --- Actions ---

    /// Each prepares the icon and queues it. False, and nothing is queued, when the key has no icon.
    bool flyFromReels(const std::string& key, const std::string& token_path = "");
    bool jumpIn(const std::string& key, const BaseTipItem::FlyItem& prize);
    bool flyFromChallenge(const std::string& key, const ChallengeFlight& flight);
    /// The icon gets onSidebarAction() in its turn.
    /// A key that waits already is not queued again; its icon gets resetSingleSidebarAction().
    void addSidebarAction(SidebarAction type, const std::string& key);
    void clearSidebarAction(const Keys& keys);
    void resetSidebarAction() { sidebar_action_list.clear(); }
    const std::map<SidebarAction, Keys>& getSidebarActionList() const { return sidebar_action_list; }
    Keys getSidebarActionList(SidebarAction type) const;
    /// Whether the icon's batch is still playing.
    bool checkPassStateByKey(const std::string& key) const;

    // --- Flights. Slots count from 1 ---

    void slideToIndex(int index, const Once<bool>& callback = {}, bool is_immediately = false) const;
    /// Brings the topmost of these icons into view. With none of them shown, the callback is dropped.
    void slideToTopIcon(const Keys& keys, const Once<>& callback = {}, bool is_immediately = false) const;
    /// Where the slot is now, or the arrow on the side where it is at least partly hidden; in the world or in
    /// the space of the sidebar's `fly_target_node`.
    std::optional<Vec2> getFlyPos(int index, bool is_need_world_pos) const;
    /// The same, but a slot that is partly in view is its own target.
    std::optional<Vec2> getFlyPos2(int index, bool is_need_world_pos) const;
    float getSidebarTolerance() const { return sidebarNode ? sidebarNode->getSidebarTolerance() : 0; }
    float getSidebarShowDiff() const
    {
        return sidebarNode ? sidebarNode->close_pos - sidebarNode->open_pos : 0;
    }
    static float getTopY();
    static float getBottomY() { return 80; }
    /// Lifts the sidebar into a dialog with these icons in view, until resetHighLight() or the dialog's end.
    void setHighLight(Node& new_parent, const Keys& keys = {}, int zorder = 1000,
                      bool show_all_icon = false) const;
    void resetHighLight() const;
    void addBubbleTip(Node& bubble) const;
    void clearBubbleTip() const;

    // --- NEW marks ---

    /// The player has opened the feature by hand. Flag and type default to those of the key's entry.
    void sendSidebarPopUpInfo(const std::string& sidebarKey, std::string keyFlag = "",
                              std::string clearType = "");
    static bool isShowNewlyOpened(const std::string& keyFlag, const std::string& clearType);

    // --- Other questions ---

    /// Whether the sidebar of the next theme starts open.
    bool getSidebarExpanded() const { return is_expanded; }
    void setSidebarExpanded(bool isExpanded) { is_expanded = isExpanded; }
    void collapseSidebarAndDismissTips();
    static void tryToHide();
    /// Whether an icon shows a bubble of its own (TipItemsControl).
    bool isPopShowing() const;
    /// Judged by the activity's state and level, not by its times: the clocks may disagree at a day's end.
    static bool isCActivityAvailable(int act_id, bool check_tid);
    /// {path, key}: the inbox's picture for an icon that has something to collect. Null for none.
    Value getPathOfActivityWhichCanCollect() const;
    /// Kept for other screens.
    int lobbyState = 0, themeState = 0;

private:
    bool prepareAndQueue(SidebarAction type, const std::string& key,
                         const std::function<void(BaseTipItem&)>& prepare);
    void addToTheme();
    void takeMarks(const Value& reply);
    void fillLobby(Node& column, const std::function<void(bool)>& tellRoom);
    std::optional<Vec2> placeOf(const Node* target, bool isInWorld) const;
    std::optional<Vec2> getIconPosition(int activityId) const;

    Handle<ActivitySidebarNode> sidebarNode;
    Handle<Node> lobbyColumn_;
    std::map<SidebarAction, Keys> sidebar_action_list;
    std::map<bool, std::vector<SidebarEntry>> entries_; // by the LL state; icons refer to their entries
    bool is_expanded = true;
};

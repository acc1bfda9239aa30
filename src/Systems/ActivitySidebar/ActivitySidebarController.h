#pragma once

#include "engine/core/Singles.h"
#include "src/Network/Controller.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarNode.h"
#include "src/Systems/ActivitySidebar/SidebarEvents.h"
#include "src/Systems/ActivitySidebar/Tips/SidebarTipsQueue.h"

/// How a reward moves into its icon.
enum class SidebarAction {
    JumpIn = 1,       // it appears on the reels with its number, elsewhere beside the icon, and hops in
    FromReels = 2,    // a token flies from the reels
    FromChallenge = 3 // it leaves the node that shows it, as the prizes of the challenge ladder do
};

/// Where a reward comes from.
struct FlyFrom {
    FlyFrom(SidebarAction motion) : how(motion) {}
    /// `look` is the reward's picture in that node; else it looks like the event's token.
    FlyFrom(Node& shown, std::string look = "")
        : how(SidebarAction::FromChallenge), cell(shown), picture(std::move(look))
    {
    }

    SidebarAction how;
    Handle<Node> cell;
    std::string picture;
};

/// What features know of the sidebar, whichever scene shows it. An icon is named by the key of its
/// SidebarEntry. Without a sidebar on the screen, requests do nothing.
///
///     ActivitySidebarController::getInstance().fly("raffle", 3, SidebarAction::FromReels);
///
/// lets the event's token fly into that icon. Tips are queued by the base SidebarTipsQueue.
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

    // --- Rewards ---

    /// Shows a reward flying into the icon; crediting it is the caller's business. From a dialog it flies at
    /// once, with the sidebar lifted above the dialogs, else in its turn. Returns the seconds to allow for
    /// it; 0 when there is no icon. Calls back exactly once, whatever happens on the way.
    double fly(const std::string& key, double amount, const FlyFrom& from, const Once<>& callback = {});
    /// The same from the node that shows it, also into an icon that stands outside the sidebar.
    double fly(BaseTipItem& icon, const ChallengeFlight& tokens, const Once<>& callback = {});
    /// The layer above the dialogs of the running scene, in which rewards fly to the lifted sidebar.
    static Node& getFlyLayer();

    // --- Actions ---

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
    double playInTurn(BaseTipItem& icon, SidebarAction how, const Once<>& callback);
    void addToTheme();
    void fillLobby(Node& column, const std::function<void(bool)>& tellRoom);
    std::optional<Vec2> placeOf(const Node* target, bool isInWorld) const;

    Handle<ActivitySidebarNode> sidebarNode;
    Handle<Node> lobbyColumn_;
    std::map<SidebarAction, Keys> sidebar_action_list;
    std::map<bool, std::vector<SidebarEntry>> entries_; // by the LL state; icons refer to their entries
    bool is_expanded = true;
};

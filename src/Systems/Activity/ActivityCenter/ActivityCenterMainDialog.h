#pragma once

#include "src/Systems/Activity/ActivityCenter/ActivityCenterController.h"
#include "src/UI/Popup/CreatorNode.h"

class ActivityCenterTabs;
class PageHost;

/// The events center: a strip of pages, the chosen page's strip of tabs, and the chosen tab's content.
/// Contents talk to it by the events of ActivityCenterEvents.h. A page without tabs is not shown.
///
/// Its data: `form` ("adv" starts on the tab of `act_id`, "auto_pop" on one that has not popped up yet),
/// `default_page`, `process_type` (it opened by itself), `flyToNode` and `zorder`.
class ActivityCenterMainDialog : public CreatorNode {
public:
    explicit ActivityCenterMainDialog(const Value& data);

    void hide() override;
    /// Rewards that fly in it are seen above the whole screen.
    Node& fly_node() const { return root().need("ui_node.fly_node"); }

private:
    void playShow() override;
    double playHide() override;
    void onShow() override;
    void onClose() override;
    void onScreenResize() override;

    void listenToContents();
    void refreshDataAndUpdate();
    void keepTab(const ActivityCenterEntry& shown);
    void startRefreshTimer();
    void refreshPage(int page, int act_id = 0);
    int adjustDisplayPage(int act_id);
    void switchPage(int page, int act_id = 0, bool keepsTab = false);
    void switchTap(int tap);
    void swipe(int step);
    void refreshShowContent();
    Node* createContent(const ActivityCenterEntry& entry);
    void refreshRed();
    void removeCurrentTab();
    void enableControls(bool isEnabled);
    void falseClose();
    double flyToButton();

    /// From then on the model may list its tabs anew, so that they no longer match the screen's.
    bool isLeaving() const { return isHiding() || exit_ == Exit::AtOnce; }
    ActivityCenterController::Entries& current_page_data() const { return model_.entriesOf(page_index); }
    Node& pageItem(int page) const
    {
        return root().need("ui_node.top_node.page_toggle.page_" + std::to_string(page));
    }

    ActivityCenterController& model_;
    const Value data_;
    PageHost& host_;
    ActivityCenterTabs& tabs_;
    int page_index, tap_index = 0;
    std::array<std::vector<Handle<Node>>, ActivityCenterController::kPages> content_list;
    std::string awaitedPackage_;
    bool _forbiddenClose = false, areControlsEnabled_ = true;
    enum class Exit { ToButton, Common, AtOnce } exit_ = Exit::ToButton;
};

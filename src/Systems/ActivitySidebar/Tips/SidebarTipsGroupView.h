#pragma once

#include "src/Systems/ActivitySidebar/Tips/SidebarTipsPages.h"

class SidebarTipsNode;

/// The inside of the tips panel. Shows one tip at a time, turns the pages by itself or by a swipe, and has
/// the panel close once all have been seen.
class SidebarTipsGroupView : public Node {
public:
    explicit SidebarTipsGroupView(SidebarTipsNode& panel);

    void setDataList(const SidebarTipsQueue::Records& queue, bool is_delete);
    /// Lets paging and touches go on, and stops them.
    void onEnable();
    void onDisable();

    const SidebarTipsPages& pages() const { return pages_; }

private:
    void listen();
    void onTouchEnded(const Touch& touch);
    void openFeature();
    void onStartFeature();

    void onChangeAdView(int step);
    void turnTo(int page);
    void updateActivityNode();
    void refreshPageIndexView();
    bool collectInstead();

    void dailyShowNext();
    void stopDailyShow();
    void startCountDownTimer();

    SidebarTipsNode& panel_;
    Node& root_;
    Node *showNode, *hiddenNode_; // the two hosts of pages, which take turns
    SidebarTipsPages pages_;
    std::string awaitedPackage_; // of the current page
    bool count_down_time = false, isTouchEnabled_ = false;
};

#pragma once

#include "src/Systems/ActivitySidebar/Tips/SidebarTipsQueue.h"

/// The pages of the tips panel: their order, which one is current and which have been seen.
struct SidebarTipsPages {
    struct Page {
        SidebarTipRecord tip;
        bool isShow = false; // its bubble has been built
    };

    std::vector<Page> dataList;
    int pageIndex = 0; // from 1; 0 while no page is current

    int count() const { return static_cast<int>(dataList.size()); }
    Page* current() { return pageIndex > 0 ? &dataList[pageIndex - 1] : nullptr; }
    bool getIsAllShow() const;
    int getUnCollectCannotBeClosedNum() const;

    /// After a removal: the queue becomes the pages, all unseen. The current tip stays so if it is still
    /// there.
    void replace(const SidebarTipsQueue::Records& queue);
    /// Takes in the queue's new tips. Returns whether one has taken the current page's place.
    bool merge(const SidebarTipsQueue::Records& queue);

private:
    bool replaceSameType(std::vector<Page>& fresh);
};

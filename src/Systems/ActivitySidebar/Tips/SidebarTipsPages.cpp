#include "src/Systems/ActivitySidebar/Tips/SidebarTipsPages.h"

#include <algorithm>
#include <utility>

bool SidebarTipsPages::getIsAllShow() const
{
    return std::ranges::all_of(dataList, &Page::isShow);
}

int SidebarTipsPages::getUnCollectCannotBeClosedNum() const
{
    return static_cast<int>(
        std::ranges::count_if(dataList, [](const Page& page) { return page.tip.cannot_be_closed; }));
}

void SidebarTipsPages::replace(const SidebarTipsQueue::Records& queue)
{
    Page shown = current() ? *current() : Page();
    *this = {};
    for (const SidebarTipRecord& tip : queue) {
        dataList.push_back({tip});
        if (tip.key == shown.tip.key && !tip.is_new) pageIndex = count();
    }
    // A lone page is never turned to again; unseen, it would keep the panel open for ever.
    if (count() == 1 && current()) current()->isShow = shown.isShow;
}

bool SidebarTipsPages::merge(const SidebarTipsQueue::Records& queue)
{
    std::vector<Page> fresh;
    for (const SidebarTipRecord& tip : queue)
        if (tip.is_new) fresh.push_back({tip});
    bool isCurrentReplaced = replaceSameType(fresh);

    // New tips come next, unless they would push back an unseen page; only those that cannot be closed may.
    bool isNextUnseen = pageIndex < count() && !dataList[pageIndex].isShow;
    int next = pageIndex;
    for (const Page& page : fresh)
        dataList.insert(
            isNextUnseen && !page.tip.cannot_be_closed ? dataList.end() : dataList.begin() + next++, page);
    return isCurrentReplaced;
}

/// A new tip takes the place of the current or an unseen page of its type, and leaves `fresh`. A page of its
/// type that has been seen is dropped.
bool SidebarTipsPages::replaceSameType(std::vector<Page>& fresh)
{
    bool isCurrentReplaced = false;
    int shown = pageIndex, number = 0;
    for (const Page& old : std::exchange(dataList, {})) {
        bool isCurrent = ++number == shown;
        auto newer = std::ranges::find(fresh, old.tip.type, [](const Page& page) { return page.tip.type; });
        if (old.tip.type.empty() || newer == fresh.end() || newer->tip.cannot_be_closed) {
            dataList.push_back(old);
        } else if (isCurrent || !old.isShow) {
            dataList.push_back(*newer);
            fresh.erase(newer);
            isCurrentReplaced |= isCurrent;
        }
        if (isCurrent) pageIndex = count();
    }
    return isCurrentReplaced;
}

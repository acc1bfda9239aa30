/*
 * Keeps the queued tips and tells the sidebar's view whenever they change. A tip is checked
 * against its row and the sidebar's icons, stored as a record and announced; the panel later
 * fetches a copy through handOverTips(). The is_new mark separates what the panel has got from
 * what it has not, and closing the panel relies on it.
 */
#include "src/Systems/ActivitySidebar/Tips/SidebarTipsQueue.h"

#include "engine/core/Log.h"
#include "src/Ports/Ads.h"
#include "src/Systems/ActivitySidebar/ActivitySidebarController.h"

#include <algorithm>

void SidebarTipsQueue::addTips(const std::string& key, const Value& data)
{
    const SidebarTipsRow* row = getTipsConfig(key);
    if (!row)
        return logs::debug("ActivitySidebarController: addTips failed: tip config not found, key = " + key);
    // The row's functions are asked now and the data is copied deeply, so later changes to either
    // do not reach a queued tip.
    SidebarTipRecord record{.key = key,
                            .type = row->type,
                            .sidebar_key = row->sidebar_key(),
                            .data = data.deepCopy(),
                            .cannot_be_closed = row->cannot_be_closed,
                            .disable_enter_btn = row->disable_enter_btn && row->disable_enter_btn()};
    if (!ActivitySidebarController::getInstance().getSideBarItemNode(record.sidebar_key))
        return logs::debug("ActivitySidebarController: addTips failed: sidebar not exist, tip_key = " + key +
                           " sidebar_key = " + record.sidebar_key);

    // A key that is queued already keeps its position but counts as new again: adding B to A, B, C
    // leaves A, B, C with a fresh B.
    auto queued = std::ranges::find(tips_data, key, &SidebarTipRecord::key);
    (queued == tips_data.end() ? tips_data.emplace_back() : *queued) = std::move(record);
    refreshTips(false);
}

void SidebarTipsQueue::removeTipsWithKeys(const std::set<std::string>& keys)
{
    if (std::erase_if(tips_data, [&](const auto& tip) { return keys.contains(tip.key); }) > 0)
        refreshTips(true);
}

void SidebarTipsQueue::dismissTips()
{
    removeTips();
    refreshTips(true);
}

void SidebarTipsQueue::refreshTips(bool is_delete)
{
    if (auto* view = ActivitySidebarController::getInstance().getSideBarNode())
        view->tips().refreshTips(is_delete);
}

bool SidebarTipsQueue::getTipsKey(std::string_view key) const
{
    return std::ranges::count(tips_data, key, &SidebarTipRecord::key) > 0;
}

const SidebarTipsRow* SidebarTipsQueue::getTipsConfig(std::string_view key)
{
    const auto& rows = getTipsOrderConfig();
    auto row = std::ranges::find(rows, key, &SidebarTipsRow::key);
    return row == rows.end() ? nullptr : &*row;
}

const std::vector<SidebarTipsRow>& SidebarTipsQueue::getTipsOrderConfig()
{
    // The rows are built on first use and then kept, so a later change of isUserLL() does not
    // reorder them.
    if (tipsConfig.empty()) tipsConfig = SidebarTipsRow::all(Ports::Ads::isUserLL());
    return tipsConfig;
}

SidebarTipsQueue::Records SidebarTipsQueue::handOverTips()
{
    // The copy comes first, so that the panel still sees which tips are new.
    Records handed = tips_data;
    for (SidebarTipRecord& tip : tips_data) tip.is_new = false;
    return handed;
}

void SidebarTipsQueue::removeHandedTips()
{
    // If A was handed over and B was added afterwards, closing the panel drops A and leaves B for
    // the next one.
    std::erase_if(tips_data, [](const auto& tip) { return !tip.is_new; });
}

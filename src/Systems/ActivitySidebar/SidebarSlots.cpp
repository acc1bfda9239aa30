/*
 * Keeps the sidebar's column in step with the entries that want to show. A rebuild asks each
 * entry's test, notes its missing packages, then reuses, creates or drops the node, and starts
 * downloads last. The slots and the set of awaited packages are both renewed there, and the other
 * queries read them as the latest rebuild left them.
 */
#include "src/Systems/ActivitySidebar/SidebarSlots.h"

#include "engine/core/Log.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Systems/ActivitySidebar/SidebarGeometry.h"
#include "src/Systems/ActivitySidebar/TipItems/SidebarItem.h"
#include "src/UI/CreatorUITools.h"

#include <algorithm>
#include <typeinfo>

namespace {

/// A row's height is that of the event's own icon; the generic one would leave a gap in it.
bool isGenericIcon(const Node& node)
{
    return typeid(node) == typeid(SidebarItem);
}

} // namespace

bool SidebarSlots::rebuild(const std::vector<SidebarEntry>& entries, SidebarState state)
{
    check_act_list.clear();
    // With no entries the standing slots stay, but the awaited packages are already forgotten.
    if (entries.empty()) return false;

    std::vector<Slot> fresh;
    auto place = [&](const SidebarEntry& entry) {
        // Asked before the packages, so that a hidden entry starts no download.
        if (!entry.is_show(entry)) return;
        bool isMissing = notesMissingPackages(entry);
        auto old = std::ranges::find(slots_, entry.key, &Slot::key);
        Slot slot{entry.key, entry.special_y};
        // The old node is kept only while its kind still fits: a placeholder while packages are
        // missing, an icon once they are there. The slot is copied whole, so it compares equal
        // below and its node is not removed.
        if (old != slots_.end() && old->node && isMissing == !old->icon)
            slot = *old;
        else if (isMissing)
            slot.node = createLoadingNode(entry.special_y);
        else if ((slot.icon = createIcon(entry, state)))
            slot.node = *slot.icon;
        if (!slot.node) return;
        if (isGenericIcon(*slot.node)) slot.height = SidebarGeometry::kIconWidth;
        // Entered before the mark is updated, so that a failure there does not leave a node in the
        // container without a slot.
        fresh.push_back(slot);
        // Kept icons pass here too, so the mark can come or go with any rebuild.
        if (slot.icon && entry.newly_opened) slot.icon->updateNewlyOpened(*entry.newly_opened);
    };
    for (const SidebarEntry& entry : entries) errors::guard("sidebar entry", [&] { place(entry); });

    // Compared before the exchange. Order, height and nodes count as well as keys, so an icon that
    // replaces its placeholder is a change.
    bool hasChanged = fresh != slots_;
    for (const Slot& old : std::exchange(slots_, std::move(fresh)))
        if (old.node && std::ranges::count(slots_, old) == 0) old.node->removeFromParent();
    auto& downloads = DownloadController::getInstance();
    // The loop runs over a copy, so it stays valid if a call in it changes the set. Packages
    // already on their way are in the set but are not requested again.
    for (const Res& package : std::set(check_act_list))
        if (downloads.needDownload(package.type, package.key)) downloads.download(package.type, package.key);
    return hasChanged;
}

bool SidebarSlots::notesMissingPackages(const SidebarEntry& entry)
{
    auto& downloads = DownloadController::getInstance();
    auto missing =
        entry.downloaded_key ? entry.downloaded_key() : std::vector<Res>{{DOWNLOAD_TYPE::SYSTEM, entry.key}};
    // A package stays missing until it needs no download and its files have also finished; either
    // condition alone is not enough.
    std::erase_if(missing, [&](const Res& package) {
        return !downloads.needDownload(package.type, package.key) &&
               downloads.checkFileDownloadEnd(package.type, package.key);
    });
    check_act_list.insert(missing.begin(), missing.end());
    return !missing.empty();
}

Handle<Node> SidebarSlots::createLoadingNode(float height)
{
    Node& placeholder = container_.add(CreatorUITools::getInstance().createUi("sidebar/ui/loading_node"));
    placeholder.need("root.loading_bg").setSize({SidebarGeometry::kIconWidth, height});
    return placeholder;
}

Handle<BaseTipItem> SidebarSlots::createIcon(const SidebarEntry& entry, SidebarState state)
{
    auto icon = entry.node(entry);
    if (!icon) return {};
    // The icon learns its entry and the sidebar's state before it joins the container.
    icon->enterSidebar(entry, state);
    return container_.add(icon);
}

BaseTipItem* SidebarSlots::iconOf(std::string_view key) const
{
    auto slot = std::ranges::find(slots_, key, &Slot::key);
    return slot == slots_.end() ? nullptr : slot->icon.get();
}

std::vector<Handle<BaseTipItem>> SidebarSlots::icons() const
{
    std::vector<Handle<BaseTipItem>> all;
    for (const Slot& slot : slots_)
        if (slot.icon) all.push_back(slot.icon);
    return all;
}

void SidebarSlots::tellIcons(const std::function<void(BaseTipItem&)>& tell) const
{
    // Works on a copy of the handles and locks each one just before its turn, so an icon removed
    // by an earlier one is skipped.
    for (const auto& handle : icons())
        if (auto icon = handle.lock()) errors::guard("sidebar icon", [&] { tell(*icon); });
}

bool SidebarSlots::isAnyFlagged(int first, int last) const
{
    for (int slot = first; slot <= last; ++slot)
        if (BaseTipItem* icon = iconAt(slot); icon && icon->getRedPointResult() > 0) return true;
    return false;
}

bool SidebarSlots::waitsFor(const std::string& package) const
{
    // Compares the name alone, whatever the package's type.
    return std::ranges::count(check_act_list, package, &Res::key) > 0;
}

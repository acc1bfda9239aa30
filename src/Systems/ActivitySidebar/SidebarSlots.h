#pragma once

#include "src/Systems/ActivitySidebar/TipItems/BaseTipItem.h"

#include <set>

/// What stands in the sidebar's column: an icon for each entry that shows, or a placeholder while its package
/// is missing.
class SidebarSlots {
public:
    struct Slot {
        std::string key;
        float height;
        Handle<Node> node;
        Handle<BaseTipItem> icon; // empty for a placeholder
        bool operator==(const Slot&) const = default;
    };

    explicit SidebarSlots(Node& container) : container_(container) {}

    /// Asks every entry again, keeps the icons that still show, and starts the missing downloads. Returns
    /// whether the slots have changed.
    bool rebuild(const std::vector<SidebarEntry>& entries, SidebarState state);

    const std::vector<Slot>& activity_list() const { return slots_; }
    int count() const { return static_cast<int>(slots_.size()); }
    /// Slots count from 1. Null for a placeholder, and where there is no slot.
    BaseTipItem* iconAt(int slot) const
    {
        return slot >= 1 && slot <= count() ? slots_[slot - 1].icon.get() : nullptr;
    }
    BaseTipItem* iconOf(std::string_view key) const;
    std::vector<Handle<BaseTipItem>> icons() const;
    /// An icon that fails or removes another keeps neither the rest nor the sidebar from going on.
    void tellIcons(const std::function<void(BaseTipItem&)>& tell) const;
    /// Whether an icon of these slots has a red point.
    bool isAnyFlagged(int first, int last) const;
    bool waitsFor(const std::string& package) const;

private:
    bool notesMissingPackages(const SidebarEntry& entry);
    Handle<Node> createLoadingNode(float height);
    Handle<BaseTipItem> createIcon(const SidebarEntry& entry, SidebarState state);

    Node& container_;
    std::vector<Slot> slots_;
    std::set<Res> check_act_list;
};

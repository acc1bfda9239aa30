#pragma once

#include "src/Systems/ActivitySidebar/Tips/SidebarTipsRow.h"

#include <set>

/// A queued tip, with what its row said at that moment.
struct SidebarTipRecord {
    std::string key, type, sidebar_key;
    Value data;
    bool cannot_be_closed = false, disable_enter_btn = false;
    bool is_new = true; // the panel has not got it yet
};

/// The part of ActivitySidebarController that keeps the tips beside the sidebar, at most one of each key.
///
///     ActivitySidebarController::getInstance().addTips("beer_pass", {{"line", "A prize is waiting!"}});
class SidebarTipsQueue {
public:
    using Records = std::vector<SidebarTipRecord>;

    /// Refused when the key has no row, or the row's icon is not in the sidebar.
    void addTips(const std::string& key, const Value& data = {});
    void removeTipWithKey(const std::string& key) { removeTipsWithKeys({key}); }
    void removeTipsWithKeys(const std::set<std::string>& keys);
    /// Empties the queue and closes the panel.
    void dismissTips();
    /// Empties the queue; the panel is not told.
    void removeTips() { tips_data.clear(); }

    const Records& getTipsData() const { return tips_data; }
    bool getTipsKey(std::string_view key) const;
    /// Null for an unknown key.
    const SidebarTipsRow* getTipsConfig(std::string_view key);
    const std::vector<SidebarTipsRow>& getTipsOrderConfig();

    // --- For the panel ---

    /// Returns the queue; its tips are no longer new afterwards.
    Records handOverTips();
    /// The panel closes. Tips that it has not got yet stay for the next one.
    void removeHandedTips();

private:
    static void refreshTips(bool is_delete);

    Records tips_data;
    std::vector<SidebarTipsRow> tipsConfig;
};

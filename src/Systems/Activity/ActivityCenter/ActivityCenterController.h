#pragma once

#include "engine/core/Singles.h"
#include "engine/scene/Node.h"
#include "src/Network/Controller.h"
#include "src/Systems/Activity/ActivityCenter/ActivityCenterConfig.h"

#include <array>
#include <set>

/// One tab of the events center.
struct ActivityCenterEntry {
    std::string name; // of its red point, which entries of one name share
    std::string act_name;
    int act_id = 0;
    std::string download_key;
    ActivityCenterConfig::Content dialog;
    Value dialog_data = Value::table();
    std::function<bool()> hasContent = {}; // as in its row
};

/// Which tabs the events center has on each of its four pages, and which of them the player has not seen
/// today. Pages and tabs count from 1.
class ActivityCenterController : public Controller, public Single<ActivityCenterController> {
public:
    static constexpr const char* kPopup = "activity_center";
    static constexpr int kPages = 4;
    using Entries = std::vector<ActivityCenterEntry>;

    ActivityCenterController();

    /// Lists the tabs anew, and fetches the packages of those that the client has added.
    void updateActivityData();
    Entries& entriesOf(int page) { return allData.at(page - 1); }
    /// The server time, in seconds, at which the lists will be out of date.
    double getNextRefreshTime() const { return nextRefreshTs; }
    /// The page with a tab of the activity; 0 for none.
    int findPage(int act_id);

    bool getRedPointByTap(int page, int tap) const;
    int getRedPointByPage(int page) const;
    int getRedPointNumber() const;
    void setRedPointRead(int page, int tap) const;
    void clearAllRed() const;

    /// Activities that have popped up already. An automatic opening starts on the first tab of another.
    void addKeyToEnterList(int act_id) { enter_list.insert(act_id); }
    const std::set<int>& getEnterList() const { return enter_list; }
    int getNotInEnterListKey(const Entries& entries) const;
    void clearEnterList() { enter_list.clear(); }

    /// The header's button, into which the screen closes.
    Handle<Node> eventsNode;

    void reset() override { allData = {}; }

private:
    const ActivityCenterEntry* entryAt(int page, int tap) const;
    Entries listActivities();
    Entries listServerEntries(int page, const Value& records);
    void refreshButton();

    std::array<Entries, kPages> allData;
    double nextRefreshTs = 0;
    std::set<int> enter_list;
};

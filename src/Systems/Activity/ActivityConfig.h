#pragma once

#include "engine/core/Singles.h"
#include "src/Systems/Activity/ActivityConfigEntry.h"

#include <map>

/// The registry: every activity that the server can switch on. Features ask the hub, which reads it.
class ActivityConfig : public Single<ActivityConfig> {
public:
    using Rows = std::vector<ActivityConfigEntry>;

    /// One line in each file of Registry/ enters its rows. Families stand in the order of their places, and
    /// an id that two entries list belongs to the earlier one.
    struct Family {
        Family(int place, Rows (*rows)());
    };

    ActivityConfig();

    const Rows& activityConfig() const { return rows_; }
    /// Null when there is no such entry.
    ActivityConfigEntry* find(std::string_view name);
    const ActivityConfigEntry* find(int id) const;

private:
    Rows rows_;
    std::map<std::string, size_t, std::less<>> byName_;
    std::map<int, size_t> byId_;
};

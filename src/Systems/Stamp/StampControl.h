#pragma once

#include "engine/core/Singles.h"
#include "engine/scene/Node.h"
#include "src/Common/Once.h"
#include "src/Model/DataCenter.h"

/// Keeps the stamps that the player has won (`user.stamp`). This product has no stamp book, so the flows that
/// would show them go on at once and take 0 seconds.
class StampControl : public Single<StampControl> {
public:
    bool isAvailableWithLevel() const { return true; }
    bool isSidebarAvailable() const { return false; }
    int getSeason() const { return 1; }
    double getWildStampCount() const { return DataCenter::get("user.stamp.wild_stamp").number(); }

    double handleStamp(const Handle<Node>& /*flyNode*/, const Value& /*reply*/, const Once<>& next = {}) const
    {
        next();
        return 0;
    }
    double useWildStamp(int /*open_style*/, double /*count*/, const Once<>& next = {}) const
    {
        next();
        return 0;
    }
};

#pragma once

#include "engine/core/Singles.h"
#include "src/Common/Once.h"
#include "src/Network/Controller.h"

/// Offers to pay for an item on the web, with a bonus, where the server allows it.
class BonusCenterControl : public Controller, public Single<BonusCenterControl> {
public:
    BonusCenterControl();

    bool isShowBonusCenterDialog(int64_t storeId) const;
    /// `chosen` gets true for the web, and false for the platform's store.
    void openBonusCenterDialog(const Value& data, const Once<bool>& chosen);
};

#pragma once

#include "src/SlotGameTheme/Common/BadgeTaskSource.h"
#include "src/SlotGameTheme/core/BaseSlotControl.h"

namespace grimvale {

/// The controller of a visit to Grimvale.
class MainControl : public BaseSlotControl, public BadgeTaskSource {
public:
    using BaseSlotControl::BaseSlotControl;

    Value getBadgeTaskConfig() const override
    {
        return SlotDataManager::getInstance().getThemeConfig("BadgeTaskConfig");
    }

protected:
    /// Resumes an unfinished bonus by opening the wheel again.
    Recovery dealBonusRecoverBehavior(const Value& /*enterData*/) const override
    {
        return {"", "base", "transition_base2wheel"};
    }
};

} // namespace grimvale

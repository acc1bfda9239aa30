#pragma once

#include "src/SlotGameTheme/core/BaseSlotControl.h"

namespace grimvale {

/// The controller of a visit to Grimvale.
class MainControl : public BaseSlotControl {
public:
    using BaseSlotControl::BaseSlotControl;

protected:
    /// Resumes an unfinished bonus by opening the wheel again.
    Recovery dealBonusRecoverBehavior(const Value& /*enterData*/) const override
    {
        return {"", "base", "transition_base2wheel"};
    }
};

} // namespace grimvale

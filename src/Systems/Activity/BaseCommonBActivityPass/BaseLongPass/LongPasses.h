#pragma once

#include "engine/core/Singles.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/BaseLongPass/BaseLongPassControl.h"

/// Makes the controller of each long pass, and enters its popups and its icon.
class LongPasses : public Controller, public Single<LongPasses> {
public:
    LongPasses();

    /// Throws for a name that is no long pass's.
    static BaseLongPassControl& of(const std::string& act_name)
    {
        return *getInstance().passes_.at(act_name);
    }

    /// The points of a full bar: the last milestone of the pass that was last shown with any.
    double MAX_PASS_CNT = 100;

private:
    static Value readCollected(const Value& reply);

    Claim collect_{*this, "collect_holiday_sale", {}, Refusal::usual, readCollected};
    std::map<std::string, std::shared_ptr<BaseLongPassControl>> passes_;
};

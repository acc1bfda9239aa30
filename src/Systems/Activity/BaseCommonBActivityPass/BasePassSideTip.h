#pragma once

#include "src/Systems/ActivitySidebar/Tips/BaseSidebarTip.h"

class BasePassControl;

/// The `tip_type` of a pass's tip.
enum class PassTip { FirstToken = 1, Rewards };

/// The bubble beside a holiday pass's icon. It leaves the sidebar's queue when a reward is collected.
class BasePassSideTip : public BaseSidebarTip {
public:
    BasePassSideTip(BasePassControl& ctl, PassTip type);

    /// A reward for each kind that waits on the reached levels, also on tracks that are not bought.
    /// `data` is that of BasePassControl::getData.
    static std::vector<Value> parseRewardData(const Value& data);

private:
    void updateTipType_2(const BasePassControl& ctl);
};

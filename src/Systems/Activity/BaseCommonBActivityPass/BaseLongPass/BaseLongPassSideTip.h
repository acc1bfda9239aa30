#pragma once

#include "src/Systems/ActivitySidebar/Tips/SidebarTip.h"

/// A long pass's bubble. `data.tip_type` is a Type; that of a conversion comes with `converseInfo`:
/// {passCnt: the tokens spent, converseCnt: the points gained}.
class BaseLongPassSideTip : public SidebarTip {
public:
    enum class Type { FirstToken = 1, Conversion = 2 };

    BaseLongPassSideTip(std::string_view act_name, const Value& data);
};

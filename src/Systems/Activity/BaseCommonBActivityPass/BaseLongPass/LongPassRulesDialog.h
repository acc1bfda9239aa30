#pragma once

#include "src/Systems/Activity/ActivityDialogsCreator.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/BaseLongPass/BaseLongPassControl.h"

/// Explains a long pass in four steps.
class LongPassRulesDialog : public ActivityBaseDialogCreator {
public:
    LongPassRulesDialog(BaseLongPassControl& pass, const Value& data);
};

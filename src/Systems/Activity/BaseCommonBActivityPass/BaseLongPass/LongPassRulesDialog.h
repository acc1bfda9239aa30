/*
 * Declares a rules popup that owns its pages and takes its activity name from the pass's
 * controller.
 */
#pragma once

#include "src/Systems/Activity/ActivityDialogsCreator.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/BaseLongPass/BaseLongPassControl.h"
#include "src/Systems/CommonUI/RulesDialog.h"

/// Explains a long pass.
class LongPassRulesDialog : public ActivityBaseDialogCreator {
public:
    LongPassRulesDialog(BaseLongPassControl& pass, const Value& data);

private:
    // Built from the base class's root and name, so it can only be initialised after the base.
    RulesPages pages_;
};

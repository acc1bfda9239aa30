#pragma once

#include "src/Systems/Activity/Boards/Dialogs/GamePrizeDialog.h"

class WoolSwipeController;

/// A move's prize, below a line for each set that it has completed.
class WoolSwipeSetCompleteDialog : public GamePrizeDialog {
public:
    WoolSwipeSetCompleteDialog(WoolSwipeController& played, const Value& data);
};

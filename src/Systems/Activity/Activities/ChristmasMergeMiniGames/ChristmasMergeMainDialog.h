#pragma once

#include "src/Systems/Activity/Activities/MergeGame/MergeMainDialog.h"

class ChristmasMergeController;

/// The board of the Christmas things, with the way to the console's other game.
class ChristmasMergeMainDialog : public MergeMainDialog {
public:
    ChristmasMergeMainDialog(ChristmasMergeController& game, const Value& data);

private:
    void onShowStart() override;
};

#pragma once

#include "src/Systems/Activity/Boards/Dialogs/GameDialog.h"

/// The multiplier popup of all games: a star for each multiplier, and what the selected one costs and pays.
class ChooseModeDialog : public GameDialog {
public:
    ChooseModeDialog(MiniGameController& played, const Value& data);

private:
    double playHide() override;
    void select(int multiplier);
    void confirm();

    int selected_ = 1;
};

#pragma once

#include "src/Systems/Activity/Boards/Dialogs/GameDialog.h"
#include "src/Systems/CommonRewards/Prize.h"

/// Shows and pays the PrizeParcel in its data's `prize`: that of a `level`, which is 0 for a whole round, or
/// any other under the data's `title`.
class GamePrizeDialog : public GameDialog {
public:
    GamePrizeDialog(MiniGameController& played, const Value& data);

private:
    void onShow() override;
    bool closesOnBack() const override { return false; }
    void collect();

    Prize prize_;
    int level_;
};

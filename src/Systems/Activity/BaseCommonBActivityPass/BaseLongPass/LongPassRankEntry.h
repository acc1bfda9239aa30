#pragma once

#include "src/Systems/Activity/BaseCommonBActivityPass/BaseLongPass/BaseLongPassControl.h"

class Button;

/// The button of a long pass's leaderboard, with the player's placing and its trend.
class LongPassRankEntry {
public:
    /// `entry` is the layout's `rank_node`. `enableTouches` switches the dialog's controls.
    LongPassRankEntry(Node& entry, BaseLongPassControl& pass, std::function<void(bool)> enableTouches);

private:
    void addOperatorButton();
    void refreshRankLevel() const;
    void onClickRank();
    void openLongPassRankDialog();

    Node& entry_;
    BaseLongPassControl& ctl;
    std::function<void(bool)> enableTouches_;
    Handle<Button> operateBtn;
    bool isOperateUser = false;
};

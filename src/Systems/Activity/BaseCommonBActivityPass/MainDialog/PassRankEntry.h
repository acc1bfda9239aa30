#pragma once

#include "engine/widgets/Button.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/BasePassControl.h"

/// The trophy in the pass's main dialog: it shows the player's place and opens the leaderboard, or tells from
/// which level on it does.
class PassRankEntry {
public:
    /// `setBusy` blocks the dialog while the leaderboard is fetched.
    PassRankEntry(Node& root, BasePassControl& ctl, std::function<void(bool)> setBusy);

    /// `level` is the one that the dialog shows.
    void showLevel(int level);
    /// Points at the trophy.
    void startGuide();
    /// Gives up a leaderboard that is being fetched.
    void stopWaiting() const { opening_.cancel(); }

private:
    bool isRanked() const { return level_ >= HolidayPassRows::kRankLevel; }
    void addOperateBtn();
    void refreshRankLevel(const Value& ranking);
    void updateRankRed();
    void tryOpenRankDialog();
    void openRankDialog();
    bool hasRankData() const { return !pCtl.getRawData()["rank_info"].empty(); }
    void showRankTip();
    void forceHideRankTip();

    Node &root_, &rank_node, &tip_node;
    BasePassControl& pCtl;
    std::function<void(bool)> setBusy_;
    Handle<Button> operateBtn_;
    Once<> opening_; // waits for the leaderboard
    int level_ = -1;
    bool isOperateUser = false, isTipShowing = false;
};

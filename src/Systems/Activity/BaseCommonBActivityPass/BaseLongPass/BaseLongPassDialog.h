#pragma once

#include "src/Systems/Activity/ActivityDialogsCreator.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/BaseLongPass/BaseLongPassItem.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/BaseLongPass/LongPassProgress.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/BaseLongPass/LongPassRankEntry.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/BaseLongPass/LongPassTipPanel.h"

class ScrollView;

/// The main screen of a long pass: its levels from the bottom up, the milestones, the final reward and the
/// way to the leaderboard.
class BaseLongPassDialog : public ActivityBaseDialogCreator {
public:
    BaseLongPassDialog(BaseLongPassControl& pass, const Value& data);

    void show(double delay = 0) override;

    // --- For its rows ---

    /// Shows the pass's state, switches the controls on and asks for a conversion that is due.
    void refreshMainView();
    /// Flies a point badge into the bar, from `start` or from the middle of the list. One flies at a time;
    /// the callback of a second, or of no points, runs at once.
    void showCollectPointView(Node* start, double count, const Once<>& callback = {});
    void setAllTouchEnabled(bool enable);
    LongPassTipPanel& tipPanel() { return tip_; }

protected:
    void showAfterFunc() override;
    void onCountDownEndDo() override { tellItIsOver(); }

private:
    void dress();
    void initTokenInfo();
    void initFinalReward();
    void addListeners();

    void parseActData() { data_ = longPassCtl.getData(); }
    int levelCount() const { return static_cast<int>(data_["sale_prize"].length()); }
    int currentLevel() const;
    BaseLongPassItem::Data getItemDataInfo(int index) const;
    void initPassItem();
    void refreshPassItemState();
    void scrollToCurrentCollectibleItem(bool jump);
    void showState();
    /// At once, or rolling for so many seconds.
    void showCounters(double seconds = 0);

    void onClickCollectAll();
    void onClickCollectProgressReward(int index);
    void onStateChanged();
    void onConversePoint();

    BaseLongPassControl& longPassCtl;
    Value data_;
    ScrollView& list_;
    LongPassProgress progress_;
    LongPassTipPanel tip_;
    LongPassRankEntry rank_;
    std::vector<BaseLongPassItem*> rows_; // level 1 first, the endless row last
    bool isBusy_ = false, bIsShowingCollectPoint = false;
};

#pragma once

#include "engine/widgets/Gauge.h"
#include "engine/widgets/ScrollView.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/BasePassControl.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/MainDialog/PassProgress.h"
#include "src/Systems/Activity/BaseCommonBActivityPass/PassItem.h"

/// The scrolling levels of the pass's main dialog: three rewards and a marker each, joined by a bar. A tap
/// collects a reward, or offers its track.
class PassLevelTrack {
public:
    /// `state` is the dialog's copy of the pass's state. `answered` is called when a collect has been paid
    /// or refused.
    PassLevelTrack(ScrollView& view, BasePassControl& ctl, const Value& state,
                   std::function<void()> answered);

    void initPassListItem(const PassProgress& shown);
    /// Shows which rewards wait and which are collected.
    void refreshRewardsNode();
    /// Shows a lock on the rewards of each track that is not bought.
    void refreshLocks();
    void refreshPassProgress(const PassProgress& shown);
    /// Brings the level's row to the top, or the coin box into view.
    void refreshViewPosY(int level, double seconds = 0);
    /// Runs on to the state's level. Returns the seconds that this takes.
    double grow(const PassProgress& shown);
    /// Runs over all levels and opens the locks of an offer: 1 pro, 2 deluxe, 3 both.
    void slideUnlock(int offer, std::function<void()> atLastLevel);

    /// What scrolls; its origin is the middle of the top edge.
    Node& content() const { return node_; }

private:
    struct Cell {
        PassItem& item;
        int index;                 // its level
        bool isCollecting = false; // from the tap until the reward has been handed out
    };

    void initPassItem(Cell& cell);
    void refreshCell(const Cell& cell);
    void onTap(Cell& cell);
    void collectRewards(Cell& cell);
    double percentOf(const PassProgress& progress) const;

    ScrollView& view_;
    Node& node_;
    Gauge& bar;
    BasePassControl& pCtl;
    const Value& state_;
    std::function<void()> answered_;
    std::vector<Cell> pass_list; // filled once, so callbacks may refer to its cells
    std::vector<Node*> markers_;
    int reachedLevel_ = 0;
};

#pragma once

#include "src/Systems/Activity/Boards/Dialogs/GameDialog.h"

class GenieTreasureController;

/// The lamp tower's catalogue: a page for each section, and the prize for the next tier. What it shows counts
/// as seen.
class GenieTreasureCollectionDialog : public GameDialog {
public:
    GenieTreasureCollectionDialog(GenieTreasureController& tower, const Value& data);

private:
    void onShow() override { turnTo(page_); }
    void turnTo(int page);
    void showTier();
    void showReward(Node& cell, int piece);
    void collect();

    GenieTreasureController& tower_;
    int page_ = 1;
};

#pragma once

#include "engine/widgets/ProgressBar.h"
#include "src/UI/Labels/LabelNumRoll2.h"

/// The ring that shows the points towards the next gift. It starts at what the player saw last.
class AlbumGiftRing {
public:
    /// Builds into `holder`; its bubble pops up in `tipNode`.
    AlbumGiftRing(Node& holder, Node& tipNode);

    /// Stops what moves, and shows these figures.
    void show(int points, int target);
    /// Moves to the server's figures.
    void updateGift();
    /// Runs from `points` to the target. show() and updateGift() drop `full`.
    void fill(int points, int target, std::function<void()> full);
    void showGiftCount();
    Node& gift() const { return gift_; }

private:
    void setGiftPercentage(double percent);
    void setGiftProgressTo(double duration, double percent);
    void stop();

    ProgressBar& ring_;
    Node &spark_, &gift_;
    LabelNumRoll2& figures_;
};

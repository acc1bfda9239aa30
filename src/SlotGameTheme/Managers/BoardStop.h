#pragma once

#include "engine/core/Scheduler.h"
#include "engine/core/Value.h"
#include "src/SlotGameTheme/Common/ReelRecords.h"

class SlotBoardManager;

/// Brings a board's reels to rest on the server's result: not behind a popup, later for the sake of suspense,
/// and sooner when the player or auto spin is in a hurry.
class BoardStop {
public:
    explicit BoardStop(SlotBoardManager& board) : board_(board) {}

    /// Before the reels move: a spin without a result ends on what is shown now.
    void onSpinStart();
    /// The result is there. While a popup is open, the reels go on turning.
    void stopWhenFree();
    /// The player or auto spin does not wait any longer. Forced, the reels show their result at once.
    void fastStop(bool is_force);
    /// Nothing comes any more.
    void end();

private:
    void stop();
    double startSpecialType();
    std::vector<std::pair<int, ColumnStopConfig>> getStopConfig(double elapsed, double delay);
    void offerFastStop(double delay);

    SlotBoardManager& board_;
    Value shownBefore_; // keys by column and row
    Scheduler::Id popupWait_ = 0;
};

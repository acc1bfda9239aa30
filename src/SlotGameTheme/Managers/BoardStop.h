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

    /// Call before the reels move: saves the shown symbols, on which a spin without a result ends.
    void onSpinStart();
    /// Stops on the result that has arrived. While a popup is open, the reels keep turning.
    void stopWhenFree();
    /// Stops early, for the player or auto spin. With `is_force`, the reels show their result at once.
    void fastStop(bool is_force);
    /// Cancels any pending stop.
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

#pragma once

#include "src/SlotGameTheme/Common/BaseSlotCol.h"
#include "src/SlotGameTheme/Common/FrameSmoother.h"
#include "src/SlotGameTheme/Common/ReelOwner.h"

#include <map>

/// The reels of a board: makes them as the board node's `slotBoardConfig` says, moves them, and starts and
/// stops them together. Columns count from 1.
class BaseSlotReel : public Node {
public:
    /// Makes the reels as a child of the board node.
    static BaseSlotReel& make(ReelOwner& slotBoardManager, const Value& slotBoardConfig, Node& boardNode,
                              const std::shared_ptr<const ThemeArt>& art);

    /// Null once the manager is gone.
    ReelOwner* slotBoardManager() const { return slotBoardManager_; }
    int columnCount() const { return static_cast<int>(spins_.size()); }
    /// Null for a column that the board does not have.
    BaseSlotCol* spins(int col) const;

    /// Shows the board, and moves its reels unless it is only shown.
    void Active(bool onlyShowBoard = false);
    /// Ends a spin where it is. Unless it stays visible, the board is hidden and its reels go back to their
    /// places.
    void DeActive(bool notHideBoard = false);
    bool isActive() const { return isActive_; }

    // --- A spin ---
    /// Starts a spin; ignored while one is under way. Columns that are not in the list stay as they are.
    void spin(const std::vector<std::pair<int, ColumnSpinConfig>>& spinOrders);
    /// Once a spin, with the server's lists of keys by column. `endCallFunc` is called when all reels rest.
    void stop(const std::vector<std::pair<int, ColumnStopConfig>>& stopOrders, const Value& stopItemList,
              const Value& uplist, const Value& downlist, std::function<void()> endCallFunc);
    using Node::stop;
    /// Columns that could not take their stop yet try again.
    void recoverStop();
    /// Every column shows its result at once.
    void fastStop();
    /// Columns that were to stop together still do, but the groups follow each other quickly. Forced, they
    /// show their result at once; else they land as usual, and those that are landing are left alone.
    void fastStopByEachReel(bool is_force);
    bool isRunning() const { return running_; }

    // --- One-shot callbacks of a column. Set them after stop(), which clears them. ---
    struct StopCalls {
        std::function<void()> begCallFunc = {}; // its landing begins; a fast stop has no landing
        std::function<void()> endCallFunc = {}; // it has come to rest
    };
    std::map<int, StopCalls> stopCallConfig;
    void cleanStopState() { stopCallConfig.clear(); }
    /// Called by the columns.
    void onBegStop(int col) { callOnce(col, &StopCalls::begCallFunc); }
    void onEndStop(int col) { callOnce(col, &StopCalls::endCallFunc); }

    // --- All columns, or one ---
    /// Sets the direction of all columns. Only at rest.
    void resetSpinPivotData(const ColumnSpinConfig& config = {});
    /// A new `row` count or `cellHeight` by column; takes effect at the next spin or reset.
    void resetSpinLayerInfo(const Value& data);
    /// Strips of keys by column; each column enters its strip at a random place.
    void resetFakeReel(const Value& new_reel);
    void resetStopItemList(const Value& stopItemList);
    void refreshCellsZOrder(int col = 0);
    void refreshCellsZOrderFromBottom(int col = 0);
    void stopChildActions();
    void setSymbolStatus(bool visible);
    void resetBoard();
    /// Columns fade with all that is in them, and come back.
    void setReelOpacityDown(const std::vector<int>& list, double time, int opacity);
    void setReelOpacityUp(const std::vector<int>& list, double time) { setReelOpacityDown(list, time, 255); }

private:
    void addColumn(const Value& column, Node& boardNode, const std::shared_ptr<const ThemeArt>& art);
    void eachColumn(const std::function<void(BaseSlotCol&)>& call);
    void callOnce(int col, std::function<void()> StopCalls::*which);
    void update(double seconds) override;
    void checkDealWithReelStop();

    friend ReelOwner::~ReelOwner();
    ReelOwner* slotBoardManager_ = nullptr;
    Handle<Node> boardNode_;
    std::vector<Handle<BaseSlotCol>> spins_;
    FrameSmoother smoother_;
    bool isActive_ = false, running_ = false, stopping_ = false;
    std::function<void()> endCallFunc_;
};

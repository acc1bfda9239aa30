#pragma once

#include "src/SlotGameTheme/Common/ReelMotion.h"
#include "src/SlotGameTheme/Common/ReelRing.h"

/// A reel as arithmetic: it rolls, takes its result in and comes to rest, without knowing of nodes. A
/// subclass shows what the ring says.
class ReelCore {
public:
    ReelCore(int colid, int rows, double cellHeight);
    virtual ~ReelCore() = default;

    int colid() const { return colid_; }
    ReelStatus getCurStatus() const { return status_; }
    const ReelRing& ring() const { return ring_; }
    bool isInverseReel() const { return ring_.isInverse(); }

    // --- Rolling ---
    /// Only at rest. Rolls until it is stopped.
    void spin(const ColumnSpinConfig& config);
    /// One frame.
    void updateCallFunc(double seconds);
    void AddActions(const std::vector<ReelAction>& actions);
    /// The motion ends where it is, and with it a stop that was still to come.
    void clearActions();
    /// At rest: the way that the next spin takes.
    void resetSpinPivotData(const ColumnSpinConfig& config) { ring_.setInverse(config.inverse); }
    /// Counts from the next spin or reset on.
    void resetSpinColInfo(int rows, double cellHeight) { ring_.resize(rows, cellHeight); }
    /// At rest at once, each cell in its first place.
    void resetCol();

    // --- Symbols ---
    /// What the reel shows while it rolls; each spin enters the strip at a random place.
    void resetFakeReel(std::vector<int> strip);
    void setCurrentFakeReelIndex(int position);
    /// The next symbol to come in.
    int getNextSprite();

    // --- Stopping ---
    /// While rolling: lands on the result after the delay.
    void stop(const ColumnStopConfig& config, ColumnResult result);
    /// Shows the result at once; only the bounce is left. Not before there is a result.
    void fastStop();
    /// The same after so many of the order's quickStopDelay.
    void fastStopByForce(int index);
    /// Begins the landing after so many of the order's autoStopDelay, in place of its own delay.
    void fastStopSingleReel(int index);
    /// What a stop that is still to come shows.
    void resetStopItemList(std::vector<int> rows) { result_.itemList = std::move(rows); }
    double stopDelay() const { return stopConfig_.stopDelay; }
    bool isStopPending() const { return onDelayStopSchedule_; }
    /// So many symbols pass before the result comes in; half of them in a turbo spin.
    int getExtraSymbolCount() const { return extraSymbolCount_; }
    void setExtraSymbolCount(int count) { extraSymbolCount_ = count; }
    /// From the order to the rest: rolls on, and needs a new order or a fast stop once it is released.
    void setWaitingStatus();
    bool isWaitingStatus() const { return status_ == ReelStatus::waiting; }
    void recoverLastStatus();

protected:
    virtual void showSymbol(int cell, int key) = 0;
    /// A cell has come to the window, above those that follow it.
    virtual void cellEntered(int cell) = 0;
    virtual void cellsMoved(double distance) = 0;
    virtual void cellsJumped(double distance) = 0;

    virtual void onSpinStarted() {}
    virtual void onSymbolRolled(int /*key*/) {}
    virtual void onLanding() {}
    /// The result is in place but for the bounce.
    virtual void onFallBottom(bool /*isFast*/) {}
    virtual void onRest() {}

    /// Moves the reel from outside, at rest; fixResult() ends it.
    void shift(double distance);
    void fixResult() { ring_.settle(); }

private:
    struct Order {
        ColumnStopConfig config;
        ColumnResult result;
    };

    void countDelays(double seconds);
    void roll(double distance);
    std::optional<int> popResult();
    void accept(Order order);
    void onReelStartStop();
    void normalStop();
    void normalStop2();
    double getStopDistance() const;
    int extraCount() const { return stopConfig_.turbo ? extraSymbolCount_ / 2 : extraSymbolCount_; }
    void parseNormalBounceDown();
    void reachBottom();
    void rest();
    void jumpToResult();

    int colid_;
    ReelStatus status_ = ReelStatus::stop, lastCurStatus_ = ReelStatus::stop;
    ReelRing ring_;
    ReelMotion motion_;

    std::vector<int> currentFakeReel_;
    size_t fakeReelIndex_ = 0;

    ColumnStopConfig stopConfig_;
    ColumnResult result_;
    std::optional<Order> heldBack_; // came before the reel moved
    bool hasOrder_ = false, onDelayStopSchedule_ = false;
    double delayTotalTime_ = 0;
    std::optional<double> untilFastStop_;
    int extraSymbolCount_ = 6;
    int landed_ = -1; // symbols that came in since the landing began; -1 while none are of the result
};

#pragma once

#include "src/SlotGameTheme/Common/ReelMotion.h"
#include "src/SlotGameTheme/Common/ReelRing.h"

#include <cmath>

/// The arithmetic of a reel, without nodes: it rolls, takes its result in and comes to rest. A subclass draws
/// the ring's cells.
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
    /// Advances the reel by one frame.
    void updateCallFunc(double seconds);
    void AddActions(const std::vector<ReelAction>& actions);
    /// Ends the motion where it is, and cancels a pending stop.
    void clearActions();
    /// Sets the direction of the next spin. Only at rest.
    void resetSpinPivotData(const ColumnSpinConfig& config) { ring_.setInverse(config.inverse); }
    /// Takes effect at the next spin or reset.
    void resetSpinColInfo(int rows, double cellHeight) { ring_.resize(rows, cellHeight); }
    /// Stops at once and puts each cell in its initial place.
    void resetCol();

    // --- Symbols ---
    /// What the reel shows while it rolls; each spin enters the strip at a random place.
    void resetFakeReel(std::vector<int> strip);
    void setCurrentFakeReelIndex(int position);
    void addCurrentFakeReelIndex();
    /// The next symbol to come in.
    int getNextSprite();

    // --- Stopping ---
    /// While rolling: lands on the result after the delay.
    void stop(const ColumnStopConfig& config, ColumnResult result);
    /// Tries a stop once more that came before the reel moved.
    void recoverStop();
    /// Shows the result at once, leaving only the bounce. Does nothing before there is a result.
    void fastStop();
    /// As fastStop(), after `index` times the stop's quickStopDelay.
    void fastStopByForce(int index);
    /// Begins the landing after `index` times the stop's autoStopDelay, in place of its own delay.
    void fastStopSingleReel(int index);
    /// Replaces the rows that a fast stop shows. A normal landing keeps those of the stop order.
    void resetStopItemList(std::vector<int> rows) { fastStopRows_ = std::move(rows); }
    /// Speeds a stop record up by the device's setting "theme_acceleration"; its delay stays.
    static void handleStopConfig(ColumnStopConfig& stopConfig);
    double stopDelay() const { return stopConfig_.stopDelay; }
    bool isStopPending() const { return onDelayStopSchedule_; }
    /// How many symbols pass before the result comes in; half as many in a turbo spin.
    int getExtraSymbolCount() const { return extraSymbolCount_; }
    void setExtraSymbolCount(int count) { extraSymbolCount_ = count; }
    /// Suspends a pending stop: the reel rolls on and, once released, needs a new stop() or a fast stop.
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

    /// Points a second, whichever way; 0 unless the reel rolls by itself.
    double speed() const { return motion_.isActing() ? std::abs(motion_.speed()) : 0; }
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
    std::vector<int> fastStopRows_;
    std::optional<Order> heldBack_; // a stop that came before the reel moved
    bool hasOrder_ = false, onDelayStopSchedule_ = false;
    double delayTotalTime_ = 0;
    std::optional<double> untilFastStop_;
    int extraSymbolCount_ = 6;
    int landed_ = -1; // symbols that came in since the landing began; -1 while none are of the result
};

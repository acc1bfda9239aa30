/*
 * Drives a reel from spin() to rest(). A spin queues a ramp and an endless roll, and
 * updateCallFunc() turns the frame's time into distances, has the ring bring cells round and asks
 * getNextSprite() for their symbols. A stop order first waits out its delay, then replaces the
 * roll with a landing and a bounce, whose callbacks move the status on to downbounce and stop.
 * From the start of the landing, landed_ makes symbols come from the result instead of the strip.
 * A fast stop skips the landing and goes straight to the bounce.
 */
#include "src/SlotGameTheme/Common/ReelCore.h"

#include "engine/core/Random.h"
#include "engine/io/Store.h"

#include <limits>

namespace {

constexpr double kLeastRoll = 0.3; // from a stop order to the landing
constexpr double kShortestLanding = 0.05;

/// The key at a place of a list, from 0 on, if it has one there.
std::optional<int> keyAt(const std::vector<int>& keys, int place)
{
    if (place < 0 || place >= static_cast<int>(keys.size())) return {};
    return keys[static_cast<size_t>(place)];
}

} // namespace

ReelCore::ReelCore(int colid, int rows, double cellHeight)
    : colid_(colid), ring_(rows, cellHeight), motion_(colid)
{
}

// --- Rolling ---

void ReelCore::spin(const ColumnSpinConfig& config)
{
    if (config.locked || status_ != ReelStatus::stop) return;
    clearActions();
    untilFastStop_.reset();
    heldBack_.reset();
    // Keeps a fast stop in this spin from showing the previous result.
    hasOrder_ = false;
    resetSpinPivotData(config);
    // Clearing the motion keeps its speed, and the first ramp is computed from the speed it finds.
    motion_.setSpeed(0);
    motion_.add({.endSpeed = config.maxSpeed,
                 .totalTime = config.speedUpTime,
                 .accelerationTime = config.speedUpTime});
    // Has no end of its own; clearActions() drops it when a landing or a fast stop begins.
    motion_.add({.endSpeed = config.maxSpeed, .totalTime = std::numeric_limits<double>::infinity()});
    status_ = ReelStatus::running;
    onSpinStarted();
}

void ReelCore::AddActions(const std::vector<ReelAction>& actions)
{
    for (const ReelAction& action : actions) motion_.add(action);
}

void ReelCore::clearActions()
{
    motion_.clear();
    onDelayStopSchedule_ = false;
}

void ReelCore::resetCol()
{
    clearActions();
    untilFastStop_.reset();
    status_ = ReelStatus::stop;
    landed_ = -1;
    ring_.reset();
    cellsMoved(0);
}

void ReelCore::updateCallFunc(double seconds)
{
    // A part may end inside the frame: advance() takes off the time it used, and the next part
    // gets the rest.
    while (seconds > 0) {
        countDelays(seconds);
        if (!motion_.begin()) return;
        double distance = motion_.advance(seconds);
        // Speeds are negative in both directions, so the sign is turned here for a ring that moves
        // upwards.
        if (distance != 0) roll(ring_.isInverse() ? -distance : distance);
        motion_.end();
        recoverStop();
    }
}

void ReelCore::countDelays(double seconds)
{
    if (untilFastStop_ && (*untilFastStop_ -= seconds) <= 0) fastStop();
    if (!onDelayStopSchedule_) return;
    delayTotalTime_ += seconds;
    // A reel that still gains speed would land at a crawl.
    if (delayTotalTime_ <= stopConfig_.stopDelay || motion_.isGainingSpeed()) return;
    onDelayStopSchedule_ = false;
    onReelStartStop();
}

void ReelCore::roll(double distance)
{
    ring_.shift(distance);
    // A bounce runs against the rolling direction and must not bring in cells. In a long frame
    // several cells can be due, hence the loop.
    bool isBouncing = (distance > 0) != ring_.isInverse();
    while (!isBouncing && ring_.isDue()) {
        ring_.turn();
        showSymbol(ring_.incoming(), getNextSprite());
        cellEntered(ring_.currentIndex());
    }
    cellsMoved(distance);
}

void ReelCore::shift(double distance)
{
    ring_.shift(distance);
    cellsMoved(distance);
}

// --- Symbols ---

void ReelCore::resetFakeReel(std::vector<int> strip)
{
    currentFakeReel_ = std::move(strip);
    if (currentFakeReel_.empty()) return;
    fakeReelIndex_ =
        static_cast<size_t>(Random::shared().whole(0, static_cast<int64_t>(currentFakeReel_.size()) - 1));
}

void ReelCore::setCurrentFakeReelIndex(int position)
{
    // Positions count from 1 and wrap around: 12 on a strip of 10 gives index 1. Zero and below
    // are ignored.
    if (position > 0 && !currentFakeReel_.empty())
        fakeReelIndex_ = static_cast<size_t>(position - 1) % currentFakeReel_.size();
}

void ReelCore::addCurrentFakeReelIndex()
{
    if (!currentFakeReel_.empty()) fakeReelIndex_ = (fakeReelIndex_ + 1) % currentFakeReel_.size();
}

int ReelCore::getNextSprite()
{
    // The result goes first. Where it has no key the strip fills in, and without a strip a random
    // key does.
    int key = 0;
    if (auto result = popResult()) {
        key = *result;
    } else if (currentFakeReel_.empty()) {
        key = static_cast<int>(Random::shared().whole(2, 8));
    } else {
        key = currentFakeReel_[fakeReelIndex_];
        addCurrentFakeReelIndex();
    }
    onSymbolRolled(key);
    return key;
}

/// First what lies beyond the window, from its far end on, then the rows, then the cell before them.
std::optional<int> ReelCore::popResult()
{
    if (landed_ < 0) return {};
    // With 6 extra symbols and 3 rows, turning downwards, symbols 0 to 5 take downList[5] to [0],
    // 6 to 8 take itemList[2] to [0], and 9 takes upList[0]. The count goes on even where a key is
    // missing, so the rows stay aligned.
    int place = landed_++ - extraCount();
    if (place < 0) return keyAt(result_.downList, -place - 1);
    if (place < ring_.rows())
        return keyAt(result_.itemList, ring_.isInverse() ? place : ring_.rows() - 1 - place);
    return keyAt(result_.upList, place - ring_.rows());
}

// --- Stopping ---

void ReelCore::stop(const ColumnStopConfig& config, ColumnResult result)
{
    if (status_ != ReelStatus::running) return;
    if (motion_.isActing())
        accept({config, std::move(result)});
    else
        heldBack_ = {config, std::move(result)};
}

void ReelCore::recoverStop()
{
    if (!heldBack_) return;
    Order order = std::move(*heldBack_);
    // Emptied before the retry, because stop() may hold the order back again.
    heldBack_.reset();
    stop(order.config, std::move(order.result));
}

void ReelCore::handleStopConfig(ColumnStopConfig& stopConfig)
{
    // At least 1, so the setting can't slow the landing or divide by zero. A factor of 2 makes 0.4
    // s into 0.2 s.
    auto factor = std::max<double>(1, static_cast<double>(Store::shared().integer("theme_acceleration", 1)));
    stopConfig.maxSpeed *= factor;
    stopConfig.speedDownTime /= factor;
    stopConfig.downBounceTime /= factor;
}

void ReelCore::accept(Order order)
{
    // Must come before the schedule is set below, since clearActions() also cancels a pending
    // stop.
    if (order.config.ClearAction) clearActions();
    AddActions(order.config.actions);
    stopConfig_ = std::move(order.config);
    result_ = std::move(order.result);
    // A separate copy, so that resetStopItemList() leaves the normal landing alone.
    fastStopRows_ = result_.itemList;
    hasOrder_ = true;
    stopConfig_.stopDelay += kLeastRoll;
    // Beyond that another cell would stand for the row.
    stopConfig_.downBounce = std::min(stopConfig_.downBounce, ring_.cellHeight() / 2);
    delayTotalTime_ = 0;
    onDelayStopSchedule_ = true;
}

void ReelCore::onReelStartStop()
{
    // For a reel that is waiting when the delay runs out, the order is spent: countDelays() has
    // already switched the schedule off.
    if (status_ != ReelStatus::running) return;
    // Drops the roll but keeps its speed, from which the landing is computed.
    clearActions();
    status_ = ReelStatus::stopping;
    onLanding();
    landed_ = 0;
    stopConfig_.stopType == 5 ? normalStop2() : normalStop();
    parseNormalBounceDown();
}

/// How far the strip moves until the last symbol that came in has left room for the result below itself,
/// and for the bounce. Below 0, like the speeds.
double ReelCore::getStopDistance() const
{
    // Turning downwards with cells of 100, 6 extra symbols, a bounce of 10 and the incoming cell
    // at 450, the distance is -450 - 650 - 10 = -1110. That cell ends at -660, and the bottom row,
    // 7 cells above it, at 40: its place at 50 less the bounce.
    double aim = ring_.height(ring_.incoming()), h = ring_.cellHeight();
    double beyond = (extraCount() + 0.5) * h + stopConfig_.downBounce;
    return ring_.isInverse() ? aim - ring_.rows() * h - beyond : -aim - beyond;
}

/// Nine tenths of the way at full speed, the rest slowing down to half of it.
void ReelCore::normalStop()
{
    // The slow part averages three quarters of the speed. For -1110 at -2400 a second, -999 takes
    // about 0.416 s and the last -111, at -1800 on average, about 0.062 s. The speed must not be 0
    // here.
    double speed = motion_.speed(), slow = getStopDistance() / 10, fast = getStopDistance() - slow;
    double slowTime = 2 * slow / (1.5 * speed);
    motion_.add({.endSpeed = speed, .totalTime = fast / speed});
    motion_.add({.endSpeed = speed / 2,
                 .totalTime = slowTime,
                 .acceleration = -speed / 2 / slowTime,
                 .endFun = [this](int) { reachBottom(); }});
}

/// The whole way in a given time.
void ReelCore::normalStop2()
{
    // The end speed follows from distance = mean speed * time: -1110 in 0.5 s from -2400 gives
    // -4440 + 2400 = -2040. The lower bound matters because a turbo stop can bring speedDownTime
    // below 0.
    double speed = motion_.speed(), time = std::max(stopConfig_.speedDownTime, kShortestLanding);
    double end = 2 * getStopDistance() / time - speed;
    motion_.add(
        {.endSpeed = end, .totalTime = time, .acceleration = (end - speed) / time, .endFun = [this](int) {
             reachBottom();
         }});
}

void ReelCore::reachBottom()
{
    status_ = ReelStatus::downbounce;
    onFallBottom(false);
}

void ReelCore::parseNormalBounceDown()
{
    // Slowing evenly to 0 covers half of begin speed * time, hence the factor 2: a bounce of 10 in
    // 5/60 s starts at 240. The speed is positive, so the reel moves back.
    double time = stopConfig_.downBounceTime;
    motion_.add({.endSpeed = 0,
                 .totalTime = time,
                 .accelerationTime = time,
                 .beginSpeed = 2 * stopConfig_.downBounce / time});
    // A part without length, whose begin callback runs rest() once the bounce is over.
    motion_.add({.delay = true, .beginFun = [this](int) { rest(); }});
}

void ReelCore::rest()
{
    status_ = ReelStatus::stop;
    landed_ = -1;
    // The current cell still lies outside the window after a normal landing; this must be put
    // right before onRest() hands over a resting reel.
    ring_.settle();
    onRest();
}

void ReelCore::fastStop()
{
    untilFastStop_.reset();
    bool isOnTheWay = status_ == ReelStatus::running || status_ == ReelStatus::stopping;
    if (!isOnTheWay || !hasOrder_) return;
    status_ = ReelStatus::downbounce;
    landed_ = -1;
    // Leaves the bounce as the next part to run.
    clearActions();
    jumpToResult();
    parseNormalBounceDown();
    onFallBottom(true);
}

/// Puts the rows where they are at the end of a landing, one bounce beyond their places.
void ReelCore::jumpToResult()
{
    int rows = ring_.rows(), current = ring_.currentIndex();
    double h = ring_.cellHeight(), edge = ring_.isInverse() ? 0 : rows * h;
    auto show = [this](int cell, std::optional<int> key) {
        if (key) showSymbol(cell, *key);
    };
    show(current, keyAt(result_.downList, 0));
    show(ring_.isInverse() ? ring_.next(current) : ring_.before(current), keyAt(result_.downList, 1));
    // Brings the old current cell half a cell plus the bounce beyond the window. With 3 rows of
    // 100, a bounce of 10 and that cell at 320, this is 20 + 350 + 10 = 380: it ends at -60 and
    // the new bottom row at 40.
    double distance = std::abs(ring_.height(current) - edge) + (rows + 0.5) * h + stopConfig_.downBounce;
    for (int i = 0; i < rows; ++i) {
        ring_.turn();
        // Cells come in from the far row on, so a ring turning downwards gets its bottom row
        // first.
        show(ring_.currentIndex(), keyAt(fastStopRows_, ring_.isInverse() ? i : rows - 1 - i));
        cellEntered(ring_.currentIndex());
    }
    show(ring_.incoming(), keyAt(result_.upList, 0));
    if (!ring_.isInverse()) distance = -distance;
    ring_.shift(distance);
    cellsJumped(distance);
}

void ReelCore::fastStopByForce(int index)
{
    // Counted down in countDelays(), so even index 0 waits for the next update. At 0.05, index 2
    // waits 0.1 s.
    untilFastStop_ = index * stopConfig_.quickStopDelay;
}

void ReelCore::fastStopSingleReel(int index)
{
    // The delay starts anew, without the 0.3 s that accept() added. A landing that has begun keeps
    // its timing, as its parts are already queued.
    delayTotalTime_ = 0;
    stopConfig_.stopDelay = index * stopConfig_.autoStopDelay;
    stopConfig_.speedDownTime = stopConfig_.autoSpeedDownTime.value_or(1.2 * stopConfig_.speedDownTime);
}

void ReelCore::setWaitingStatus()
{
    bool isOnTheWay = status_ == ReelStatus::running || status_ == ReelStatus::stopping;
    if (!isOnTheWay || !hasOrder_) return;
    lastCurStatus_ = status_;
    status_ = ReelStatus::waiting;
}

void ReelCore::recoverLastStatus()
{
    if (isWaitingStatus()) status_ = lastCurStatus_;
}

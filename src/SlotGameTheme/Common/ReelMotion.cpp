/*
 * Plays queued ramps one after another: the caller repeats begin(), advance() and end() until the
 * frame's time is used up. The speed carries over between parts and survives clear(), so a part
 * without a beginSpeed continues from the last one.
 */
#include "src/SlotGameTheme/Common/ReelMotion.h"

void ReelMotion::clear()
{
    queue_.clear();
    isActing_ = false;
}

bool ReelMotion::begin()
{
    if (isActing_ || queue_.empty()) return isActing_;
    action_ = std::move(queue_.front());
    queue_.erase(queue_.begin());
    time_ = acceleration_ = 0;
    isActing_ = true;
    isPrepared_ = isOver_ = false;
    // Whoever is called may clear the queue and fill it anew.
    if (auto begin = std::move(action_.beginFun)) begin(col_);
    return isActing_;
}

double ReelMotion::advance(double& seconds)
{
    double used = seconds;
    time_ += seconds;
    isOver_ = time_ >= action_.totalTime;
    // Only the time up to the part's end counts: at 0.09 of 0.10 s, a frame of 0.03 uses 0.01 and
    // leaves 0.02.
    if (isOver_) used -= time_ - action_.totalTime;
    seconds -= used;
    return action_.delay ? 0 : move(used);
}

void ReelMotion::end()
{
    if (!isActing_ || !isOver_) return;
    // Set before the callback, which may clear or refill the queue.
    isActing_ = false;
    if (auto end = std::move(action_.endFun)) end(col_);
}

void ReelMotion::prepare()
{
    isPrepared_ = true;
    if (action_.beginSpeed) speed_ = *action_.beginSpeed;
    if (action_.acceleration)
        acceleration_ = *action_.acceleration;
    else if (action_.accelerationTime && *action_.accelerationTime > 0)
        acceleration_ = (action_.endSpeed - speed_) / *action_.accelerationTime;
    if (acceleration_ == 0) speed_ = action_.endSpeed;
}

double ReelMotion::move(double seconds)
{
    if (!isPrepared_) prepare();
    double before = speed_;
    speed_ += acceleration_ * seconds;
    if ((acceleration_ > 0 && speed_ > action_.endSpeed) ||
        (acceleration_ < 0 && speed_ < action_.endSpeed)) {
        speed_ = action_.endSpeed;
        acceleration_ = 0;
    }
    // The mean of both speeds gives the exact distance while the acceleration is constant.
    return (before + speed_) / 2 * seconds;
}

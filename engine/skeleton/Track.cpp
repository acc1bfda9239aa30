/*
 * Keeps the times of one track and blends its animations into a pose. play() and queue() fill two
 * lists: playing_, whose last entry is the current animation while older ones fade out under it,
 * and waiting_. advance() moves time on, takes over waiting entries when their start is reached
 * and collects notices; apply() only reads the times it left.
 */
#include "engine/skeleton/Track.h"

#include <algorithm>
#include <cmath>

namespace skeleton {
namespace {

constexpr double kTiny = 1e-6;   // frames do not add up exactly
constexpr size_t kMostFades = 4; // one over the other

} // namespace

/// How often the animation has completed.
double Track::Playing::passes(double at) const
{
    // A loop of 2 seconds has 2 passes at 5 seconds. Without a loop the result is 0 or 1, and an
    // animation of no length completes only once some time has passed.
    double duration = animation->duration;
    if (!loop || duration <= 0) return at > 0 && at + kTiny >= duration ? 1 : 0;
    return std::floor((at + kTiny) / duration);
}

double Track::Playing::position(double at) const
{
    double duration = animation->duration;
    if (!loop) return std::min(at, duration);
    // At 5 seconds a loop of 2 is at 1. Just short of a full round, kTiny already counts the pass
    // and the difference falls slightly below 0, hence the clamp.
    return std::clamp(at - passes(at) * duration, 0.0, duration);
}

void Track::play(const Animation& animation, bool loop, double fade)
{
    waiting_.clear();
    // Without a fade nothing older may stay. So each entry behind the first has a fade above 0, by
    // which apply() divides.
    if (fade <= 0) playing_.clear();
    if (playing_.size() >= kMostFades) playing_.erase(playing_.begin());
    playing_.push_back({&animation, loop, fade});
    isStopped_ = false;
}

void Track::queue(const Animation& animation, bool loop, double delay, double fade)
{
    if (!current()) return play(animation, loop, fade);
    double start = delay;
    if (delay <= 0) {
        const Playing& before = waiting_.empty() ? playing_.back() : waiting_.back();
        // The start counts from the beginning of the animation before. A loop of 2 seconds that is
        // at 5 has 2 passes, so the next starts at 2 * 3 = 6.
        start = before.animation->duration * (before.loop ? before.passes(before.time) + 1 : 1);
    }
    waiting_.push_back({&animation, loop, fade, start});
}

void Track::stop()
{
    waiting_.clear();
    isStopped_ = true;
}

void Track::release()
{
    if (isStopped_) playing_.clear();
}

bool Track::isMoving() const
{
    if (!current()) return false;
    const Playing& newest = playing_.back();
    bool repeats = newest.loop && newest.animation->duration > 0;
    return repeats || !waiting_.empty() || playing_.size() > 1 || newest.passes(newest.time) == 0;
}

void Track::advance(double seconds, std::vector<Notice>& notices)
{
    if (!current()) return;
    while (!waiting_.empty() && playing_.back().time + seconds + kTiny >= waiting_.front().start) {
        // The frame is split at the start: at 1.9 with a start of 2 and 0.3 seconds to go, the old
        // animation gets 0.1 and the new one 0.2. A start already passed gives 0.
        double before = std::clamp(waiting_.front().start - playing_.back().time, 0.0, seconds);
        step(before, notices);
        seconds -= before;
        if (waiting_.front().fade <= 0) playing_.clear();
        playing_.push_back(waiting_.front());
        waiting_.erase(waiting_.begin());
    }
    step(seconds, notices);
    // From the newest down, the first one fully faded in hides all before it, so those go.
    for (size_t i = playing_.size(); i-- > 1;)
        if (playing_[i].time >= playing_[i].fade) {
            playing_.erase(playing_.begin(), playing_.begin() + static_cast<long>(i));
            break;
        }
}

void Track::step(double seconds, std::vector<Notice>& notices)
{
    Playing& newest = playing_.back();
    double from = newest.position(newest.time), passes = newest.passes(newest.time);
    for (Playing& playing : playing_) playing.time += seconds;
    double to = newest.position(newest.time);
    // With no round completed, only the events in between are told. Otherwise those up to the end
    // come first; the added 1 includes an event at the very end, as `to` is exclusive.
    if (newest.passes(newest.time) == passes) return tellEvents(*newest.animation, from, to, notices);
    // A long frame may hold many loops; each thing is told once.
    tellEvents(*newest.animation, from, newest.animation->duration + 1, notices);
    notices.push_back({&newest.animation->name, true, this});
    // The new round is told only up to where this step began, so no event comes twice. In a loop
    // of 2, going from 1.7 by 2.1 ends at 1.8, but this stops at 1.7.
    if (newest.loop) tellEvents(*newest.animation, 0, std::min(from, to), notices);
}

/// Those from `from` on and before `to`.
void Track::tellEvents(const Animation& animation, double from, double to, std::vector<Notice>& notices) const
{
    for (const Animation::Event& event : animation.events)
        if (event.time >= from && event.time < to) notices.push_back({&event.name, false, this});
}

void Track::apply(Pose& pose, Pose& before, Pose& target, size_t rotations) const
{
    if (playing_.empty()) return;
    if (playing_.size() > 1) before = pose;
    const Playing& first = playing_.front();
    first.animation->apply(static_cast<float>(first.position(first.time)), pose);
    for (size_t i = 1; i < playing_.size(); ++i) {
        const Playing& next = playing_[i];
        // Each newer animation is applied to the pose as the lower tracks left it, not to the mix
        // so far, and then faded in by its share: 0.1 of 0.4 seconds is a quarter.
        target = before;
        next.animation->apply(static_cast<float>(next.position(next.time)), target);
        pose.fade(target, static_cast<float>(std::min(1.0, next.time / next.fade)), rotations);
    }
}

} // namespace skeleton

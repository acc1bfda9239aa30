#pragma once

#include "engine/skeleton/Animation.h"

namespace skeleton {

/// One animation track of a skeleton: the current animation, those it still fades from, and the queued ones.
/// An animation that has ended holds its last pose.
class Track {
public:
    /// Something to tell the skeleton's owner: an event's name, or that of an animation that completed.
    struct Notice {
        const std::string* name;
        bool isEnd;
        const Track* track;
    };

    /// `fade` is the cross-fade time from the previous animation, in seconds.
    void play(const Animation& animation, bool loop, double fade);
    /// `delay` counts from the start of the animation before; 0 means when it ends, or the loop that it is
    /// in.
    void queue(const Animation& animation, bool loop, double delay, double fade);
    /// Stands still as it is until something else is played.
    void stop();
    /// If the track was stopped, it no longer affects the pose.
    void release();

    const Animation* current() const
    {
        return isStopped_ || playing_.empty() ? nullptr : playing_.back().animation;
    }
    /// The one that will play last.
    const Animation* last() const { return waiting_.empty() ? current() : waiting_.back().animation; }
    /// False once time changes nothing any more.
    bool isMoving() const;
    void advance(double seconds, std::vector<Notice>& notices);
    /// Writes into `pose`; `before` and `target` are scratch space.
    void apply(Pose& pose, Pose& before, Pose& target, size_t rotations) const;

private:
    struct Playing {
        const Animation* animation;
        bool loop;
        double fade;
        double start = 0; // in seconds of the animation before
        double time = 0;

        double passes(double at) const;
        double position(double at) const;
    };

    void step(double seconds, std::vector<Notice>& notices);
    void tellEvents(const Animation& animation, double from, double to, std::vector<Notice>& notices) const;

    std::vector<Playing> playing_; // oldest first
    std::vector<Playing> waiting_;
    bool isStopped_ = false;
};

} // namespace skeleton

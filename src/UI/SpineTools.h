#pragma once

#include "engine/skeleton/Skeleton.h"

#include <optional>

/// Skeletons that code puts on the screen to play something.
namespace SpineTools {

struct Spine {
    std::string file;
    std::string animateName = "animation";
    Vec2 pos;
    int zOrder = 0;
    bool isLoop = false;
    std::optional<bool> isRetain; // whether it stays once the animation is over; loops do, others do not
    double timeScale = 1;
    std::function<void(Skeleton&)> completeCallback; // each time the animation is over
    double callbackDelay = 0;
};
/// Returns null and logs when the file is missing; no callback is called then.
Skeleton* addSpineAnimation(Node& parent, const Spine& spine);

/// Plays an animation once on an existing skeleton, and calls back at its end.
void playAnimationDelayCallback(Skeleton& skeleton, const std::string& animation,
                                std::function<void()> callback);
/// Starts an animation from the setup pose.
void spChangeAnimation(Skeleton& skeleton, const std::string& animation, bool loop);

} // namespace SpineTools

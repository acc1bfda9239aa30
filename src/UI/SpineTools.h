#pragma once

#include "engine/skeleton/Skeleton.h"

#include <optional>

/// Skeletons that code puts on the screen to play something.
namespace SpineTools {

/// Makes a skeleton. A missing file gives null and is reported with its package: to the analytics service, or
/// in debug runs as an error.
std::shared_ptr<Skeleton> load(const std::string& file);
/// The texture of a skeleton: the picture of the same name, else the first page of its atlas, else "".
std::string getSpinePng(std::string_view skeletonFile);

struct Spine {
    std::string file;
    std::string animateName = "animation";
    Vec2 pos;
    int zOrder = 0;
    bool isLoop = false;
    std::optional<bool> isRetain; // whether it stays once the animation is over; loops do, others do not
    double timeScale = 1;
    /// Called each time an animation or a loop of it is over.
    std::function<void(Skeleton&, const std::string& animation)> completeCallback;
    double callbackDelay = 0; // a delayed call is dropped when the skeleton is removed first
};
/// Returns null when the file is missing (see load()); no callback is called then.
Skeleton* addSpineAnimation(Node& parent, const Spine& spine);

/// Plays an animation once on an existing skeleton, and calls back at its end.
void playAnimationDelayCallback(Skeleton& skeleton, const std::string& animation,
                                std::function<void()> callback);
/// Starts an animation from the setup pose.
void spChangeAnimation(Skeleton& skeleton, const std::string& animation, bool loop);

} // namespace SpineTools

#pragma once

#include "src/Themes/GrimvaleScenery/SceneryHost.h"

namespace grimvale {

/// What plays over the wheel when it has stopped: light, particles, and in the middle what was won.
class WheelWin {
public:
    /// `above` is the layout's node over the wheel.
    WheelWin(const SceneryHost& host, Node& above);

    void showLight(double fadeTime);
    void showParticles();
    /// `resultValue` names the picture in the configuration's `wheel_config`.
    void showCentre(int resultValue);
    /// The picture swells and shrinks until it leaves.
    void pulse();
    /// Removes the picture, which first swells to this scale.
    void leave(float swell);
    void clear();

private:
    void play(size_t holder, const char* animation, double fadeTime);

    const SceneryHost& host_;
    Node& above_;
    Sprite& picture_;
    Node& plate_;
    struct Light {
        Node& holder;
        std::shared_ptr<Skeleton> skeleton;
    };
    std::vector<Light> lights_;
    std::vector<Handle<Particles>> particles_;
};

} // namespace grimvale

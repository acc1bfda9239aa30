#pragma once

#include "src/Themes/GrimvaleScenery/SceneryHost.h"

namespace grimvale {

/// What plays over the wheel when it has stopped: the field that was hit lights up, and the middle shows what
/// was won.
class WheelWin {
public:
    /// `above` is the layout's node over the wheel.
    WheelWin(const SceneryHost& host, Node& above);

    /// For two seconds.
    void showField();
    void showParticles();
    /// `resultValue` names the picture in the configuration's `wheel_config`.
    void showCentre(int resultValue);
    /// The picture swells and shrinks until it leaves.
    void pulse();
    /// Removes the picture, which first swells to this scale.
    void leave(float swell);
    void clear();

private:
    Node& play(size_t holder, const char* animation, bool loops);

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

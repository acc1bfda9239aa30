#pragma once

#include "src/Themes/GrimvaleScenery/FreeOverlay.h"

#include <array>

namespace grimvale {

/// The frame around the reels with the lights between them. It has the colour of the free games while they
/// run.
class ReelFrame : public SceneryPart {
public:
    explicit ReelFrame(const SceneryHost& host);

    /// Does nothing when `fg_type` is 0.
    void setFreeSceneShowState(bool animated, int fg_type);
    void setFreeSceneHideState();

private:
    std::array<FreeOverlay, 2> overlays_;
};

} // namespace grimvale

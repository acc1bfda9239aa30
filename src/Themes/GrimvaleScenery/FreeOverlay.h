#pragma once

#include "src/Themes/GrimvaleScenery/SceneryHost.h"

namespace grimvale {

/// A picture that lies over the usual one in free games and has the looks of their type.
class FreeOverlay {
public:
    /// `list` names the pictures by type in the configuration's `free_config`.
    FreeOverlay(const SceneryHost& host, Sprite& picture, const char* list);

    /// Does nothing when `fg_type` is 0.
    void setFreeSceneShowState(bool animated, int fg_type);
    void setFreeSceneHideState();

private:
    const SceneryHost* host_;
    Handle<Sprite> picture_;
    const char* list_;
};

} // namespace grimvale

#pragma once

#include "engine/core/Geometry.h"
#include "engine/core/Singles.h"
#include "src/Event/EventWrapper.h"

#include <optional>

/// Watches the shape of the window and tells all open screens when it changed, so that they lay themselves
/// out anew: EVENTNAMES::SYSTEM::SCREEN_RESIZE with `reason` (Device::WindowChange), `old` and `new`.
class ScreenControl : public EventWrapper, public Single<ScreenControl> {
public:
    ScreenControl();

    /// The scale at which something of the design's size fits on the screen entirely.
    static float SHRINKSCALE_H();
    /// The scale of screens that keep clear of a camera in the display.
    static float DYNAMIC_ISLAND_H();

    /// The game runs upright. Screens may ask for the other orientation, but switching is turned off.
    static constexpr bool isPortrait = true;
    static void setScreenOrientation(bool /*portrait*/) {}
    static void resumeScreenOrientation() {}
    /// False on Chrome OS, whose window lies on its side.
    static bool getIsPortrait();
    /// Asks the platform for the game's orientation, after something else has turned the screen.
    static void resetScreenOrientation();
    void setPortraitTheme(bool flag) { isPortraitTheme_ = flag; }
    bool isPortraitTheme() const { return isPortraitTheme_; }

    ~ScreenControl();

private:
    void onWindowResized();
    void flushScreenResize(bool isReturning);

    Size size_; // as the screens know it
    std::optional<Size> told_;
    bool isPortraitTheme_ = true;
};

#pragma once

#include "engine/scene/Node.h"

#include <functional>

/// What a theme shows in its content layer. Themes name its class; it is made with the `path` of a layout.
class ThemeMainView : public Node {
public:
    /// The root of the layout.
    virtual Node& mainThemeScene() const = 0;
    /// Fits the layout between header and footer. Call once the view is in its layer.
    virtual void initThemeAdaption() = 0;
    /// Fits the layout again after the screen's size has changed.
    void refreshThemeAdaption() { initThemeAdaption(); }
    /// `scale`, `adaptation_type`, `ref_top_y`, `ref_bottom_y`, `distance`, `theme_top_distance`, and
    /// `have_rank` (fit by the configuration) or `adapt_type` (fit by the layout). Null before a fit.
    virtual Value getLayoutResult() const = 0;
};

/// Covers a theme until it can be played. Loads what the theme needs, then calls its `closed` callback.
class ThemeLoadingView : public Node {
public:
    /// Leaves the screen, and calls back then.
    virtual void finishLoading(std::function<void()> callback) = 0;
};

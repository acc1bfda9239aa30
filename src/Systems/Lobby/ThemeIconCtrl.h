#pragma once

#include "src/UI/CreatorUI/MRControllerBase.h"

/// Shows a theme on its node: the theme's own big poster where there is one and it is wanted, else a small
/// one. A tap enters the theme.
class ThemeIconCtrl : public MRControllerBase {
public:
    /// Attaches the controller to a node whose layout does not name it.
    static ThemeIconCtrl& on(Node& node);

    /// A record of the lobby's themes: `theme_id`, `soon`.
    void setTheme(const Value& theme, bool isBig = false);

private:
    void showPoster(int theme_id);
    void showIcon(const Value& theme);
};

#pragma once

#include "src/UI/CreatorUI/MRControllerBase.h"

/// Shows a theme's icon on its node, with the level that a locked theme needs.
class ThemeIconCtrl : public MRControllerBase {
public:
    static constexpr Size kSize{222, 276};

    /// Attaches the controller to a node whose layout does not name it.
    static ThemeIconCtrl& on(Node& node);

    /// `theme` is a record of the lobby's themes.
    void setTheme(const Value& theme, bool entersOnTap = false);
};

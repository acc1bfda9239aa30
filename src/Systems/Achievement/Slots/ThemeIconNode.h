#pragma once

#include "engine/scene/Node.h"
#include "src/Systems/Achievement/Slots/SlotsThemeList.h"

/// A theme in the grid of the Slots page, around the node's origin: its poster, the marks that the player
/// has, and what keeps it locked.
class ThemeIconNode : public Node {
public:
    static constexpr Size kSize{400, 620};

    /// `open` is called at a tap while the theme is open.
    ThemeIconNode(const ListedTheme& theme, std::function<void()> open);

    /// What a tap on a theme that is not open does: it shows the offers of early access, or the level.
    static void explainLock(const ListedTheme& theme);

private:
    void updateProgress();

    int theme_id_;
};

#pragma once

#include "src/Systems/Achievement/Slots/ThemeAchievementItemNode.h"

/// The row of a slot theme's last task, with the theme's poster. Its bar counts the other tasks.
class SpecialThemeItemNode : public ThemeAchievementItemNode {
public:
    explicit SpecialThemeItemNode(const AchievementState& task, bool showHidden = false);

    /// Holds the poster `icon`, and, hidden, `go_btn` and the high limit mark `Sprite_Only`.
    Node& iconNode() const { return root.need("special_theme_achieve.root.icon_node"); }

protected:
    void updateProgress(bool isAni) override;
};

#pragma once

#include "src/Systems/Achievement/Base/AchievementItemNode.h"

class Sprite;

/// The row of one task of a slot theme. It has no stars, and writes its numbers in plain digits.
class ThemeAchievementItemNode : public AchievementItemNode {
public:
    explicit ThemeAchievementItemNode(const AchievementState& task, bool showHidden = false);

    /// Shows the task as it stands now, unless the row is collecting.
    void refresh();

    /// Puts the task's seal on the sprite. The last task's seal has colours of its own.
    static void bindSeal(Sprite& sprite, const AchievementState& task, float scale);

protected:
    void updateNameAndDesc() override;
    void updateProgress(bool isAni) override;
    void updateStar() override;
    void updateSeal() override;
    void onCollectAchievementEnd(const Value& reply) override;

    void showCount(double count, double target);
};

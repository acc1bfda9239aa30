#pragma once

#include "engine/scene/Node.h"
#include "src/Systems/Achievement/Slots/SlotsThemeList.h"

class ThemeAchievementItemNode;

/// The five tasks of one slot theme: the last at the top, with the way into the theme, and the others below.
class SingleThemeNode : public Node {
public:
    /// What the buttons above the tasks do. One without a function is hidden.
    struct Ways {
        std::function<void()> back, previous, next;
    };
    SingleThemeNode(const ListedTheme& theme, const Ways& ways);

    /// Shows the tasks and the spins as they stand now.
    void refresh();

private:
    void showSpins();

    int theme_id_;
    std::vector<ThemeAchievementItemNode*> rows_; // from the top
};

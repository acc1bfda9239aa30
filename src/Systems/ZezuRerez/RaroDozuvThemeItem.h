#pragma once

#include "engine/scene/Node.h"

/// A row of the Zezu Rerez page: a theme's icon and what the booster does there. A tap enters the theme.
class RaroDozuvThemeItem : public Node {
public:
    static constexpr float kHeight = 260;

    struct Entry {
        int themeid = 12002;
        bool isLocked = false; // by the player's VIP level
        bool isVBoost = false;
        int unlock_level = 6;
        bool fromTheme = false; // shown inside a running theme, where it takes no taps
    };

    explicit RaroDozuvThemeItem(const Entry& entry);

private:
    void addLock(int unlock_level);
    /// Shows a placeholder, and looks again each second, while the picture's package is missing.
    void checkSetInfoImage();
    void setEnterButton(bool takesTaps);

    const int themeid_;
    Node& root_;
};

#pragma once

#include "src/Systems/ActivitySidebar/TipItems/BaseTipItem.h"

/// A badge theme's icon beside the reels: the theme's logo in the frame of the tier that the player works on,
/// and how many badges he has. While the bet is too low for the current task, a lock lies over it.
class Badge_Theme_Icon_Node : public BaseTipItem {
public:
    Badge_Theme_Icon_Node();

    /// `enterTheme`: the theme's entrance is over. Before that, the lock does not move.
    void refreshUnlockNode(bool enterTheme = false);
    void showLockSpine();
    void showUnlockSpine(bool enterTheme = false);

    void on_enter_btn_clicked() override;

private:
    Node& logo_ = root().need("icon");
    Node& mask_ = root().need("mask_node");
    Node& lock_ = root().need("img_lock");
    Node& progress_ = root().need("progress_node");
    bool hasEnterTheme = false;
};

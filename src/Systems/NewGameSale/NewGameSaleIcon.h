#pragma once

#include "engine/widgets/Button.h"

/// The sale's icon at the left edge of its theme. It can be dragged up and down, and slides out of view while
/// the theme plays a feature. Its parent's origin is the middle of the screen.
class NewGameSaleIcon : public Node {
public:
    /// Without a theme it cannot be dragged.
    explicit NewGameSaleIcon(Value themeid);

    /// 1 while it is shown, 0 while it is slid out.
    int state() const { return isShown_; }
    void showSelfNode() { slide(true); }
    void hideSelfNode() { slide(false); }
    void setUnlockState();

private:
    void listen();
    void initSafeArea();
    void onDrag(Button::Phase phase, const Touch& touch);
    void moveToOriginPos();
    void slide(bool isShown);
    void setBoxBtnEnable(bool isSpinOrFeature);
    void autoSwitchSaleShowList();
    void checkSelfValidaty();

    const Value themeid;
    Node& root_;
    Button& enter_btn;
    float originX = 0, top_y = 0, bottom_y = -780;
    Vec2 grabbedAt_;
    bool isShown_ = true, disable = false, moved = false, canCollect = false;
};

#pragma once

#include "engine/scene/Node.h"

/// Keeps a dialog within the upper and lower edge of the screen by making it smaller. It is measured as it
/// opens, with all that will still appear in it. When a button or text comes to lie outside later, it shrinks
/// once more, without a jump.
class ScreenFit : public Component {
public:
    /// The component's node is scaled; `content` is what lies in it.
    explicit ScreenFit(const Node& content) : content_(content) {}

    /// Fits the dialog to the present shape of the screen, at once.
    void fit();
    /// For so many seconds, the dialog shrinks and sinks until it leaves so much of the screen's upper edge
    /// free.
    void leaveTop(float height, double seconds);

private:
    void onEnter() override { setUpdating(true); }
    void update(double seconds) override;
    float scale() const;
    void move();

    const Node& content_;
    float reach_ = 0; // above or below the middle, whichever is more
    float lastReach_ = 0;
    float top_ = 0; // what the dialog leaves free
    double untilLook_ = 0;
};

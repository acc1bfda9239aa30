#pragma once

#include "src/Systems/Advantisement/DoubleAdCountDown.h"

/// The place of the booster's tag on a screen that offers adverts. The tag is there while the booster runs.
///
///     DoubleAdTagPlace::create(root(), {0, -610}, DoubleAdCountDown::Style::Dialog);
class DoubleAdTagPlace : public Node {
public:
    static DoubleAdTagPlace& create(Node& parent, Vec2 position, DoubleAdCountDown::Style style);
    explicit DoubleAdTagPlace(DoubleAdCountDown::Style style) : style_(style) {}

    /// Empty while no booster runs.
    Handle<DoubleAdCountDown> tag() const { return tag_; }
    /// Holds for a tag that appears later, too.
    void setBtnEnabled(bool enabled);

private:
    void updateDoubleAdCountDown();

    DoubleAdCountDown::Style style_;
    Handle<DoubleAdCountDown> tag_;
    bool isEnabled_ = true;
};

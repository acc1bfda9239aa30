#pragma once

#include "engine/draw/Sprite.h"

/// A picture whose middle stretches while its corners keep their shape. In a box smaller than the corners
/// they shrink together.
///
/// The insets are the middle part in the picture's pixels, from its upper left corner. An empty rectangle
/// means the middle third.
class NineSlice : public Sprite {
public:
    NineSlice() = default;
    explicit NineSlice(std::string_view picture, Rect insets = {}) { setPicture(picture, insets); }

    /// The overload without insets keeps the current ones.
    using Sprite::setPicture;
    void setPicture(std::string_view picture, Rect insets);
    void setInsets(Rect insets) { insets_ = insets; }
    Rect insets() const { return insets_; }

protected:
    void draw(Canvas& canvas, const Transform& world, const Paint& paint) override;

private:
    Rect insets_;
};

/// Draws a picture stretched like this into a box of that size.
void drawSliced(Canvas& canvas, const Frame& frame, Rect insets, Size size, const Transform& world,
                const Paint& paint, Canvas::Blend blend = Canvas::Blend::Normal);

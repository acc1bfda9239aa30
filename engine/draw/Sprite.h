#pragma once

#include "engine/draw/Canvas.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Node.h"

/// A picture. It takes the picture's size unless another one is set.
class Sprite : public Node {
public:
    Sprite() = default;
    /// "#name" is a frame of a loaded sheet, any other text a file.
    explicit Sprite(std::string_view picture) { setPicture(picture); }

    void setPicture(std::string_view picture);
    void setFrame(Frame frame);
    const Frame& frame() const { return frame_; }
    void setSize(Size size) override;
    void setBlend(Canvas::Blend blend) { blend_ = blend; }
    Canvas::Blend blend() const { return blend_; }

protected:
    void draw(Canvas& canvas, const Transform& world, const Paint& paint) override;

private:
    Frame frame_;
    Canvas::Blend blend_ = Canvas::Blend::Normal;
    bool hasOwnSize_ = false;
};

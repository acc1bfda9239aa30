#pragma once

#include "engine/draw/Sprite.h"

/// A picture that other nodes are drawn into when asked. What is in it stays.
class RenderTarget : public Sprite {
public:
    explicit RenderTarget(Size size) { setSize(size); }

    /// Draws the node and its children where they would be as this one's. Their blends change what is there:
    /// a brush that erases takes it away.
    void render(Node& node);
    void clear();

    /// Called when the empty texture is created: before first use, and again in a new window. Render the
    /// initial content here. It is called anew while pictures of that content are still being decoded.
    std::function<void()> onNew;

protected:
    void draw(Canvas& canvas, const Transform& world, const Paint& paint) override;

private:
    /// False while there is no window.
    bool open();

    bool lacksContent_ = true;
};

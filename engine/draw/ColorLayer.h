#pragma once

#include "engine/draw/Canvas.h"
#include "engine/scene/Node.h"

/// A box filled with its colour: dimmers, flashes, places to tap.
class ColorLayer : public Node {
public:
    explicit ColorLayer(Color color, Size size = {}, int opacity = 255)
    {
        setColor(color);
        setSize(size);
        setOpacity(opacity);
    }

protected:
    void draw(Canvas& canvas, const Transform& world, const Paint& paint) override
    {
        canvas.fill(world, {0, 0, width(), height()}, paint);
    }
};

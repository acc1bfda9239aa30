/*
 * Draws one frame stretched to the node's size.
 */
#include "engine/draw/Sprite.h"

void Sprite::setPicture(std::string_view picture)
{
    setFrame(Sheets::picture(picture));
}

void Sprite::setFrame(Frame frame)
{
    frame_ = std::move(frame);
    // Goes past the override, which would mark the size as set and stop it from following later
    // pictures.
    if (!hasOwnSize_) Node::setSize(frame_.size);
}

void Sprite::setSize(Size size)
{
    hasOwnSize_ = true;
    Node::setSize(size);
}

void Sprite::draw(Canvas& canvas, const Transform& world, const Paint& paint)
{
    if (!frame_) return;
    canvas.sprite(frame_, world, frame_.keptIn(size()), paint, blend_);
}

/*
 * Draws one frame, stretched to the node's size, which follows the frame until setSize() fixes it.
 */
#include "engine/Sprite.h"

void Sprite::setPicture(std::string_view picture)
{
    setFrame(Sheets::picture(picture));
}

void Sprite::setFrame(Frame frame)
{
    frame_ = std::move(frame);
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
    // Sheets leave out the empty border of a picture; it still counts for its size.
    float across = frame_.rotated ? frame_.rect.height : frame_.rect.width;
    float up = frame_.rotated ? frame_.rect.width : frame_.rect.height;
    float wide = width() / frame_.size.width, high = height() / frame_.size.height;
    // A part 60 wide in a picture 100 wide, with an offset of 5, begins at 25. At twice the width
    // it begins at 50 and is 120 wide.
    Rect box{((frame_.size.width - across) / 2 + frame_.offset.x) * wide,
             ((frame_.size.height - up) / 2 + frame_.offset.y) * high, across * wide, up * high};
    canvas.sprite(frame_, world, box, paint, blend_);
}

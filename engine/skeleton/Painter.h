#pragma once

#include "engine/skeleton/Data.h"

namespace skeleton {

/// Turns attachments into triangles and sends those of one picture and blend together.
class Painter {
public:
    /// `world` leads from the skeleton's space to the screen.
    void begin(Canvas& canvas, const Transform& world, const Paint& paint);
    void add(const Slot& slot, const Attachment& attachment, const Pose& pose, const float* color,
             const std::vector<Transform>& bones);
    /// Ends clipping when this is the clipping polygon's last slot.
    void leave(int slot);
    void flush();

private:
    void clip(const Attachment& border, const std::vector<Transform>& bones);
    void addClipped(const Attachment& attachment, size_t first);

    Canvas* canvas_ = nullptr;
    Transform world_;
    Paint paint_;
    Texture* texture_ = nullptr;
    Canvas::Blend blend_ = Canvas::Blend::Normal;
    std::vector<Vertex> vertices_;
    std::vector<uint16_t> indices_;

    std::vector<Vec2> border_; // on the screen, counter-clockwise; empty when all is seen
    int lastSlot_ = -1;
    std::vector<Vertex> whole_, piece_, rest_;
};

} // namespace skeleton

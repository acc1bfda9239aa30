/*
 * Gathers the corners of attachments, already placed on the screen, into one batch, and sends it
 * when the texture or blend changes or the 16-bit indices run out. An attachment without a texture
 * sets a border instead, and add() cuts triangles against it until leave() gets its last slot.
 * begin() comes first, then add() and leave() slot by slot, and flush() at the end, as the last
 * batch would otherwise stay behind.
 */
#include "engine/skeleton/Painter.h"

#include <algorithm>

namespace skeleton {
namespace {

Vertex between(const Vertex& a, const Vertex& b, float share)
{
    return {a.position + (b.position - a.position) * share, a.uv + (b.uv - a.uv) * share, a.paint};
}

/// What of the piece lies on the left of the way from a to b.
void cut(const std::vector<Vertex>& piece, Vec2 a, Vec2 b, std::vector<Vertex>& rest)
{
    auto side = [way = b - a, a](Vec2 p) { return way.x * (p.y - a.y) - way.y * (p.x - a.x); };
    rest.clear();
    for (size_t i = 0; i < piece.size(); ++i) {
        const Vertex &here = piece[i], &next = piece[(i + 1) % piece.size()];
        float from = side(here.position), to = side(next.position);
        if (from >= 0) rest.push_back(here);
        // The signs differ, so from - to is not zero. With from = 3 and to = -1 the crossing lies
        // 3 / 4 of the way to the next corner.
        if ((from >= 0) != (to >= 0)) rest.push_back(between(here, next, from / (from - to)));
    }
}

} // namespace

void Painter::begin(Canvas& canvas, const Transform& world, const Paint& paint)
{
    canvas_ = &canvas;
    world_ = world;
    paint_ = paint;
    border_.clear();
}

void Painter::add(const Slot& slot, const Attachment& attachment, const Pose& pose, const float* color,
                  const std::vector<Transform>& bones)
{
    if (!attachment.texture) return clip(attachment, bones);
    Paint paint{paint_.r * color[0] * attachment.paint.r, paint_.g * color[1] * attachment.paint.g,
                paint_.b * color[2] * attachment.paint.b, paint_.alpha * color[3] * attachment.paint.alpha,
                paint_.grey};
    if (paint.alpha <= 0) return;
    Texture* texture = attachment.texture.get();
    // This comes before the new texture and blend are stored, as flush() sends the old batch with
    // the old ones.
    if (texture != texture_ || slot.blend != blend_ || vertices_.size() + attachment.uvs.size() > 0xffff)
        flush();
    texture_ = texture;
    blend_ = slot.blend;

    const float* moved =
        attachment.deform < 0 ? nullptr : &pose.values[static_cast<size_t>(attachment.deform)];
    size_t first = vertices_.size(), pull = 0;
    for (size_t corner = 0; corner < attachment.uvs.size(); ++corner) {
        Vec2 place;
        // `pull` runs on from corner to corner: with ends {2, 3}, corner 0 takes pulls 0 and 1,
        // corner 1 takes pull 2.
        for (; pull < attachment.ends[corner]; ++pull) {
            const Pull& by = attachment.pulls[pull];
            Vec2 own = moved ? by.position + Vec2{moved[2 * pull], moved[2 * pull + 1]} : by.position;
            place += bones[static_cast<size_t>(by.bone)] * own * by.weight;
        }
        vertices_.push_back({world_ * place, attachment.uvs[corner], paint});
    }
    if (!border_.empty()) return addClipped(attachment, first);
    for (uint16_t corner : attachment.triangles) indices_.push_back(static_cast<uint16_t>(first + corner));
}

void Painter::leave(int slot)
{
    if (slot == lastSlot_) border_.clear();
}

void Painter::flush()
{
    if (!indices_.empty())
        canvas_->triangles(texture_, vertices_.data(), vertices_.size(), indices_.data(), indices_.size(),
                           blend_);
    vertices_.clear();
    indices_.clear();
}

void Painter::clip(const Attachment& border, const std::vector<Transform>& bones)
{
    border_.clear();
    lastSlot_ = border.lastSlot;
    float area = 0;
    // The reader refuses weighted borders, so each corner has a single pull and its weight plays
    // no part.
    for (const Pull& corner : border.pulls)
        border_.push_back(world_ * (bones[static_cast<size_t>(corner.bone)] * corner.position));
    for (size_t i = 0; i < border_.size(); ++i) {
        Vec2 a = border_[i], b = border_[(i + 1) % border_.size()];
        area += a.x * b.y - a.y * b.x;
    }
    // cut() keeps the left side, which is the inside only when the corners run counter-clockwise.
    // The area is taken on the screen, so mirroring by the world or a bone is accounted for.
    if (area < 0) std::reverse(border_.begin(), border_.end());
}

/// Replaces the corners from `first` on by those of what is left of each triangle.
void Painter::addClipped(const Attachment& attachment, size_t first)
{
    whole_.assign(vertices_.begin() + static_cast<long>(first), vertices_.end());
    vertices_.resize(first);
    for (size_t i = 0; i < attachment.triangles.size(); i += 3) {
        piece_.clear();
        for (size_t k = 0; k < 3; ++k) piece_.push_back(whole_[attachment.triangles[i + k]]);
        for (size_t k = 0; k < border_.size() && !piece_.empty(); ++k) {
            cut(piece_, border_[k], border_[(k + 1) % border_.size()], rest_);
            piece_.swap(rest_);
        }
        if (piece_.size() < 3) continue;
        // `start` is read after this, because a flush empties the batch.
        if (vertices_.size() + piece_.size() > 0xffff) flush();
        size_t start = vertices_.size();
        vertices_.insert(vertices_.end(), piece_.begin(), piece_.end());
        // What a convex border leaves of a triangle is convex, so a fan fills it: five corners
        // give 0 1 2, 0 2 3 and 0 3 4.
        for (size_t k = 2; k < piece_.size(); ++k)
            for (size_t corner : {size_t{0}, k - 1, k})
                indices_.push_back(static_cast<uint16_t>(start + corner));
    }
}

} // namespace skeleton

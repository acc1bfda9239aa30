/*
 * Turns flat pieces in space into triangles on the canvas. decal(), carpet() and face() first
 * choose the texture and blending with use(), then project their corners with add() and join them
 * with addCorners(). The triangles gather until the texture or blending changes or end() is
 * called, and flush() then sends them in one go. Their order is kept, so later pieces cover
 * earlier ones.
 */
#include "src/Systems/Activity/Activities/XmasMiniGame2025/Machine/SpacePainter.h"

#include <cmath>

SpacePainter::Decal::Decal(const Frame& picture) : texture_(picture.texture)
{
    if (!picture) return;
    Rect part = picture.kept();
    Vec2 places[] = {
        {part.x, part.y}, {part.right(), part.y}, {part.right(), part.top()}, {part.x, part.top()}};
    for (int i = 0; i < 4; ++i) {
        // Places are measured against the full picture, so cutting off its empty margin does not
        // move what is left. If a picture 100 wide is kept from 25 to 75, its corners lie at -0.5
        // and 0.5.
        corners_[i] = {places[i].x / picture.size.width * 2 - 1, 1 - places[i].y / picture.size.height * 2};
        uvs_[i] = picture.uv(places[i]);
    }
}

void SpacePainter::begin(Canvas& canvas, const Transform& world, const Paint& paint)
{
    canvas_ = &canvas;
    world_ = world;
    paint_ = paint;
}

void SpacePainter::flush()
{
    canvas_->triangles(texture_, vertices_.data(), vertices_.size(), corners_.data(), corners_.size(),
                       blend_);
    vertices_.clear();
    corners_.clear();
}

void SpacePainter::use(Texture* texture, Canvas::Blend blend)
{
    // What has gathered so far belongs to the old texture and blending, so it has to go out before
    // these are replaced.
    if (texture != texture_ || blend != blend_) flush();
    texture_ = texture;
    blend_ = blend;
}

/// Shade is warm, as in a room lit by bulbs.
void SpacePainter::add(Vec3 point, Vec2 uv, float light, float alpha)
{
    // At a light of 0.64, red keeps 0.8, green 0.64 and blue about 0.41. The root needs a light
    // that is not negative.
    vertices_.push_back({world_ * camera_.project(point),
                         uv,
                         {std::min(1.f, paint_.r * std::sqrt(light)), std::min(1.f, paint_.g * light),
                          std::min(1.f, paint_.b * light * light), paint_.alpha * alpha, paint_.grey}});
}

/// Counted from the latest vertex, which is 1.
void SpacePainter::addCorners(std::initializer_list<int> backwards)
{
    for (int back : backwards)
        corners_.push_back(static_cast<uint16_t>(static_cast<int>(vertices_.size()) - back));
}

void SpacePainter::decal(const Decal& picture, Vec3 middle, Vec3 right, Vec3 up, const Light& light)
{
    if (!picture.texture_) return;
    use(picture.texture_.get(), light.blend);
    for (int i = 0; i < 4; ++i) {
        Vec2 corner = picture.corners_[i];
        add(middle + right * corner.x + up * corner.y, picture.uvs_[i], i < 2 ? light.upper : light.lower,
            light.alpha);
    }
    addCorners({4, 3, 2, 4, 2, 1});
}

/// In stripes, since a single rectangle would bend it in perspective.
void SpacePainter::carpet(const Frame& picture, Vec3 corner, Vec3 right, Vec3 down, float light)
{
    constexpr int kStripes = 12;
    if (!picture) return;
    use(picture.texture.get(), Canvas::Blend::Normal);
    for (int row = 0; row <= kStripes; ++row) {
        float share = static_cast<float>(row) / kStripes;
        for (float side : {0.f, 1.f})
            add(corner + right * side + down * share,
                picture.uv({picture.size.width * side, picture.size.height * share}), light, 1);
        // The last four vertices are the left and right ends of the row before and of this one.
        // The first row has none before it, so it adds no triangles.
        if (row) addCorners({4, 3, 2, 3, 2, 1});
    }
}

void SpacePainter::face(const std::array<Vec3, 4>& corners, Color upper, Color lower)
{
    use(nullptr, Canvas::Blend::Normal);
    for (size_t i = 0; i < corners.size(); ++i) {
        Color color = i < 2 ? upper : lower;
        add(corners[i], {}, 1, 1);
        // The colour goes into the vertex just added, on top of the node's own paint, so tint and
        // transparency still apply.
        Paint& paint = vertices_.back().paint;
        paint.r *= static_cast<float>(color.r) / 255;
        paint.g *= static_cast<float>(color.g) / 255;
        paint.b *= static_cast<float>(color.b) / 255;
    }
    addCorners({4, 3, 2, 4, 2, 1});
}

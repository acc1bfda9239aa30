/*
 * Draws a ribbon along the way a node has gone. Each update ages the noted places, drops the spent
 * ones and notes a new one when the node is far enough from the last. Drawing sets two vertices
 * beside each place and joins neighbouring pairs with triangles. The places are kept in world
 * coordinates, so the node does not drag its trail along.
 */
#include "engine/draw/MotionStreak.h"

MotionStreak::MotionStreak(double fadeSeconds, float minSegment, float width, Color color,
                           std::string_view texture)
    : fadeSeconds_(static_cast<float>(std::max(0.01, fadeSeconds))), minSegment_(minSegment), width_(width),
      frame_(Sheets::picture(texture))
{
    setColor(color);
    setUpdating(true);
}

void MotionStreak::update(double seconds)
{
    // With a fade of 0.5 seconds, a frame of 0.1 takes 0.2 off each place.
    for (Step& step : way_) step.left -= static_cast<float>(seconds) / fadeSeconds_;
    std::erase_if(way_, [](const Step& step) { return step.left <= 0; });
    Vec2 here = toWorld({0, 0});
    if (way_.empty() || (here - way_.back().place).length() >= minSegment_) way_.push_back({here, 1});
}

void MotionStreak::draw(Canvas& canvas, const Transform& world, const Paint& paint)
{
    if (way_.empty() || !frame_) return;
    std::vector<Step> way = way_;
    // Added to a copy only, so that the ribbon reaches the node between two samples.
    way.push_back({toWorld({0, 0}), 1});
    Transform seen = world * this->world().inverse(); // not the same when drawn into another picture
    float half = width_ / 2 * Vec2{world.a, world.b}.length();
    std::vector<Vertex> vertices;
    std::vector<uint16_t> corners;
    for (size_t i = 0; i < way.size(); ++i) {
        // The direction runs from the place before to the place after; at both ends the place
        // itself stands in for the missing neighbour.
        Vec2 ahead = seen * way[std::min(i + 1, way.size() - 1)].place - seen * way[i ? i - 1 : 0].place;
        float length = std::max(0.001f, ahead.length());
        Vec2 side = Vec2{-ahead.y, ahead.x} * (half * way[i].left / length), middle = seen * way[i].place;
        Paint faded = paint;
        faded.alpha *= way[i].left;
        float v = way[i].left * frame_.size.height;
        auto first = static_cast<uint16_t>(vertices.size());
        vertices.push_back({middle + side, frame_.uv({0, v}), faded});
        vertices.push_back({middle - side, frame_.uv({frame_.size.width, v}), faded});
        if (i + 1 < way.size())
            for (int corner : {0, 1, 2, 2, 1, 3}) corners.push_back(static_cast<uint16_t>(first + corner));
    }
    canvas.triangles(frame_.texture.get(), vertices.data(), vertices.size(), corners.data(), corners.size(),
                     blend_);
}

#include "engine/widgets/ProgressBar.h"

#include "engine/draw/Canvas.h"

#include <cmath>
#include <numbers>

void ProgressBar::setPicture(std::string_view picture)
{
    frame_ = Sheets::picture(picture);
    if (size() == Size{}) setSize(frame_.size);
}

void ProgressBar::setBar(Vec2 mid, Vec2 changeRate)
{
    isRadial_ = false;
    mid_ = mid;
    rate_ = changeRate;
}

void ProgressBar::setRadial(float start, bool clockwise)
{
    isRadial_ = true;
    start_ = start;
    clockwise_ = clockwise;
}

/// Both shapes are fans of triangles in the picture's pixels, y down.
std::vector<Vec2> ProgressBar::barShape() const
{
    Rect kept = frame_.kept();
    auto side = [this](float mid, float rate, float length) {
        float shown = 1 - rate * (1 - share());
        return std::pair(mid * (1 - shown) * length, (mid + (1 - mid) * shown) * length);
    };
    auto [left, right] = side(mid_.x, rate_.x, frame_.size.width);
    auto [top, bottom] = side(1 - mid_.y, rate_.y, frame_.size.height);
    left = std::clamp(left, kept.x, kept.right());
    right = std::clamp(right, kept.x, kept.right());
    top = std::clamp(top, kept.y, kept.top());
    bottom = std::clamp(bottom, kept.y, kept.top());
    return {{left, top}, {right, top}, {right, bottom}, {left, bottom}};
}

std::vector<Vec2> ProgressBar::radialShape() const
{
    Rect kept = frame_.kept();
    Vec2 middle{std::clamp(frame_.size.width / 2, kept.x, kept.right()),
                std::clamp(frame_.size.height / 2, kept.y, kept.top())};
    // Where the ray at an angle from the top meets the picture's border.
    auto border = [&](float angle) {
        Vec2 way{std::sin(angle), -std::cos(angle)};
        float across = (way.x > 0 ? kept.right() - middle.x : kept.x - middle.x) / way.x;
        float down = (way.y > 0 ? kept.top() - middle.y : kept.y - middle.y) / way.y;
        if (std::fabs(way.x) < 1e-6f) return middle + way * down;
        if (std::fabs(way.y) < 1e-6f) return middle + way * across;
        return middle + way * std::min(across, down);
    };
    constexpr float kTurn = 2 * std::numbers::pi_v<float>;
    float from = start_ / 360 * kTurn, turn = share() * kTurn * (clockwise_ ? 1 : -1);
    std::vector<std::pair<float, Vec2>> points{{0, border(from)}, {std::fabs(turn), border(from + turn)}};
    for (Vec2 corner : {Vec2{kept.x, kept.y}, Vec2{kept.right(), kept.y}, Vec2{kept.right(), kept.top()},
                        Vec2{kept.x, kept.top()}}) {
        float angle = std::atan2(corner.x - middle.x, middle.y - corner.y);
        float way = std::fmod((clockwise_ ? angle - from : from - angle) + 3 * kTurn, kTurn);
        if (way < std::fabs(turn)) points.emplace_back(way, corner);
    }
    std::sort(points.begin(), points.end(), [](auto& a, auto& b) { return a.first < b.first; });
    std::vector<Vec2> shape{middle};
    for (auto& [way, point] : points) shape.push_back(point);
    return shape;
}

void ProgressBar::draw(Canvas& canvas, const Transform& world, const Paint& paint)
{
    if (!frame_ || share() <= 0) return;
    std::vector<Vec2> shape = isRadial_ ? radialShape() : barShape();
    std::vector<Vertex> vertices;
    std::vector<uint16_t> indices;
    float wide = width() / frame_.size.width, high = height() / frame_.size.height;
    for (Vec2 pixel : shape) {
        Vec2 place{pixel.x * wide, height() - pixel.y * high};
        vertices.push_back({world * place, frame_.uv(pixel), paint});
    }
    for (uint16_t i = 2; i < vertices.size(); ++i)
        indices.insert(indices.end(), {0, static_cast<uint16_t>(i - 1), i});
    canvas.triangles(frame_.texture.get(), vertices.data(), vertices.size(), indices.data(), indices.size());
}

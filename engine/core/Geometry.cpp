/*
 * Does the arithmetic of vectors, rectangles and transforms that is too long for the header.
 */
#include "engine/core/Geometry.h"

#include <cmath>

float Vec2::length() const
{
    return std::hypot(x, y);
}

Rect Rect::intersection(const Rect& o) const
{
    float left = std::max(x, o.x), bottom = std::max(y, o.y);
    // Rectangles apart from each other would give negative sizes; these become 0.
    return {left, bottom, std::max(0.0f, std::min(right(), o.right()) - left),
            std::max(0.0f, std::min(top(), o.top()) - bottom)};
}

Transform Transform::inverse() const
{
    float determinant = a * d - b * c;
    if (std::fabs(determinant) < 1e-12f) return {0, 0, 0, 0, 0, 0};
    float k = 1 / determinant;
    // Scale 2 with tx = 10 has the determinant 4, so the inverse has scale 0.5 and tx = -5.
    return {d * k, -b * k, -c * k, a * k, (c * ty - d * tx) * k, (b * tx - a * ty) * k};
}

Rect Transform::bounds(const Rect& rect) const
{
    // All four are needed, as a rotation can make any corner the outermost.
    Vec2 corners[] = {*this * Vec2{rect.x, rect.y}, *this * Vec2{rect.right(), rect.y},
                      *this * Vec2{rect.x, rect.top()}, *this * Vec2{rect.right(), rect.top()}};
    Vec2 low = corners[0], high = corners[0];
    for (Vec2 corner : corners) {
        low = {std::min(low.x, corner.x), std::min(low.y, corner.y)};
        high = {std::max(high.x, corner.x), std::max(high.y, corner.y)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

#pragma once

#include <algorithm>
#include <cstdint>

/// Plain values of the 2D world. Lengths are design points, y points up, angles are degrees clockwise.

struct Vec2 {
    float x = 0, y = 0;

    constexpr Vec2() = default;
    template <class X, class Y>
    constexpr Vec2(X right, Y up) : x(static_cast<float>(right)), y(static_cast<float>(up))
    {
    }

    Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
    Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
    Vec2 operator*(float k) const { return {x * k, y * k}; }
    Vec2& operator+=(Vec2 o) { return *this = *this + o; }
    bool operator==(const Vec2&) const = default;
    float length() const;
};

struct Size {
    float width = 0, height = 0;
    bool operator==(const Size&) const = default;
};

struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    float right() const { return x + width; }
    float top() const { return y + height; }
    Vec2 center() const { return {x + width / 2, y + height / 2}; }
    bool contains(Vec2 p) const { return p.x >= x && p.y >= y && p.x < right() && p.y < top(); }
    bool intersects(const Rect& o) const
    {
        return x < o.right() && o.x < right() && y < o.top() && o.y < top();
    }
    Rect intersection(const Rect& o) const;
    bool operator==(const Rect&) const = default;
};

struct Color {
    uint8_t r = 255, g = 255, b = 255;
    bool operator==(const Color&) const = default;
    static constexpr Color hex(uint32_t rgb)
    {
        return {static_cast<uint8_t>(rgb >> 16), static_cast<uint8_t>(rgb >> 8), static_cast<uint8_t>(rgb)};
    }
};

/// x' = a x + c y + tx, y' = b x + d y + ty
struct Transform {
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    Vec2 operator*(Vec2 p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    /// First `o`, then this.
    Transform operator*(const Transform& o) const
    {
        return {a * o.a + c * o.b, b * o.a + d * o.b,        a * o.c + c * o.d,
                b * o.c + d * o.d, a * o.tx + c * o.ty + tx, b * o.tx + d * o.ty + ty};
    }
    /// A singular transform (scale 0) has no inverse; the result then maps everything to the origin.
    Transform inverse() const;
    /// The axis-aligned box around the transformed rectangle.
    Rect bounds(const Rect& rect) const;
};

/// The colour that a node is drawn with, combined with its parents'. Components 0..1.
struct Paint {
    float r = 1, g = 1, b = 1, alpha = 1;
    bool grey = false;
};

#pragma once

#include <array>
#include <cmath>

/// Plain values of three dimensions: x points right, y up, and z towards the viewer.

struct Vec3 {
    float x = 0, y = 0, z = 0;

    Vec3 operator+(Vec3 o) const { return {x + o.x, y + o.y, z + o.z}; }
    Vec3 operator-(Vec3 o) const { return {x - o.x, y - o.y, z - o.z}; }
    Vec3 operator*(float k) const { return {x * k, y * k, z * k}; }
    bool operator==(const Vec3&) const = default;
    float dot(Vec3 o) const { return x * o.x + y * o.y + z * o.z; }
    Vec3 cross(Vec3 o) const { return {y * o.z - z * o.y, z * o.x - x * o.z, x * o.y - y * o.x}; }
    float length() const { return std::sqrt(dot(*this)); }
};

/// Where a body is, and how it is turned.
struct Pose {
    Vec3 position;
    std::array<Vec3, 3> axes{Vec3{1, 0, 0}, Vec3{0, 1, 0}, Vec3{0, 0, 1}}; // the body's own x, y and z

    Vec3 operator*(Vec3 p) const { return position + axes[0] * p.x + axes[1] * p.y + axes[2] * p.z; }
};

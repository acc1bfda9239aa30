/*
 * Projects points of the machine onto the screen and back again. fit() tries out views with
 * look(), measures them with boundsOf(), and then sets the zoom and shift on which project() and
 * pointAt() both rest. It has to run before these two, since the eye and the directions are set on
 * its way.
 */
#include "src/Systems/Activity/Activities/XmasMiniGame2025/Machine/MachineCamera.h"

#include <algorithm>
#include <numbers>

namespace {

constexpr Vec3 kTarget{0, 10, 30}, kRight{1, 0, 0};
constexpr float kDistance = 800, kFlattest = 30, kSteepest = 48;

} // namespace

void MachineCamera::look(float degrees)
{
    float angle = degrees * std::numbers::pi_v<float> / 180;
    Vec3 back{0, std::sin(angle), std::cos(angle)};
    eye_ = kTarget + back * kDistance;
    forward_ = back * -1;
    up_ = kRight.cross(forward_);
    zoom_ = 1;
    shift_ = {};
}

Rect MachineCamera::boundsOf(const std::vector<Vec3>& points) const
{
    Vec2 low = project(points.front()), high = low;
    for (Vec3 point : points) {
        Vec2 place = project(point);
        low = {std::min(low.x, place.x), std::min(low.y, place.y)};
        high = {std::max(high.x, place.x), std::max(high.y, place.y)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

void MachineCamera::fit(const std::vector<Vec3>& points, Size box)
{
    float degrees = kSteepest;
    Rect seen;
    do {
        look(degrees);
        seen = boundsOf(points);
    } while (seen.height / seen.width > box.height / box.width && --degrees > kFlattest);
    float zoom = std::min(box.width / seen.width, box.height / seen.height);
    zoom_ = zoom;
    shift_ = seen.center() * -zoom;
}

Vec2 MachineCamera::project(Vec3 point) const
{
    Vec3 way = point - eye_;
    float scale = zoom_ / way.dot(forward_);
    return shift_ + Vec2{way.dot(kRight) * scale, way.dot(up_) * scale};
}

Vec3 MachineCamera::pointAt(Vec2 place, float height) const
{
    Vec2 seen = place - shift_;
    // The reverse of project(): at a depth of zoom_ along forward_, one unit across is one unit on
    // the screen.
    Vec3 ray = forward_ * zoom_ + kRight * seen.x + up_ * seen.y;
    return eye_ + ray * ((height - eye_.y) / ray.y);
}

#pragma once

#include "engine/core/Geometry.h"
#include "engine/physics/Space.h"

#include <vector>

/// Looks into the machine from above its front edge.
class MachineCamera {
public:
    /// Shows these points as large as they fit into a box around the origin. The lower the box is, the
    /// flatter is the view.
    void fit(const std::vector<Vec3>& points, Size box);

    Vec3 eye() const { return eye_; }
    Vec2 project(Vec3 point) const;
    /// The point at this height that is seen here.
    Vec3 pointAt(Vec2 place, float height) const;

private:
    void look(float degrees);
    Rect boundsOf(const std::vector<Vec3>& points) const;

    Vec3 eye_, forward_, up_;
    float zoom_ = 1;
    Vec2 shift_;
};

#pragma once

#include "engine/core/Geometry.h"
#include "engine/core/Random.h"
#include "engine/scene/Actions.h"

#include <optional>
#include <vector>

/// The curves on which icons and rewards fly. Points are places in the flying node's parent.
namespace FlightPath {

struct Curve {
    Vec2 control1, control2, end;

    Action move(double duration) const { return bezierTo(duration, control1, control2, end); }
};

/// A flight that was drawn once, from p0 to p3.
struct Model {
    Vec2 p0, p1, p2, p3;
};
/// The model's flight, turned and scaled so that it leads from `start` to `end`.
Curve getBezierControlPoints(Vec2 start, Vec2 end, const Model& model);

/// One of a few arcs that coins take: bows to the left and right by turns, straight where it is short.
Curve coinArc(Vec2 start, Vec2 end, Random& random = Random::shared());
/// The flatter arc of animated coins.
Curve flatArc(Vec2 start, Vec2 end);

/// Bows to the left of the way by 1/degree of its length, or to the right.
Action getBezierAction(Vec2 start, Vec2 end, double duration, float degree = 3, bool toTheRight = false);

/// Where the control points lie: shares of the way ahead, and of its length to the left.
struct Bow {
    float p1_a = 0.3f, p2_a = 0.7f, p1_l = -0.4f, p2_l = -0.2f;
};
Action getBezierAction_n(Vec2 start, Vec2 end, double duration, const Bow& bow = {});

struct Trip {
    double duration = 1;
    double interval = 0;                   // hidden wait at the end, for trips that repeat
    float percent1 = 0.2f;                 // where on the first stretch the node is fully seen ...
    float percent2 = 0.8f;                 // ... and where it gets its last extra point
    std::optional<double> rateIn, rateOut; // eases the first and the last move
};
/// Appears at the first point, moves along all of them with even speed, and fades away at the last.
Action getMoveActions(std::vector<Vec2> points, const Trip& trip = {});

} // namespace FlightPath

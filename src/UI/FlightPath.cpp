/*
 * Turns a start and an end into Bezier curves or into a whole sequence of moves for a flying node.
 * Stored arcs and drawn models are both kept relative to their own direct way, then turned by the
 * angle and scaled by the length of the wanted flight. The getBezierAction functions instead place
 * the control points by shares of the way and of its left normal. getMoveActions() needs no curve:
 * it splits a list of points into straight moves with fades at both ends.
 */
#include "src/UI/FlightPath.h"

#include <cmath>

namespace {

constexpr float kStraight = 120;                    // shorter flights do not bow
constexpr float kTemplateLength = 302.01490029467f; // of the flight that the arcs were measured on

/// An arc's control points: how far off the straight way in radians, and how far from the start.
struct Arc {
    double angle1, distance1, angle2, distance2;
};
constexpr Arc kSteep = {-0.32984566595158, 228.03727765433, 0.23561414529594, 201.09947787103};
constexpr Arc kWide = {-0.3369014494818, 176.51062290978, 0.3064792571689, 225.85836269662};
constexpr Arc kFlat = {0.1664792571689, 201.09947787103, 0.12561414529594, 225.85836269662};

Vec2 toward(double angle, double distance)
{
    return {std::cos(angle) * distance, std::sin(angle) * distance};
}

double angleOf(Vec2 way)
{
    return std::atan2(way.y, way.x);
}

Vec2 between(Vec2 a, Vec2 b, float share)
{
    return a + (b - a) * share;
}

FlightPath::Curve along(const Arc& arc, Vec2 start, Vec2 end)
{
    float length = (end - start).length();
    // Control points on the direct way make a straight line: from (0, 0) to (100, 0) they are (30,
    // 0) and (70, 0).
    if (length < kStraight) return {between(start, end, 0.3f), between(start, end, 0.7f), end};
    // Only the distances are scaled, while the angles are added to the direction of the way, so an
    // arc keeps its shape at each length.
    double scale = length / kTemplateLength, way = angleOf(end - start);
    return {start + toward(way + arc.angle1, arc.distance1 * scale),
            start + toward(way + arc.angle2, arc.distance2 * scale), end};
}

} // namespace

FlightPath::Curve FlightPath::getBezierControlPoints(Vec2 start, Vec2 end, const Model& model)
{
    // The model's two ends must differ, because the distance between them divides here.
    Vec2 way = end - start, modelWay = model.p3 - model.p0;
    double scale = way.length() / modelWay.length(), turn = angleOf(way) - angleOf(modelWay);
    // Keeps a point's angle and distance relative to p0. With a model from (0, 0) to (100, 0) and
    // a flight from (0, 0) to (0, 200), the turn is 90 degrees and the scale 2, so (50, 20)
    // becomes (-40, 100).
    auto carry = [&](Vec2 point) {
        Vec2 offset = point - model.p0;
        return start + toward(angleOf(offset) + turn, offset.length() * scale);
    };
    return {carry(model.p1), carry(model.p2), end};
}

FlightPath::Curve FlightPath::coinArc(Vec2 start, Vec2 end, Random& random)
{
    return along(random.chance(0.5) ? kSteep : kWide, start, end);
}

FlightPath::Curve FlightPath::flatArc(Vec2 start, Vec2 end)
{
    return along(kFlat, start, end);
}

Action FlightPath::getBezierAction(Vec2 start, Vec2 end, double duration, float degree, bool toTheRight)
{
    // One control point lies beside the start and one beside the end, both off by this share of
    // the length. The degree divides, so it must not be 0.
    float side = (toTheRight ? -1.0f : 1.0f) / degree;
    return getBezierAction_n(start, end, duration, {0, 1, side, side});
}

Action FlightPath::getBezierAction_n(Vec2 start, Vec2 end, double duration, const Bow& bow)
{
    // The left normal is as long as the way, so shares of it are shares of the length. For a way
    // of (100, 0) the default bow gives control points (30, -40) and (70, -20). They are offsets
    // for bezierBy(), so the flight begins where the node stands.
    Vec2 way = end - start, left{-way.y, way.x};
    return bezierBy(duration, way * bow.p1_a + left * bow.p1_l, way * bow.p2_a + left * bow.p2_l, way);
}

Action FlightPath::getMoveActions(std::vector<Vec2> points, const Trip& trip)
{
    // Fewer than two points throw std::out_of_range. These are copies, as the insertion below may
    // move the list's storage.
    Vec2 first = points.at(0), second = points.at(1);
    // Points A, B, C become A, two points between A and B, B, C. There are then at least three
    // moves, so the one that fades in is never the one that fades out.
    points.insert(points.begin() + 1,
                  {between(first, second, trip.percent1), between(first, second, trip.percent2)});
    // Not quite zero, so that the division below holds when all points coincide.
    float length = 1e-6f;
    for (size_t i = 1; i < points.size(); ++i) length += (points[i] - points[i - 1]).length();

    std::vector<Action> actions = {moveTo(0, first), show()};
    for (size_t i = 1; i < points.size(); ++i) {
        // Time is shared out by length, which makes the speed even: two points and 1 second give
        // moves of 0.2, 0.6 and 0.2 seconds by default.
        double seconds = trip.duration * (points[i] - points[i - 1]).length() / length;
        Action move = moveTo(seconds, points[i]);
        if (i == 1) {
            // Eased before the fade joins it, so the rate bends the move only.
            if (trip.rateIn) move = eased(ease::in(*trip.rateIn), std::move(move));
            move = together(std::move(move), fadeIn(seconds));
        } else if (i + 1 == points.size()) {
            if (trip.rateOut) move = eased(ease::out(*trip.rateOut), std::move(move));
            move = together(std::move(move), fadeOut(seconds));
        }
        actions.push_back(std::move(move));
    }
    actions.push_back(hide());
    if (trip.interval > 0) actions.push_back(delay(trip.interval));
    return sequenceOf(std::move(actions));
}

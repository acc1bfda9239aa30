/*
 * Builds shapes as closures that hold their geometry by value and draw when they are given a Cairo
 * context. Plain shapes fill or stroke a path, SVG content goes through librsvg, and the combining
 * functions run other shapes in Cairo groups or under a changed matrix. bounds() and fitted() are
 * different: they run the given shape at once to measure it. Shapes rely on the pen's current
 * source being opaque, so a shape that changes the source has to put a plain colour back.
 */
#include "art/Shapes.h"

#include <cmath>
#include <librsvg/rsvg.h>
#include <memory>
#include <numbers>
#include <stdexcept>

namespace {

constexpr double kPi = std::numbers::pi;

/// A closed way through the corners, each rounded by an arc that touches both its sides.
void trace(cairo_t* pen, const std::vector<Vec2>& corners, const std::vector<double>& radii)
{
    // Needs a radius for each corner, and neighbouring corners must differ, as the distance
    // between them is a divisor.
    size_t count = corners.size();
    // Without a current point, the first cairo_line_to below acts as a move.
    cairo_new_path(pen);
    for (size_t i = 0; i < count; ++i) {
        Vec2 corner = corners[i];
        // The indices wrap around, so the first and the last corner are neighbours. Adding count
        // keeps the unsigned index from going below 0.
        Vec2 back = corners[(i + count - 1) % count] - corner, on = corners[(i + 1) % count] - corner;
        // At most half of the shorter side, so the curves of two neighbours cannot overlap.
        double reach = std::min(back.length(), on.length()) / 2;
        // Rounding can push the cosine slightly past 1, where acos would give NaN.
        double turn =
            std::acos(std::clamp((back.x * on.x + back.y * on.y) / (back.length() * on.length()), -1.f, 1.f));
        // How far from the corner the arc touches the sides. Radius 10 gives 10 at a right angle
        // and 17.3 at 60 degrees.
        double cut = std::min(radii[i] / std::tan(turn / 2), reach);
        if (cut < 0.01) {
            cairo_line_to(pen, corner.x, corner.y);
            continue;
        }
        Vec2 from = corner + back * static_cast<float>(cut / back.length());
        Vec2 to = corner + on * static_cast<float>(cut / on.length());
        double pull = 0.56 + 0.2 * (1 - turn / kPi); // near enough to a circle for every angle
        Vec2 one = from + (corner - from) * static_cast<float>(pull),
             two = to + (corner - to) * static_cast<float>(pull);
        cairo_line_to(pen, from.x, from.y);
        cairo_curve_to(pen, one.x, one.y, two.x, two.y, to.x, to.y);
    }
    cairo_close_path(pen);
}

void roundBox(cairo_t* pen, const Rect& box, double corner)
{
    // No more than half of either side: a box of 192 by 70 with corner 60 gets 35, which makes its
    // ends half circles.
    double r = std::min({corner, box.width / 2.0, box.height / 2.0});
    cairo_new_path(pen);
    // Angles grow clockwise, as y points down, and Cairo joins each arc to the one before with a
    // straight line. box.top() serves here as the edge with the larger y, the lower one on paper.
    cairo_arc(pen, box.right() - r, box.y + r, r, -kPi / 2, 0);
    cairo_arc(pen, box.right() - r, box.top() - r, r, 0, kPi / 2);
    cairo_arc(pen, box.x + r, box.top() - r, r, kPi / 2, kPi);
    cairo_arc(pen, box.x + r, box.y + r, r, kPi, kPi * 1.5);
    cairo_close_path(pen);
}

/// Paints both into a layer of their own, the second one with the given rule.
Shape combined(Shape first, Shape second, cairo_operator_t rule)
{
    return [=](cairo_t* pen) {
        // The outer layer confines the rule to the first shape; what is already on the paper is
        // not touched.
        cairo_push_group(pen);
        first(pen);
        // The second shape is gathered first, so the rule applies once to the whole of it, even if
        // it paints in several steps.
        cairo_push_group(pen);
        second(pen);
        cairo_pop_group_to_source(pen);
        cairo_set_operator(pen, rule);
        cairo_paint(pen);
        cairo_set_operator(pen, CAIRO_OPERATOR_OVER);
        cairo_pop_group_to_source(pen);
        cairo_paint(pen);
        // The popped layer would otherwise remain the source, and a shape drawn next, as in
        // both(), would be filled with it.
        cairo_set_source_rgb(pen, 0, 0, 0);
    };
}

} // namespace

// {4, 2, 192, 70} with border 5 gives {9, 7, 182, 60}. A negative border enlarges the box.
Rect inset(const Rect& box, double border)
{
    float d = static_cast<float>(border);
    return {box.x + d, box.y + d, box.width - 2 * d, box.height - 2 * d};
}

namespace shapes {

Shape box(Rect box, double corner)
{
    return [=](cairo_t* pen) {
        roundBox(pen, box, corner);
        cairo_fill(pen);
    };
}

Shape circle(Vec2 center, double radius)
{
    return [=](cairo_t* pen) {
        cairo_new_path(pen);
        cairo_arc(pen, center.x, center.y, radius, 0, 2 * kPi);
        cairo_fill(pen);
    };
}

// Strokes the circle midway between the two radii: outer 20 and inner 16 give radius 18 and width
// 4.
Shape ring(Vec2 center, double outer, double inner)
{
    return [=](cairo_t* pen) {
        cairo_new_path(pen);
        cairo_arc(pen, center.x, center.y, (outer + inner) / 2, 0, 2 * kPi);
        cairo_set_line_width(pen, outer - inner);
        cairo_stroke(pen);
    };
}

Shape star(Vec2 center, double outer, double inner, int points, double corner)
{
    return [=](cairo_t* pen) {
        std::vector<Vec2> corners;
        std::vector<double> radii;
        // Goes clockwise from the top, with tips at even and notches at odd indices. Five points
        // make ten corners, 36 degrees apart. Only tips are rounded.
        for (int i = 0; i < 2 * points; ++i) {
            double angle = kPi * i / points, radius = i % 2 ? inner : outer;
            corners.push_back({static_cast<float>(center.x + radius * std::sin(angle)),
                               static_cast<float>(center.y - radius * std::cos(angle))});
            radii.push_back(i % 2 ? 0 : corner);
        }
        trace(pen, corners, radii);
        cairo_fill(pen);
    };
}

Shape polygon(std::vector<Vec2> corners, double corner)
{
    return [=](cairo_t* pen) {
        trace(pen, corners, std::vector<double>(corners.size(), corner));
        cairo_fill(pen);
    };
}

// SVG fills a path with black unless told otherwise, which gives the opaque paint a shape needs.
Shape path(std::string data)
{
    return svg("<path d=\"" + data + "\"/>");
}

// The text is parsed at each drawing, so a mistake in it throws when the shape is drawn, not when
// it is made.
Shape svg(std::string content)
{
    return [=](cairo_t* pen) {
        // A sheet so large that nothing is cut, with its origin where the pen's is.
        constexpr double kHalf = 8192;
        std::string text = "<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"-8192 -8192 16384 16384\">" +
                           content + "</svg>";
        GError* error = nullptr;
        RsvgHandle* drawing =
            rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(text.data()), text.size(), &error);
        // The same numbers as in the viewBox, so one SVG unit is one unit of the pen.
        RsvgRectangle sheet{-kHalf, -kHalf, 2 * kHalf, 2 * kHalf};
        bool fine = drawing && rsvg_handle_render_document(drawing, pen, &sheet, &error);
        if (drawing) g_object_unref(drawing);
        if (fine) return;
        // Parsing and rendering report through the same error. Its message is copied before the
        // error is freed.
        std::string why = error ? error->message : "unknown";
        g_clear_error(&error);
        throw std::runtime_error("drawing " + content.substr(0, 80) + ": " + why);
    };
}

// The round caps reach half the width beyond both ends.
Shape line(std::vector<Vec2> points, double width)
{
    return [=](cairo_t* pen) {
        cairo_new_path(pen);
        for (Vec2 point : points) cairo_line_to(pen, point.x, point.y);
        cairo_set_line_width(pen, width);
        cairo_set_line_cap(pen, CAIRO_LINE_CAP_ROUND);
        cairo_set_line_join(pen, CAIRO_LINE_JOIN_ROUND);
        cairo_stroke(pen);
    };
}

Shape both(Shape first, Shape second)
{
    return [=](cairo_t* pen) {
        first(pen);
        second(pen);
    };
}

// Only the alpha of the hole counts: where it is opaque, the whole is erased.
Shape without(Shape whole, Shape hole)
{
    return combined(std::move(whole), std::move(hole), CAIRO_OPERATOR_DEST_OUT);
}

// Keeps the shape only where the frame is painted.
Shape within(Shape shape, Shape frame)
{
    return combined(std::move(shape), std::move(frame), CAIRO_OPERATOR_DEST_IN);
}

// Takes effect in reverse order of the calls: scale, turn, shift. With scale 2, 90 degrees and a
// shift of (10, 0), the point (1, 0) goes to (2, 0), (0, 2) and then (10, 2). Line widths are
// scaled too.
Shape moved(Shape shape, Vec2 by, double scale, double degrees)
{
    return [=](cairo_t* pen) {
        cairo_save(pen);
        cairo_translate(pen, by.x, by.y);
        cairo_rotate(pen, degrees * kPi / 180);
        cairo_scale(pen, scale, scale);
        shape(pen);
        cairo_restore(pen);
    };
}

Rect bounds(const Shape& shape)
{
    // Null extents make the recording unbounded, so nothing is cut. The result includes stroke
    // widths.
    std::shared_ptr<cairo_surface_t> record(cairo_recording_surface_create(CAIRO_CONTENT_ALPHA, nullptr),
                                            cairo_surface_destroy);
    std::shared_ptr<cairo_t> pen(cairo_create(record.get()), cairo_destroy);
    shape(pen.get());
    double x, y, width, height;
    cairo_recording_surface_ink_extents(record.get(), &x, &y, &width, &height);
    return {static_cast<float>(x), static_cast<float>(y), static_cast<float>(width),
            static_cast<float>(height)};
}

Shape fitted(Shape shape, Rect box)
{
    Rect ink = bounds(shape);
    // The smaller ratio makes both sides fit: ink of 100 by 50 in a box of 200 by 60 gives 1.2.
    // The ink needs a width and a height, as both are divisors.
    float scale = std::min(box.width / ink.width, box.height / ink.height);
    // Scaling is about the origin and moves the ink's centre too, so the shift starts from the
    // scaled centre.
    return moved(std::move(shape), box.center() - ink.center() * scale, scale);
}

} // namespace shapes

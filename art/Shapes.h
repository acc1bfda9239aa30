#pragma once

#include "engine/core/Geometry.h"

#include <cairo.h>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

/// A shape paints itself, opaque, on any paper. Lengths are points, y points down from the upper left corner.
using Shape = std::function<void(cairo_t*)>;

/// The box without a border of this width.
Rect inset(const Rect& box, double border);

namespace shapes {

Shape box(Rect box, double corner = 0);
Shape circle(Vec2 center, double radius);
Shape ring(Vec2 center, double outer, double inner);
/// Corners may be rounded; `inner` is the radius of the notches.
Shape star(Vec2 center, double outer, double inner, int points, double corner = 0);
Shape polygon(std::vector<Vec2> corners, double corner = 0);
/// The data of an SVG path: "M 0 0 L 10 0 ... Z".
Shape path(std::string data);
/// Any SVG elements, in points: "<g transform='...'>...</g>".
Shape svg(std::string content);
Shape line(std::vector<Vec2> points, double width);

Shape both(Shape first, Shape second);
Shape without(Shape whole, Shape hole);
Shape within(Shape shape, Shape frame);
Shape moved(Shape shape, Vec2 by, double scale = 1, double degrees = 0);
/// The shape's bounding box.
Rect bounds(const Shape& shape);
/// The shape centred in the box, scaled to fit.
Shape fitted(Shape shape, Rect box);

} // namespace shapes

/// The heaviest letters, for titles and numbers. Texts use Lato.
constexpr const char* kTitleFont = "LeagueSpartan-Black.otf";

/// A font by its file name; found below the system's font folders.
struct Typeface {
    std::string file = "Lato-Black.ttf";
    double size = 30;
    double spacing = 0; // points between letters
};

namespace letters {

/// The full path of a font file, or a clear error that names it.
std::string fontPath(const std::string& file);
/// The width of the widest line and the height of all lines; "\n" separates lines.
Size measure(std::string_view text, const Typeface& font);
/// Lines are centred around the point. `arch` lifts the middle of a line by that many points.
Shape words(std::string text, Typeface font, Vec2 center, double arch = 0);
/// One line of text as SVG path data, starting at 0, 0 on the baseline.
std::string pathData(std::string_view line, const Typeface& font);
/// The text scaled to fit the box, but never larger than the font's size.
Shape fitted(std::string text, Typeface font, Rect box, double arch = 0);

} // namespace letters

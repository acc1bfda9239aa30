/*
 * Paints the backgrounds and borders that other things lie on: panels, plates, cards, frames,
 * bubbles, dividing lines and progress tracks. Many of these pictures are nine-slices, whose
 * middle is stretched on screen while the corners keep their size. So corners are kept within the
 * insets, gradients are bent in advance to come out even, and lamps, glows and tails are left out
 * of sliced pictures. The y axis points down, and top() of a rectangle is therefore its lower edge
 * on the picture.
 */
#include "art/pictures/Frames.h"
#include "art/pictures/Scheme.h"

#include <algorithm>
#include <cmath>

namespace {

/// As round as asked, but within the corners that a nine-slice keeps.
double cornerOf(const Picture& picture, double wanted)
{
    // With a size of 200 by 100, an inset of 20 and a wanted corner of 34, half the shorter side
    // allows 50 and the inset 19, so the corner is 19. The lower bound of 2 is applied last and
    // wins over a tiny inset.
    double most = std::min(picture.width, picture.height) / 2;
    for (double inset : {picture.insetX, picture.insetY})
        if (inset > 0) most = std::min(most, inset - 1);
    return std::max(2.0, std::min(wanted, most));
}

/// Fills the field so that its colours run evenly once a nine-slice has been stretched to its usual height.
void washField(Paper& paper, const Picture& picture, const Rect& box, double corner, const Ramp& ramp)
{
    double height = picture.height, shown = std::max(picture.shownHeight, height);
    // At least one point stays between the kept ends, so the division below never meets a zero.
    double kept = picture.insetY > 0 ? std::min(picture.insetY, height / 2 - 0.5) : 0;
    double stretch = (shown - 2 * kept) / (height - 2 * kept);
    Ramp even;
    // Each step finds where a row of the file will be once stretched, and takes the colour from
    // there. A file 60 high with insets of 20, shown 200 high, stretches its middle 8 times: row
    // 30 lands at 20 + 10 * 8 = 100 and gets the ramp's middle, while row 15 stays at 15 and gets
    // 0.075. Without an inset the ramp comes out unchanged.
    for (int i = 0; i <= 32; ++i) {
        double up = height * i / 32, there = up < kept            ? up
                                             : up > height - kept ? shown - (height - up)
                                                                  : kept + (up - kept) * stretch;
        even.stops.push_back({i / 32.0, ramp.at(there / shown)});
    }
    // The ramp spans the whole picture and not the box, because the rows above were measured from
    // the picture's edge.
    paper.wash(shapes::box(box, corner), even, 0, height);
}

Finish goldEdge(const Picture& picture, double width)
{
    return gold()
        .withFall(picture.sliced() ? 0.1 : 0.35)
        .withBevel(width / 2)
        .withRim(kRim, std::min(2.0, width / 3));
}

/// A thin light line just within the edge of a field.
void lightEdge(Paper& paper, const Rect& box, double corner, const Tint& light)
{
    paper.draw(
        shapes::without(shapes::box(box, corner), shapes::box(inset(box, 2), std::max(1.0, corner - 2))),
        flat(light.faded(0.35)));
}

/// Small lamps along the middle of a frame.
void lamps(Paper& paper, const Rect& outer, double corner, double edge)
{
    double middle = edge / 2, radius = edge * 0.24, round = corner - middle;
    Rect way = inset(outer, middle);
    // The length of the way round: the four sides without their corners, plus one full circle for
    // the corners.
    double sides = 2 * (way.width + way.height) - 8 * round + 2 * 3.14159265 * round;
    // Rounded to an even number of lamps about 2.6 edges apart. An outline of 400 by 300 with an
    // edge of 10 and a corner of 34 is 1310 long in its middle, which gives 50 lamps. Dividing the
    // length by the count then spaces them evenly, with no odd gap where the path closes.
    int count = 2 * static_cast<int>(std::lround(sides / (edge * 2.6) / 2));
    // A dash of no length with round ends is a dot.
    Shape dots = [=](cairo_t* pen) {
        double dashes[] = {0, sides / count};
        // Only the corners are drawn, since cairo_arc adds a straight line from the current point
        // to the start of its arc. The old path must be cleared first, or such a line would lead
        // in from it.
        cairo_new_path(pen);
        cairo_arc(pen, way.right() - round, way.y + round, round, -1.5707963, 0);
        cairo_arc(pen, way.right() - round, way.top() - round, round, 0, 1.5707963);
        cairo_arc(pen, way.x + round, way.top() - round, round, 1.5707963, 3.14159265);
        cairo_arc(pen, way.x + round, way.y + round, round, 3.14159265, 4.71238898);
        cairo_close_path(pen);
        cairo_set_dash(pen, dashes, 2, 0);
        cairo_set_line_cap(pen, CAIRO_LINE_CAP_ROUND);
        cairo_set_line_width(pen, 2 * radius);
        cairo_stroke(pen);
    };
    paper.draw(dots, smooth(tint(0xFFFDF0), tint(0xFFD879))
                         .withFall(0)
                         .withBevel(radius)
                         .withRim(tint(0xC77F1E), 0.8)
                         .withGlow(tint(0xFFF0B8), edge * 0.55));
}

} // namespace

namespace frames {

void panel(Paper& paper, const Picture& picture)
{
    const Scheme& scheme = Scheme::find(picture.colour.empty() ? picture.name : picture.colour);
    // Measured by the size on screen if that is larger than the file, so a small nine-slice gets
    // an edge that suits the panel it becomes. A file of 100 by 100 shown at 600 by 400 counts as
    // 400.
    double least =
        std::min(std::max(picture.width, picture.shownWidth), std::max(picture.height, picture.shownHeight));
    double margin = std::clamp(least * 0.02, 2.0, 8.0), edge = std::clamp(least * 0.03, 4.0, 11.0);
    // Lamps would be pulled apart by a nine-slice, so only large pictures shown as they are get
    // them, with a wider edge to hold them.
    bool isGrand = !picture.sliced() && least >= 280;
    if (isGrand) edge = std::min(16.0, least * 0.035);
    Rect outer = inset(paper.area(), margin);
    outer.height -= static_cast<float>(margin * 0.5);
    double corner = cornerOf(picture, 34);
    paper.draw(shapes::box(outer, corner), goldEdge(picture, edge).withShadow(margin, margin * 0.5, 0.6));
    Rect field = inset(outer, edge);
    double fieldCorner = std::max(2.0, corner - edge);
    paper.draw(shapes::box(field, fieldCorner), flat(kRim));
    // Leaves a dark line of up to 2 points between the golden edge and the field.
    field = inset(field, std::min(2.0, edge / 3));
    washField(paper, picture, field, fieldCorner - 1, scheme.panel);
    lightEdge(paper, field, fieldCorner - 1, scheme.panel.at(1).mixed(tint(0xFFFFFF), 0.45));
    if (isGrand) lamps(paper, outer, corner, edge);
    // A round glow would be stretched along with the middle of a nine-slice.
    if (picture.sliced()) return;
    // The clip keeps the glow 4 points inside the field, off the edge and its light line.
    // Restoring the pen lifts the clip for whatever is painted next.
    cairo_save(paper.pen());
    cairo_rectangle(paper.pen(), field.x + 4, field.y + 4, field.width - 8, field.height - 8);
    cairo_clip(paper.pen());
    paper.shineAt({field.center().x, field.y + field.height * 0.3f}, field.width * 0.6,
                  scheme.glow.faded(0.35));
    cairo_restore(paper.pen());
}

// Up to a height of 56 the ends are half circles, if the width and the insets allow it. The field
// has fixed dark colours and takes no notice of the scheme.
void plate(Paper& paper, const Picture& picture)
{
    double edge = std::clamp(std::min(picture.width, picture.height) * 0.05, 1.5, 4.0);
    Rect outer = inset(paper.area(), 1.5);
    double corner = cornerOf(picture, std::min(28.0, picture.height / 2));
    paper.draw(shapes::box(outer, corner),
               gold().withFall(picture.sliced() ? 0.2 : 0.6).withBevel(edge / 2).withRim(kRim, 1));
    Rect field = inset(outer, edge);
    washField(paper, picture, field, corner - edge,
              {{{0, tint(0x2C1458)}, {0.7, tint(0x1A0B38)}, {1, tint(0x0E0520)}}});
}

void card(Paper& paper, const Picture& picture)
{
    const Scheme& scheme = Scheme::find(picture.colour.empty() ? picture.name : picture.colour);
    Rect outer = inset(paper.area(), 3);
    double corner = cornerOf(picture, 22);
    // A copy, because the scheme is shared and its panel must stay as it is for other pictures.
    Ramp field = scheme.panel;
    for (Ramp::Stop& stop : field.stops) stop.tint = stop.tint.mixed(tint(0xB890FF), 0.28);
    paper.draw(shapes::box(outer, corner),
               flat(field.at(1).mixed(tint(0xFFFFFF), 0.45)).withRim(kRim.faded(0.6), 1).withShadow(3, 2));
    // The field leaves 2 points of the light box behind it uncovered, which form the card's edge.
    washField(paper, picture, inset(outer, 2), corner - 2, field);
}

// Paints only a ring and leaves the middle untouched, so it can go over a finished scene, as the
// poster does.
void frame(Paper& paper, const Picture& picture)
{
    double least = std::min(picture.width, picture.height), edge = std::clamp(least * 0.06, 3.0, 16.0);
    Rect outer = inset(paper.area(), 3);
    double corner = cornerOf(picture, std::min(28.0, least * 0.13));
    paper.draw(shapes::without(shapes::box(outer, corner),
                               shapes::box(inset(outer, edge), std::max(2.0, corner - edge))),
               goldEdge(picture, edge).withShadow(3, 2));
    if (!picture.sliced() && least >= 280) lamps(paper, outer, corner, edge);
}

void bubble(Paper& paper, const Picture& picture)
{
    // A height of 100 gives a tail of 18, and 24 is the most. The body is shortened by as much, so
    // that the tail fits on the paper.
    float tail = picture.sliced() ? 0 : static_cast<float>(std::min(picture.height * 0.18, 24.0));
    Rect body = inset(paper.area(), 4);
    body.height -= tail;
    double corner = cornerOf(picture, 20);
    Vec2 foot{body.center().x, body.top()};
    Shape shape = shapes::box(body, corner);
    // The tail starts 2 points inside the body and is joined with it into one shape, so that the
    // rim runs round both without a line between them.
    if (tail > 0)
        shape = shapes::both(
            shape,
            shapes::polygon(
                {{foot.x - tail, foot.y - 2}, {foot.x + tail, foot.y - 2}, {foot.x, foot.y + tail}}, 3));
    paper.draw(shape, finish("white").withFall(0.25).withRim(tint(0x6A3AC0), 2).withShadow(3, 2));
}

void line(Paper& paper, const Picture& picture)
{
    // Thin, and fading towards its ends.
    bool across = picture.width >= picture.height;
    double length = across ? picture.width : picture.height, room = across ? picture.height : picture.width;
    // At most 4 points thick and centred in the room: in a height of 10 it starts at 3.
    double width = std::min(room, 4.0), start = (room - width) / 2;
    // The pointer releases the pattern when the function ends; the pen holds a reference of its
    // own after cairo_set_source.
    std::shared_ptr<cairo_pattern_t> fade(across ? cairo_pattern_create_linear(0, 0, length, 0)
                                                 : cairo_pattern_create_linear(0, 0, 0, length),
                                          cairo_pattern_destroy);
    Tint light = tint(0xFFE08A);
    for (auto [at, strength] : {std::pair{0.0, 0.0}, {0.2, 0.6}, {0.5, 0.95}, {0.8, 0.6}, {1.0, 0.0}})
        cairo_pattern_add_color_stop_rgba(fade.get(), at, light.r, light.g, light.b, strength);
    cairo_set_source(paper.pen(), fade.get());
    cairo_rectangle(paper.pen(), across ? 0 : start, across ? start : 0, across ? length : width,
                    across ? width : length);
    cairo_fill(paper.pen());
}

// A sunken groove with round ends, where insets allow them: a thin golden edge around a dark field
// that is shaded from within.
void track(Paper& paper, const Picture& picture)
{
    Rect outer = inset(paper.area(), 1);
    double corner = cornerOf(picture, picture.height / 2), edge = std::clamp(picture.height * 0.07, 1.0, 3.0);
    paper.draw(shapes::box(outer, corner), gold().withBevel(edge / 2).withRim(kRim, 0.8));
    paper.draw(shapes::box(inset(outer, edge), corner - edge),
               smooth(tint(0x1C0C3C), tint(0x3A2070))
                   .withFall(0.9)
                   .withInner(tint(0x05010E, 0.8), picture.height * 0.25));
}

// The filling for a track, rounded by the same rule. The colour names a finish, and green is used
// without one.
void bar(Paper& paper, const Picture& picture)
{
    Rect body = inset(paper.area(), 0.5);
    Finish fill = finish(picture.colour.empty() ? "green" : picture.colour);
    paper.draw(shapes::box(body, cornerOf(picture, picture.height / 2)),
               fill.withBevel(picture.height * 0.2).withGloss(0.55).withFall(0.7));
}

} // namespace frames

#include "art/pictures/Frames.h"
#include "art/pictures/Scheme.h"
#include "engine/Text.h"

#include <algorithm>
#include <cmath>

namespace {

const Tint kRim = tint(0x1A0A30);

Rect inset(const Rect& box, double by)
{
    float d = static_cast<float>(by);
    return {box.x + d, box.y + d, box.width - 2 * d, box.height - 2 * d};
}

Rect whole(const Paper& paper)
{
    return {0, 0, static_cast<float>(paper.width()), static_cast<float>(paper.height())};
}

/// As round as asked, but within the corners that a nine-slice keeps.
double cornerOf(const Picture& picture, double wanted)
{
    double most = std::min(picture.width, picture.height) / 2;
    for (double inset : {picture.insetX, picture.insetY})
        if (inset > 0) most = std::min(most, inset - 1);
    return std::max(2.0, std::min(wanted, most));
}

/// Fills the field so that its colours run evenly once a nine-slice has been stretched to its usual height.
void washField(Paper& paper, const Picture& picture, const Rect& box, double corner, const Ramp& ramp)
{
    double height = picture.height, shown = std::max(picture.shownHeight, height);
    double kept = picture.insetY > 0 ? std::min(picture.insetY, height / 2 - 0.5) : 0;
    double stretch = (shown - 2 * kept) / (height - 2 * kept);
    Ramp even;
    for (int i = 0; i <= 32; ++i) {
        double up = height * i / 32, there = up < kept            ? up
                                             : up > height - kept ? shown - (height - up)
                                                                  : kept + (up - kept) * stretch;
        even.stops.push_back({i / 32.0, ramp.at(there / shown)});
    }
    paper.wash(shapes::box(box, corner), even, 0, height);
}

Finish goldEdge(const Picture& picture, double width)
{
    return gold()
        .withFall(picture.sliced() ? 0.1 : 0.35)
        .withBevel(width / 2)
        .withRim(kRim, std::min(2.0, width / 3));
}

/// Light that creeps in from the edge of a field, brighter above.
void lightEdge(Paper& paper, const Rect& box, double corner, Tint light, double size)
{
    Finish edge = flat(tint(0, 0)).withInner(light, size);
    edge.ramp.stops = {{0, light.faded(0)}};
    paper.draw(shapes::without(shapes::box(box, corner),
                               shapes::box(inset(box, size * 0.2), std::max(1.0, corner - size * 0.2))),
               flat(light.faded(0.35)));
}

/// A name on one line or, where that gives larger letters, on two.
std::vector<std::string> linesFor(const Picture& picture)
{
    std::vector<std::string> lines = split(picture.words, '\n');
    size_t middle = picture.words.size() / 2, before = picture.words.rfind(' ', middle),
           after = picture.words.find(' ', middle);
    size_t gap =
        before == std::string::npos || (after != std::string::npos && after - middle < middle - before)
            ? after
            : before;
    bool isLong = picture.words.size() * picture.height * 0.65 > 2 * picture.width;
    if (lines.size() == 1 && gap != std::string::npos && isLong)
        lines = {picture.words.substr(0, gap), picture.words.substr(gap + 1)};
    return lines;
}

/// Small lamps along the middle of a frame.
void lamps(Paper& paper, const Rect& outer, double corner, double edge)
{
    double middle = edge / 2, radius = edge * 0.24, round = corner - middle;
    Rect way = inset(outer, middle);
    double sides = 2 * (way.width + way.height) - 8 * round + 2 * 3.14159265 * round;
    int count = 2 * static_cast<int>(std::lround(sides / (edge * 2.6) / 2));
    // A dash of no length with round ends is a dot.
    Shape dots = [=](cairo_t* pen) {
        double dashes[] = {0, sides / count};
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
    double least =
        std::min(std::max(picture.width, picture.shownWidth), std::max(picture.height, picture.shownHeight));
    double margin = std::clamp(least * 0.02, 2.0, 8.0), edge = std::clamp(least * 0.03, 4.0, 11.0);
    bool isGrand = !picture.sliced() && least >= 280;
    if (isGrand) edge = std::min(16.0, least * 0.035);
    Rect outer = inset(whole(paper), margin);
    outer.height -= static_cast<float>(margin * 0.5);
    double corner = cornerOf(picture, 34);
    paper.draw(shapes::box(outer, corner), goldEdge(picture, edge).withShadow(margin, margin * 0.5, 0.6));
    Rect field = inset(outer, edge);
    double fieldCorner = std::max(2.0, corner - edge);
    paper.draw(shapes::box(field, fieldCorner), flat(kRim));
    field = inset(field, std::min(2.0, edge / 3));
    washField(paper, picture, field, fieldCorner - 1, scheme.panel);
    lightEdge(paper, field, fieldCorner - 1, scheme.panel.at(1).mixed(tint(0xFFFFFF), 0.45), 10);
    if (isGrand) lamps(paper, outer, corner, edge);
    if (picture.sliced()) return;
    cairo_save(paper.pen());
    cairo_rectangle(paper.pen(), field.x + 4, field.y + 4, field.width - 8, field.height - 8);
    cairo_clip(paper.pen());
    paper.shineAt({field.center().x, field.y + field.height * 0.3f}, field.width * 0.6,
                  scheme.glow.faded(0.35));
    cairo_restore(paper.pen());
}

void plate(Paper& paper, const Picture& picture)
{
    double edge = std::clamp(std::min(picture.width, picture.height) * 0.05, 1.5, 4.0);
    Rect outer = inset(whole(paper), 1.5);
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
    Rect outer = inset(whole(paper), 3);
    double corner = cornerOf(picture, 22);
    Ramp field = scheme.panel;
    for (Ramp::Stop& stop : field.stops) stop.tint = stop.tint.mixed(tint(0xB890FF), 0.28);
    paper.draw(shapes::box(outer, corner),
               flat(field.at(1).mixed(tint(0xFFFFFF), 0.45)).withRim(kRim.faded(0.6), 1).withShadow(3, 2));
    washField(paper, picture, inset(outer, 2), corner - 2, field);
}

void frame(Paper& paper, const Picture& picture)
{
    double least = std::min(picture.width, picture.height), edge = std::clamp(least * 0.06, 3.0, 16.0);
    Rect outer = inset(whole(paper), 3);
    double corner = cornerOf(picture, std::min(28.0, least * 0.13));
    paper.draw(shapes::without(shapes::box(outer, corner),
                               shapes::box(inset(outer, edge), std::max(2.0, corner - edge))),
               goldEdge(picture, edge).withShadow(3, 2));
    if (!picture.sliced() && least >= 280) lamps(paper, outer, corner, edge);
}

void bubble(Paper& paper, const Picture& picture)
{
    float tail = picture.sliced() ? 0 : static_cast<float>(std::min(picture.height * 0.18, 24.0));
    Rect body = inset(whole(paper), 4);
    body.height -= tail;
    double corner = cornerOf(picture, 20);
    Vec2 foot{body.center().x, body.top()};
    Shape shape = shapes::box(body, corner);
    if (tail > 0)
        shape = shapes::both(
            shape,
            shapes::polygon(
                {{foot.x - tail, foot.y - 2}, {foot.x + tail, foot.y - 2}, {foot.x, foot.y + tail}}, 3));
    paper.draw(shape, finish("white").withFall(0.25).withRim(tint(0x6A3AC0), 2).withShadow(3, 2));
}

void words(Paper& paper, const Picture& picture)
{
    double rim = std::clamp(picture.height * 0.05, 1.5, 5.0);
    Rect box = inset(whole(paper), rim * 2.4);
    bool isGold = picture.colour.empty() || picture.colour == "gold";
    Finish face = isGold ? gold() : finish(picture.colour);
    paper.draw(letters::fitted(picture.words,
                               {"LeagueSpartan-Black.otf", picture.height, picture.height * 0.03}, box),
               face.withBevel(std::max(1.0, picture.height * 0.05))
                   .withRim(isGold ? tint(0x4A1A08) : kRim, rim)
                   .withShadow(rim, rim));
}

void logo(Paper& paper, const Picture& picture)
{
    const Scheme& scheme = Scheme::find(picture.name);
    Finish face = finish(picture.colour.empty() ? scheme.accent : picture.colour);
    std::vector<std::string> lines = linesFor(picture);
    float tall = static_cast<float>(picture.height / lines.size()), line = tall * 0.03f;
    Font font{"LeagueSpartan-Black.otf", 100, 4};
    for (size_t i = 0; i < lines.size(); ++i) {
        // The first line bends upwards, as a sign above a gate does.
        double arch = i == 0 && lines[i].size() > 4 ? letters::measure(lines[i], font).width * 0.05 : 0;
        Rect box = inset({0, i * tall, static_cast<float>(picture.width), tall}, line * 3.4);
        Shape words = shapes::fitted(letters::words(lines[i], font, {}, arch), box);
        paper.draw(words, flat(kRim)
                              .withGrow(line * 2.6)
                              .withGlow(scheme.glow.faded(0.7), line * 2)
                              .withShadow(line, line, 0.6));
        paper.draw(words, gold().withGrow(line * 1.7).withBevel(line * 1.4));
        paper.draw(
            words,
            face.withBevel(tall * 0.05).withGloss(0.45).withFall(0.9).withRim(face.ramp.at(0), line * 0.4));
    }
}

void symbol(Paper& paper, const Picture& picture)
{
    double size = std::min(picture.width, picture.height), line = size * 0.045;
    Finish face = finish(picture.colour.empty() ? "red" : picture.colour);
    Shape letter = shapes::fitted(letters::words(picture.words, {"LeagueSpartan-Black.otf", 100}, {}),
                                  inset(whole(paper), size * 0.12));
    // The coloured letter is set into a rounded gold edge.
    paper.draw(letter, gold()
                           .withGrow(line)
                           .withBevel(line)
                           .withRim(tint(0x2A1038), size * 0.016)
                           .withShadow(size * 0.035, size * 0.03));
    paper.draw(
        letter,
        face.withBevel(size * 0.07).withGloss(0.45).withFall(0.8).withRim(face.ramp.at(0), line * 0.3));
}

void title(Paper& paper, const Picture& picture)
{
    const Scheme& scheme = Scheme::find(picture.name);
    Finish cloth = finish(picture.colour.empty() ? scheme.ribbon : picture.colour);
    float w = static_cast<float>(picture.width), h = static_cast<float>(picture.height);
    float tail = std::min(w * 0.13f, h * 0.9f), drop = h * 0.14f, bottom = h * 0.82f;
    auto fold = [&](float side) { // left: 1, right: -1, mirrored about the middle
        auto at = [&](float x, float y) { return Vec2{side > 0 ? x : w - x, y}; };
        paper.draw(
            shapes::polygon({at(3, 4 + drop), at(tail * 1.3f, 4 + drop), at(tail * 1.3f, bottom + drop - 2),
                             at(3, bottom + drop - 2), at(tail * 0.38f, (bottom + 2 * drop) / 2)}),
            cloth.withFall(0.9).withBevel(2).withRim(kRim, 1.5));
        paper.draw(shapes::polygon({at(tail * 0.8f, bottom), at(tail * 1.3f, bottom),
                                    at(tail * 1.3f, bottom + drop - 2)}),
                   flat(cloth.ramp.at(0)));
    };
    fold(1);
    fold(-1);
    Rect band{tail * 0.8f, 3, w - tail * 1.6f, bottom - 3};
    paper.draw(shapes::box(band, 5), gold().withFall(0.4).withBevel(2).withRim(kRim, 1.5).withShadow(3, 2));
    float seam = std::clamp(h * 0.045f, 2.f, 5.f);
    Rect cloths{band.x, band.y + seam, band.width, band.height - 2 * seam};
    paper.draw(shapes::box(cloths, 2), cloth.withFall(0.75).withInner(cloth.ramp.at(0).faded(0.5), h * 0.12));
    if (picture.words.empty()) return;
    double rim = std::clamp(h * 0.035, 1.5, 4.0);
    paper.draw(letters::fitted(
                   picture.words, {"LeagueSpartan-Black.otf", h * 0.62, h * 0.02},
                   inset({cloths.x + h * 0.1f, cloths.y, cloths.width - h * 0.2f, cloths.height}, h * 0.12)),
               gold().withBevel(h * 0.035).withRim(tint(0x4A1008), rim).withShadow(rim, rim));
}

void tag(Paper& paper, const Picture& picture)
{
    Rect body = inset(whole(paper), 3);
    Finish cloth = finish(picture.colour.empty() ? "red" : picture.colour);
    paper.draw(shapes::box(body, std::min(body.height / 2.0, 14.0)),
               cloth.withBevel(3).withGloss(0.35).withRim(tint(0xFFE08A), 1.2).withRim(kRim, 1));
    if (!picture.words.empty())
        paper.draw(letters::fitted(picture.words, {"Lato-Black.ttf", body.height * 0.8},
                                   inset(body, body.height * 0.18)),
                   finish("white").withRim(cloth.ramp.at(0), 1.5));
}

void line(Paper& paper, const Picture& picture)
{
    // Thin, and fading towards its ends.
    bool across = picture.width >= picture.height;
    double length = across ? picture.width : picture.height, room = across ? picture.height : picture.width;
    double width = std::min(room, 4.0), start = (room - width) / 2;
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

void track(Paper& paper, const Picture& picture)
{
    Rect outer = inset(whole(paper), 1);
    double corner = cornerOf(picture, picture.height / 2), edge = std::clamp(picture.height * 0.07, 1.0, 3.0);
    paper.draw(shapes::box(outer, corner), gold().withBevel(edge / 2).withRim(kRim, 0.8));
    paper.draw(shapes::box(inset(outer, edge), corner - edge),
               smooth(tint(0x1C0C3C), tint(0x3A2070))
                   .withFall(0.9)
                   .withInner(tint(0x05010E, 0.8), picture.height * 0.25));
}

void bar(Paper& paper, const Picture& picture)
{
    Rect body = inset(whole(paper), 0.5);
    Finish fill = finish(picture.colour.empty() ? "green" : picture.colour);
    paper.draw(shapes::box(body, cornerOf(picture, picture.height / 2)),
               fill.withBevel(picture.height * 0.2).withGloss(0.55).withFall(0.7));
}

} // namespace frames

/*
 * Paints pictures of light, such as glows, rays and sparks, and whole scenes built from them, such
 * as a background. Helpers set up the cairo pen, a gradient or a shape, and the painters in lights
 * call them with tints derived from the picture or its scheme. Scenes are layered from back to
 * front, so the order of calls shows in the result. Helpers that move the pen save and restore it,
 * which keeps the layers independent.
 */
#include "art/pictures/Lights.h"
#include "art/pictures/Motifs.h"
#include "art/pictures/Scheme.h"
#include "engine/core/Random.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

constexpr double kPi = std::numbers::pi;

Tint lightOf(const Picture& picture)
{
    // A tinted picture stays white, so that the colour its nodes give it isn't mixed with another.
    if (picture.tinted || picture.colour == "white") return tint(0xFFFFFF);
    return picture.colour.empty() ? tint(0xFFE9A8) : finish(picture.colour).ramp.at(0.85);
}

Vec2 middle(const Paper& paper)
{
    return {static_cast<float>(paper.width() / 2), static_cast<float>(paper.height() / 2)};
}

/// The same picture gets the same chance each time.
Random chanceOf(const Picture& picture)
{
    // Unsigned overflow wraps, so a name may be long. The cast makes bytes above 127 count alike
    // whether char is signed or not. A draw advances the generator, so one added early in
    // background() changes what follows.
    uint64_t seed = 7;
    for (char c : picture.name) seed = seed * 131 + static_cast<unsigned char>(c);
    return Random(seed);
}

void setTint(cairo_t* pen, const Tint& tint)
{
    cairo_set_source_rgba(pen, tint.r, tint.g, tint.b, tint.a);
}

/// Draws with a pen whose unit is half the paper and whose origin lies in its middle.
template <class Draw>
void centred(Paper& paper, Draw draw)
{
    // On paper that is not square the two scales differ, and circles become ellipses that touch
    // its edges.
    cairo_save(paper.pen());
    cairo_translate(paper.pen(), paper.width() / 2, paper.height() / 2);
    cairo_scale(paper.pen(), paper.width() / 2, paper.height() / 2);
    draw(paper.pen());
    cairo_restore(paper.pen());
}

void radial(cairo_t* pen, double from, double to, const std::vector<Ramp::Stop>& stops)
{
    std::shared_ptr<cairo_pattern_t> pattern(cairo_pattern_create_radial(0, 0, from, 0, 0, to),
                                             cairo_pattern_destroy);
    for (const Ramp::Stop& stop : stops)
        cairo_pattern_add_color_stop_rgba(pattern.get(), stop.place, stop.tint.r, stop.tint.g, stop.tint.b,
                                          stop.tint.a);
    // The pen takes its own reference, so the pattern may be released on return. Cairo ties the
    // gradient to the coordinates in force now, so the pen has to be moved and scaled before.
    cairo_set_source(pen, pattern.get());
}

/// Wedges of light around the middle that fade outwards.
void wedges(Paper& paper, int count, const Tint& light, double share)
{
    centred(paper, [&](cairo_t* pen) {
        radial(pen, 0, 1, {{0, light}, {0.35, light.faded(0.6)}, {1, light.faded(0)}});
        for (int i = 0; i < count; ++i) {
            // This is half the width of a wedge. With 16 wedges and a share of 0.8 the odd ones
            // reach 9 degrees to each side and the even ones 5.4, which leaves gaps of 8.1 degrees
            // at a spacing of 22.5.
            double width = kPi / count * share * (i % 2 ? 1 : 0.6), angle = 2 * kPi * i / count;
            cairo_move_to(pen, 0, 0);
            cairo_arc(pen, 0, 0, 1, angle - width, angle + width);
            cairo_close_path(pen);
        }
        cairo_fill(pen);
    });
}

/// A disc of light out of focus: even, with a brighter edge.
void bokeh(Paper& paper, Vec2 at, double radius, const Tint& light)
{
    cairo_t* pen = paper.pen();
    cairo_save(pen);
    cairo_translate(pen, at.x, at.y);
    // Adds to what lies beneath, so overlapping discs grow brighter; the restore below brings the
    // former operator back.
    cairo_set_operator(pen, CAIRO_OPERATOR_ADD);
    radial(pen, 0, radius,
           {{0, light.faded(0.45)}, {0.8, light.faded(0.6)}, {0.92, light}, {1, light.faded(0)}});
    cairo_arc(pen, 0, 0, radius, 0, 2 * kPi);
    cairo_fill(pen);
    cairo_restore(pen);
}

void beam(Paper& paper, Vec2 from, double degrees, double spread, double length, const Tint& light)
{
    cairo_t* pen = paper.pen();
    cairo_save(pen);
    cairo_translate(pen, from.x, from.y);
    // Before the turn the beam points down along y. As y grows downwards, a positive angle swings
    // its far end to the left.
    cairo_rotate(pen, degrees * kPi / 180);
    cairo_set_operator(pen, CAIRO_OPERATOR_ADD);
    radial(pen, 0, length, {{0, light}, {0.5, light.faded(0.35)}, {1, light.faded(0)}});
    // The factor runs 1, 0.88, 0.76 and so on to 0.16, so eight triangles of falling width add up.
    // The middle gets eight layers of light, the outer sides one.
    for (double part = 1; part > 0.1; part -= 0.12) { // softer towards its sides
        cairo_move_to(pen, 0, 0);
        cairo_line_to(pen, -spread * part, length);
        cairo_line_to(pen, spread * part, length);
        cairo_close_path(pen);
        cairo_fill(pen);
    }
    cairo_restore(pen);
}

void twinkle(Paper& paper, Vec2 at, double size, const Tint& light)
{
    // The halo is laid first so that the star stays crisp on top.
    paper.shineAt(at, size, light.faded(0.7));
    cairo_t* pen = paper.pen();
    cairo_save(pen);
    cairo_translate(pen, at.x, at.y);
    cairo_scale(pen, size, size);
    setTint(pen, light);
    cairo_move_to(pen, 0, -1);
    // Both control points lie in the middle, which pulls the sides inwards to a star with four
    // tips. The curves go from the top to the right, the bottom, the left and back to the top.
    for (int i = 1; i <= 4; ++i) {
        double angle = kPi / 2 * i;
        cairo_curve_to(pen, 0, 0, 0, 0, std::sin(angle), -std::cos(angle));
    }
    cairo_fill(pen);
    cairo_restore(pen);
}

/// The fair at the foot of a scene: wheel, coaster and tents as shadows, and their lamps.
void skyline(Paper& paper, const Scheme& scheme)
{
    // The strip's height is 420/720 of the width: paper of 720 by 1280 gives a strip 420 high that
    // starts at y 860.
    float w = static_cast<float>(paper.width()), h = static_cast<float>(paper.height()), tall = w * 420 / 720;
    Rect box{0, h - tall, w, tall};
    Tint low = scheme.sky.at(0), high = scheme.sky.at(0.75);
    auto layer = [&](const char* name, Tint top, Tint bottom) {
        paper.wash(motifs::silhouette(name, box), {{{0, bottom}, {1, top}}}, box.y, h);
    };
    // Painted before the silhouettes, so that it shines from behind them.
    paper.shineAt({w / 2, h}, w * 0.75, scheme.glow.faded(0.3));
    layer("skyline_far", high.mixed(low, 0.45), low.mixed(high, 0.3));
    layer("skyline_near", low.mixed(high, 0.18), low.mixed(tint(0x05020C), 0.4));
    layer("skyline_stripes", scheme.glow.faded(0.16), scheme.glow.faded(0.02));
    paper.draw(motifs::silhouette("skyline_lamps", box),
               flat(tint(0xFFF0B8)).withGlow(tint(0xFFB43C, 0.9), w * 0.012));
}

} // namespace

namespace lights {

void glow(Paper& paper, const Picture& picture)
{
    Tint light = lightOf(picture);
    centred(paper, [&](cairo_t* pen) {
        std::vector<Ramp::Stop> stops;
        for (int i = 0; i <= 16; ++i) {
            double from = i / 16.0;
            // The strength is 1 in the middle, 0.5 halfway and 0 at the rim, and levels out at
            // both ends, so no peak or edge shows. Cairo blends in straight lines between stops,
            // hence 17 of them to follow the curve.
            stops.push_back({from, light.faded((1 - from) * (1 - from) * (1 + 2 * from))});
        }
        radial(pen, 0, 1, stops);
        // Painting also covers the corners beyond radius 1, where the last stop goes on, so that
        // stop has to be fully transparent.
        cairo_paint(pen);
    });
}

void rays(Paper& paper, const Picture& picture)
{
    Tint light = lightOf(picture);
    wedges(paper, 16, light.faded(0.7), 0.8);
    centred(paper, [&](cairo_t* pen) {
        radial(pen, 0, 0.7, {{0, light.faded(0.8)}, {0.4, light.faded(0.25)}, {1, light.faded(0)}});
        cairo_paint(pen);
    });
}

void spark(Paper& paper, const Picture& picture)
{
    twinkle(paper, middle(paper), std::min(paper.width(), paper.height()) / 2,
            lightOf(picture).mixed(tint(0xFFFFFF), 0.5));
}

void confetti(Paper& paper, const Picture& picture)
{
    float w = static_cast<float>(picture.width), h = static_cast<float>(picture.height);
    Finish paperish =
        picture.tinted ? finish("white") : finish(picture.colour.empty() ? "pink" : picture.colour);
    paper.draw(
        shapes::polygon(
            {{w * 0.2f, h * 0.1f}, {w * 0.95f, h * 0.3f}, {w * 0.8f, h * 0.9f}, {w * 0.05f, h * 0.7f}}, 1),
        paperish);
}

void sweep(Paper& paper, const Picture& picture)
{
    Tint light = lightOf(picture).mixed(tint(0xFFFFFF), 0.6);
    std::shared_ptr<cairo_pattern_t> band(cairo_pattern_create_linear(0, 0, paper.width(), 0),
                                          cairo_pattern_destroy);
    // The strength stands in for the tint's own alpha. It is 0 at both sides, so the band ends
    // without an edge.
    for (auto [at, strength] : {std::pair{0.0, 0.0}, {0.3, 0.25}, {0.5, 0.85}, {0.7, 0.25}, {1.0, 0.0}})
        cairo_pattern_add_color_stop_rgba(band.get(), at, light.r, light.g, light.b, strength);
    cairo_set_source(paper.pen(), band.get());
    cairo_paint(paper.pen());
}

void shadow(Paper& paper, const Picture&)
{
    centred(paper, [&](cairo_t* pen) {
        Tint dark = tint(0x0A0418);
        radial(pen, 0, 1,
               {{0, dark.faded(0.75)}, {0.5, dark.faded(0.5)}, {0.8, dark.faded(0.12)}, {1, dark.faded(0)}});
        cairo_paint(pen);
    });
}

void ring(Paper& paper, const Picture& picture)
{
    // One unit is left free at the rim: a size of 100 gives an outer radius of 49 and an inner one
    // of 37.24.
    double size = std::min(picture.width, picture.height), outer = size / 2 - 1;
    Finish fill = finish(picture.colour.empty() ? "green" : picture.colour);
    paper.draw(shapes::ring(middle(paper), outer, outer * 0.76), fill.withBevel(outer * 0.12).withFall(0.5));
}

void badge(Paper& paper, const Picture& picture)
{
    float size = static_cast<float>(std::min(picture.width, picture.height));
    Vec2 center = middle(paper);
    // The rim is 7 percent of the size but at least 1.5: a size of 50 gives 3.5, while 20 would
    // give 1.4 and gets 1.5. The circle shrinks by the same amount to leave room for it.
    double edge = std::max(1.5, size * 0.07);
    paper.draw(shapes::circle(center, size * 0.44 - edge), finish("red")
                                                               .withBevel(size * 0.14)
                                                               .withGloss(0.5)
                                                               .withRim(tint(0xFFFFFF), edge)
                                                               .withShadow(size * 0.06, size * 0.03, 0.5));
    if (picture.words.empty()) return;
    float room = size * 0.5f;
    paper.draw(letters::fitted(picture.words, {"Lato-Black.ttf", size * 0.62},
                               {center.x - room / 2, center.y - room / 2, room, room}),
               flat(tint(0xFFFFFF)));
}

void spinner(Paper& paper, const Picture& picture)
{
    float radius = static_cast<float>(std::min(picture.width, picture.height) * 0.36);
    for (int i = 0; i < 10; ++i) {
        // Bead 0 sits at the top, and the others follow clockwise.
        double angle = 2 * kPi * i / 10;
        Vec2 at = middle(paper) +
                  Vec2{static_cast<float>(std::sin(angle)), static_cast<float>(-std::cos(angle))} * radius;
        Finish bead = gold().withBevel(radius * 0.12);
        // Over the ten beads the alpha climbs from 0.15 to 0.915 and the radius factor from 0.11
        // to 0.182, which gives the ring a head and a tail.
        for (Ramp::Stop& stop : bead.ramp.stops) stop.tint.a = 0.15 + 0.085 * i;
        paper.draw(shapes::circle(at, radius * (0.11 + 0.008 * i)), bead);
    }
}

void background(Paper& paper, const Picture& picture)
{
    const Scheme& scheme = Scheme::find(picture.colour.empty() ? picture.name : picture.colour);
    float w = static_cast<float>(paper.width()), h = static_cast<float>(paper.height());
    Random chance = chanceOf(picture);
    paper.wash(shapes::box({0, 0, w, h}), scheme.sky, 0, h);
    paper.shineAt({w * 0.5f, h * 0.42f}, std::max(w, h) * 0.55, scheme.glow.faded(0.45));
    for (int i = 0; i < 7; ++i) {
        // The first beam starts at 1/14 of the width and leans about 21.4 degrees to the left,
        // give or take 8. The last mirrors it, so the beams fan out.
        double from = (i + 0.5) / 7, lean = (0.5 - from) * 50 + chance.between(-8, 8);
        beam(paper, {static_cast<float>(w * from), -h * 0.05f}, lean, w * 0.1, h * chance.between(0.6, 0.95),
             scheme.glow.faded(0.035));
    }
    // The range 0 to 3 used below goes with these four lamps; keep the two in step.
    const Tint lamps[] = {scheme.glow, tint(0xFFC94A), tint(0xFF7AC8),
                          scheme.sky.at(1).mixed(tint(0xFFFFFF), 0.4)};
    // Lights are sized by the geometric mean of both sides, which is 960 for 720 by 1280.
    double size = std::sqrt(w * h);
    // Squaring crowds the lights towards the edges: a side of 0.5 puts one at 0.1125 or at 0.9 of
    // the height.
    for (int i = 0; i < 46; ++i) {
        // Most lights lie near the upper and lower edge, where no text is.
        double side = chance.real(), up = chance.chance(0.5) ? side * side * 0.45 : 1 - side * side * 0.4;
        bokeh(paper, {static_cast<float>(chance.real() * w), static_cast<float>(up * h)},
              size * chance.between(0.008, 0.05),
              lamps[chance.whole(0, 3)].faded(chance.between(0.05, 0.22)));
    }
    for (int i = 0; i < 60; ++i)
        twinkle(paper, {static_cast<float>(chance.real() * w), static_cast<float>(chance.real() * h * 0.7)},
                size * chance.between(0.002, 0.009), tint(0xFFFFFF, chance.between(0.25, 0.8)));
    // Upright paper alone gets the fair, painted last so that it stands in front of the lights.
    if (h > w) skyline(paper, scheme);
}

void curtain(Paper& paper, const Picture& picture)
{
    Finish cloth = finish(picture.colour.empty() ? "red" : picture.colour);
    double width = paper.width() / 9;
    for (int i = 0; i < 9; ++i) {
        std::shared_ptr<cairo_pattern_t> fold(cairo_pattern_create_linear(i * width, 0, (i + 1) * width, 0),
                                              cairo_pattern_destroy);
        for (auto [at, light] : {std::pair{0.0, 0.05}, {0.35, 0.62}, {0.55, 0.5}, {1.0, 0.02}}) {
            Tint tint = cloth.ramp.at(light);
            cairo_pattern_add_color_stop_rgb(fold.get(), at, tint.r, tint.g, tint.b);
        }
        cairo_set_source(paper.pen(), fold.get());
        // Half a unit more on each side overlaps the neighbours, so no seam shows between folds.
        cairo_rectangle(paper.pen(), i * width - 0.5, 0, width + 1, paper.height());
        cairo_fill(paper.pen());
    }
    // A veil over the finished folds, strongest at the foot and weakest in the middle.
    paper.wash(shapes::box({0, 0, static_cast<float>(paper.width()), static_cast<float>(paper.height())}),
               {{{0, tint(0x0A0418, 0.6)}, {0.5, tint(0x0A0418, 0.1)}, {1, tint(0x0A0418, 0.45)}}}, 0,
               paper.height());
}

} // namespace lights

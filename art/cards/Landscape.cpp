/*
 * Paints a view from back to front: sky, disc, weather, far land, then two waves of nearer land
 * that cover the feet of what stands behind. Landscape::paint maps a square of 100 units onto the
 * box, and View does the drawing in it. Shape helpers such as circle, peak and wave just add to
 * Cairo's current path; fill and fillDown paint that path and clear it. All chance comes from one
 * seeded sequence, so a draw added or removed shifts the values of those after it.
 */
#include "art/cards/Landscape.h"
#include "engine/core/Random.h"

#include <cmath>
#include <numbers>

namespace {

constexpr double kTurn = 2 * std::numbers::pi;

/// Draws on a square of 100 units, with plain Cairo: thousands of views have to be made in seconds.
class View {
public:
    View(const Landscape& landscape, cairo_t* pen, double skyline, double discAt, uint64_t seed)
        : look_(landscape), pen_(pen), skyline_(skyline), discAt_(discAt), random_(seed)
    {
    }

    void paint()
    {
        cairo_rectangle(pen_, 0, 0, 100, 100);
        // The ramp ends at the skyline; below it the last colour goes on, so no gap shows under
        // the land.
        fillDown(look_.zenith, look_.horizon, 0, skyline_);
        disc();
        // Kept to the sky here, as the land is painted over it. Snow and rain come once more at
        // the end, over the whole height, to fall in front of the land too.
        weather(skyline_);
        farLand();
        wave(skyline_ + 8, 2.5, 1);
        lightCrest();
        fillDown(look_.far, look_.near, skyline_, 100);
        // At 68 hundredths of the way down from the skyline: with a skyline of 66 that is 66 + 34
        // * 0.68, about 89.
        wave(skyline_ + (100 - skyline_) * 0.68, 2.5, 0.8);
        lightCrest();
        fillDown(look_.near.mixed(look_.far, 0.35), look_.near.mixed(kRim, 0.2), skyline_ + 15, 100);
        if (look_.weather == "snow" || look_.weather == "rain") weather(100);
    }

private:
    void fill(Tint tint)
    {
        cairo_set_source_rgba(pen_, tint.r, tint.g, tint.b, tint.a);
        cairo_fill(pen_);
    }

    void fillDown(Tint upper, Tint lower, double top, double bottom)
    {
        // Above top and below bottom the ramp keeps its end colours. The stops have no alpha, so
        // this fill is opaque.
        cairo_pattern_t* ramp = cairo_pattern_create_linear(0, top, 0, bottom);
        cairo_pattern_add_color_stop_rgb(ramp, 0, upper.r, upper.g, upper.b);
        cairo_pattern_add_color_stop_rgb(ramp, 1, lower.r, lower.g, lower.b);
        cairo_set_source(pen_, ramp);
        cairo_fill(pen_);
        // The context holds its own reference to the ramp, so ours can go.
        cairo_pattern_destroy(ramp);
    }

    void circle(double x, double y, double radius)
    {
        // Without a new sub-path Cairo would join the arc to the current point by a line, and
        // shapes made of several circles would get stray edges.
        cairo_new_sub_path(pen_);
        cairo_arc(pen_, x, y, radius, 0, kTurn);
    }

    void peak(double x, double foot, double halfWidth, double height)
    {
        cairo_move_to(pen_, x - halfWidth, foot);
        // y points down, so the tip is at foot minus height.
        cairo_line_to(pen_, x, foot - height);
        cairo_line_to(pen_, x + halfWidth, foot);
        cairo_close_path(pen_);
    }

    /// The land below a line that rises and falls `swings` times across the view.
    void wave(double y, double height, double swings)
    {
        double phase = random_.between(0, kTurn);
        // The outline runs 2 units past the view at the sides and below, so that lightCrest's
        // stroke shows along the wave and not along the borders.
        cairo_move_to(pen_, -2, 102);
        for (int x = -2; x <= 102; ++x)
            cairo_line_to(pen_, x, y + height * std::sin(phase + kTurn * swings * x / 100));
        cairo_line_to(pen_, 102, 102);
    }

    /// Light along the upper edge of the land that is about to be filled.
    void lightCrest()
    {
        Tint light = look_.far.mixed(look_.light, 0.6);
        cairo_set_source_rgba(pen_, light.r, light.g, light.b, 0.3);
        cairo_set_line_width(pen_, 1.2);
        // Keeps the path, which the fillDown that follows still needs.
        cairo_stroke_preserve(pen_);
    }

    void disc()
    {
        // With the default of 0.17 this is 12 to 22 units from the left or the right side.
        double beside = 100 * discAt_ + random_.between(-5, 5),
               x = random_.chance(0.5) ? beside : 100 - beside;
        double y = skyline_ * random_.between(0.2, 0.35);
        // Two faint circles under the disc make its glow, which is stronger where they overlap.
        for (double radius : {19.0, 13.0}) {
            circle(x, y, radius);
            fill(look_.light.faded(0.14));
        }
        circle(x, y, 8);
        fill(look_.light);
        if (look_.disc != "moon") return;
        // Three craters in one path, for the moon alone.
        circle(x - 2.5, y - 2, 1.8);
        circle(x + 3, y + 1, 1.2);
        circle(x - 1, y + 4, 1);
        fill(look_.horizon.faded(0.3));
    }

    void weather(double bottom)
    {
        const std::string& kind = look_.weather;
        for (int i = 0; i < (kind == "clouds" ? 3 : 20); ++i) {
            // The upper limit keeps the items above 85 hundredths of the given height.
            double x = random_.between(0, 100), y = random_.between(2, bottom * 0.85);
            double size = random_.between(0.5, 1);
            // What no branch names falls through to small dots: the stars, and every second item
            // of the sparkles.
            if (kind == "clouds")
                cloud(x, y, 6 * size);
            else if (kind == "rain")
                cairo_rectangle(pen_, x, y, 0.35, 5 * size);
            else if (kind == "sparkles" && i % 2 == 0)
                sparkle(x, y, 2.6 * size);
            else
                circle(x, y, (kind == "snow" ? 1.1 : 0.6) * size);
            fill(look_.light.mixed(tint(0xFFFFFF), 0.6)
                     .faded(kind == "clouds" || kind == "rain" ? 0.45 : 0.8));
        }
    }

    void cloud(double x, double y, double size)
    {
        // All parts belong to one path and are filled at once, so the translucent colour does not
        // get denser where they overlap.
        circle(x - size * 1.2, y, size * 0.6);
        circle(x, y - size * 0.4, size);
        circle(x + size * 1.2, y, size * 0.6);
        cairo_rectangle(pen_, x - size * 1.2, y, size * 2.4, size * 0.6);
    }

    void sparkle(double x, double y, double radius)
    {
        // Both control points lie in the middle, which pulls the sides inwards and leaves four
        // thin points.
        cairo_move_to(pen_, x + radius, y);
        for (int point = 1; point <= 4; ++point)
            cairo_curve_to(pen_, x, y, x, y, x + radius * std::cos(kTurn * point / 4),
                           y + radius * std::sin(kTurn * point / 4));
    }

    void farLand()
    {
        const std::string& kind = look_.land;
        Tint hazy = look_.far.mixed(look_.horizon, 0.4), solid = look_.near.mixed(look_.far, 0.4);
        if (kind == "sea") return sea();
        // Dunes get higher and more frequent waves than the other kinds of land.
        wave(skyline_ - 2, kind == "dunes" ? 5 : 3.5, kind == "dunes" ? 1.6 : 1.2);
        fill(hazy);
        if (kind == "hills" || kind == "dunes") {
            wave(skyline_ + 2, 4, 1.5);
            return fill(hazy.mixed(solid, 0.5));
        }
        // The nearer land begins at most 10.5 units below the skyline (8 plus a wave of 2.5), so
        // feet at 12 are hidden by it.
        double foot = skyline_ + 12;
        // Each shape returns how far to go on, which must be more than 0 for the loop to end. A
        // land that is none of the named kinds gets houses.
        for (double x = random_.between(-6, 2); x < 110;)
            x += kind == "peaks"    ? mountain(x, foot, solid)
                 : kind == "forest" ? fir(x, foot, solid)
                 : kind == "tents"  ? tent(x, foot, solid)
                                    : house(x, foot, solid);
    }

    void sea()
    {
        // Reaches 20 units below the skyline, so that the wave of the nearer land leaves no gap
        // under the water.
        cairo_rectangle(pen_, 0, skyline_ - 10, 100, 30);
        fillDown(look_.zenith.mixed(tint(0x2EB4E0), 0.6), look_.zenith.mixed(tint(0x0C5AA0), 0.6),
                 skyline_ - 10, skyline_ + 12);
        for (int i = 0; i < 14; ++i)
            cairo_rectangle(pen_, random_.between(-5, 100), skyline_ + random_.between(-8, 6),
                            random_.between(3, 10), 0.6);
        fill(look_.light.faded(0.5));
    }

    // Each of these returns the distance to the next one.

    double mountain(double x, double foot, Tint colour)
    {
        double height = random_.between(22, 38);
        peak(x, foot, height * 0.75, height);
        fill(colour.mixed(look_.horizon, random_.between(0, 0.25)));
        // The cap is the mountain's top quarter, with the same slope: at a height of 32 the half
        // width is 24, and the cap is 8 high with a half width of 6.
        peak(x, foot - height * 0.75, height * 0.1875, height * 0.25);
        fill(look_.light.faded(0.8));
        return random_.between(18, 28);
    }

    double fir(double x, double foot, Tint colour)
    {
        double height = random_.between(18, 30);
        // Three tiers, each half the tree's height and narrower than the one below. The last
        // starts at half the height, so its tip is at the full height.
        for (double tier : {0.0, 0.25, 0.5})
            peak(x, foot - height * tier, height * (0.3 - tier * 0.25), height * 0.5);
        fill(colour.mixed(kRim, random_.between(0, 0.3)));
        return random_.between(6, 13);
    }

    double tent(double x, double foot, Tint colour)
    {
        double half = random_.between(9, 13), eaves = foot - 12, height = half * 1.1;
        cairo_rectangle(pen_, x - half * 0.85, eaves, half * 1.7, 12);
        peak(x, eaves, half, height);
        cairo_rectangle(pen_, x - 0.2, eaves - height - 4, 0.4, 5);
        fill(colour.mixed(tint(0xD02A5A), 0.45));
        // The middle stripe shares the roof's tip and eaves, and is painted after the tent to lie
        // on top of it.
        peak(x, eaves, half * 0.33, height);
        cairo_rectangle(pen_, x - half * 0.33, eaves, half * 0.66, 12);
        cairo_rectangle(pen_, x + 0.2, eaves - height - 4, 3, 1.8);
        fill(look_.light.faded(0.75));
        return half * 2 + random_.between(2, 9);
    }

    double house(double x, double foot, Tint colour)
    {
        // The width fits the windows: 3 * 2 + 1.5 = 7.5 has them at 1.5 and 4.5, each 1.5 wide,
        // with 1.5 left at the right.
        double width = 3.0 * static_cast<double>(random_.whole(2, 4)) + 1.5, height = random_.between(16, 34);
        cairo_rectangle(pen_, x, foot - height, width, height);
        if (random_.chance(0.4)) peak(x + width / 2, foot - height, width / 2, 5);
        fill(colour.mixed(kRim, random_.between(0.05, 0.35)));
        for (double y = foot - height + 2; y < foot; y += 4)
            for (double left = 1.5; left < width - 1; left += 3)
                if (random_.chance(0.6)) cairo_rectangle(pen_, x + left, y, 1.5, 2);
        fill(tint(0xFFE08A, 0.8));
        // Here x is the left edge, not the middle as with the other shapes, so the whole width
        // counts.
        return width + 0.6;
    }

    const Landscape& look_;
    cairo_t* pen_;
    double skyline_, discAt_;
    Random random_;
};

} // namespace

void Landscape::paint(Paper& paper, Rect box, double horizonAt, uint64_t seed, double discAt) const
{
    cairo_t* pen = paper.pen();
    cairo_save(pen);
    // Width and height are scaled apart, so a box that is not square stretches the view. The waves
    // overshoot the square; where the box is smaller than the paper, the caller has to clip, as
    // SetPictures::scene does.
    cairo_translate(pen, box.x, box.y);
    cairo_scale(pen, box.width / 100, box.height / 100);
    View(*this, pen, 100 * horizonAt, discAt, seed).paint();
    cairo_restore(pen);
}

#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

struct Tint {
    double r = 0, g = 0, b = 0, a = 1;

    Tint faded(double alpha) const { return {r, g, b, a * alpha}; }
    Tint mixed(const Tint& other, double share) const
    {
        auto mix = [share](double from, double to) { return from + (to - from) * share; };
        return {mix(r, other.r), mix(g, other.g), mix(b, other.b), mix(a, other.a)};
    }
};

/// tint(0xFFE08A), tint(0x140B2E, 0.5)
constexpr Tint tint(uint32_t rgb, double alpha = 1)
{
    return {(rgb >> 16 & 255) / 255.0, (rgb >> 8 & 255) / 255.0, (rgb & 255) / 255.0, alpha};
}

/// The thin dark line around everything.
constexpr Tint kRim = tint(0x1A0A30);

/// A colour gradient from 0 to 1.
struct Ramp {
    struct Stop {
        double place;
        Tint tint;
    };
    std::vector<Stop> stops;

    Tint at(double place) const;
};

/// How the surface of a shape looks. All lengths are points. Light always comes from above.
struct Finish {
    struct Line {
        Tint tint;
        double width;
    };
    struct Soft {
        Tint tint;
        double size = 0; // how far it reaches; 0 for none
        double drop = 0; // how far it lies below
    };

    double grow = 0;        // thickens the shape itself
    Ramp ramp;              // 0: turned away from the light, 1: turned to it
    double fall = 0.6;      // how much the light lessens from top to bottom: 0 not at all, 1 the whole ramp
    double bevel = 0;       // width of the rounded edge
    double gloss = 0;       // strength of the reflection on the upper half, 0..1
    std::vector<Line> rims; // lines around the shape, from the inside out
    Soft inner;             // inner glow or shadow
    Soft glow, shadow;      // behind the shape

    /// The same finish with one thing changed, for short calls: gold().withBevel(3).withRim(0x2A1038, 2)
    Finish withGrow(double width) const;
    Finish withBevel(double width) const;
    Finish withGloss(double strength) const;
    Finish withFall(double strength) const;
    Finish withRim(Tint tint, double width) const;
    Finish withInner(Tint tint, double size) const;
    Finish withGlow(Tint tint, double size) const;
    Finish withShadow(double size, double drop, double strength = 0.45) const;
};

/// One colour all over.
Finish flat(Tint tint);
/// From the upper colour to the lower one, with lights and shades to match: glass, plastic, cloth.
Finish smooth(Tint upper, Tint lower);

Finish gold();
Finish silver();
Finish bronze();

/// Looks up a finish by name: the metals, "green", "violet", "blue", "red", "pink", "orange", "grey",
/// "white", "black", "ivory", "wood", "dark" ... or two colours, "#49E07F #0F8F49". Throws for an unknown
/// name.
Finish finish(std::string_view name);

/*
 * Computes each curve directly from the progress p. The fixed curves are plain functions, so
 * mirrored() and the table in named() can take them as pointers; in(), out() and bezier() return
 * closures that keep their parameters.
 */
#include "engine/core/Ease.h"

#include <cmath>
#include <numbers>

namespace ease {
namespace {

constexpr double kPi = std::numbers::pi;
// Makes backIn() dip to about -0.1 near p = 0.42 before it rises to 1.
constexpr double kOvershoot = 1.70158;

/// The second half of the curve mirrors the first.
double mirrored(double p, double (*in)(double))
{
    // With quadIn, 0.25 gives 0.25 / 2 = 0.125 and 0.75 gives 1 - 0.125 = 0.875. The halves meet
    // at 0.5 because in(1) is 1.
    return p < 0.5 ? in(2 * p) / 2 : 1 - in(2 - 2 * p) / 2;
}

} // namespace

double linear(double p)
{
    return p;
}
double sineIn(double p)
{
    return 1 - std::cos(p * kPi / 2);
}
double sineOut(double p)
{
    return std::sin(p * kPi / 2);
}
double sineInOut(double p)
{
    return (1 - std::cos(p * kPi)) / 2;
}
double quadIn(double p)
{
    return p * p;
}
double quadOut(double p)
{
    return p * (2 - p);
}
double quadInOut(double p)
{
    return mirrored(p, quadIn);
}
double cubicIn(double p)
{
    return p * p * p;
}
double cubicOut(double p)
{
    return 1 - cubicIn(1 - p);
}
double cubicInOut(double p)
{
    return mirrored(p, cubicIn);
}
double circularIn(double p)
{
    // The max() keeps a p slightly above 1 from giving the root of a negative number.
    return 1 - std::sqrt(std::max(0.0, 1 - p * p));
}
double exponentialOut(double p)
{
    // The power alone would end at 1 - 1/1024, just short of the goal.
    return p >= 1 ? 1 : 1 - std::pow(2, -10 * p);
}
double backIn(double p)
{
    return p * p * ((kOvershoot + 1) * p - kOvershoot);
}
double backOut(double p)
{
    return 1 - backIn(1 - p);
}

Curve in(double rate)
{
    return [rate](double p) { return std::pow(p, rate); };
}

Curve out(double rate)
{
    return [rate](double p) { return std::pow(p, 1 / rate); };
}

Curve bezier(double x1, double y1, double x2, double y2)
{
    return [=](double p) {
        auto at = [](double s, double one, double two) {
            double r = 1 - s;
            return 3 * r * r * s * one + 3 * r * s * s * two + s * s * s;
        };
        if (p <= 0 || p >= 1) return p <= 0 ? 0.0 : 1.0;
        double low = 0, high = 1, s = p;
        // Halves the range of s 24 times, to about 6e-8. This needs x1 and x2 within 0..1;
        // otherwise x could fall and the search could settle on a wrong s.
        for (int i = 0; i < 24; ++i) { // x rises with s
            (at(s, x1, x2) < p ? low : high) = s;
            s = (low + high) / 2;
        }
        return at(s, y1, y2);
    };
}

Curve named(std::string_view name)
{
    static const struct {
        std::string_view name;
        double (*curve)(double);
    } curves[] = {
        {"linear", linear},       {"constant", [](double p) { return p < 1 ? 0.0 : 1.0; }},
        {"quadIn", quadIn},       {"quadOut", quadOut},
        {"quadInOut", quadInOut}, {"cubicIn", cubicIn},
        {"cubicOut", cubicOut},   {"cubicInOut", cubicInOut},
        {"sineIn", sineIn},       {"sineOut", sineOut},
        {"sineInOut", sineInOut},
    };
    for (const auto& entry : curves)
        if (entry.name == name) return entry.curve;
    // Calling an empty function throws, so callers must test the result.
    return nullptr;
}

} // namespace ease

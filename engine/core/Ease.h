#pragma once

#include <functional>
#include <string_view>

/// Curves that shape a movement: 0..1 in, about 0..1 out.
namespace ease {

using Curve = std::function<double(double)>;

double linear(double p);
double sineIn(double p);
double sineOut(double p);
double sineInOut(double p);
double quadIn(double p);
double quadOut(double p);
double quadInOut(double p);
double cubicIn(double p);
double cubicOut(double p);
double cubicInOut(double p);
double circularIn(double p);
double exponentialOut(double p);
double backIn(double p);
double backOut(double p);

/// p to the power of the rate, from the start or the end.
Curve in(double rate);
Curve out(double rate);
/// The CSS cubic-bezier() curve from (0, 0) to (1, 1).
Curve bezier(double x1, double y1, double x2, double y2);

/// Looks up a curve by its name in animation clips: "quadOut", "sineInOut" and so on; "constant" holds until
/// the end. Returns an empty function for an unknown name.
Curve named(std::string_view name);

} // namespace ease

/*
 * Places a theme's content in the free band and gives a logo the height left above it. Call choose
 * first when a table sets the kind and offset, then of.
 */
#include "src/SlotGameTheme/Common/ThemeFit.h"

namespace {

constexpr double kLogoMargin = 1.2; // a logo takes so many times its height

} // namespace

void ThemeFit::choose(const Value& adaptation_solution, Request& request)
{
    double best = 0;
    for (const Value& row : adaptation_solution.list()) {
        double least = row[1].number();
        // When no row fits, the request keeps its kind and offset.
        if (least > request.distance || least < best) continue;
        best = least;
        request.kind = row[2].text() == "down" ? Kind::Down : Kind::Middle;
        request.offset = row[3].number();
    }
}

ThemeFit ThemeFit::of(const Request& request)
{
    ThemeFit fit;
    double offset = request.offset;
    // Content is only ever shrunk, and its offset with it.
    if (request.distance < request.theme_height) {
        fit.scale = request.distance / request.theme_height;
        offset *= fit.scale;
    }
    double height = request.theme_height * fit.scale;
    fit.centre = request.bottom + request.distance / 2 + offset;
    if (request.kind == Kind::Down) fit.centre = request.bottom + height / 2;
    if (!request.logo || request.kind == Kind::Down) return fit;

    double most = request.logo->base_height * request.logo->max_scale;
    double least = request.logo->base_height * request.logo->min_scale;
    // With distance 1000, no offset and logo heights from 100 to 200: content of 700 leaves 300,
    // above 240, so the logo gets 200; content of 800 leaves 200, so it gets 200 / 1.2, about 167.
    double room = request.distance - (request.theme_height + offset);
    if (room > most * kLogoMargin) {
        fit.centre = request.bottom + (request.distance - most * kLogoMargin) / 2 + offset;
        fit.logoHeight = most;
    } else if (room > least * kLogoMargin) {
        fit.centre = request.bottom + height / 2 + offset;
        fit.logoHeight = (request.distance - (height + offset)) / kLogoMargin;
    } else {
        // Without a logo the content is centred and the offset dropped.
        fit.centre = request.bottom + request.distance / 2;
    }
    return fit;
}

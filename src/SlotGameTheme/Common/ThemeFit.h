#pragma once

#include "engine/core/Value.h"

#include <optional>

/// How large a theme's content is drawn, and where, so that it lies between the header and the footer.
/// Heights are design points, places count up from the bottom of the screen.
struct ThemeFit {
    enum class Kind { Middle, Down }; // Down: it stands on the footer

    struct Logo {
        double base_height = 0, min_scale = 1, max_scale = 1;
    };
    struct Request {
        double bottom = 0;   // of the band that is free for the theme
        double distance = 0; // its height
        double theme_height = 0;
        Kind kind = Kind::Middle;
        double offset = 0; // upwards from the middle
        std::optional<Logo> logo = {};
    };

    double scale = 1;
    double centre = 0;
    /// The height of the logo above the content; 0 when it does not fit.
    double logoHeight = 0;

    static ThemeFit of(const Request& request);
    /// Sets the kind and offset from rows of [minimum height, "middle" or "down", offset]. Picks the row with
    /// the largest minimum that the band reaches; of equal rows, the last.
    static void choose(const Value& adaptation_solution, Request& request);
};

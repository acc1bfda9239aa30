#pragma once

#include "art/Paper.h"

#include <string>
#include <vector>

/// An SVG drawing whose elements may have a surface:
///
///     <svg viewBox="0 0 100 100">
///       <circle finish="gold" bevel="8" cx="50" cy="50" r="40"/>
///       <path finish="red" gloss="0.5" d="..."/>
///       <path fill="#fff" d="..."/>
///     </svg>
///
/// `finish` is a name from Finish.h, or two colours ("#49E07F #0F8F49"). `bevel`, `gloss`, `fall`, `rim`,
/// `glow` and `shadow` change it, lengths in units of the drawing. Elements without `finish` are drawn as SVG
/// has it; {shine}, {light}, {middle}, {dark} and {night} in them are colours of the main finish, which the
/// root names as `main` and a picture's colour replaces. The whole drawing gets a thin dark outline;
/// `outline` on the root sets its width, "0" for none.
class Drawing {
public:
    /// Throws when the text is not a valid drawing.
    explicit Drawing(const std::string& svg);

    /// Its viewBox, in the drawing's units.
    const Rect& box() const { return box_; }
    /// Paints the drawing centred in the box, scaled to fit.
    void paint(Paper& paper, Rect box, const std::string& colour = "") const;
    /// The whole drawing as one shape, in the drawing's units.
    Shape silhouette() const;

private:
    struct Layer {
        std::string content;
        bool finished = false, isMain = false;
        Finish finish;
    };

    Rect box_;
    double outline_ = 2;
    std::string main_;
    std::vector<Layer> layers_;
};

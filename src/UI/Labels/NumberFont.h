#pragma once

#include "engine/text/Label.h"

#include <optional>

/// Shows a number in one of the formats of FONTS. Not used yet; see docs/waiting.md.
class NumberFont : public Node {
public:
    struct Options {
        bool showAll = false; // in full instead of the short form
        float fontSize = 0;
        std::string prev;      // stands before the full and the short form
        int formatCount = 0;   // at most this many characters instead
        bool isNormal = false; // unformatted instead
    };

    /// `font` as for LabelMaker::create.
    NumberFont(const std::string& font, std::optional<double> n, Options options);

    /// Returns the text that is shown now. No number empties the label.
    const std::string& setString(std::optional<double> n);
    /// These apply to the label.
    void setAnchorPoint(Vec2 anchor) { font_.setAnchor(anchor.x, anchor.y); }
    void setColor(Color color) override { font_.setColor(color); }

private:
    std::string textOf(double n) const;

    Options options_;
    Label& font_;
};

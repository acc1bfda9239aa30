#pragma once

#include "engine/core/Geometry.h"

#include <array>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

class Texture;

/// The picture of a letter. The box is measured from the pen, which stands on the line, for a size of 1.
struct Glyph {
    Texture* texture = nullptr; // null when there is nothing to draw
    Rect box;
    Rect uv; // 0..1 from the upper left
};

/// What the letters of a font measure and look like. All measures are for a size of 1.
class Font {
public:
    virtual ~Font() = default;

    /// How far the pen moves; below 0 when the font lacks the letter.
    float advance(char32_t letter);
    /// What is added between two letters.
    float kerning(char32_t left, char32_t right);
    /// A line's extent above and below the baseline. Capitals and digits are centred in it.
    float ascent() const { return ascent_; }
    float descent() const { return descent_; }
    /// The size for a label that names none.
    float usualSize() const { return usualSize_; }
    /// Selects the set of glyph pictures for this pixel size and outline width.
    virtual uint32_t look(float pixels, float outline) = 0;
    virtual Glyph glyph(char32_t letter, uint32_t look) = 0;

protected:
    Font();
    virtual float findAdvance(char32_t letter) = 0;
    virtual float findKerning(char32_t, char32_t) { return 0; }
    /// Places the line of this height around a capital that reaches from `low` to `high`.
    void setLine(float height, float low, float high);

    float usualSize_ = 22;

private:
    float ascent_ = 0.95f, descent_ = 0.25f;
    // What is known of the letters below 128, which numbers and most texts are made of.
    static constexpr size_t kQuick = 128;
    std::array<float, kQuick> advances_;
    std::vector<float> kernings_;
    std::unordered_map<char32_t, float> otherAdvances_;
};

/// Fonts by file name: TrueType (.ttf, .otf) and bitmap fonts in text form (.fnt).
namespace Fonts {

/// Never null: a missing or broken file gives one log line and the fallback.
std::shared_ptr<Font> load(std::string_view name);
/// The font that stands in for missing fonts and letters. Without one, such letters take room but show
/// nothing.
void setFallback(std::string_view name);
std::shared_ptr<Font> fallback();
/// Forgets fonts below this folder, for packages that were replaced.
void forget(std::string_view folder);

} // namespace Fonts

/*
 * Measures and draws the letters of scalable fonts with FreeType. Advances and kerning are read in
 * font units and hold for any size, while pictures are made in the few pixel sizes that look
 * chooses from. glyph returns a stored picture or calls draw, which renders the letter, and its
 * outline if wanted, into one Shape and hands that to GlyphSheets. The stored pictures refer to
 * the shared sheets, so they are valid only while the sheets' generation stays the same.
 */
#include "engine/text/FontFiles.h"
#include "engine/text/GlyphSheets.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_STROKER_H

#include <algorithm>
#include <cmath>
#include <vector>

namespace {

FT_Library library()
{
    // If the start throws, the static stays unset and the next call tries again.
    static FT_Library library = [] {
        FT_Library made = nullptr;
        if (FT_Init_FreeType(&made) != 0) throw std::runtime_error("FreeType does not start");
        return made;
    }();
    return library;
}

/// The pixels of a shape, with an empty border of one.
struct Shape {
    int left = 0, top = 0; // of the upper left corner, from the pen, y up
    int width = 0, height = 0;
    std::vector<uint8_t> coverage;

    void lay(const FT_BitmapGlyph glyph)
    {
        const FT_Bitmap& bitmap = glyph->bitmap;
        // The first bitmap fixes the frame, and later ones are placed in it by their distance from
        // the pen. A bitmap 10 wide at left 3 gives a frame 12 wide at left 2, so its first column
        // lands in column 1.
        if (coverage.empty()) {
            left = glyph->left - 1;
            top = glyph->top + 1;
            width = static_cast<int>(bitmap.width) + 2;
            height = static_cast<int>(bitmap.rows) + 2;
            coverage.resize(static_cast<size_t>(width * height));
        }
        for (int y = 0; y < static_cast<int>(bitmap.rows); ++y)
            for (int x = 0; x < static_cast<int>(bitmap.width); ++x) {
                int column = x + glyph->left - left, row = y + top - glyph->top;
                // What falls on the border or beyond is dropped, because GlyphSheets::add expects
                // the outermost pixels to be empty.
                if (column < 1 || row < 1 || column >= width - 1 || row >= height - 1) continue;
                uint8_t& pixel = coverage[static_cast<size_t>(row * width + column)];
                pixel = std::max(pixel, bitmap.buffer[y * bitmap.pitch + x]);
            }
    }

    /// Covers all pixels of `other`, a shape in the same place, that lie within this reach of this one.
    void coverNear(Shape& other, float reach) const
    {
        // Longer than any distance within the shape, so a row without lit pixels stays out of
        // reach.
        const int far = width + height;
        std::vector<int> across(coverage.size()); // to the nearest lit pixel of the row
        for (int row = 0; row < height; ++row) {
            int* line = &across[static_cast<size_t>(row * width)];
            const uint8_t* lit = &coverage[static_cast<size_t>(row * width)];
            // The first pass measures to the nearest lit pixel on the left, the second takes the
            // right into account. In a row of 5 with only the third pixel lit, the result is 2 1 0
            // 1 2.
            for (int x = 0, away = far; x < width; ++x) line[x] = away = lit[x] > 127 ? 0 : away + 1;
            for (int x = width - 1, away = far; x >= 0; --x) line[x] = away = std::min(line[x], away + 1);
        }
        // For each pixel, the rows within reach are tried, and the row distance and the one across
        // are joined by Pythagoras. With a reach of 2.5, 2 rows up and 1 across is covered (5 <=
        // 6.25), 2 and 2 is not (8).
        const int rows = static_cast<int>(reach);
        for (int i = 0; i < width * height; ++i)
            for (int up = std::max(-rows, -(i / width)); up <= std::min(rows, height - 1 - i / width); ++up) {
                auto away = static_cast<float>(across[static_cast<size_t>(i + up * width)]);
                if (away * away + static_cast<float>(up * up) > reach * reach) continue;
                other.coverage[static_cast<size_t>(i)] = 255;
                break;
            }
    }
};

class TrueTypeFont : public Font {
public:
    explicit TrueTypeFont(std::string bytes) : bytes_(std::move(bytes))
    {
        if (FT_New_Memory_Face(library(), reinterpret_cast<const FT_Byte*>(bytes_.data()),
                               static_cast<FT_Long>(bytes_.size()), 0, &face_) != 0)
            throw std::runtime_error("it is no font");
        if (!FT_IS_SCALABLE(face_)) {
            // The destructor does not run when the constructor throws, so the face is released
            // here.
            FT_Done_Face(face_);
            throw std::runtime_error("its letters have no outlines");
        }
        unit_ = 1.0f / static_cast<float>(face_->units_per_EM);
        float capital = 0.7f;
        // The bearing of 'H' is the height of a capital above the baseline: 1400 of 2000 units
        // give 0.7.
        if (FT_Load_Char(face_, 'H', FT_LOAD_NO_SCALE) == 0 && face_->glyph->metrics.horiBearingY > 0)
            capital = static_cast<float>(face_->glyph->metrics.horiBearingY) * unit_;
        constexpr float kLeastLine = 1.2f; // in lower ones, letters touch those of the next line
        setLine(std::max(kLeastLine, static_cast<float>(face_->ascender - face_->descender) * unit_), 0,
                capital);
    }
    ~TrueTypeFont() override
    {
        // The face is closed here, before the members go, since it reads from bytes_.
        FT_Stroker_Done(stroker_);
        FT_Done_Face(face_);
    }

    uint32_t look(float pixels, float outline) override
    {
        // Larger than needed by a half to the double: letters stay sharp between pixels and while they grow.
        // Steps of half an octave let near sizes share their pictures.
        float steps = std::ceil(std::log2(std::max(pixels, 1.0f) * kFiner) * 2);
        // The low byte holds the step, from 6 to 16 for sizes of 8 to 256 pixels; the bits above
        // it hold the outline in quarter pixels. For 22 pixels, 22 * 1.4 = 30.8 leads to step 10,
        // size 32; an outline of 0.1 is 12.8 quarters, rounded to 13.
        auto step = static_cast<uint32_t>(std::clamp(steps, 6.0f, 16.0f));
        return static_cast<uint32_t>(std::lround(outline * size(step) * 4)) << 8 | step;
    }

    Glyph glyph(char32_t letter, uint32_t look) override
    {
        // After a change of generation the stored texture pointers lead to freed sheets, so they
        // go before anything is looked up.
        if (generation_ != GlyphSheets::generation()) glyphs_.clear();
        generation_ = GlyphSheets::generation();
        // The look fills the upper 32 bits of the key and the letter the lower. Empty results are
        // stored too, so a blank is not rendered again.
        auto [entry, isNew] = glyphs_.try_emplace(uint64_t{look} << 32 | letter);
        if (isNew) entry->second = draw(letter, size(look & 0xff), look >> 8);
        return entry->second;
    }

private:
    static constexpr float kFiner = 1.4f;
    static float size(uint32_t step) { return std::round(std::exp2(static_cast<float>(step) / 2)); }

    float findAdvance(char32_t letter) override
    {
        FT_UInt index = FT_Get_Char_Index(face_, letter);
        if (index == 0 || FT_Load_Glyph(face_, index, FT_LOAD_NO_SCALE) != 0) return -1;
        return static_cast<float>(face_->glyph->metrics.horiAdvance) * unit_;
    }

    float findKerning(char32_t left, char32_t right) override
    {
        FT_Vector kerning{0, 0};
        FT_Get_Kerning(face_, FT_Get_Char_Index(face_, left), FT_Get_Char_Index(face_, right),
                       FT_KERNING_UNSCALED, &kerning);
        return static_cast<float>(kerning.x) * unit_;
    }

    Glyph draw(char32_t letter, float size, FT_Fixed quarters)
    {
        FT_Set_Pixel_Sizes(face_, 0, static_cast<FT_UInt>(size));
        if (FT_Load_Char(face_, letter, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) != 0) return {};
        Shape shape;
        if (quarters > 0) {
            if (!stroker_) FT_Stroker_New(library(), &stroker_);
            // FreeType takes the radius in 64ths of a pixel, so a quarter is 16: 13 quarters make
            // 208, or 3.25 pixels.
            FT_Stroker_Set(stroker_, quarters * 16, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
            // The stroke comes first because it is the larger shape and its bitmap sets the frame.
            // The copy below keeps that frame, so coverNear can compare both pixel by pixel.
            lay(shape, true);
            // The stroker leaves holes in gaps that are narrower than its line.
            Shape inner = shape;
            std::fill(inner.coverage.begin(), inner.coverage.end(), uint8_t{0});
            lay(inner, false);
            // Half a pixel less than the stroke's radius, so that the fully covered pixels stay
            // within its soft edge.
            inner.coverNear(shape, static_cast<float>(quarters) / 4 - 0.5f);
        }
        lay(shape, false);
        // A blank yields no bitmap and returns a glyph without texture, which labels skip.
        if (shape.coverage.empty()) return {};
        auto place = GlyphSheets::add(shape.coverage.data(), shape.width, shape.height);
        // The box starts at its lower edge, top less height, as y grows upwards. With top 24,
        // height 26 and size 32 that is -0.0625.
        return {place.texture,
                {static_cast<float>(shape.left) / size, static_cast<float>(shape.top - shape.height) / size,
                 static_cast<float>(shape.width) / size, static_cast<float>(shape.height) / size},
                place.uv};
    }

    /// Adds the loaded letter or the line around it, which covers both sides of its edge.
    void lay(Shape& shape, bool around)
    {
        FT_Glyph glyph;
        // Works on a copy of the loaded glyph, so draw can lay the same letter several times
        // without loading it again.
        if (FT_Get_Glyph(face_->glyph, &glyph) != 0) return;
        if ((!around || FT_Glyph_Stroke(&glyph, stroker_, 1) == 0) &&
            FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, nullptr, 1) == 0) {
            auto bitmap = reinterpret_cast<FT_BitmapGlyph>(glyph);
            if (bitmap->bitmap.width > 0) shape.lay(bitmap);
        }
        // The 1 passed to the stroke and the bitmap conversion makes each free its source and put
        // the result in glyph. One release is therefore enough, whichever step was reached.
        FT_Done_Glyph(glyph);
    }

    std::string bytes_; // the face reads from it
    FT_Face face_ = nullptr;
    FT_Stroker stroker_ = nullptr;
    float unit_ = 1;
    std::unordered_map<uint64_t, Glyph> glyphs_; // by look and letter
    int generation_ = 0;
};

} // namespace

std::shared_ptr<Font> readTrueType(std::string bytes)
{
    return std::make_shared<TrueTypeFont>(std::move(bytes));
}

#include "art/Shapes.h"
#include "engine/core/Text.h"

#include <cmath>
#include <filesystem>
#include <ft2build.h>
#include <map>
#include <stdexcept>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

namespace {

constexpr double kLineHeight = 1.12;

std::map<std::string, std::string> findFonts()
{
    std::map<std::string, std::string> found;
    std::vector<std::string> folders = {"/usr/share/fonts", "/usr/local/share/fonts"};
    if (const char* home = getenv("HOME")) folders.push_back(std::string(home) + "/.local/share/fonts");
    for (const std::string& folder : folders) {
        std::error_code none;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folder, none))
            found.emplace(entry.path().filename().string(), entry.path().string());
    }
    return found;
}

/// One thread's open fonts.
class Faces {
public:
    Faces()
    {
        if (FT_Init_FreeType(&library_)) throw std::runtime_error("FreeType does not start");
    }
    ~Faces() { FT_Done_FreeType(library_); }

    FT_Face get(const std::string& file)
    {
        FT_Face& face = faces_[file];
        if (!face && FT_New_Face(library_, letters::fontPath(file).c_str(), 0, &face))
            throw std::runtime_error("font " + file + " cannot be read");
        return face;
    }

private:
    FT_Library library_ = nullptr;
    std::map<std::string, FT_Face> faces_;
};

FT_Face open(const std::string& file)
{
    thread_local Faces faces;
    return faces.get(file);
}

struct Glyph {
    FT_UInt index;
    double x;
};

/// A length of the font's own, or one of its points.
double inUnits(FT_Pos length)
{
    return static_cast<double>(length);
}

struct Spot {
    explicit Spot(const FT_Vector* point) : x(inUnits(point->x)), y(inUnits(point->y)) {}
    double x, y;
};

/// Places the letters of one line from 0 on; returns its width.
double layOut(std::string_view line, const Typeface& font, std::vector<Glyph>* glyphs)
{
    FT_Face face = open(font.file);
    double scale = font.size / face->units_per_EM, x = 0;
    FT_UInt before = 0;
    for (char32_t character : decodeUtf8(line)) {
        FT_UInt index = FT_Get_Char_Index(face, character);
        FT_Vector kern{};
        if (before) FT_Get_Kerning(face, before, index, FT_KERNING_UNSCALED, &kern);
        if (before) x += inUnits(kern.x) * scale + font.spacing;
        if (FT_Load_Glyph(face, index, FT_LOAD_NO_SCALE))
            throw std::runtime_error("font " + font.file + " is broken");
        if (glyphs) glyphs->push_back({index, x});
        x += inUnits(face->glyph->advance.x) * scale;
        before = index;
    }
    return x;
}

cairo_t* toPen(void* user)
{
    return static_cast<cairo_t*>(user);
}

/// Adds the glyph's outline to the pen's path, in font units with y up.
void trace(cairo_t* pen, FT_Face face, FT_UInt index)
{
    FT_Outline_Funcs steps{};
    steps.move_to = [](const FT_Vector* end, void* user) {
        Spot to(end);
        cairo_move_to(toPen(user), to.x, to.y);
        return 0;
    };
    steps.line_to = [](const FT_Vector* end, void* user) {
        Spot to(end);
        cairo_line_to(toPen(user), to.x, to.y);
        return 0;
    };
    steps.conic_to = [](const FT_Vector* control, const FT_Vector* end, void* user) {
        Spot by(control), to(end);
        double x, y;
        cairo_get_current_point(toPen(user), &x, &y);
        cairo_curve_to(toPen(user), x + (by.x - x) * 2 / 3, y + (by.y - y) * 2 / 3,
                       to.x + (by.x - to.x) * 2 / 3, to.y + (by.y - to.y) * 2 / 3, to.x, to.y);
        return 0;
    };
    steps.cubic_to = [](const FT_Vector* first, const FT_Vector* second, const FT_Vector* end, void* user) {
        Spot one(first), two(second), to(end);
        cairo_curve_to(toPen(user), one.x, one.y, two.x, two.y, to.x, to.y);
        return 0;
    };
    FT_Load_Glyph(face, index, FT_LOAD_NO_SCALE);
    FT_Outline_Decompose(&face->glyph->outline, &steps, pen);
}

double capHeight(const Typeface& font)
{
    FT_Face face = open(font.file);
    FT_Load_Char(face, 'H', FT_LOAD_NO_SCALE);
    return inUnits(face->glyph->metrics.horiBearingY) * font.size / face->units_per_EM;
}

} // namespace

namespace letters {

std::string fontPath(const std::string& file)
{
    static const std::map<std::string, std::string> fonts = findFonts();
    auto found = fonts.find(file);
    if (found == fonts.end()) throw std::runtime_error("font " + file + " is not installed");
    return found->second;
}

Size measure(std::string_view text, const Typeface& font)
{
    double width = 0;
    std::vector<std::string> lines = split(text, '\n');
    for (const std::string& line : lines) width = std::max(width, layOut(line, font, nullptr));
    double height = capHeight(font) + static_cast<double>(lines.size() - 1) * font.size * kLineHeight;
    return {static_cast<float>(width), static_cast<float>(height)};
}

Shape words(std::string text, Typeface font, Vec2 center, double arch)
{
    return [=](cairo_t* pen) {
        std::vector<std::string> lines = split(text, '\n');
        double baseline = center.y - measure(text, font).height / 2 + capHeight(font);
        FT_Face face = open(font.file);
        double scale = font.size / face->units_per_EM;
        for (const std::string& line : lines) {
            std::vector<Glyph> glyphs;
            double width = layOut(line, font, &glyphs), half = std::max(width / 2, 1.0);
            for (const Glyph& glyph : glyphs) {
                FT_Load_Glyph(face, glyph.index, FT_LOAD_NO_SCALE);
                double middle = inUnits(face->glyph->advance.x) * scale / 2;
                double from = (glyph.x + middle - width / 2) / half; // -1 at the left end, 1 at the right
                cairo_save(pen);
                cairo_translate(pen, center.x + from * half, baseline - arch * (0.67 - from * from));
                cairo_rotate(pen, std::atan(2 * arch * from / half));
                cairo_translate(pen, -middle, 0);
                cairo_scale(pen, scale, -scale);
                cairo_new_path(pen);
                trace(pen, face, glyph.index);
                cairo_restore(pen);
                cairo_fill(pen);
            }
            baseline += font.size * kLineHeight;
        }
    };
}

std::string pathData(std::string_view line, const Typeface& font)
{
    std::shared_ptr<cairo_surface_t> nowhere(cairo_recording_surface_create(CAIRO_CONTENT_ALPHA, nullptr),
                                             cairo_surface_destroy);
    std::shared_ptr<cairo_t> pen(cairo_create(nowhere.get()), cairo_destroy);
    std::vector<Glyph> glyphs;
    layOut(line, font, &glyphs);
    FT_Face face = open(font.file);
    double scale = font.size / face->units_per_EM;
    for (const Glyph& glyph : glyphs) {
        cairo_save(pen.get());
        cairo_translate(pen.get(), glyph.x, 0);
        cairo_scale(pen.get(), scale, -scale);
        trace(pen.get(), face, glyph.index);
        cairo_restore(pen.get());
    }
    std::shared_ptr<cairo_path_t> path(cairo_copy_path(pen.get()), cairo_path_destroy);
    std::string data;
    for (int i = 0; i < path->num_data; i += path->data[i].header.length) {
        data += "MLCZ"[path->data[i].header.type];
        for (int k = 1; k < path->data[i].header.length; ++k)
            data += format("%.3f %.3f ", path->data[i + k].point.x, path->data[i + k].point.y);
    }
    return data;
}

Shape fitted(std::string text, Typeface font, Rect box, double arch)
{
    Size size = measure(text, font);
    double room = std::max(box.height - std::abs(arch), box.height * 0.4);
    double shrink =
        std::min({1.0, double(box.width) / std::max(size.width, 1.f), room / std::max(size.height, 1.f)});
    font.size *= shrink;
    font.spacing *= shrink;
    return words(std::move(text), font, box.center(), arch);
}

} // namespace letters

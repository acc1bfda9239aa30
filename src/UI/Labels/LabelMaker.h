#pragma once

#include "engine/text/Label.h"

#include <map>
#include <optional>

/// Makes labels in code, for what no layout holds.
namespace LabelMaker {

/// `font` is a bitmap font, a TrueType file or "sys". Size 0 means 18, or a bitmap font's own size. A missing
/// file throws in debug mode, and otherwise gives "Arial" at 30.
std::shared_ptr<Label> create(const std::string& font, std::string_view text = "", float size = 0);
/// The name of the platform's system font; empty where none is known. The engine draws fonts that it has no
/// file for in its fallback font.
std::string getSysFont();

struct FontSetting {
    const char* name;
    float size;
    std::optional<Color> color;
};
/// The fonts of the desktop Windows build, by index.
inline const std::map<int, FontSetting> FONTS_WINDOWS = {
    {1, {"Trebuchet MS", 18, Color{139, 83, 5}}},   {2, {"Arial Black", 19, std::nullopt}},
    {3, {"Arial Black", 24, Color{87, 27, 0}}},     {4, {"Arial", 19, Color{246, 227, 160}}},
    {5, {"Arial Black", 30, Color{246, 227, 160}}}, {7, {"Trebuchet MS", 12, Color{80, 0, 0}}},
    {10, {"Symbol", 40, Color{255, 245, 88}}},      {26, {"Tahoma", 17, Color{255, 84, 237}}},
};

/// Replaces an English label by one in the device's language, and returns the label that is shown now. It is
/// the English one when the language has no text of this index.
Label& localize(Label& english, int textIndex);

} // namespace LabelMaker

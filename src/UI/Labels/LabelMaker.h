#pragma once

#include "engine/text/Label.h"

/// Makes labels in code, for what no layout holds.
namespace LabelMaker {

/// `font` is a bitmap font, a TrueType file or "sys". Size 0 means 18, or a bitmap font's own size. A missing
/// file throws in debug mode, and otherwise gives "Arial" at 30.
std::shared_ptr<Label> create(const std::string& font, std::string_view text = "", float size = 0);
/// The name of the platform's system font; empty where none is known. The engine draws fonts that it has no
/// file for in its fallback font.
std::string getSysFont();

/// Replaces an English label by one in the device's language, and returns the label that is shown now. It is
/// the English one when the language has no text of this index.
Label& localize(Label& english, int textIndex);

} // namespace LabelMaker

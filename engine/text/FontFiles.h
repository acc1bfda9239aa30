#pragma once

#include "engine/text/Font.h"

#include <stdexcept>

/// How each kind of font file is read. A broken one throws with the reason.
std::shared_ptr<Font> readTrueType(std::string bytes);
std::shared_ptr<Font> readBitmapFont(std::string_view name, const std::string& text);

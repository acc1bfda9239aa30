#pragma once

#include "engine/core/Text.h"
#include "src/Common/FONTS.h"

/// Puts a count into a text that has "(s)" or "(S)" wherever several need an s: "{} TOKEN(S)" becomes "1
/// TOKEN" or "1,250 TOKENS".
inline std::string counted(std::string_view text, double count)
{
    std::string written = replaceAll(std::string(text), "{}", FONTS::format(count, true));
    written = replaceAll(written, "(s)", count == 1 ? "" : "s");
    return replaceAll(written, "(S)", count == 1 ? "" : "S");
}

#pragma once

#include "engine/core/Value.h"

#include <string>
#include <string_view>

/// Small rules for texts that players see. Not used yet; see docs/waiting.md.
namespace Texts {

/// A name no wider than `nMaxCount`, else its first characters up to `nShowCount` (3 less) and "...". Capital
/// letters and characters of two bytes count 2, those of three bytes 3.
std::string getShortName(std::string_view sName, int nMaxCount, int nShowCount = 0);
/// The values of a table with commas between them.
std::string table2string(const Value& table);
/// A date and time, "2024-5-6 12:30", as one number that can be compared: 202405061230.
double serverTimetoNum(std::string_view time);

/// The pieces of `str` + `addStr` that are followed by the delimiter. In the delimiter "." stands for any
/// character, and "%" makes the next one literal. For a plain separator, use split() of engine/core/Text.h.
std::vector<std::string> splitStr_2(std::string_view str, std::string_view delimiter,
                                    std::string_view addStr = "");

} // namespace Texts

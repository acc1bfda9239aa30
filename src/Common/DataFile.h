#pragma once

#include "engine/core/Geometry.h"
#include "engine/core/Value.h"

#include <string_view>

/// Reading of the data files that packages bring: layouts, clips and tables. They are JSON with comments.
namespace dataFile {

/// "pack/ui/name" without extension, as code and layouts name them.
bool exists(std::string_view path);
/// Returns null for a missing or broken file, and logs the file, place and reason.
Value read(std::string_view kind, std::string_view path);

/// Reads a coordinate or size, limited to what is usable on the screen.
float length(const Value& value, float otherwise = 0);
Vec2 point(const Value& value, Vec2 otherwise = {});   // {x, y}
Size size(const Value& value);                         // {width, height}
Rect rect(const Value& value);                         // {x, y, width, height}
Color color(const Value& value, Color otherwise = {}); // [r, g, b, a]

} // namespace dataFile

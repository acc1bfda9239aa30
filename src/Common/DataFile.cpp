/*
 * Reads JSON data files and turns their values into geometry and colors. Broken input leads to
 * null, fallbacks or clamped numbers instead of exceptions, so a layout with a bad field can still
 * be shown.
 */
#include "src/Common/DataFile.h"

#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/io/ContentList.h"
#include "engine/io/Files.h"

namespace dataFile {

bool exists(std::string_view path)
{
    return Files::exists(std::string(path) + ".json");
}

Value read(std::string_view kind, std::string_view path)
{
    // Both failures end here: the reason is logged, the file is reported to ContentList as
    // doubtful, and the caller gets null.
    auto refuse = [&](const std::string& why) {
        logs::warn(std::string(kind) + " " + std::string(path) + ": " + why);
        ContentList::doubt(std::string(path) + ".json");
        return Value();
    };
    auto text = Files::read(std::string(path) + ".json");
    if (!text) return refuse("there is no such file");
    json::Parsed parsed = json::parseRelaxed(*text);
    if (!parsed.error.empty()) return refuse(parsed.error);
    return parsed.value;
}

float length(const Value& value, float otherwise)
{
    return static_cast<float>(std::clamp(value.number(otherwise), -100000.0, 100000.0));
}

Vec2 point(const Value& value, Vec2 otherwise)
{
    // Each coordinate falls back on its own, so {"x": 5} keeps the y of `otherwise`.
    return {length(value["x"], otherwise.x), length(value["y"], otherwise.y)};
}

Size size(const Value& value)
{
    // A negative extent becomes 0.
    return {std::max(0.0f, length(value["width"])), std::max(0.0f, length(value["height"]))};
}

Rect rect(const Value& value)
{
    Vec2 corner = point(value);
    Size extent = size(value);
    return {corner.x, corner.y, extent.width, extent.height};
}

Color color(const Value& value, Color otherwise)
{
    // Clamped before the cast, because 300 would not fit into a uint8_t. The parts are read at 1
    // to 3; a fourth one, alpha, is ignored.
    auto part = [&](int i, uint8_t usual) {
        return static_cast<uint8_t>(std::clamp(value[i].number(usual), 0.0, 255.0));
    };
    return {part(1, otherwise.r), part(2, otherwise.g), part(3, otherwise.b)};
}

} // namespace dataFile

#include "art/Finish.h"

#include <algorithm>
#include <map>
#include <stdexcept>
#include <string>

Tint Ramp::at(double place) const
{
    if (stops.empty()) return {};
    for (size_t i = 0; i < stops.size(); ++i) {
        if (place > stops[i].place) continue;
        if (i == 0) break;
        const Stop &before = stops[i - 1], &after = stops[i];
        return before.tint.mixed(after.tint, (place - before.place) / (after.place - before.place));
    }
    return place <= stops.front().place ? stops.front().tint : stops.back().tint;
}

Finish Finish::withGrow(double width) const
{
    Finish result = *this;
    result.grow = width;
    return result;
}

Finish Finish::withBevel(double width) const
{
    Finish result = *this;
    result.bevel = width;
    return result;
}

Finish Finish::withGloss(double strength) const
{
    Finish result = *this;
    result.gloss = strength;
    return result;
}

Finish Finish::withFall(double strength) const
{
    Finish result = *this;
    result.fall = strength;
    return result;
}

Finish Finish::withRim(Tint tint, double width) const
{
    Finish result = *this;
    result.rims.push_back({tint, width});
    return result;
}

Finish Finish::withInner(Tint tint, double size) const
{
    Finish result = *this;
    result.inner = {tint, size};
    return result;
}

Finish Finish::withGlow(Tint tint, double size) const
{
    Finish result = *this;
    result.glow = {tint, size};
    return result;
}

Finish Finish::withShadow(double size, double drop, double strength) const
{
    Finish result = *this;
    result.shadow = {tint(0x0A0418, strength), size, drop};
    return result;
}

Finish flat(Tint tint)
{
    Finish result;
    result.ramp.stops = {{0, tint}};
    return result;
}

Finish smooth(Tint upper, Tint lower)
{
    Finish result;
    result.ramp.stops = {{0, lower.mixed(tint(0x0A0420), 0.55)},
                         {0.2, lower},
                         {0.8, upper},
                         {1, upper.mixed(tint(0xFFFFFF), 0.7)}};
    return result;
}

Finish gold()
{
    Finish result;
    result.ramp.stops = {{0, tint(0x6E3506)},    {0.1, tint(0x9A5510)},  {0.25, tint(0xB8741A)},
                         {0.42, tint(0xE8A32C)}, {0.55, tint(0xFFC94A)}, {0.75, tint(0xFFE08A)},
                         {0.9, tint(0xFFF6CF)},  {1, tint(0xFFFFFF)}};
    return result;
}

Finish silver()
{
    Finish result;
    result.ramp.stops = {{0, tint(0x3B3D5C)},   {0.25, tint(0x787C9E)}, {0.45, tint(0xB4B9D2)},
                         {0.7, tint(0xDDE2F2)}, {0.9, tint(0xF8FAFF)},  {1, tint(0xFFFFFF)}};
    return result;
}

Finish bronze()
{
    Finish result;
    result.ramp.stops = {{0, tint(0x4A1C0A)},   {0.25, tint(0x8C4420)}, {0.45, tint(0xC0713A)},
                         {0.7, tint(0xE9A36B)}, {0.9, tint(0xFFDDB8)},  {1, tint(0xFFF6EA)}};
    return result;
}

Finish finish(std::string_view name)
{
    if (name.starts_with('#')) {
        auto colour = [](std::string_view text) {
            return tint(static_cast<uint32_t>(std::stoul(std::string(text.substr(1)), nullptr, 16)));
        };
        return smooth(colour(name.substr(0, name.find(' '))), colour(name.substr(name.find_last_of('#'))));
    }
    static const std::map<std::string, Finish, std::less<>> known = {
        {"gold", gold()},
        {"silver", silver()},
        {"bronze", bronze()},
        {"green", smooth(tint(0x49E07F), tint(0x0F8F49))},
        {"violet", smooth(tint(0xA86BFF), tint(0x5A23B8))},
        {"blue", smooth(tint(0x4FC3FF), tint(0x1560C8))},
        {"red", smooth(tint(0xFF6B6B), tint(0xC0182E))},
        {"pink", smooth(tint(0xFF8AD0), tint(0xD02A8A))},
        {"orange", smooth(tint(0xFFB347), tint(0xE0620C))},
        {"teal", smooth(tint(0x5CF0E0), tint(0x0E8C92))},
        {"grey", smooth(tint(0xA9A6BC), tint(0x65617C))},
        {"white", smooth(tint(0xFFFFFF), tint(0xE2DDF4))},
        {"black", smooth(tint(0x4A4560), tint(0x17131F))},
        {"dark", smooth(tint(0x3A1A6E), tint(0x1E0E44))},
        {"ivory", smooth(tint(0xFFF8E6), tint(0xE6D2A8))},
        {"wood", smooth(tint(0xB9713A), tint(0x6E3715))},
        {"leather", smooth(tint(0x9C4A2E), tint(0x55200F))},
        {"skin", smooth(tint(0xFFDCC2), tint(0xE8A888))},
        {"leaf", smooth(tint(0xA6E84A), tint(0x3E9A22))},
        {"ink", flat(tint(0x1C0E38))},
        {"light", flat(tint(0xFFFFFF))},
    };
    auto found = known.find(name);
    if (found == known.end()) throw std::runtime_error("no finish is called " + std::string(name));
    return found->second;
}

#pragma once

#include "engine/core/Geometry.h"

/// The colours and measures of the yarn puzzle's screen.
namespace WoolSwipeConfig {

/// By colour id, from 1.
inline constexpr Color colorConfig[] = {Color::hex(0x45C8F5), Color::hex(0xFF9A3C), Color::hex(0x4FD97A),
                                        Color::hex(0x3A78F0), Color::hex(0xF4526A), Color::hex(0xFFD04A),
                                        Color::hex(0x128E92), Color::hex(0xFFF4E6), Color::hex(0xA79CC8),
                                        Color::hex(0xFFA8C8), Color::hex(0xB468F0), Color::hex(0xA8623A)};

/// The board centres knit and platform on its stage, and so takes only their scales and steps from here.
struct Layout {
    Vec2 wool_pos;
    float wool_scale;
    float platform_scale, platform_pos_x, platform_delta_x;
    float cancel_scale;
    Vec2 cancel_pos;
    Vec2 spool_pos1, spool_pos2; // the first spool of the tray's upper and lower row
    float spool_delta_x;
    float mask_height;
};

/// By level; the first is the guide's.
// clang-format off
inline constexpr Layout levelConfig[] = {
    {{-120, -60},        1,     1,     169,   112, 1,    {193.5f, -272.5f}, {-163, 51},  {-163, 0}, 163, 637},
    {{-241, -60},        1,     1,     169,   112, 1,    {193.5f, -272.5f}, {-81, 103},  {-163, 0}, 163, 637},
    {{-281.2f, -81},     0.9f,  1,     169,   112, 1,    {193.5f, -272.5f}, {-113, 103}, {-181, 0}, 148, 646},
    {{-320, -110},       0.85f, 1,     169,   112, 1,    {193.5f, -272.5f}, {-128, 103}, {-189, 0}, 126, 665},
    {{-362, -136},       0.8f,  0.96f, 119,   108, 1,    {224.5f, -272.5f}, {-222, 103}, {-222, 0}, 148, 681},
    {{-401.5f, -155.5f}, 0.75f, 0.96f, 119,   108, 1,    {224.5f, -272.5f}, {-172, 103}, {-229, 0}, 114, 695},
    {{-441.8f, -176},    0.7f,  0.9f,  104,   92,  0.9f, {243, -279},       {-251, 103}, {-251, 0}, 126, 703},
    {{-524, -226},       0.62f, 0.85f, 73.5f, 92,  0.8f, {287, -284},       {-230, 103}, {-287, 0}, 114, 719},
    {{-600, -268},       0.55f, 0.85f, 73.5f, 92,  0.8f, {287, -284},       {-230, 103}, {-287, 0}, 114, 726},
};
// clang-format on

} // namespace WoolSwipeConfig

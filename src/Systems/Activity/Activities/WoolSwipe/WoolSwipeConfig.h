#pragma once

#include "engine/core/Geometry.h"

namespace WoolSwipeConfig {

/// By colour id, from 1.
inline constexpr Color colorConfig[] = {Color::hex(0x03D1FD), Color::hex(0xFF7E00), Color::hex(0x00FF42),
                                        Color::hex(0x0070FA), Color::hex(0xFF3E3E), Color::hex(0xFFF000),
                                        Color::hex(0x515050), Color::hex(0xFFFFFF), Color::hex(0x8E8E8E),
                                        Color::hex(0xFFA2A2), Color::hex(0xE84FFF), Color::hex(0x8F4700)};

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

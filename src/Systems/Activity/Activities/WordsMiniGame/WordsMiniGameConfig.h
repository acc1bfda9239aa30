#pragma once

#include <array>
#include <string_view>

/// The measures of the word game's boards, and the letters that have a picture.
namespace WordsMiniGameConfig {

/// Where a board has its plates. Each row is `diff_scale` smaller than the one below it.
struct Map {
    float spacing_x;
    int col, row;
    std::array<float, 9> pos_y; // from the top row down
    float plate_base_scale, diff_scale, char_base_scale;
};
inline constexpr Map normal{103, 6, 9, {769, 677, 586, 494, 398, 300, 201, 100, 0}, 1, 0.01f, 0.647f};
inline constexpr Map special{93, 7, 9, {733, 650, 567, 482, 397, 311, 221, 129, 37}, 0.9f, 0.01f, 0.587f};

/// For each colour, the letters that have a cookie.
inline constexpr std::string_view Char[] = {"ABCDEGHKLMNPRSTUY",
                                            "ACDEHIJKLNOPRSTUWY",
                                            "ABDEFHIJLNORTUWY",
                                            "BCDEHMORSTUY",
                                            "ACEFMNOPSW",
                                            "DORTUW",
                                            "AGHMRT"};

} // namespace WordsMiniGameConfig

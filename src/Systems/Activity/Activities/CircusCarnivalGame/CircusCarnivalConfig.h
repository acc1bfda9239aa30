#pragma once

#include "rules/CircusCarnivalGame/CircusRoad.h"

#include <string_view>

/// How the dice event's board shows its die and its road.
namespace CircusCarnivalConfig {

/// By the die's side: its cell in the ring, which counts clockwise from the upper left corner, and its
/// colour.
inline constexpr struct {
    int gridPos;
    const char* color;
} SpinConfig[] = {{1, "red"},   {3, "yellow"}, {4, "purple"}, {5, "orange"},
                  {7, "green"}, {8, "blue"},   {2, "white"},  {6, "white"}};

/// What lies on a cell: its picture, the sum of the free games that it adds to, and what a card with it says.
struct Find {
    std::string_view kind, picture, field;
    const char* sentence = "";
};
inline constexpr Find kFinds[] = {
    {"win", "coins.png", "", "Coins worth {} roll(s) of the die!"},
    {"delta_fg_num", "games.png", "fg_num", "Free games for your show: +{}!"},
    {"delta_row", "rows.png", "row", "Rows for your show: +{}!"},
    {"delta_hammer", "hammer.png", "hammer", "Hammers for your show: +{}! Each makes a symbol wild."},
    {"wheel", "wheel.png", ""},
    {"card", "card.png", ""},
};
/// Null for a cell without a find.
inline const Find* findOf(std::string_view kind)
{
    for (const Find& find : kFinds)
        if (find.kind == kind) return &find;
    return nullptr;
}

/// Cells lie in lines of four, which lead to the right and back in turn.
inline constexpr int kCellsInLine = 4;
inline constexpr float kLineHeight = 132, kLeft = 114, kPitch = 164;
inline constexpr float kSignHeight = 120; // above each level

} // namespace CircusCarnivalConfig

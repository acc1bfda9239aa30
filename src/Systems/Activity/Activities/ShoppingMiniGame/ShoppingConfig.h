#pragma once

/// The looks of the box cutting game. The shapes of its goods are in ShoppingBoard.
namespace ShoppingConfig {

struct Map {
    const char *color, *giftBox_light_ani;
};
// clang-format off
/// By level, from 1.
inline constexpr Map mapConfig[] = {
    {"green", "sg3"},  {"green", "sg3"},  {"green", "sg3"},  {"blue", "sg3"},   {"blue", "sg3"},
    {"blue", "sg3"},   {"blue", "sg3"},   {"blue", "sg1"},   {"purple", "sg3"}, {"purples", "sg3"},
    {"purple", "sg3"}, {"purple", "sg3"}, {"purple", "sg3"}, {"purple", "sg1"}, {"pink", "sg3"},
    {"pink", "sg1"},   {"pink", "sg2"},   {"pink", "sg3"},   {"pink", "sg3"},   {"pink", "sg2"},
};
// clang-format on

} // namespace ShoppingConfig

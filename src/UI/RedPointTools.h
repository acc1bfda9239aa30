#pragma once

#include "engine/scene/Node.h"

/// The red badge on an icon that has something waiting. It sits on the node's origin.
namespace RedPointTools {

/// The count that asks for an exclamation mark.
inline constexpr int kExclamation = -99;

struct Look {
    std::string custom_red_path = {};         // in place of the red disc
    std::string custom_exclamation_path = {}; // a whole picture of the exclamation badge
    Vec2 font_pos = {};
};

/// 0 takes the badge away; counts above 99 read "99+".
void updateCommonRedCount(Node& node, int count, float scale = 1, const Look& look = {});
/// A pulsing dot without a number.
void updateCommonRedSpine(Node& node, bool show, float scale = 1);

} // namespace RedPointTools

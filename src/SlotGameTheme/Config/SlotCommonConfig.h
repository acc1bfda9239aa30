#pragma once

/// Constants that all themes share. Their configuration tables hold these values.

enum class SYMBOL_TYPE {
    MAJOR = 1,
    MINOR,
    WILD,
    SCATTER, // brings free games
    BONUS,   // brings a bonus game
    COLLECT,
    SPECIAL,
    LONG,
    EMPTY
};

/// What a symbol cell is doing.
enum class SYMBOL_STATE_CONFIG {
    STATIC = 1,
    IDLE,
    WIN_LINE,
    WIN_FEATURE,
    ANTICIPATION, // a feature may still come
    DAMP,         // its reel has just landed
    COLLECT,
    SPINNING // shows its tail
};

/// Kinds of configured animations; without one it is a skeleton.
namespace SYMBOL_ANIMATION_TYPE {
inline constexpr const char* SPINE = "spine";
inline constexpr const char* ACTION = "action"; // runs on the node itself
inline constexpr const char* PREFAB = "prefab"; // a layout
} // namespace SYMBOL_ANIMATION_TYPE

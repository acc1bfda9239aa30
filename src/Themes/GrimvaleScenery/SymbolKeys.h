#pragma once

/// What the theme's code knows of its symbols. Their looks and pay are data.
namespace grimvale::SymbolKeys {

inline constexpr int Wild = 1, FirstMoon = 12, Wheel = 16, BlueMoon = 17, WildMoon = 18;

constexpr bool isWild(int key)
{
    return key == Wild || key == WildMoon;
}

/// On reel 4 it goes into a counter.
constexpr bool isCollected(int key)
{
    return (key >= FirstMoon && key < Wheel) || key == WildMoon;
}

} // namespace grimvale::SymbolKeys

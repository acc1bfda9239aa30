#pragma once

#ifdef VEXA_QA

#include <string>
#include <vector>

/// What testers can ask the server for, by theme.
namespace ThemeTestGiftsConfig {

inline constexpr bool isOpen = true;

struct Gift {
    std::string title, name; // the name is the server's
};
/// Empty for a theme without test gifts.
const std::vector<Gift>& gifts(int themeid);

} // namespace ThemeTestGiftsConfig

#endif

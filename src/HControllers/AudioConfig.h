#pragma once

#include <cctype>
#include <string>
#include <string_view>

namespace AudioConfig {

/// Background music has "bgm" in its file's name, or the lobby's prefix. All else are effects.
inline bool isMusicFile(std::string_view name)
{
    std::string file(name.substr(name.rfind('/') + 1));
    for (char& letter : file) letter = static_cast<char>(std::tolower(letter));
    return file.find("bgm") != file.npos || file.starts_with("lobby_");
}

/// Music whose name is older than that convention.
inline constexpr std::string_view MIRT_MUSIC[] = {"game3"};

} // namespace AudioConfig

#pragma once

#include <cctype>
#include <set>
#include <string>
#include <string_view>

namespace AudioConfig {

/// Background music has "bgm" in its file's name, has the lobby's prefix, or is "game3". All else are
/// effects.
inline bool isMusicFile(std::string_view name)
{
    std::string file(name.substr(name.rfind('/') + 1));
    for (char& letter : file) letter = static_cast<char>(std::tolower(letter));
    return file.find("bgm") != file.npos || file.starts_with("lobby_") || file == "game3";
}

/// Music whose file breaks that convention and should be renamed; using it sends a log record. None at
/// present.
inline std::set<std::string, std::less<>> MIRT_MUSIC;

} // namespace AudioConfig

#include "engine/io/FileFault.h"

#include <cstdlib>
#include <filesystem>

namespace fs = std::filesystem;

std::runtime_error fileFault(const std::string& path)
{
    constexpr uintmax_t kLeastRoom = 1 << 20;
    std::error_code error;
    fs::path place = path;
    while (!fs::exists(place, error) && place.has_relative_path()) place = place.parent_path();
    bool isFull = fs::space(place, error).available < kLeastRoom;
    return std::runtime_error(
        isFull ? "The disk is full: free some space, so that the game can write " + familiarPath(path) + "."
               : "The game can't write " + familiarPath(path) + ": make it and its folder yours to write.");
}

std::string familiarPath(const std::string& path)
{
    const char* home = std::getenv("HOME");
    std::string folder = std::string(home ? home : "") + "/";
    return folder.size() > 1 && path.starts_with(folder) ? "~/" + path.substr(folder.size()) : path;
}

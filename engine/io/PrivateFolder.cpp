#include "engine/io/PrivateFolder.h"

#include <cstdlib>
#include <filesystem>

namespace fs = std::filesystem;

namespace {

bool holds(const fs::path& folder, const fs::path& place)
{
    std::error_code error;
    fs::path way = fs::relative(place, folder, error);
    return !error && !way.empty() && *way.begin() != "..";
}

/// A folder like /tmp, / or the home folder, that a player has named as the place for data.
bool isForMore(const fs::path& folder)
{
    std::error_code ignored;
    fs::perms rights = fs::status(folder, ignored).permissions();
    auto has = [rights](fs::perms all) { return (rights & all) == all; };
    const char* home = std::getenv("HOME");
    return has(fs::perms::others_write) || has(fs::perms::set_gid | fs::perms::group_write) ||
           holds(folder, fs::current_path(ignored)) || (home && holds(folder, home));
}

} // namespace

void makePrivateFolder(const std::string& path)
{
    std::error_code ignored;
    fs::create_directories(path, ignored);
    if (!isForMore(path)) fs::permissions(path, fs::perms::owner_all, ignored);
}

/*
 * Maps a resource path to its download pack by the leading folders. Certain first folders mean an
 * activity or a theme. Other paths go to systemKey(), which tries names against the config and
 * falls back to the first folder.
 */
#include "src/Controllers/Download/PackOfPath.h"

#include "engine/core/Text.h"

namespace {

using Type = DOWNLOAD_TYPE;

/// A pack in a parent folder is known by its own name, others by joined ones.
std::string systemKey(const DownloadConfig& config, const std::vector<std::string>& folders)
{
    const std::string &first = folders[0], &second = folders[1], &third = folders[2];
    std::vector<std::string> candidates = {first};
    if (!second.empty()) candidates.insert(candidates.end(), {second, first + "_" + second});
    if (!second.empty() && !third.empty())
        candidates.insert(candidates.end(), {second + "_" + third, first + "_" + second + "_" + third});
    // For a/b/c the order is a, b, a_b, b_c, a_b_c, and the first key in the config wins.
    for (const std::string& key : candidates)
        if (config.find({Type::SYSTEM, key})) return key;
    return first;
}

} // namespace

Res packOfPath(const DownloadConfig& config, const std::string& path)
{
    auto folders = split(path, '/');
    // Missing folders become empty strings, so indexes up to 2 are valid for a short path.
    folders.resize(std::max<size_t>(folders.size(), 3));
    if (folders[0] == "activities") return {Type::SYSTEM, folders[1]};
    // Drops the first five characters: theme12 gives 12, and a shorter name gives an empty key.
    std::string theme = folders[1].substr(std::min(folders[1].size(), std::string("theme").size()));
    if (folders[0] == "theme_loading") return {Type::THEMELOADING, theme};
    if (folders[0] == "theme_loading2") return {Type::THEMELOADING2, theme};
    if (folders[0] == "theme_resource") return {Type::THEME, theme};
    return {Type::SYSTEM, systemKey(config, folders)};
}

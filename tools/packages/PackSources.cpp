/*
 * Builds the list of packs to publish from the files of several resource folders. gather() merges
 * the folders by file name, takes packages.json out as the rules, and lets placeOf() say for each
 * remaining file which pack it belongs to. Files with an equal Res end up in one pack, and those
 * that belong to none are kept as loose.
 */
#include "tools/packages/PackSources.h"

#include "engine/core/Json.h"
#include "engine/core/Text.h"
#include "engine/io/Files.h"

#include <set>
#include <stdexcept>

namespace {

using Type = DOWNLOAD_TYPE;

struct ThemeFolder {
    const char* parent;
    const char* prefix; // before the theme's id
    Type type;
};
constexpr ThemeFolder kThemeFolders[] = {
    {"theme_loading", "theme", Type::THEMELOADING},
    {"theme_loading2", "theme", Type::THEMELOADING2},
    {"theme_resource", "theme", Type::THEME},
    {"theme_icon", "theme", Type::THEMEICON},
    {"theme_promotion", "promotion", Type::THEMEPROMOTION},
};

struct Rules {
    std::set<std::string> parents, shipped;
    Value packs; // more of their rows, by key

    // A packages.json that does not parse throws, while an absent one is read as {}: no parents,
    // nothing shipped, no settings.
    explicit Rules(const std::string& text)
    {
        json::Parsed rules = json::parseRelaxed(text);
        if (!rules.error.empty()) throw std::runtime_error("packages.json: " + rules.error);
        for (const Value& folder : rules.value["parents"].list()) parents.insert(folder.text());
        for (const Value& folder : rules.value["shipped"].list()) shipped.insert(folder.text());
        packs = rules.value["packs"];
    }
};

/// The pack that a file belongs to, and how many folders of its path are the pack's. None: 0.
struct Place {
    Res res;
    size_t folders = 0;
};

// The first rule that fits wins, so themes come before parents. theme_icon/theme12/a.png has the
// key 12 and 2 folders. ui/a.png belongs to the pack ui with 1 folder, or to none when ui is a
// parent.
Place placeOf(const std::vector<std::string>& path, const Rules& rules)
{
    for (const ThemeFolder& theme : kThemeFolders)
        if (path[0] == theme.parent && path.size() > 2 && path[1].starts_with(theme.prefix))
            return {{theme.type, path[1].substr(std::string(theme.prefix).size())}, 2};
    // For example, x/achievement_icon_slots/t1/a.png gives the key achievement_icon_slots_t1 and 3
    // folders.
    if (path.size() > 3 && path[1] == "achievement_icon_slots") // a package for each theme's folder
        return {{Type::SYSTEM, path[1] + "_" + path[2]}, 3};
    bool isInParent = rules.parents.contains(path[0]);
    if (isInParent && path.size() > 2) return {{Type::SYSTEM, path[1]}, 2};
    return {{Type::SYSTEM, path[0]}, path.size() > 1 && !isInParent ? 1u : 0u};
}

} // namespace

packSources::Sources packSources::gather(const std::vector<std::string>& folders)
{
    std::map<std::string, std::string> files;
    for (const std::string& folder : folders)
        for (const std::string& name : Files::listPath(folder))
            if (name.front() != '.') files.try_emplace(name, folder + "/" + name);
    // Taken out of the map, so that the rules do not become a loose file themselves.
    auto text = files.extract("packages.json");
    Rules rules(text ? Files::readPath(text.mapped()).value_or("{}") : "{}");

    Sources sources;
    std::map<Res, PackPublisher::Pack> packs;
    for (const auto& [name, path] : files) {
        auto parts = split(name, '/');
        Place place = placeOf(parts, rules);
        if (place.folders == 0) {
            sources.loose[name] = path;
            continue;
        }
        PackPublisher::Pack& pack = packs[place.res];
        pack.res = place.res;
        bool isInParent = place.res.type == Type::SYSTEM && place.folders >= 2;
        // Stays empty for a pack of a single folder, and publish() then sets no unzip_dir.
        if (isInParent)
            pack.folder = join({parts.begin(), parts.begin() + static_cast<long>(place.folders)}, "/");
        pack.isShipped = rules.shipped.contains(parts[0]);
        if (rules.packs[place.res.key].isTable()) pack.settings = rules.packs[place.res.key];
        // Only after parts[0] was used above; what remains is the name within the pack.
        parts.erase(parts.begin(), parts.begin() + static_cast<long>(place.folders));
        pack.files[join(parts, "/")] = path;
    }
    for (auto& [res, pack] : packs) sources.packs.push_back(std::move(pack));
    return sources;
}

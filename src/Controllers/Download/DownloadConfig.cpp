/*
 * Reads the table of downloadable packs from JSON into typed entries, sorted by kind and key, and
 * looks them up. The constructor fills the table once; afterwards other code changes entries
 * through the pointers and references given out. The static helpers translate between kinds and
 * their names and bring keys to text, so that lookups agree with what was loaded.
 */
#include "src/Controllers/Download/DownloadConfig.h"

#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/io/Files.h"

namespace {

struct Name {
    DOWNLOAD_TYPE type;
    std::string_view text;
};
// Serves both directions, `typeName` and `typeOf`, so each kind and each text may appear only
// once.
constexpr Name kNames[] = {
    {DOWNLOAD_TYPE::THEMELOADING, "theme_loading"},
    {DOWNLOAD_TYPE::SYSTEM, "system"},
    {DOWNLOAD_TYPE::THEME, "theme"},
    {DOWNLOAD_TYPE::THEMELOADING2, "theme_loading2"},
    {DOWNLOAD_TYPE::THEMEICON, "theme_icon"},
    {DOWNLOAD_TYPE::THEMEPROMOTION, "theme_promotion"},
};

// A pack is written as a list of two: the number of its kind, then its key. Anything that is no
// table means no reference to another pack.
std::optional<Res> pairOf(const Value& pair)
{
    if (!pair.isTable()) return {};
    return Res{static_cast<DOWNLOAD_TYPE>(pair[1].integer()), pair[2].toText()};
}

std::map<std::string, double> sizesOf(const Value& table)
{
    std::map<std::string, double> sizes;
    for (const auto& [commit, size] : table.fields()) sizes[commit.toText()] = size.number();
    return sizes;
}

RES_CONFIG entryOf(const Value& row)
{
    RES_CONFIG entry;
    // Set only when the table has a number, so that a missing version stays apart from version 0.
    if (row["version"].isNumber()) entry.version = static_cast<int>(row["version"].integer());
    entry.unzip_dir = pairOf(row["unzip_dir"]);
    entry.zip_file = pairOf(row["zip_file"]);
    if (row["etc2"].isBoolean()) entry.etc2 = row["etc2"].boolean();
    entry.zip_size = row["zip_size"].number();
    entry.language = row["language"].text();
    entry.latest_version = row["latest_version"].text();
    entry.old_versions = sizesOf(row["old_versions"]);
    entry.pkg_versions = sizesOf(row["pkg_versions"]);
    entry.in_apk = row["in_apk"].boolean();
    entry.force = row["force"].boolean();
    entry.force_type = row["force_type"].text();
    return entry;
}

} // namespace

DownloadConfig::DownloadConfig()
{
    auto text = Files::read("Controllers/DownloadConfig.json");
    if (!text) return; // everything came with the program
    json::Parsed table = json::parse(*text);
    // An error is logged but does not stop the loading: whatever the parser returned is still
    // read.
    if (!table.error.empty()) logs::error("Controllers/DownloadConfig: " + table.error);
    for (const auto& [name, packs] : table.value.fields()) {
        DOWNLOAD_TYPE type = typeOf(name.text());
        // Kinds that this program does not know are passed over with all their packs.
        if (type == DOWNLOAD_TYPE::NONE) continue;
        // Keys become texts here as in `keyOf`, so a pack listed under a number is found by 12002
        // and by "12002".
        for (const auto& [key, row] : packs.fields()) entries_[type][key.toText()] = entryOf(row);
    }
}

// The pointer leads into the table itself: changes through it are seen by everyone. It stays valid
// while the entry exists, since a map does not move its entries.
RES_CONFIG* DownloadConfig::find(const Res& res)
{
    auto packs = entries_.find(res.type);
    if (packs == entries_.end()) return nullptr;
    auto entry = packs->second.find(res.key);
    return entry == packs->second.end() ? nullptr : &entry->second;
}

std::string DownloadConfig::typeName(DOWNLOAD_TYPE type)
{
    for (const Name& name : kNames)
        if (name.type == type) return std::string(name.text);
    return {};
}

DOWNLOAD_TYPE DownloadConfig::typeOf(std::string_view text)
{
    for (const Name& name : kNames)
        if (name.text == text) return name.type;
    return DOWNLOAD_TYPE::NONE;
}

std::string DownloadConfig::keyOf(const Value& key)
{
    // A function is called at each conversion, so its result may differ from one time to the next.
    return (key.isFunction() ? key() : key).toText();
}

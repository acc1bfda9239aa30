/*
 * Builds the names of packs on the server and on the device from a pack's type, key and config
 * entry. Both sides start from the table of places; baseName adds the texture format, and zip adds
 * commits and the version. Installing and checking both use these functions, so a change to a name
 * makes packs already on devices look missing.
 */
#include "src/Controllers/Download/PackNames.h"

#include "platform/Device.h"

namespace {

struct Place {
    DOWNLOAD_TYPE type;
    const char* folder; // on the device
    const char* prefix; // on the server
};
// The NONE row must stay last: it ends the search in placeOf and serves the types not listed.
constexpr Place kPlaces[] = {
    {DOWNLOAD_TYPE::THEMELOADING, "theme_loading/theme", "theme_loading/theme"},
    {DOWNLOAD_TYPE::THEME, "theme_resource/theme", "theme_resource/theme"},
    {DOWNLOAD_TYPE::THEMELOADING2, "theme_loading2/theme", "theme_loading2/theme"},
    {DOWNLOAD_TYPE::THEMEICON, "theme_icon/theme", "theme_icon/theme"},
    {DOWNLOAD_TYPE::THEMEPROMOTION, "theme_promotion/promotion", "theme_promotion/promotion"},
    {DOWNLOAD_TYPE::NONE, "", "HotUpdate/"}, // all others
};

const Place& placeOf(DOWNLOAD_TYPE type)
{
    const Place* place = kPlaces;
    while (place->type != type && place->type != DOWNLOAD_TYPE::NONE) ++place;
    return *place;
}

} // namespace

std::string packNames::unzipFolder(const Res& res, const RES_CONFIG* entry)
{
    // An entry can unpack into another pack's folder. Otherwise theme 12004 goes to
    // "theme_resource/theme12004/" and system pack "inbox" to "inbox/".
    const Res& target = entry && entry->unzip_dir ? *entry->unzip_dir : res;
    return placeOf(target.type).folder + target.key + "/";
}

std::string packNames::folderPrefix(DOWNLOAD_TYPE type)
{
    return placeOf(type).prefix;
}

std::string packNames::baseName(const Res& res, const RES_CONFIG& entry)
{
    // An entry can share another pack's zip, and then the name follows that pack's type and key.
    const Res& source = entry.zip_file.value_or(res);
    std::string name = folderPrefix(source.type) + source.key;
    const Device& device = Device::shared();
    bool isSpecial = hasSpecialTextures(&entry) && device.hasSpecialTextures();
    // On a device with the format "etc2", "HotUpdate/inbox" becomes "HotUpdate/inbox_etc2".
    return isSpecial ? name + "_" + device.profile().textureFormat : name;
}

bool packNames::isTestVersion(std::optional<int> version)
{
    // An absent version equals neither tag, so it is not a test version.
    return version == DOWNLOAD_TAG || version == DOWNLOAD_TAG_DEVELOP;
}

std::string packNames::zip(const Res& res, const RES_CONFIG& entry, std::optional<int> version,
                           const std::string& from)
{
    std::string name = baseName(res, entry);
    // Without a published version number the name stays bare, and the commits are left out too.
    if (!version || isTestVersion(version)) return name;
    if (!from.empty()) name += "_" + from;
    if (!entry.latest_version.empty()) name += "_" + entry.latest_version;
    // System pack "inbox" from "a1" to "b2" at version 7 gives "HotUpdate/inbox_a1_b2_7".
    return name + "_" + std::to_string(*version);
}

std::string packNames::md5(const Res& res, const RES_CONFIG& entry, std::optional<int> version)
{
    return zip(res, entry, version);
}

std::string packNames::numberFile(const Res& res, const RES_CONFIG& entry, int version)
{
    return unzipFolder(res, &entry) + std::to_string(version) + ".version";
}

std::string packNames::commitFile(const Res& res, const RES_CONFIG& entry, const std::string& commit)
{
    return unzipFolder(res, &entry) + "z_version/" + commit + ".version";
}

bool packNames::hasSpecialTextures(const RES_CONFIG* entry)
{
    if (!entry || entry->disableTextureFormat) return false;
    // The entry's own setting comes before the device's wish. Whether the device can show such
    // textures is a separate question that callers ask themselves.
    return entry->etc2.value_or(Device::shared().profile().wantsSpecialTextures);
}

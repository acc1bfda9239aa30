/*
 * Answers from a table, read once at construction, which packs came with the program; the commits
 * installed on the device live in the Store. running() picks the section of this version code, and
 * the section "review" joins it while a review mode is set. shipped_ is filled from the running
 * section by initPackageVersions(), so shippedCommit() depends on that call and itemOf() does not.
 * nextStep() combines both sources to choose a zip.
 */
#include "src/Controllers/Download/PackVersions.h"

#include "engine/core/Json.h"
#include "engine/io/Files.h"
#include "engine/io/Store.h"
#include "platform/Device.h"
#include "src/Config/Config.h"
#include "src/Controllers/Download/DownloadConfig.h"
#include "src/Controllers/Download/PackNames.h"

namespace {

constexpr const char* kUnknown = "unknow"; // stored by devices in this spelling

std::string commitKey(const Res& res)
{
    return DownloadConfig::uniqueName(res) + "_commit";
}

} // namespace

PackVersions::PackVersions()
{
    // A missing table leaves no sections, so no pack counts as shipped.
    Value table = json::parse(Files::read("ResVersion.json").value_or("{}")).value;
    for (const auto& [name, rows] : table.fields()) {
        Section& section = sections_[name.toText()];
        for (const auto& [key, row] : rows.fields()) {
            Res res{DownloadConfig::typeOf(row["download_type"].text()), row["download_key"].toText()};
            section[res] = {res, static_cast<int>(row["version"].integer()), row["latest_version"].text(),
                            row["path"].text()};
        }
    }
}

std::string PackVersions::commit(const Res& res) const
{
    return Store::shared().text(commitKey(res));
}

void PackVersions::setCommit(const Res& res, const std::string& commit)
{
    Store::shared().set(commitKey(res), commit);
}

const PackVersions::Section& PackVersions::running() const
{
    // Static because a reference to it is returned when this version has no section.
    static const Section none;
    auto section = sections_.find(std::to_string(Config::versionCode()));
    return section == sections_.end() ? none : section->second;
}

std::vector<PackVersions::Item> PackVersions::items() const
{
    std::vector<Item> items;
    for (const auto& [res, item] : running()) items.push_back(item);
    auto review = sections_.find("review");
    if (!Config::EXTERNAL_REVIEW_MODE.empty() && review != sections_.end())
        for (const auto& [res, item] : review->second) items.push_back(item);
    return items;
}

const PackVersions::Item* PackVersions::itemOf(const Res& res) const
{
    // The program's own entry wins over the review's for a pack listed in both.
    auto shipped = running().find(res);
    if (shipped != running().end()) return &shipped->second;
    auto review = sections_.find("review");
    if (Config::EXTERNAL_REVIEW_MODE.empty() || review == sections_.end()) return nullptr;
    auto item = review->second.find(res);
    return item == review->second.end() ? nullptr : &item->second;
}

void PackVersions::initPackageVersions()
{
    shipped_.clear();
    // Even a pack without a commit gets an entry, so isShipped() is true for it.
    for (const auto& [res, item] : running()) shipped_[res] = item.commit.empty() ? kUnknown : item.commit;
}

std::string PackVersions::shippedCommit(const Res& res) const
{
    auto found = shipped_.find(res);
    return found == shipped_.end() ? kUnknown : found->second;
}

bool PackVersions::isExempt(const Res& res) const
{
    const Item* item = itemOf(res);
    return item && item->version == PACKAGE_VERSION_EXEMPT;
}

PackVersions::Step PackVersions::nextStep(const Res& res, const RES_CONFIG& entry) const
{
    Step full{"", entry.zip_size};
    // The web build keeps no older content that a difference could add to.
    std::string here = Device::shared().isFacebook() ? "" : commit(res);
    // No difference is used for a test version, an unknown commit or a pack already at the newest
    // one.
    if (packNames::isTestVersion(entry.version) || here.empty() || here == entry.latest_version) return full;
    auto old = entry.old_versions.find(here);
    // On iOS old_versions is passed over, which leaves pkg_versions as the source of differences.
    if (old != entry.old_versions.end() && !Device::shared().isIOS()) return {here, old->second};
    // The installed commit goes first. With a installed, b shipped and just b in pkg_versions, the
    // step starts from b.
    for (const std::string& from : {here, shippedCommit(res)}) {
        auto shipped = entry.pkg_versions.find(from);
        if (shipped != entry.pkg_versions.end()) return {from, shipped->second};
    }
    return full;
}

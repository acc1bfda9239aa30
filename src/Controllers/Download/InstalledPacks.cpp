/*
 * Answers whether a pack is on the device and current by comparing several traces: the commit kept
 * in PackVersions, a version file inside the pack's folder, the pack's file list, and a stored
 * record under the name of its md5 file. need and isComplete ask in a fixed order, with exceptions
 * such as exempt packs before any look at the version files. Answers that hold for the whole run
 * are remembered in confirmed_ and in the entry's isWhole, until forgetChecks or unconfirm drops
 * them. When a version file is missing or the files are damaged, the checks themselves delete the
 * record and the commit.
 */
#include "src/Controllers/Download/InstalledPacks.h"

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/io/ContentList.h"
#include "engine/io/Files.h"
#include "engine/io/Store.h"
#include "engine/io/ZipPackage.h"
#include "platform/Device.h"
#include "src/Config/Config.h"
#include "src/Controllers/Download/PackNames.h"

#include <filesystem>

namespace {

std::string recordKey(const std::string& md5Name)
{
    // Built from the same address that DownloadZip gives to ZipPackage for the md5 file; the two
    // must stay alike, or records are not found.
    return ZipPackage::versionKey(Config::resourceServer() + md5Name + ".md5");
}

/// Whether a file lies in the program's own assets. Only the Samsung cloud build ships packs there.
bool isResInPackage(const std::string& path)
{
    return Device::shared().isSamsungCloud() && Files::find(path).starts_with("assets/");
}

/// The file of the newest version inside the pack; empty when it has no version.
std::string proofOf(const Res& res, const RES_CONFIG& entry)
{
    if (!entry.latest_version.empty()) return packNames::commitFile(res, entry, entry.latest_version);
    return entry.version ? packNames::numberFile(res, entry, *entry.version) : "";
}

} // namespace

bool InstalledPacks::isRecorded(const std::string& md5Name)
{
    return !Store::shared().text(recordKey(md5Name)).empty();
}

void InstalledPacks::forgetRecord(const std::string& md5Name)
{
    // An empty text stands for no record, which is how isRecorded reads it.
    if (isRecorded(md5Name)) Store::shared().set(recordKey(md5Name), "");
}

void InstalledPacks::forgetRecord(const Res& res, const RES_CONFIG& entry)
{
    forgetRecord(packNames::md5(res, entry, entry.version));
}

// Read from tf.ver in the pack's folder and trimmed, so "etc2" with a line break gives "etc2". A
// pack without that file, or without a config entry, counts as "png".
std::string InstalledPacks::textureFormat(const Res& res) const
{
    const RES_CONFIG* entry = config_.find(res);
    auto format = entry ? Files::read(packNames::unzipFolder(res, entry) + "tf.ver") : std::nullopt;
    return format ? trim(*format) : "png";
}

bool InstalledPacks::isWrongFormat(const Res& res, const RES_CONFIG& entry) const
{
    return packNames::hasSpecialTextures(&entry) &&
           textureFormat(res) != Device::shared().profile().textureFormat;
}

bool InstalledPacks::isNewestThere(const Res& res, RES_CONFIG& entry)
{
    bool hasCommits = !entry.latest_version.empty();
    // Another commit only means that an update is due, so the record stays. It is deleted further
    // down, when the newest version should be here but its files are missing or damaged.
    if (hasCommits && versions_.commit(res) != entry.latest_version) return false;
    std::string proof = proofOf(res, entry);
    // No proof means that the config names no version, so there is nothing to look for.
    if (proof.empty() || (Files::exists(proof) && isWhole(res, entry))) return true;
    forgetRecord(res, entry);
    if (hasCommits) versions_.setCommit(res, "");
    return false;
}

bool InstalledPacks::isWhole(const Res& res, RES_CONFIG& entry) const
{
    if (entry.latest_version.empty() || entry.isWhole) return true; // only commits have a list
    std::string proof = proofOf(res, entry), path = Files::find(proof);
    // Cuts the proof off the end of the path found, which leaves the root it lies under.
    // "assets/x/z_version/c.version" gives "assets/", and the folder to check is "assets/x/".
    std::string folder = path.substr(0, path.size() - proof.size()) + packNames::unzipFolder(res, &entry);
    // Only a good result is remembered; after a bad one the files are checked again next time.
    return entry.isWhole = ContentList::isWhole(Files::readPath(path).value_or(""), folder);
}

bool InstalledPacks::isShippedWhole(const Res& res, RES_CONFIG& entry) const
{
    // Without a version file there is no list to disprove the pack, so it passes.
    return !Files::exists(proofOf(res, entry)) || isWhole(res, entry);
}

InstalledPacks::Need InstalledPacks::need(const Res& res)
{
    if (res.key.empty() || Device::shared().isMac() || isConfirmed(res)) return Need::No;
    RES_CONFIG* entry = config_.find(res);
    if (!entry || versions_.isExempt(res)) {
        confirm(res);
        return Need::No;
    }
    if (isWrongFormat(res, *entry)) {
        forgetRecord(res, *entry); // or the server's version would count as installed
        return Need::Yes;
    }
    if (packNames::isTestVersion(entry->version) || entry->version == DOWNLOAD_TAG_FINISH) return Need::Test;
    if (entry->in_apk) {
        confirm(res);
        return Need::No;
    }

    std::string here = versions_.commit(res);
    bool isOlder = !entry->latest_version.empty() && !here.empty() && here != entry->latest_version;
    // The older version is not there either, so its commit must not stay on record as the
    // installed one.
    if (isOlder && !Files::exists(packNames::commitFile(res, *entry, here))) versions_.setCommit(res, "");
    if (!isNewestThere(res, *entry)) return Need::Yes;
    // Files alone are not enough for a downloaded pack: the record tells that it was installed
    // whole. Packs in the program's assets are excused from having one.
    if (!isResInPackage(proofOf(res, *entry)) && !isRecorded(packNames::md5(res, *entry, entry->version)))
        return Need::Yes;
    confirm(res);
    return Need::No;
}

// Unlike need, this does not stop at confirmed_, so it notices files that vanished during the run.
// It can delete records on the way, which PackInstaller::install relies on.
bool InstalledPacks::isComplete(const Res& res)
{
    if (Device::shared().isMac()) return true;
    if (res.key.empty()) return false;
    if (versions_.isExempt(res)) {
        confirm(res);
        return true;
    }
    RES_CONFIG* entry = config_.find(res);
    if (!entry) return true;
    if (isWrongFormat(res, *entry)) return false;
    // A pack under test is complete only if it is forced. Once installed in this run it carries
    // DOWNLOAD_TAG_FINISH and passes on the next line.
    if (packNames::isTestVersion(entry->version)) return entry->force;
    if (entry->version == DOWNLOAD_TAG_FINISH) return true;
    if (entry->in_apk) {
        confirm(res);
        return true;
    }
    if (!isNewestThere(res, *entry)) return false;
    if (isResInPackage(proofOf(res, *entry))) {
        confirm(res);
        return true;
    }
    return isRecorded(packNames::md5(res, *entry, entry->version));
}

bool InstalledPacks::isInstalledFor(const Res& res, const RES_CONFIG& entry) const
{
    // A version under test has no version file to look for, so the texture format and the record
    // decide.
    std::string proof = packNames::isTestVersion(entry.version) ? "" : proofOf(res, entry);
    return !isWrongFormat(res, entry) && (proof.empty() || Files::exists(proof)) &&
           isRecorded(packNames::md5(res, entry, entry.version));
}

void InstalledPacks::forgetChecks()
{
    // Both memories have to go: confirmed_ would end need early, and isWhole would skip the file
    // list.
    confirmed_.clear();
    for (auto& [type, entries] : config_.all())
        for (auto& [key, entry] : entries) entry.isWhole = false;
}

bool InstalledPacks::forget(const Res& res)
{
    const RES_CONFIG* entry = config_.find(res);
    // A test pack that was already fetched in this run keeps its state.
    if (entry && entry->version == DOWNLOAD_TAG_FINISH) return false;
    if (entry && entry->version) forgetRecord(res, *entry);
    if (!DownloadConfig::typeName(res.type).empty() && !res.key.empty()) versions_.setCommit(res, "");
    unconfirm(res);
    // True when the config gives the pack a version, even if no record was stored.
    return entry && entry->version;
}

void InstalledPacks::removeFolder(const Res& res)
{
    const RES_CONFIG* entry = config_.find(res);
    // If the entry has an unzip_dir, this is the folder of the pack named there.
    std::string folder = packNames::unzipFolder(res, entry);
    if (!entry || res.key.empty() || !Files::isSafeName(folder)) return; // never the root of all packs
    Files::removePath(Files::inHome(Config::cachedir() + "/" + folder));
    Files::forgetFound();
}

void InstalledPacks::removeOlderCopy(const Res& res, const RES_CONFIG& entry)
{
    // Looks below the download root directly, because Files::find can also answer with the
    // program's own assets. With no version the proof is empty, the second test finds the root
    // itself, and nothing is removed.
    std::string packs = Files::inHome(Config::cachedir() + "/");
    if (std::filesystem::exists(packs + packNames::unzipFolder(res, &entry)) &&
        !std::filesystem::exists(packs + proofOf(res, entry)))
        removeFolder(res);
}

void InstalledPacks::cleanMovedPacks()
{
    for (const char* key :
         {"vvip", "inbox", "week_tournament", "profile", "collection_pack", "collection", "challenge"}) {
        Res res{DOWNLOAD_TYPE::SYSTEM, key};
        // A commit on record means that the pack was installed by download, so it is no leftover.
        if (!versions_.commit(res).empty()) continue;
        forget(res);
        removeFolder(res);
    }
}

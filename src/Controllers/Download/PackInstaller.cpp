/*
 * Carries out one download attempt for a pack and turns its outcome into a Result. install works
 * out the file names and hands them to DownloadZip, whose callbacks lead to onInstalled or
 * onFailed. Versions and commits are written only after the files have passed their checks. If the
 * pack cannot be had in the device's texture format, the entry is switched to plain textures and
 * the caller gets PlainNext; it has to call install again, which then asks for other names.
 */
#include "src/Controllers/Download/PackInstaller.h"

#include "engine/core/Text.h"
#include "engine/draw/Texture.h"
#include "engine/io/Store.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/text/Font.h"
#include "platform/Device.h"
#include "src/Config/Config.h"
#include "src/Controllers/Download/PackNames.h"
#include "src/Ports/Services.h"
#include "src/UI/CreatorUI/AnimationClip.h"
#include "src/UI/CreatorUITools.h"

namespace {

/// Tells in error reports whose zip the pack uses.
std::string tagOf(const Res& res, const RES_CONFIG& entry)
{
    bool isWanted = Config::appDebugMode || Device::shared().isIOS();
    // Empty unless a system pack borrows another pack's zip, and then only in debug mode or on
    // iOS.
    if (!isWanted || res.type != DOWNLOAD_TYPE::SYSTEM || !entry.zip_file) return {};
    return DownloadConfig::typeName(entry.zip_file->type);
}

bool usesSpecialTextures(const RES_CONFIG& entry)
{
    return packNames::hasSpecialTextures(&entry) && Device::shared().hasSpecialTextures();
}

/// What was missing before the pack came, or is of its older version.
void forgetOldFiles(const std::string& folder)
{
    Texture::forget(folder);
    Sheets::forgetMissing(folder);
    Skeleton::forget(folder);
    Fonts::forget(folder);
    CreatorUITools::getInstance().forgetAll();
    AnimationClip::forgetAll();
}

bool isMissing(int code)
{
    return code == 404;
}

} // namespace

PackInstaller::Files PackInstaller::filesOf(const Res& res) const
{
    const RES_CONFIG* entry = config_.find(res);
    if (!entry) return {};
    // The zip may be a difference from an installed commit, but the md5 name leaves that commit
    // out. From "a1" to "b2" at version 7 the zip ends in "_a1_b2_7" and the md5 file in "_b2_7".
    return {packNames::zip(res, *entry, entry->version, versions_.nextStep(res, *entry).from),
            packNames::md5(res, *entry, entry->version)};
}

void PackInstaller::install(const Res& res, ProgressCallback progress,
                            std::function<void(const Result&)> ended)
{
    installed_.isComplete(res); // forgets records that missing files disprove
    // The config must list the pack, here and in both callbacks; the pointer is not checked.
    const RES_CONFIG& entry = *config_.find(res);
    // Has to follow the check above, which may clear the commit that the next step starts from.
    Files files = filesOf(res);
    latestZips_[res] = files.zip;
    DownloadZip::Handlers handlers;
    handlers.progress = std::move(progress);
    // The version is copied as it was at the start, since onInstalled may overwrite the entry's
    // own with DOWNLOAD_TAG_FINISH before storing it.
    handlers.success = [this, res, version = entry.version, ended] { ended(onInstalled(res, version)); };
    handlers.error = [this, res, ended](int code) { ended(onFailed(res, code)); };
    zips_.downloadZip(packNames::unzipFolder(res, &entry), files.zip, files.md5, std::move(handlers));
}

PackInstaller::Result PackInstaller::onInstalled(const Res& res, std::optional<int> version)
{
    RES_CONFIG& entry = *config_.find(res);
    // A difference does not bring the files that were damaged before.
    if (!installed_.isWhole(res, entry)) return onFailed(res, ZipPackage::NotInstalled);
    // The transfer succeeded, yet the folder, the version file or the record does not fit the
    // wanted format, so the plain pack is tried instead.
    if (usesSpecialTextures(entry) && !installed_.isInstalledFor(res, entry)) {
        usePlainTextures(res, Device::shared().profile().textureFormat, "texture_format_not_installed");
        return {End::PlainNext};
    }
    if (packNames::isTestVersion(entry.version)) entry.version = DOWNLOAD_TAG_FINISH;
    if (versions_.isShipped(res)) Store::shared().set(DownloadConfig::uniqueName(res), version.value_or(0));
    // Until this is set, InstalledPacks takes the pack for outdated, so it must wait for the
    // checks above.
    if (!entry.latest_version.empty()) versions_.setCommit(res, entry.latest_version);
    installed_.confirm(res);
    forgetOldFiles(packNames::unzipFolder(res, &entry));
    return {End::Installed};
}

PackInstaller::Result PackInstaller::onFailed(const Res& res, int code)
{
    const RES_CONFIG& entry = *config_.find(res);
    installed_.unconfirm(res);
    // Only a missing zip leads to the plain pack. Other errors, and a missing plain pack, end as
    // Failed.
    if (usesSpecialTextures(entry) && isMissing(code)) {
        usePlainTextures(res, "etc2", "package_not_found");
        return {End::PlainNext};
    }
    return {End::Failed, code, format("errorCode: %d, theTagName: %s", code, tagOf(res, entry).c_str())};
}

void PackInstaller::usePlainTextures(const Res& res, const std::string& wanted, const char* reason)
{
    // From now on packNames::baseName leaves the format out of this pack's name, which also keeps
    // a second 404 from ending in PlainNext again.
    config_.find(res)->disableTextureFormat = true;
    Services::tell("texture.report", {{"event", "texture_ab_fallback"},
                                      {"down_key", res.key},
                                      {"requested_format", wanted},
                                      {"actual_format", "png"},
                                      {"fallback_reason", reason}});
}

void PackInstaller::completeExempt(const Res& res)
{
    if (RES_CONFIG* entry = config_.find(res)) {
        // Makes later checks accept the pack without looking for its files.
        entry->in_apk = true;
        if (!entry->latest_version.empty()) versions_.setCommit(res, entry->latest_version);
    }
    installed_.confirm(res);
}

std::string PackInstaller::latestZip(const Res& res) const
{
    auto zip = latestZips_.find(res);
    return zip == latestZips_.end() ? "" : zip->second;
}

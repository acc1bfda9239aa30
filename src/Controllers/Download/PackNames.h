#pragma once

#include "src/Controllers/Download/DownloadTypes.h"

/// Where packs lie on the device, and what their files are called on the resource server.
namespace packNames {

/// Below the download root, with a "/" at its end.
std::string unzipFolder(const Res& res, const RES_CONFIG* entry);
/// "HotUpdate/" for features.
std::string folderPrefix(DOWNLOAD_TYPE type);
/// The server's name of the pack, without any version.
std::string baseName(const Res& res, const RES_CONFIG& entry);

bool isTestVersion(std::optional<int> version);
/// The zip of this version, without ".zip": the full one, or the difference from the commit `from`.
std::string zip(const Res& res, const RES_CONFIG& entry, std::optional<int> version,
                const std::string& from = "");
/// The version file, without ".md5". All zips that lead to one version share it.
std::string md5(const Res& res, const RES_CONFIG& entry, std::optional<int> version);

/// The file inside the pack that proves its version, below the download root.
std::string numberFile(const Res& res, const RES_CONFIG& entry, int version);
std::string commitFile(const Res& res, const RES_CONFIG& entry, const std::string& commit);

/// Whether the pack is wanted in the device's special texture format.
bool hasSpecialTextures(const RES_CONFIG* entry);

} // namespace packNames

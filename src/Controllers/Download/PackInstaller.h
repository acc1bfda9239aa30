#pragma once

#include "src/Controllers/Download/DownloadZip.h"
#include "src/Controllers/Download/InstalledPacks.h"

/// Downloads one pack from the resource server and records the installed version.
class PackInstaller {
public:
    PackInstaller(DownloadConfig& config, PackVersions& versions, InstalledPacks& installed)
        : config_(config), versions_(versions), installed_(installed)
    {
    }

    enum class End {
        Installed,
        PlainNext, // no zip in the device's texture format: retry with the plain one
        Failed,
        NoRoom // the disk takes no package, and nothing was fetched
    };
    struct Result {
        End end = End::Installed;
        int code = 0;
        std::string message;
    };
    struct Files {
        std::string zip, md5;
    };

    /// What an attempt would fetch now.
    Files filesOf(const Res& res) const;
    void install(const Res& res, ProgressCallback progress, std::function<void(const Result&)> ended);
    /// Completes an exempt pack without a transfer.
    void completeExempt(const Res& res);
    /// The zip of the pack's latest attempt in this run.
    std::string latestZip(const Res& res) const;

private:
    Result onInstalled(const Res& res, std::optional<int> version);
    Result onFailed(const Res& res, int code);
    void usePlainTextures(const Res& res, const std::string& format, const char* reason);

    DownloadConfig& config_;
    PackVersions& versions_;
    InstalledPacks& installed_;
    DownloadZip zips_;
    std::map<Res, std::string> latestZips_;
};

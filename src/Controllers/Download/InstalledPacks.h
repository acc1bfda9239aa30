#pragma once

#include "src/Controllers/Download/DownloadConfig.h"
#include "src/Controllers/Download/PackVersions.h"

#include <set>

/// Checks files and records on the device to tell which packs are installed and current. A record whose file
/// is missing is deleted, so that the pack is downloaded again.
class InstalledPacks {
public:
    InstalledPacks(DownloadConfig& config, PackVersions& versions) : config_(config), versions_(versions) {}

    enum class Need { No, Yes, Test }; // Test: the answer does not count for a pack under test
    /// Looks at the disk until it once found the pack current.
    Need need(const Res& res);
    /// Looks at the disk every time.
    bool isComplete(const Res& res);

    /// Marks a pack as found or installed in this run.
    void confirm(const Res& res) { confirmed_.insert(res); }
    bool isConfirmed(const Res& res) const { return confirmed_.contains(res); }
    void unconfirm(const Res& res) { confirmed_.erase(res); }

    /// The record that a pack was installed whole, by the name of its version file.
    static bool isRecorded(const std::string& md5Name);
    static void forgetRecord(const std::string& md5Name);
    /// Deletes the pack's record, so that it is downloaded again. Returns whether there was one.
    bool forget(const Res& res);
    void removeFolder(const Res& res);
    /// Deletes the leftovers of packs that used to ship with the program.
    void cleanMovedPacks();

    /// The texture format that the pack came in.
    std::string textureFormat(const Res& res) const;
    bool isInstalledFor(const Res& res, const RES_CONFIG& entry) const;

private:
    bool isWrongFormat(const Res& res, const RES_CONFIG& entry) const;
    bool isNewestThere(const Res& res, const RES_CONFIG& entry);
    void forgetRecord(const Res& res, const RES_CONFIG& entry);

    DownloadConfig& config_;
    PackVersions& versions_;
    std::set<Res> confirmed_;
};

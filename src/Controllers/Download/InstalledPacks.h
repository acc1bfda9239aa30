#pragma once

#include "src/Controllers/Download/DownloadConfig.h"
#include "src/Controllers/Download/PackVersions.h"

#include <set>

/// Answers from files and records on the device which packs are there and current. A record that a missing
/// file disproves is forgotten, so that the next download brings the pack again.
class InstalledPacks {
public:
    InstalledPacks(DownloadConfig& config, PackVersions& versions) : config_(config), versions_(versions) {}

    enum class Need { No, Yes, Test }; // Test: the answer does not count for a pack under test
    /// Looks at the disk until it once found the pack current.
    Need need(const Res& res);
    /// Looks at the disk every time.
    bool isComplete(const Res& res);

    /// What this run has found present or has installed.
    void confirm(const Res& res) { confirmed_.insert(res); }
    bool isConfirmed(const Res& res) const { return confirmed_.contains(res); }
    void unconfirm(const Res& res) { confirmed_.erase(res); }

    /// The record that a pack was installed whole, by the name of its version file.
    static bool isRecorded(const std::string& md5Name);
    static void forgetRecord(const std::string& md5Name);
    /// True when a record was forgotten. The pack will be downloaded again.
    bool forget(const Res& res);
    void removeFolder(const Res& res);
    /// Packs that were part of the program once and whose leftovers count for nothing.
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

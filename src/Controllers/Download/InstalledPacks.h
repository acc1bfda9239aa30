#pragma once

#include "src/Controllers/Download/DownloadConfig.h"
#include "src/Controllers/Download/PackVersions.h"

#include <set>

/// Checks files and records on the device to tell which packs are installed and current. The record of a pack
/// with a missing or damaged file is deleted, so that it is downloaded again.
class InstalledPacks {
public:
    InstalledPacks(DownloadConfig& config, PackVersions& versions) : config_(config), versions_(versions) {}

    enum class Need { No, Yes, Test }; // Test: the answer does not count for a pack under test
    /// Looks at the disk until it once found the pack current.
    Need need(const Res& res);
    /// Looks at the disk every time, though at each of a pack's files only until it once found them whole.
    bool isComplete(const Res& res);
    /// Whether no file of the pack's newest version is damaged or missing, by the list that comes with it.
    bool isWhole(const Res& res, RES_CONFIG& entry) const;
    /// The same for a pack that came with the program, perhaps without a list.
    bool isShippedWhole(const Res& res, RES_CONFIG& entry) const;

    /// Marks a pack as found or installed in this run.
    void confirm(const Res& res) { confirmed_.insert(res); }
    bool isConfirmed(const Res& res) const { return confirmed_.contains(res); }
    void unconfirm(const Res& res) { confirmed_.erase(res); }
    /// The next question about a pack looks at its files again.
    void forgetChecks();

    /// The record that a pack was installed whole, by the name of its version file.
    static bool isRecorded(const std::string& md5Name);
    static void forgetRecord(const std::string& md5Name);
    /// Deletes the pack's record, so that it is downloaded again. Returns whether there was one.
    bool forget(const Res& res);
    void removeFolder(const Res& res);
    /// A pack that ships with the program may have been downloaded when the program's own was damaged. That
    /// copy would hide what a newer program brings.
    void removeOlderCopy(const Res& res, const RES_CONFIG& entry);
    /// Deletes the leftovers of packs that used to ship with the program.
    void cleanMovedPacks();

    /// The texture format that the pack came in.
    std::string textureFormat(const Res& res) const;
    bool isInstalledFor(const Res& res, const RES_CONFIG& entry) const;

private:
    bool isWrongFormat(const Res& res, const RES_CONFIG& entry) const;
    bool isNewestThere(const Res& res, RES_CONFIG& entry);
    void forgetRecord(const Res& res, const RES_CONFIG& entry);

    DownloadConfig& config_;
    PackVersions& versions_;
    std::set<Res> confirmed_;
};

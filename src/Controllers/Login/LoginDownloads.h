#pragma once

#include "engine/core/Scheduler.h"
#include "src/Controllers/Download/DownloadTypes.h"

/// Brings the packages that must be on the device before the lobby opens, and counts what arrives. One that
/// fails holds up nobody: it counts as ended.
class LoginDownloads {
public:
    /// Bytes of all; both are equal once every package has ended.
    using Progress = std::function<void(double received, double total)>;

    void start(Progress progress);
    /// Ends the reports of how it goes, not the downloads.
    void stopDownloadSchedule();

    /// For each kind of forced download, its seconds and bytes.
    struct Cost {
        double time = 0, byte = 0;
    };
    std::map<std::string, Cost> getForceDownData() const;

private:
    struct Pack {
        double curByte = 0, totalByte = 0;
        std::string forceType;
        double startTs = 0, endTs = 0;               // on the clock; 0: not yet
        bool hadOtherTotal = false, hadLess = false; // such a report is left out once
    };
    using Packs = std::map<Res, Pack>;

    void request(const Res& res);
    void onProgress(const Res& res, double received, double total);
    void onEnd();
    void recordStart() const;
    void recordState() const;

    Packs _filesByte;
    Progress progress_;
    size_t finished_ = 0;
    double received_ = 0, total_ = 0;
    std::string fileKey_; // what reported last
    int run_ = 0;         // a later start ends what the one before is told
    Scheduler::Id downloadScheduler_ = 0;
};

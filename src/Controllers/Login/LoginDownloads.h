#pragma once

#include "engine/core/Scheduler.h"
#include "src/Controllers/Download/DownloadTypes.h"

/// Downloads the packages needed before the lobby opens, and reports progress. A failed download counts as
/// finished, so it does not block the login.
class LoginDownloads {
public:
    /// Bytes over all packages; both are equal only once every package is installed or has failed.
    using Progress = std::function<void(double received, double total)>;

    void start(Progress progress);
    /// Stops the progress reports, not the downloads.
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
        bool hadOtherTotal = false, hadLess = false; // each kind of odd report is skipped once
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
    std::string fileKey_; // the pack that reported last
    int run_ = 0;         // counts starts, to ignore callbacks of earlier ones
    Scheduler::Id downloadScheduler_ = 0;
};

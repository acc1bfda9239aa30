/*
 * Requests each package on the entrance list and folds the separate byte counts into one sum for
 * the progress callback. start() resets the counters and raises run_, so callbacks from an earlier
 * start drop out; request() then ties each package to onProgress() and onEnd(). Arriving bytes
 * alone do not complete the sum: onEnd() reports the full total once successes and failures
 * together match the number of packages. A timer records the state until stopDownloadSchedule()
 * cancels it.
 */
#include "src/Controllers/Login/LoginDownloads.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "src/Config/ClientRecord.h"
#include "src/Controllers/Download/DownloadController.h"

namespace {

constexpr const char* kCallbackKey = "LoginControl_Download";
constexpr double kReportInterval = 5; // seconds

} // namespace

void LoginDownloads::start(Progress progress)
{
    stopDownloadSchedule();
    DownloadController& downloads = DownloadController::getInstance();
    ++run_;
    progress_ = std::move(progress);
    _filesByte.clear();
    finished_ = 0;
    received_ = total_ = 0;
    for (const auto& [res, config] : downloads.getEntranceDownloadList()) {
        Pack pack;
        pack.totalByte = downloads.getResZipSize(res.type, res.key);
        pack.forceType =
            config && !config->force_type.empty() ? config->force_type : DOWN_FORCE_TYPE::DEFAULT;
        total_ += pack.totalByte;
        _filesByte[res] = pack;
    }
    // Progress is divided by total_, so a list whose sizes are all 0 still gets 1. An empty list
    // stays at 0, which LoginEntrance takes as 100 percent.
    if (!_filesByte.empty()) total_ = std::max(total_, 1.0); // also when no size is known
    recordStart();
    downloadScheduler_ = Scheduler::shared().every(kReportInterval, [this] { recordState(); });

    progress_(0, total_);
    Packs all = _filesByte; // one that is there already answers at once
    // All packs are in _filesByte before the first request. Otherwise an immediate answer could
    // make finished_ match a map that is still growing.
    for (const auto& [res, pack] : all) request(res);
}

void LoginDownloads::request(const Res& res)
{
    auto isOld = [this, run = run_] { return run != run_; };
    DOWNLOAD_RES_PARAM params{res.type, res.key};
    params.cbKey = kCallbackKey;
    params.priority = DOWNLOAD_PRIORITY::ENTRANCE;
    // The capture copies res itself, not the reference: the map it points into is gone once
    // start() returns.
    params.onSuccess = [=, this](const std::string&) {
        if (isOld()) return;
        _filesByte[res].endTs = Clock::now();
        onEnd();
    };
    params.onError = [=, this](const std::string& name) {
        if (isOld()) return;
        send_codeInfo_VL(Splunk_Type::Error, {{"current", "entrance_res_error"}, {"resname", name}});
        onEnd();
    };
    params.onProgress = [=, this](double, double received, double total) {
        if (!isOld()) onProgress(res, received, total);
    };
    DownloadController::getInstance().downloadRes(params);
}

void LoginDownloads::onProgress(const Res& res, double received, double total)
{
    fileKey_ = res.key;
    Pack& pack = _filesByte[res];
    // With 60 of 100 bytes counted, a first report of 40 is only logged. A second one is believed,
    // and received_ drops by 20.
    bool isOther = total != pack.totalByte, isLess = received < pack.curByte;
    if ((isOther && !pack.hadOtherTotal) || (isLess && !pack.hadLess)) {
        (isOther && !pack.hadOtherTotal ? pack.hadOtherTotal : pack.hadLess) = true;
        return logs::info(format("package %s: %.0f of %.0f bytes, after %.0f of %.0f", res.key.c_str(),
                                 received, total, pack.curByte, pack.totalByte));
    }
    if (received == pack.curByte) return;
    // Adding just the difference keeps received_ equal to the sum of curByte over the packs.
    received_ += received - pack.curByte;
    pack.curByte = received;
    if (pack.startTs == 0) pack.startTs = Clock::now();
    progress_(std::min(received_, total_ - 1), total_); // what has arrived is not installed yet
}

void LoginDownloads::onEnd()
{
    if (++finished_ == _filesByte.size()) progress_(total_, total_);
}

void LoginDownloads::stopDownloadSchedule()
{
    // The id is zeroed as it is cancelled, so a second stop does not pass the old one again.
    Scheduler::shared().cancel(std::exchange(downloadScheduler_, 0));
}

std::map<std::string, LoginDownloads::Cost> LoginDownloads::getForceDownData() const
{
    std::map<std::string, Cost> costs;
    for (const auto& [res, pack] : _filesByte) {
        Cost& cost = costs[pack.forceType];
        cost.byte += pack.totalByte;
        // A failed pack adds its bytes but no time. Downloads that overlap each add their full
        // seconds, so the sum can exceed the time that passed.
        if (pack.startTs > 0 && pack.endTs > 0) cost.time += pack.endTs - pack.startTs;
    }
    return costs;
}

void LoginDownloads::recordStart() const
{
    std::vector<std::string> modules;
    for (const auto& [res, pack] : _filesByte)
        modules.push_back(std::to_string(static_cast<int>(res.type)) + "_" + res.key);
    std::sort(modules.begin(), modules.end());
    send_codeInfo_VL(Splunk_Type::ACTION, {{"pid", PID::launch},
                                           {"aid", 107},
                                           {"current", "preload_entrance"},
                                           {"totalB", total_},
                                           {"currB", 0},
                                           {"moduleList", join(modules, ",")}});
}

void LoginDownloads::recordState() const
{
    send_codeInfo_VL(Splunk_Type::ACTION, {{"pid", PID::launch},
                                           {"aid", 108},
                                           {"current", "download_entrance"},
                                           {"total", _filesByte.size()},
                                           {"finish", finished_},
                                           {"fileKey", fileKey_},
                                           {"totalB", received_}});
}

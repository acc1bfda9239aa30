#pragma once

#include "engine/core/Singles.h"
#include "src/Common/Once.h"
#include "src/Controllers/Download/DownloadCallbacks.h"
#include "src/Controllers/Download/DownloadOverlay.h"
#include "src/Controllers/Download/DownloadQueue.h"
#include "src/Controllers/Download/DownloadRecords.h"
#include "src/Controllers/Download/ForcedDownloads.h"
#include "src/Controllers/Download/LanguageDownloads.h"
#include "src/Controllers/Download/PackInstaller.h"
#include "src/Network/Controller.h"

/// Keeps the packs on the device current. Before opening a screen, check its pack here and download it if
/// needed. Each success is pushed as EVENTNAMES::SYSTEM::DOWNLOAD_SUCCESS {down_type_enum, down_key}.
///
///     auto& downloads = DownloadController::getInstance();
///     if (downloads.needDownload(DOWNLOAD_TYPE::SYSTEM, "inbox"))
///         downloads.downloadRes({DOWNLOAD_TYPE::SYSTEM, "inbox", [this](const std::string&) { open(); }});
///
/// A key is a text, a number, or a function that gives one. A pack that the configuration does not list
/// counts as complete; a request for it does nothing.
class DownloadController : public Controller, public Single<DownloadController> {
public:
    DownloadController();

    ~DownloadController() override;

    // --- Is it there? ---
    /// Cheap once the pack was found. With `not_test`, packs under test never need a download.
    bool needDownload(DOWNLOAD_TYPE type, const Value& key, bool not_test = false);
    /// Present and current. Looks at the disk each time.
    bool checkFileDownloadEnd(DOWNLOAD_TYPE type, const Value& key);
    /// "ready", "downloading" (also when nobody asked for it yet), "failed", or "invalid" when the pack is
    /// unknown and `require_resource_config` is set.
    std::string getResDownloadState(DOWNLOAD_TYPE type, const Value& key,
                                    bool require_resource_config = false);
    bool hasResConfig(DOWNLOAD_TYPE type, const Value& key) const;
    bool needDownloadVideo(const std::string& url) const;

    // --- Downloading ---
    void downloadRes(const DOWNLOAD_RES_PARAM& params);
    void download(DOWNLOAD_TYPE type, const Value& key) { downloadRes({type, key, nullptr}); }
    /// Downloads at the lowest priority, one pack at a time.
    void preloadRes(DOWNLOAD_RES_PARAM params);
    /// Sets callbacks for a pack's download without starting it.
    void updateDownloadCB(DOWNLOAD_TYPE type, const std::string& key, const std::string& cbKey,
                          PackCallback onSuccess, ProgressCallback onProgress = {}, PackCallback onError = {},
                          bool not_replace_cb = false);
    /// Callers that ask for the same pack share one download. If it fails, their callbacks are dropped.
    using SharedCallback = Once<DOWNLOAD_TYPE, std::string>;
    using SharedProgress = std::function<void(DOWNLOAD_TYPE type, const std::string& key, double percent,
                                              double received, double total)>;
    void getDownloadRes(DOWNLOAD_TYPE type, const Value& key, SharedCallback callback,
                        SharedProgress progress = {});
    /// Downloads one file by URL. A failure is not reported to the caller.
    void downloadSingleFile(const std::string& url, std::function<void()> complete_func);

    // --- Before the lobby or a theme opens ---
    /// Adds the pack to the entrance downloads of the next login.
    void forceEntranceDownload(DOWNLOAD_TYPE type, const Value& key, const std::string& force_type = "");
    ForcedDownloads::List getEntranceDownloadList() const { return forced_.getEntranceDownloadList(); }
    /// Adds the pack to the downloads that a theme's loading screen waits for.
    void forceThemeDownload(DOWNLOAD_TYPE type, const std::string& key, const std::string& force_type = "");
    ForcedDownloads::List getThemeDownloadList() const { return forced_.getThemeDownloadList(); }
    struct ThemeProgress {
        bool isFinished = false; // false also when there is nothing to download
        int total = 0, finished = 0;
    };
    ThemeProgress checkThemeDownloadFinish();
    /// Calls `onFinish` once all downloads have succeeded or failed.
    void startThemeDownload(ForcedDownloads::Progress onProgress, std::function<void()> onFinish)
    {
        forced_.startThemeDownload(std::move(onProgress), std::move(onFinish));
    }

    // --- At login ---
    /// Learns which packs the program came with, so that they are not downloaded.
    void initPackageVersions() { versions_.initPackageVersions(); }
    void mergeResVersion();
    /// Looks at the files of all packs anew, as a start does, since something in them was of no use.
    void checkAgain();
    void _cleanMovedToDownloadConfigModules() { installed_.cleanMovedPacks(); }
    /// Clears the queue. Transfers under way still finish and call their callbacks.
    void reset() override;
    /// From now on ENTER_GAME_DOWNLOAD_FINISH is pushed, once, as soon as only languages are left to
    /// download.
    void startCheckNotifyEnterGameDownloadFinish();
    void downloadAllLanguageRes(const std::string& language) { languages_.downloadAllLanguageRes(language); }

    // --- What is known of a pack ---
    /// Bytes of the zip that a download would fetch, 0 when unknown.
    double getResZipSize(DOWNLOAD_TYPE type, const std::string& key) const;
    std::optional<int> getResVersion(DOWNLOAD_TYPE type, const std::string& key) const;
    /// The folder that the pack unpacks into, with a "/" at its end; empty for an unknown pack.
    std::string getResRootPath(DOWNLOAD_TYPE type, const std::string& key) const;
    /// {path, down_type_enum, down_key, down_type, need, md5, fileState}: the pack that holds a resource
    /// file, for reports of missing files. Two packs that are known to break are downloaded again.
    Value getResInfoByResPath(const std::string& path);
    /// Marks the pack for a new download. Returns whether it counted as installed.
    bool clearMD5(DOWNLOAD_TYPE type, const std::string& key);

    // --- For developers, in debug mode ---
    const DownloadRecords& records() const { return records_; }
    void printDownloadRecords(DownloadRecords::Filter filterState = {}, bool writeToFile = false,
                              DownloadRecords::Print logFn = {}) const
    {
        records_.print(filterState, writeToFile, std::move(logFn));
    }
    /// Silences the log line about each download of a pack that is not forced.
    void setSkipCheckForceRes(bool skip) { skipCheckForceRes_ = skip; }
    void showDebugText() { overlay_.showDebugText(); }
    void hideDebugText() { overlay_.hideDebugText(); }

private:
    friend class ForcedDownloads;

    void request(const Res& res, const DOWNLOAD_RES_PARAM& params, DownloadQueue::PRIORITY_DATA data);
    void enqueue(const Res& res, DownloadQueue::PRIORITY_DATA data);
    void start(const DownloadQueue::Task& task);
    void checkRoom() const;
    void onEnd(const DownloadQueue::Task& task, const PackInstaller::Result& result);
    void onSuccess(const DownloadQueue::Task& task);
    void onFailure(const DownloadQueue::Task& task, const PackInstaller::Result& result);
    void completeExempt(const Res& res, const DownloadQueue::Task& task);
    void reportError(const Res& res, const PackInstaller::Result& result);
    void fetchFailed();
    void checkNotifyEnterGameDownloadFinish();
    DownloadRecords::Pack recordOf(const Res& res);
    void providePorts();

    DownloadConfig config_;
    PackVersions versions_;
    InstalledPacks installed_{config_, versions_};
    PackInstaller installer_{config_, versions_, installed_};
    DownloadQueue queue_;
    DownloadCallbacks callbacks_;
    ForcedDownloads forced_{*this};
    LanguageDownloads languages_{*this, config_, queue_};
    DownloadRecords records_;
    DownloadOverlay overlay_{queue_};

    struct SharedRequest {
        bool isDone = false;
        std::vector<SharedCallback> callbacks;
        std::vector<SharedProgress> progress;
    };
    std::map<Res, SharedRequest> shared_;
    std::set<Res> failed_; // those whose last attempt has failed
    bool isWatchingEntrance_ = false, hasToldEntrance_ = false;
    bool skipCheckForceRes_ = false;
};

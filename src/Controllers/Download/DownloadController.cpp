/*
 * Decides which packs are fetched and follows each download to its end. A request stores its
 * callbacks, then puts a task into the queue, which calls back into `start` when the task's turn
 * comes. The installer does the work and reports to `onEnd`, which frees the place, tells the
 * callbacks and starts the next task. Packs that failed for good are remembered in `failed_` and
 * asked for again after a while, at login, on reconnecting and on entering the lobby. Callbacks
 * may make new requests, so state is updated before they are told.
 */
#include "src/Controllers/Download/DownloadController.h"

#include "engine/core/Log.h"
#include "engine/core/Workers.h"
#include "engine/io/FileFault.h"
#include "engine/io/Files.h"
#include "platform/Device.h"
#include "src/Common/ClassRegistry.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Config/ClientRecord.h"
#include "src/Config/Config.h"
#include "src/Controllers/Download/FaultyPackages.h"
#include "src/Controllers/Download/PackNames.h"
#include "src/Controllers/Download/PackOfPath.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Model/User.h"
#include "src/Network/HttpRequest.h"
#include "src/Ports/Lobby.h"
#include "src/Ports/Packages.h"
#include "src/UI/Popup/PopupController.h"

namespace {

using Task = DownloadQueue::Task;
using Priority = DOWNLOAD_PRIORITY;
using State = DOWNLOAD_RES_STATE;

Res resOf(DOWNLOAD_TYPE type, const Value& key)
{
    return {type, DownloadConfig::keyOf(key)};
}

Value eventOf(const Res& res)
{
    return {{"down_type_enum", res.type}, {"down_key", res.key}};
}

} // namespace

DownloadController::DownloadController() : Controller(ResetTurn::DownloadController)
{
    queue_.start = [this](const Task& task) { start(task); };
    queue_.onNearlyIdle = [this] { checkNotifyEnterGameDownloadFinish(); };
    providePorts();
    on("login", [](const Value&) { FaultyPackages::fetchAgain(User::getInstance().getUserID()); });
    // These are moments at which a fetch that failed before may succeed, so they do not wait for
    // the timer set in `onFailure`.
    for (const char* connected : {"login", "reconnect"})
        on(connected, [this](const Value&) { fetchFailed(); });
    onEvent(EVENTNAMES::LOBBY::ON_SCENE_ENTER, [this](const Value&) { fetchFailed(); });
    ClassRegistry::setPackageTest([this](const std::string& folder) {
        Res res = packOfPath(config_, folder);
        return checkFileDownloadEnd(res.type, res.key);
    });
}

DownloadController::~DownloadController()
{
    // The test set in the constructor captures `this` and must not outlive the controller.
    ClassRegistry::setPackageTest(nullptr);
}

void DownloadController::providePorts()
{
    using namespace Ports::Packages;
    isHere.provide(*this, [this](const Package& package) {
        return checkFileDownloadEnd(DownloadConfig::typeOf(package.type), package.key);
    });
    Ports::Packages::getResInfoByResPath.provide(*this, &DownloadController::getResInfoByResPath);
    fetch.provide(*this, [this](const Package& package, const Progress& progress, const Once<bool>& done) {
        DOWNLOAD_RES_PARAM params{DownloadConfig::typeOf(package.type), package.key};
        // A package that is not in the table cannot be downloaded, so it is reported as done at
        // once rather than as a failure.
        if (!hasResConfig(params.resType, params.resKey)) return done(true);
        // Who has tapped something hears again that it failed.
        if (Asked::now()) failed_.erase(resOf(params.resType, params.resKey));
        params.onSuccess = [done](const std::string&) { done(true); };
        params.onError = [done](const std::string&) { done(false); };
        params.onProgress = [progress](double percent, double, double) {
            if (progress) progress(percent);
        };
        params.cbKey = "package.fetch";
        // All fetches through the port share one key. Without this flag a second caller for the
        // same pack would replace the first, whose `done` would then not be called.
        params.not_replace_cb = true;
        params.priority = static_cast<Priority>(package.priority);
        downloadRes(params);
    });
}

// --- Is it there? ---

bool DownloadController::needDownload(DOWNLOAD_TYPE type, const Value& key, bool not_test)
{
    Res res = resOf(type, key);
    auto need = installed_.need(res);
    // Yes and No are final. Only for Test does the version decide, and with `not_test` the answer
    // is then no.
    if (need != InstalledPacks::Need::Test) return need == InstalledPacks::Need::Yes;
    return !not_test && packNames::isTestVersion(config_.find(res)->version);
}

bool DownloadController::checkFileDownloadEnd(DOWNLOAD_TYPE type, const Value& key)
{
    // A missing key is recorded but does not end the check, which goes on with an empty key.
    if (!key.exists() && !Config::appDebugMode && !Device::shared().isMac())
        send_codeInfo_VL(
            Splunk_Type::Error,
            {{"msg", "missing_down_key"}, {"hotV", Config::HOTUPDATE_VERSION}, {"down_type_enum", type}});
    return installed_.isComplete(resOf(type, key));
}

std::string DownloadController::getResDownloadState(DOWNLOAD_TYPE type, const Value& key,
                                                    bool require_resource_config)
{
    Res res = resOf(type, key);
    if (require_resource_config && !config_.find(res)) return "invalid";
    // Both are asked, since a pack can be complete on the device and still be due for an update.
    if (checkFileDownloadEnd(type, key) && !needDownload(type, key)) return "ready";
    Task task = queue_.find(res);
    // A pack for which no task exists also counts as "downloading", even if nobody has asked for
    // it yet. A task that has ended counts as "failed" here, because the check above did not find
    // the pack ready.
    return task && task->state >= State::SUCCESS ? "failed" : "downloading";
}

bool DownloadController::hasResConfig(DOWNLOAD_TYPE type, const Value& key) const
{
    return config_.find(resOf(type, key));
}

bool DownloadController::needDownloadVideo(const std::string& url) const
{
    return !Files::exists(HttpRequest::hash(url) + ".mp4");
}

// --- Requests ---

void DownloadController::downloadRes(const DOWNLOAD_RES_PARAM& params)
{
    Res res = resOf(params.resType, params.resKey);
    const RES_CONFIG* entry = config_.find(res);
    if (!entry) return;
    auto data = DownloadQueue::defaultPriority(res, *entry);
    // Priority and order fall back on the pack's defaults separately, so a caller may set just one
    // of them.
    request(res, params, {params.priority.value_or(data.priority), params.order.value_or(data.order)});
}

void DownloadController::preloadRes(DOWNLOAD_RES_PARAM params)
{
    params.priority = Priority::PRELOAD;
    params.order = 1;
    downloadRes(params);
}

// Only registers callbacks and starts nothing: they hear of a download that is under way or is
// requested later.
void DownloadController::updateDownloadCB(DOWNLOAD_TYPE type, const std::string& key,
                                          const std::string& cbKey, PackCallback onSuccess,
                                          ProgressCallback onProgress, PackCallback onError,
                                          bool not_replace_cb)
{
    callbacks_.store({type, key}, cbKey, {std::move(onSuccess), std::move(onProgress), std::move(onError)},
                     not_replace_cb);
}

void DownloadController::request(const Res& res, const DOWNLOAD_RES_PARAM& params,
                                 DownloadQueue::PRIORITY_DATA data)
{
    // Stored before anything else, because an exempt pack completes within this call and tells
    // them right away.
    callbacks_.store(res, params.cbKey, {params.onSuccess, params.onProgress, params.onError},
                     params.not_replace_cb);
    if (versions_.isExempt(res)) return completeExempt(res, nullptr);
    // What has failed is fetched again by itself. Screens that ask each time they are built wait for that.
    if (params.onError || !failed_.contains(res)) enqueue(res, data);
}

// Brings a pack into the queue unless it is already on its way. A loading task is left alone, a
// waiting one may move forward, and one that has ended is replaced by a new task.
void DownloadController::enqueue(const Res& res, DownloadQueue::PRIORITY_DATA data)
{
    bool isKnownToFail = failed_.contains(res);
    Task task = queue_.find(res);
    // Silence follows the latest request: once a tap has removed the pack from `failed_`, even a
    // task that is already loading will report its failure.
    if (task) task->isSilent = isKnownToFail;
    if (task && task->state == State::LOADING) return;
    if (task && task->state == State::WAITING) {
        // A lower number is more urgent. A task waiting at 3 stays when asked for at 3 or 5; asked
        // for at 2, it is taken out and built anew.
        if (data.priority >= task->priority) return;
        queue_.removeFromWaiting(task);
    }
    bool wasInstalled = task && task->state == State::SUCCESS;
    // The files are checked too: if they have gone since the success, the pack is downloaded once
    // more.
    if (wasInstalled && installed_.isComplete(res)) return callbacks_.tellSuccess(res);
    if (!skipCheckForceRes_ && !config_.find(res)->force)
        logs::debug("a download that is not forced: " + DownloadConfig::uniqueName(res));
    task = queue_.build(res, data);
    task->isSilent = isKnownToFail;
    queue_.addToWaiting(task);
    queue_.startNext();
}

void DownloadController::downloadSingleFile(const std::string& url, std::function<void()> complete_func)
{
    if (url.empty()) return;
    // The result is ignored, so `complete_func` also runs when the download has failed.
    HttpRequest::getInstance().downloadFile(url, [complete_func](const std::string&, bool) {
        if (complete_func) complete_func();
    });
}

// Lets many callers share one download. The first starts it, later ones join its lists, and after
// the success callers are answered at once from `isDone`.
void DownloadController::getDownloadRes(DOWNLOAD_TYPE type, const Value& key, SharedCallback callback,
                                        SharedProgress progress)
{
    Res res = resOf(type, key);
    if (res.key.empty()) return;
    // Asked only on the first call for a pack; from then on the stored answer counts.
    if (!shared_.contains(res)) shared_[res].isDone = !needDownload(type, res.key);
    SharedRequest& shared = shared_[res];
    if (shared.isDone) return callback(type, res.key);
    // Added before the download is requested, since `downloadRes` can succeed within the call.
    shared.callbacks.push_back(std::move(callback));
    if (progress) shared.progress.push_back(std::move(progress));
    if (shared.callbacks.size() > 1 && queue_.find(res)) return; // a login may have emptied the queue

    DOWNLOAD_RES_PARAM params{type, res.key};
    params.cbKey = "common_download";
    params.onSuccess = [this, res](const std::string&) {
        SharedRequest& ended = shared_[res];
        ended.isDone = true;
        // The list is emptied before the calls, so each callback runs once. One that asks for the
        // same pack again is answered directly, because `isDone` is already set.
        for (const SharedCallback& call : std::exchange(ended.callbacks, {})) call(res.type, res.key);
    };
    params.onProgress = [this, res](double percent, double received, double total) {
        // Goes through a copy, since a callback may add another listener and so move the vector's
        // contents.
        for (const SharedProgress& tell : std::vector(shared_[res].progress))
            tell(res.type, res.key, percent, received, total);
    };
    params.onError = [this, res](const std::string&) { shared_.erase(res); }; // the next call tries again
    downloadRes(params);
}

// --- One download, from its start to its end ---

void DownloadController::start(const Task& task)
{
    // Tested again here, although `request` has done so: the pack may have become exempt while it
    // waited, and retries enter the queue without passing through `request`.
    if (versions_.isExempt(task->res)) return completeExempt(task->res, task);
    records_.onStart(recordOf(task->res), *task);
    try {
        checkRoom();
    } catch (const std::exception& fault) {
        PackInstaller::Result result{PackInstaller::End::NoRoom, 0, fault.what()};
        // The end goes through `Workers` instead of a direct call, as `onEnd` takes the task out
        // of the queue and starts the next one, while the queue is what called `start`.
        return Workers::shared().finish([this, task, result] { onEnd(task, result); });
    }
    installer_.install(
        task->res,
        [this, res = task->res](double percent, double received, double total) {
            callbacks_.tellProgress(res, percent, received, total);
        },
        [this, task](const PackInstaller::Result& result) { onEnd(task, result); });
    overlay_.updateDebugText();
}

/// For all that is under way: each needs room for its zip and for what comes out of it.
void DownloadController::checkRoom() const
{
    constexpr double kTimesZip = 3, kAtLeast = 1 << 20;
    // Two loading zips of 10,000,000 bytes need 1,048,576 + 2 * 30,000,000 = 61,048,576 bytes. A
    // zip of unknown size adds nothing, which leaves the fixed megabyte as the least that is asked
    // for.
    double size = kAtLeast;
    for (const Task& task : queue_.loading())
        size += kTimesZip * getResZipSize(task->res.type, task->res.key);
    tryToWrite(Files::home(), static_cast<int64_t>(size));
}

void DownloadController::onEnd(const Task& task, const PackInstaller::Result& result)
{
    // Comes first in every case, so that the place is free when the next task is started or this
    // one is queued again.
    queue_.removeFromLoading(task);
    if (result.end == PackInstaller::End::Installed) {
        onSuccess(task);
    } else if (result.end == PackInstaller::End::PlainNext) {
        // The same task takes another turn, with no failure recorded and nothing told to the
        // callbacks.
        queue_.addToWaiting(task);
        queue_.startNext();
    } else {
        onFailure(task, result);
        queue_.startNext();
    }
    overlay_.updateDebugText();
}

void DownloadController::onSuccess(const Task& task)
{
    task->state = State::SUCCESS;
    // Cleared before the callbacks run, so that a new request from one of them is not treated as
    // known to fail.
    failed_.erase(task->res);
    records_.onSuccess(task->res);
    callbacks_.tellSuccess(task->res);
    queue_.startNext();
    EventCenter::pushEvent(EVENTNAMES::SYSTEM::DOWNLOAD_SUCCESS, eventOf(task->res));
}

void DownloadController::onFailure(const Task& task, const PackInstaller::Result& result)
{
    // One that a reset or a newer request has replaced is not tried again.
    bool hasRoom = result.end != PackInstaller::End::NoRoom;
    // A full disk is not retried straight away, since another attempt would need the same room.
    bool isRetried = hasRoom && DownloadQueue::needRetry(*task) && queue_.find(task->res) == task;
    records_.onError(*task, result.code, result.message, !isRetried);
    if (isRetried) {
        if (!config_.find(task->res)->latest_version.empty()) versions_.setCommit(task->res, ""); // all of it
        queue_.addToWaiting(task);
    } else {
        constexpr double kUntilNextAttempt = 180, kUntilNextLook = 5;
        task->state = State::FAILED;
        failed_.insert(task->res);
        // The two keys allow one pending timer each. If packs fail at 0 and at 100 seconds, the
        // second adds no timer, and the look at 180 seconds asks for both. A full disk is looked
        // at after 5 seconds instead.
        TimerCallFunc::addCallFunc([] { getInstance().fetchFailed(); },
                                   hasRoom ? kUntilNextAttempt : kUntilNextLook, "DownloadController",
                                   hasRoom ? "failed" : "room");
        // By now the pack is in `failed_`, so a callback that requests it without `onError` only
        // waits for the next attempt.
        callbacks_.tellError(task->res);
    }
    // Repeated attempts fail without a message. A full disk is the exception while the lobby
    // cannot open, because the player is then held up by it.
    if (!task->isSilent || (!hasRoom && !Ports::Lobby::canOpen())) reportError(task->res, result);
}

/// Asks for what has failed again, so that whatever lacks it appears without a restart. Nothing that the
/// player waits for is held up.
void DownloadController::fetchFailed()
{
    // Works on a copy, since `enqueue` can lead to a success that removes the pack from `failed_`.
    for (const Res& res : std::set(failed_)) {
        Task task = queue_.find(res);
        bool isUnderWay = task && task->state <= State::LOADING;
        // A pack that is no longer needed is skipped but stays in `failed_`. No callbacks are
        // passed along: those that waited on are still stored and hear of the result.
        if (!isUnderWay && needDownload(res.type, res.key)) enqueue(res, {Priority::ERROR});
    }
}

// Ends a download for which nothing has to be fetched. `task` is null when `request` finds this
// out before anything is queued; otherwise the task holds a loading place, which must be freed.
void DownloadController::completeExempt(const Res& res, const Task& task)
{
    installer_.completeExempt(res);
    if (task) {
        queue_.removeFromLoading(task);
        task->state = State::SUCCESS;
        records_.onSuccess(res);
        queue_.startNext();
    }
    callbacks_.tellSuccess(res);
}

/// Each attempt that has failed is told; of a full disk there is one message.
void DownloadController::reportError(const Res& res, const PackInstaller::Result& result)
{
    auto& popups = PopupController::getInstance();
    bool hasRoom = result.end != PackInstaller::End::NoRoom;
    if (!hasRoom && popups.checkPopupListHasAct("no_room")) return;
    Value data = eventOf(res);
    data.set("msg", result.message);
    // He waits for it on the loading screen, and perhaps in a window. Else the lobby tells it.
    Asked isAwaited(!Ports::Lobby::canOpen() || popups.isInOwnWindow());
    popups.addDialogToPopupTail(hasRoom ? "download_error_pop" : "no_room", data);
}

// --- Before the lobby or a theme opens ---

void DownloadController::forceEntranceDownload(DOWNLOAD_TYPE type, const Value& key,
                                               const std::string& force_type)
{
    Res res = resOf(type, key);
    RES_CONFIG* entry = config_.find(res);
    if (!entry) return;
    entry->force = true;
    // Without a new `force_type` the entry keeps the one it had.
    if (!force_type.empty()) entry->force_type = force_type;
    records_.onForced(recordOf(res), force_type, false);
}

void DownloadController::forceThemeDownload(DOWNLOAD_TYPE type, const std::string& key,
                                            const std::string& force_type)
{
    RES_CONFIG* entry = config_.find({type, key});
    if (!entry) return logs::debug("no pack is configured as " + DownloadConfig::uniqueName({type, key}));
    entry->force_theme = true;
    if (!force_type.empty()) entry->force_type = force_type;
    records_.onForced(recordOf({type, key}), force_type, true);
}

DownloadController::ThemeProgress DownloadController::checkThemeDownloadFinish()
{
    ThemeProgress progress;
    for (const auto& [res, entry] : getThemeDownloadList()) {
        ++progress.total;
        progress.finished += checkFileDownloadEnd(res.type, res.key);
    }
    // An empty list is not finished, so a caller does not take "nothing listed" for "all there".
    // With 3 of 4 packs present the result is unfinished as well.
    progress.isFinished = progress.total > 0 && progress.finished == progress.total;
    return progress;
}

// --- At login ---

void DownloadController::mergeResVersion()
{
    // Compares the stored version of each pack with the table and settles whether the program's
    // own copy is used. Packs at another version are left alone unless they are exempt.
    for (const PackVersions::Item& item : versions_.items()) {
        RES_CONFIG* entry = config_.find(item.res);
        if (!entry) continue;
        bool isNewest = entry->version != DOWNLOAD_TAG && entry->version == item.version;
        if (!isNewest && item.version != PACKAGE_VERSION_EXEMPT) continue;
        // Done before the shipped copy is examined, because a downloaded one would be found first.
        installed_.removeOlderCopy(item.res, *entry);
        entry->in_apk = installed_.isShippedWhole(item.res, *entry);
        if (!entry->in_apk) { // a downloaded copy is found before the program's own
            // The stored version would otherwise claim that the pack is installed; forgetting it
            // and setting `force` makes it due for download.
            installed_.forget(item.res);
            entry->force = true;
        } else if (!entry->latest_version.empty()) {
            // The shipped copy is whole and up to date, so its commit is noted as the latest one.
            versions_.setCommit(item.res, entry->latest_version);
        }
    }
}

void DownloadController::checkAgain()
{
    // Earlier check results go first, so that the merge looks at the packs afresh.
    installed_.forgetChecks();
    mergeResVersion();
}

void DownloadController::reset()
{
    queue_.reset();
    // Both flags fall back, so the next entrance has to be watched for anew and can be told once
    // more.
    isWatchingEntrance_ = hasToldEntrance_ = false;
}

void DownloadController::startCheckNotifyEnterGameDownloadFinish()
{
    isWatchingEntrance_ = true;
    // Asked at once as well, since the queue may already be finished and then give no further
    // sign.
    checkNotifyEnterGameDownloadFinish();
}

void DownloadController::checkNotifyEnterGameDownloadFinish()
{
    if (!isWatchingEntrance_ || hasToldEntrance_ || !queue_.isFinished()) return;
    // Set before the event is pushed: a listener that leads back here does not cause a second one.
    hasToldEntrance_ = true;
    EventCenter::pushEvent(EVENTNAMES::SYSTEM::ENTER_GAME_DOWNLOAD_FINISH);
}

// --- What is known of a pack ---

double DownloadController::getResZipSize(DOWNLOAD_TYPE type, const std::string& key) const
{
    const RES_CONFIG* entry = config_.find({type, key});
    // The size of the next step from the installed version, not of the whole pack in every case; 0
    // for an unknown pack.
    return entry ? versions_.nextStep({type, key}, *entry).size : 0;
}

std::optional<int> DownloadController::getResVersion(DOWNLOAD_TYPE type, const std::string& key) const
{
    const RES_CONFIG* entry = config_.find({type, key});
    // Empty both for an unknown pack and for one whose entry has no version.
    return entry ? entry->version : std::nullopt;
}

std::string DownloadController::getResRootPath(DOWNLOAD_TYPE type, const std::string& key) const
{
    const RES_CONFIG* entry = config_.find({type, key});
    return entry ? packNames::unzipFolder({type, key}, entry) : "";
}

Value DownloadController::getResInfoByResPath(const std::string& path)
{
    if (path.empty()) return Value::table();
    Res res = packOfPath(config_, path);
    Value info = eventOf(res);
    info.set("path", path);
    info.set("down_type", DownloadConfig::typeName(res.type));
    // For a path that belongs to no known pack the caller still gets the kind, key and path, but
    // no state.
    if (!config_.find(res)) return info;
    // "need" is a text while "fileState" is a boolean, so a reader must not test "need" for truth:
    // "false" is a text like any other.
    info.set("need", needDownload(res.type, res.key) ? "true" : "false");
    if (std::string zip = installer_.latestZip(res); !zip.empty()) info.set("md5", zip);
    info.set("fileState", checkFileDownloadEnd(res.type, res.key));
    // Asking is not free of effects: this can set off another fetch of the pack.
    FaultyPackages::fetchAgainIfLossy(res);
    return info;
}

bool DownloadController::clearMD5(DOWNLOAD_TYPE type, const std::string& key)
{
    // A pack with this version keeps its record, and false tells the caller so. An unknown pack
    // has no version and goes on to the lines below.
    bool isKept = getResVersion(type, key) == DOWNLOAD_TAG_FINISH;
    if (isKept) return false;
    // The queue's task goes as well, so that a later request does not meet the old result.
    queue_.forget({type, key});
    return installed_.forget({type, key});
}

DownloadRecords::Pack DownloadController::recordOf(const Res& res)
{
    // Outside debug mode the record stays empty, which spares the lookups below for every start.
    if (!Config::appDebugMode) return {};
    auto files = installer_.filesOf(res);
    return {res, getResZipSize(res.type, res.key), files.zip, files.md5,
            installed_.need(res) == InstalledPacks::Need::No};
}

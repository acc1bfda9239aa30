/*
 * Works out which packs must be fetched before the lobby or a theme opens, and fetches those for a
 * theme. Both lists start from flags in the config, force for the lobby and force_theme for
 * themes, and keep only what the controller says still needs a download. startThemeDownload passes
 * the unfinished packs to bring one by one, and a shared counter tells when the last has ended.
 */
#include "src/Controllers/Download/ForcedDownloads.h"

#include "src/Controllers/Download/DownloadController.h"
#include "src/Model/DataCenter.h"

namespace {

using Type = DOWNLOAD_TYPE;

constexpr int kLobbyIcons = 8;
constexpr const char* kDefaultSkin = "1000";
constexpr const char* kCallbackKey = "theme_force_download";

} // namespace

void ForcedDownloads::addIfNeeded(List& list, Type type, const std::string& key) const
{
    // The list is keyed by pack, so one that several rules ask for appears once. The value points
    // into the config and is no copy.
    if (downloads_.needDownload(type, key)) list[{type, key}] = downloads_.config_.find({type, key});
}

ForcedDownloads::List ForcedDownloads::getEntranceDownloadList() const
{
    List list;
    for (Type type : {Type::THEMELOADING, Type::THEMELOADING2, Type::THEMEICON, Type::SYSTEM, Type::THEME})
        for (const auto& [key, entry] : downloads_.config_.of(type))
            if (entry.force) addIfNeeded(list, type, key);
    addLobbyPacks(list);
    return list;
}

void ForcedDownloads::addLobbyPacks(List& list) const
{
    Value guide = DataCenter::get("config.guide_theme_id");
    if (guide.toNumber() != 0)
        for (Type type : {Type::THEMELOADING, Type::THEME, Type::THEMELOADING2})
            addIfNeeded(list, type, guide.toText());
    addIfNeeded(list, Type::THEMEPROMOTION, kDefaultSkin);
    int count = 0;
    for (const Value& theme : DataCenter::get("user.lobby.themeInfo").list()) {
        addIfNeeded(list, Type::THEMEICON, theme["theme_id"].toText());
        // Counts the themes looked at, not the icons added: of ten themes the first eight are
        // checked, even if their icons are all on the device.
        if (++count == kLobbyIcons) return;
    }
}

ForcedDownloads::List ForcedDownloads::getThemeDownloadList() const
{
    List list;
    for (Type type : {Type::THEMELOADING, Type::THEMELOADING2, Type::THEME, Type::THEMEICON, Type::SYSTEM})
        for (const auto& [key, entry] : downloads_.config_.of(type))
            if (entry.force_theme) addIfNeeded(list, type, key);
    return list;
}

void ForcedDownloads::startThemeDownload(Progress onProgress, std::function<void()> onFinish)
{
    std::vector<Res> pending;
    for (const auto& [res, entry] : getThemeDownloadList())
        if (!downloads_.checkFileDownloadEnd(res.type, res.key)) pending.push_back(res);
    if (pending.empty()) {
        if (onFinish) onFinish();
        return;
    }
    // Set to the full number before the first pack starts, because bring can call ended at once.
    // With three packs it goes 3, 2, 1, 0, and only the step to 0 calls onFinish.
    auto left = std::make_shared<size_t>(pending.size());
    auto ended = [left, onFinish] {
        if (--*left == 0 && onFinish) onFinish();
    };
    for (const Res& res : pending) bring(res, onProgress, ended);
}

void ForcedDownloads::bring(const Res& res, const Progress& onProgress, const std::function<void()>& ended)
{
    DownloadQueue& queue = downloads_.queue_;
    auto task = queue.find(res);
    bool isThere = task && task->state == DOWNLOAD_RES_STATE::SUCCESS;
    if (isThere || downloads_.checkFileDownloadEnd(res.type, res.key)) return ended();

    DOWNLOAD_RES_PARAM request{res.type, res.key};
    // A failed pack counts as ended too, so one failure does not hold up onFinish.
    request.onSuccess = request.onError = [ended](const std::string&) { ended(); };
    request.onProgress = [onProgress, res](double percent, double received, double total) {
        if (onProgress) onProgress(res, percent, received, total);
    };
    request.cbKey = kCallbackKey;
    request.priority = DOWNLOAD_PRIORITY::HIGHEST;
    request.order = 1;
    bool isUnderWay = task && task->state <= DOWNLOAD_RES_STATE::LOADING;
    // The smaller priority value wins, so a task that already stands before HIGHEST is not moved
    // back.
    if (isUnderWay) queue.raise(task, {std::min(task->priority, DOWNLOAD_PRIORITY::HIGHEST), 1});
    downloads_.downloadRes(request); // one that is under way only gets the callbacks
}

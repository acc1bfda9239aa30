/*
 * Fetches a feature's packs as one unit, with one progress figure and one final answer. A request
 * is cut down to the packs that are missing, each goes to the DownloadController, and a shared
 * counter joins their callbacks. Events drive the rest: a finished pack may complete the feature,
 * and a level-up may start its download. Forced downloads take another path, where packs are
 * marked with the controller and report no progress here.
 */
#include "src/Controllers/Download/DownloadResource.h"

#include "src/Controllers/Download/DownloadController.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"

#include <algorithm>
#include <numeric>

namespace {

/// The downloads of one request, counted together.
struct ListDownload {
    DownloadResource::Request request;
    // One entry for each missing pack, at its place in the list, starting at 0.
    std::vector<double> percentages;
    // Packs that have not ended yet, whether well or badly.
    size_t left;
    bool isComplete = true;

    // A plain average in which each pack weighs the same whatever its size: packs at 100, 50 and 0
    // percent give 50.
    void advance(size_t place, double percentage)
    {
        percentages[place] = percentage;
        double sum = std::accumulate(percentages.begin(), percentages.end(), 0.0);
        if (request.progress) request.progress(sum / static_cast<double>(percentages.size()));
    }
    // Must run once per pack. A failure does not cut the request short: if the second of three
    // fails, done still waits for the third and then gets false.
    void end(bool isHere)
    {
        isComplete &= isHere;
        if (--left == 0) request.done(isComplete);
    }
};

} // namespace

DownloadResource::DownloadResource(Rules rules) : rules_(std::move(rules))
{
    auto onPackage = [this](const Value& package) {
        Res res{static_cast<DOWNLOAD_TYPE>(package["down_type_enum"].integer()),
                package["down_key"].toText()};
        // The event comes for any pack, so the feature's own list is checked first. The callback
        // then runs only once the whole list is ready. The list is asked for anew each time, so it
        // may change between events.
        if (std::ranges::count(rules_.getResource(), res) && hasDownloadEnd()) rules_.onDownloadFinish();
    };
    if (rules_.onDownloadFinish)
        EventCenter::registerObjectEvent(EVENTNAMES::SYSTEM::DOWNLOAD_SUCCESS, onPackage, *this);
    if (!rules_.listen_level) return;
    auto onLevel = [this](const Value&) {
        // Any state but "ready" asks again, so a list that failed earlier gets another chance at
        // the next level-up.
        if (rules_.isDownloadResLevelAvailable() && !hasDownloadEnd()) downloadResource();
    };
    EventCenter::registerObjectEvent(EVENTNAMES::USER::LEVEL, onLevel, *this);
}

void DownloadResource::downloadResource(std::function<void(double)> progress, Once<bool> done)
{
    // Priority, order and key stay unset: the packs use their own priority, and these callbacks
    // join those of other requests instead of replacing them.
    downloadResourceList(rules_.getResource(), {.progress = std::move(progress), .done = std::move(done)});
}

void DownloadResource::checkForceDownloadResource()
{
    // The level counts for forced downloads too; below it nothing is marked or fetched.
    if (!rules_.isDownloadResLevelAvailable()) return;
    rules_.isNeedForceDownload() ? setResourceListForceDownload(rules_.getResource()) : downloadResource();
}

void DownloadResource::checkForceDownloadResourceOnEnterTheme()
{
    // Has no background download to fall back on, unlike the check at login.
    if (rules_.isDownloadResLevelAvailable() && rules_.isNeedForceDownloadOnEnterTheme())
        setResourceListForceDownloadOnEnterTheme(rules_.getResource());
}

bool DownloadResource::downloadResourceList(const List& list, const Request& request)
{
    DownloadController& downloads = DownloadController::getInstance();
    List missing = list;
    std::erase_if(missing, [&](const Res& res) { return !downloads.needDownload(res.type, res.key); });
    // Judged on the full list, not on the missing packs alone, so one invalid pack stops the
    // request before anything is fetched.
    bool isInvalid = getResourceListDownloadState(list, request.require_resource_config) == "invalid";
    if (isInvalid || missing.empty()) {
        // Here done runs before this call returns: with true when nothing was missing, with false
        // when the list is invalid.
        request.done(!isInvalid);
        return false;
    }

    // Shared by the callbacks of all the packs, which keep it alive. The counter is full before
    // the first download is asked for, so a pack that ends at once cannot finish the list early.
    auto all = std::make_shared<ListDownload>(request, std::vector<double>(missing.size()), missing.size());
    if (request.notify_component_callbacks) {
        // The feature may be gone when progress arrives, so its rules are reached through a handle
        // that is checked first. The request's own callback is called either way.
        Handle<DownloadResource> self = *this;
        all->request.progress = [self, progress = request.progress](double percentage) {
            if (self && self->rules_.onDownloading) self->rules_.onDownloading(percentage);
            if (progress) progress(percentage);
        };
    }
    // All packs of the request share one callback key. With an empty cb_key, not_replace_cb is
    // set, so several requests for the same pack each keep their callbacks.
    for (size_t i = 0; i < missing.size(); ++i)
        downloads.downloadRes(
            {.resType = missing[i].type,
             .resKey = missing[i].key,
             .onSuccess = [all](const std::string&) { all->end(true); },
             .onProgress = [all, i](double percent, double, double) { all->advance(i, percent); },
             .onError = [all](const std::string&) { all->end(false); },
             .cbKey = "DownloadResource" + request.cb_key,
             .not_replace_cb = request.cb_key.empty(),
             .priority = request.priority,
             .order = request.order});
    return true;
}

std::string DownloadResource::getResourceListDownloadState(const List& list, bool require_resource_config)
{
    // The state is the outer loop, so the worst one wins wherever it stands: a downloading pack
    // followed by a failed one gives "failed". An empty list is "ready".
    for (const char* worst : {"invalid", "failed", "downloading"})
        for (const Res& res : list)
            if (DownloadController::getInstance().getResDownloadState(res.type, res.key,
                                                                      require_resource_config) == worst)
                return worst;
    return "ready";
}

void DownloadResource::setResourceListForceDownload(const List& list)
{
    DownloadController& downloads = DownloadController::getInstance();
    for (const Res& res : list) {
        // Packs that are already there are marked as well; only the missing ones are then
        // downloaded.
        downloads.forceEntranceDownload(res.type, res.key);
        if (downloads.needDownload(res.type, res.key)) downloads.download(res.type, res.key);
    }
}

void DownloadResource::setResourceListForceDownloadOnEnterTheme(const List& list)
{
    // Only marks the packs with the controller and does not ask for a download itself.
    for (const Res& res : list) DownloadController::getInstance().forceThemeDownload(res.type, res.key);
}

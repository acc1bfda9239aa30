/*
 * Holds the callbacks of downloads by pack and, within a pack, by the caller's key. Progress
 * leaves them in place; an end takes them out before it tells them, so each hears of one end.
 * Every callback runs under a guard of its own, apart from the others.
 */
#include "src/Controllers/Download/DownloadCallbacks.h"

#include "engine/core/Log.h"
#include "src/Controllers/Download/DownloadConfig.h"

void DownloadCallbacks::store(const Res& res, std::string cbKey, Three callbacks, bool not_replace_cb)
{
    if (!callbacks.onSuccess) return;
    Callers& callers = callers_[res];
    // The counter runs across all packs, so a taken "package.fetch" becomes "package.fetch_1" and
    // the next one "package.fetch_2", even for another pack.
    if (not_replace_cb && callers.contains(cbKey)) cbKey += "_" + std::to_string(++last_);
    callers[cbKey] = std::move(callbacks);
}

void DownloadCallbacks::tellProgress(const Res& res, double percent, double received, double total) const
{
    auto found = callers_.find(res);
    if (found == callers_.end()) return;
    Callers callers = found->second; // a callback may ask for more downloads
    for (const auto& [key, caller] : callers)
        if (caller.onProgress)
            errors::guard("progress of a download",
                          [&, &tell = caller.onProgress] { tell(percent, received, total); });
}

void DownloadCallbacks::tellSuccess(const Res& res)
{
    tellEnd(res, &Three::onSuccess);
}

void DownloadCallbacks::tellError(const Res& res)
{
    // Callers without `onError` are copied first, because `tellEnd` removes all of them.
    Callers patient = callers_[res];
    std::erase_if(patient, [](const auto& caller) { return caller.second.onError != nullptr; });
    tellEnd(res, &Three::onError);
    // `merge` keeps what is already there: if a callback has just stored a new request under the
    // same key, that one stays.
    if (!patient.empty()) callers_[res].merge(patient);
}

/// What a callback asks for the same pack belongs to the next download.
void DownloadCallbacks::tellEnd(const Res& res, PackCallback Three::*which)
{
    auto callers = callers_.extract(res);
    if (!callers) return;
    for (const auto& [key, caller] : callers.mapped())
        if (const PackCallback& tell = caller.*which)
            errors::guard("end of a download", [&] { tell(DownloadConfig::uniqueName(res)); });
}

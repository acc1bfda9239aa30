/*
 * Hands out files from a folder and spoils chosen downloads on purpose, so that a client's
 * handling of failures can be tried. `plan` queues faults by pack; `fetch` takes the next one that
 * fits the name, reads the file and shapes the answer by the fault. `source` offers the same
 * answers within the process, with no network between.
 */
#include "server/ResourceShelf.h"

#include "engine/core/Text.h"
#include "engine/io/Files.h"
#include "engine/io/Zip.h"

#include <stdexcept>

namespace {

constexpr double kSlowSeconds = 8;

/// A valid zip, so that nothing but its digest gives it away.
std::string forgedZip()
{
    // The folder is made once per process; the zip in it is packed anew for each call.
    static const std::string path = Files::temporaryFolder("forged") + "/forged.zip";
    Zip::pack({{"forged.txt", "not what was published"}}, path);
    return Files::readPath(path).value();
}

} // namespace

ResourceShelf::Fault ResourceShelf::faultOf(std::string_view name)
{
    static const std::map<std::string_view, Fault> faults = {{"slow", Fault::Slow},
                                                             {"broken", Fault::Broken},
                                                             {"missing", Fault::Missing},
                                                             {"forged", Fault::Forged}};
    auto fault = faults.find(name);
    if (fault == faults.end()) throw std::invalid_argument("packages have no fault " + std::string(name));
    return fault->second;
}

/// "HotUpdate/inbox_5c1f0a2b3d_7.zip": the folder goes from the front, version and commits from the end.
std::string ResourceShelf::packOf(std::string_view name)
{
    if (!name.ends_with(".zip")) return {};
    name = name.substr(name.rfind('/') + 1);
    auto parts = split(name.substr(0, name.size() - 4), '_');
    // The last part is the version, unless it is the only one: "inbox.zip" stays "inbox".
    if (parts.size() > 1) parts.pop_back();
    auto isCommit = [](const std::string& part) {
        return part.size() == 10 && part.find_first_not_of("0123456789abcdef") == part.npos;
    };
    while (parts.size() > 1 && isCommit(parts.back())) parts.pop_back();
    return join(parts, "_");
}

ResourceShelf::Fault ResourceShelf::takeFault(std::string_view name)
{
    std::string pack = packOf(name);
    for (auto& [key, faults] : planned_) {
        // A key may leave out the prefix: "12002" fits the packs "theme12002" and
        // "promotion12002". A used-up queue is passed over, so it can't hide another key that
        // fits.
        if (faults.empty() || (pack != key && pack != "theme" + key && pack != "promotion" + key)) continue;
        Fault fault = faults.front();
        faults.pop_front();
        return fault;
    }
    return Fault::None;
}

ResourceShelf::Answer ResourceShelf::fetch(std::string_view name)
{
    // Uses up the fault even if the file turns out not to exist.
    Fault fault = takeFault(name);
    auto file = Files::isSafeName(name) ? read(std::string(name)) : nullptr;
    if (!file || fault == Fault::Missing) return {.status = 404};
    if (fault == Fault::Forged) file = std::make_shared<std::string>(forgedZip());
    size_t length = file->size();
    // `length` was taken before the cut: a file of 1000 bytes announces 1000 and delivers 500. The
    // cut is a copy, because others may share the original.
    if (fault == Fault::Broken) file = std::make_shared<std::string>(*file, 0, length / 2);
    return {200, file, length, fault == Fault::Slow ? kSlowSeconds : 0};
}

std::shared_ptr<const std::string> ResourceShelf::read(const std::string& name)
{
    // The weak pointer lets simultaneous downloads share one copy in memory. When the last answer
    // is gone the content is freed, and the next fetch reads the disk again.
    auto& shared = underWay_[name];
    auto file = shared.lock();
    if (file) return file;
    if (auto content = Files::readPath(folder_ + "/" + name))
        shared = file = std::make_shared<std::string>(std::move(*content));
    else
        underWay_.erase(name);
    return file;
}

Http::Source ResourceShelf::source(std::string server)
{
    // Holds `this`, so the shelf must outlive the source.
    return [this, server](const Http::Request& request) -> std::optional<Http::Answer> {
        if (!request.url.starts_with(server)) return {};
        if (request.isPost) return Http::Answer{{200}}; // a report
        asked.push_back(request.url.substr(server.size()));
        Answer answer = fetch(asked.back());
        std::string fault = answer.length > answer.body->size() ? "the line broke" : "";
        return Http::Answer{{answer.status, fault, *answer.body}, answer.seconds};
    };
}

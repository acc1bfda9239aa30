/*
 * Downloads files into the cache folder and tells the caller when they are there. The public
 * download functions choose a save name and how far a local copy counts, then meet in request(),
 * which answers from the device or goes on to fetch(). The map pending_, keyed by save name, holds
 * what is on its way and keeps a file from being fetched twice at once.
 */
#include "src/Network/HttpRequest.h"

#include "engine/core/Digest.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/io/Files.h"
#include "engine/io/Http.h"
#include "platform/Device.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Config/Config.h"
#include "src/Network/FetchedFiles.h"

#include <cstdlib>
#include <filesystem>

namespace {

constexpr size_t kLeastBytes = 6; // less than that is no file but an error's leftovers

size_t sizeOf(const std::string& path)
{
    std::error_code error;
    // With the error code, a missing file counts as 0 bytes instead of throwing.
    auto size = std::filesystem::file_size(path, error);
    return error ? 0 : size;
}

std::string pathOf(const std::string& saveName)
{
    return Files::inHome(Config::cachedir() + "/" + saveName);
}

Once<std::string, bool> once(HttpRequest::Callback callback)
{
    // The wrapper lets a timer and a download share one callback, of which only the first call
    // counts.
    return callback ? Once<std::string, bool>(std::move(callback)) : Once<std::string, bool>();
}

bool canPlayVideo()
{
    // Two characters are enough for the major version: "10.3" gives 10, and "4.4" gives "4.",
    // which reads as 4 and is too low. A version that does not start with a number passes.
    const std::string version = Device::shared().profile().systemVersion.substr(0, 2);
    char* end = nullptr;
    double number = std::strtod(version.c_str(), &end);
    return !Device::shared().isFacebook() && (end == version.c_str() || number >= 5);
}

} // namespace

std::string HttpRequest::hash(const std::string& url)
{
    return Digest::md5(url);
}

HttpRequest::File HttpRequest::fileOf(const std::string& name)
{
    bool isAddress = name.find("http://") != name.npos || name.find("https://") != name.npos;
    // A full address is saved under its hash, since it is no usable file name. Any other name is
    // kept and fetched from the resource server.
    return isAddress ? File{hash(name), name} : File{name, Config::resourceServer() + name};
}

void HttpRequest::downloadFile(const std::string& name, Callback callback, bool force)
{
    request(fileOf(name), once(std::move(callback)), force ? Local::Never : Local::Whole);
}

void HttpRequest::downloadFile_2(const std::string& name, Callback callback, bool force, bool isForceDown,
                                 double maxDelay)
{
    File file = fileOf(name);
    auto told = once(std::move(callback));
    // False means that no download was started, so there is nothing to wait for. With isForceDown
    // the caller waits for the download itself, however long it takes.
    if (!request(file, told, force ? Local::Never : Local::Any) || isForceDown) return;
    // The download goes on after this; its own report then has no further effect.
    TimerCallFunc::addCallFunc([told, file] { told(file.saveName, false); }, maxDelay, "HttpRequest");
}

void HttpRequest::downloadVideo(const std::string& name, Callback callback, bool force)
{
    if (canPlayVideo())
        request({hash(name) + ".mp4", name, 7}, once(std::move(callback)), force ? Local::Never : Local::Any);
}

void HttpRequest::downloadMp3(const std::string& name, Callback callback)
{
    // The hash has no file ending, so one is added. The 30 is the number of days until the file
    // expires.
    request({hash(name) + ".mp3", name, 30}, once(std::move(callback)), Local::Any);
}

bool HttpRequest::request(const File& file, const Once<std::string, bool>& told, Local local)
{
    if (pending_.contains(file.saveName)) return false;
    std::string path = Files::find(file.saveName);
    // Local::Any takes whatever was found, Local::Whole only a file of at least 6 bytes, so that a
    // leftover is fetched again.
    bool isThere = !path.empty() && (local == Local::Any || sizeOf(path) >= kLeastBytes);
    if (isThere && local != Local::Never) {
        told(file.saveName, true);
        return false;
    }
    // Files without a number of days are not recorded and do not expire.
    if (file.days) FetchedFiles::recordDownloadFile(file.saveName, file.days);
    fetch(file, {told, {}});
    return true;
}

void HttpRequest::sendGetRequest(const std::string& url, Callback succFunc,
                                 std::function<void(const std::string&)> failFuc)
{
    if (url.empty()) return;
    downloadFile(url, std::move(succFunc));
    // The entry exists only while a download is under way. When the file was already on the
    // device, there is none, and failFuc is not needed.
    auto request = pending_.find(fileOf(url).saveName);
    if (request != pending_.end()) request->second.failed = std::move(failFuc);
}

void HttpRequest::sendRequest(const std::string& url, const Value& data)
{
    if (url.empty() || !data.exists()) return;
    Http::shared().post(url, json::write(data),
                        {{"Content-Type", "application/json"},
                         {"Accept", "application/json"},
                         {"User-Agent", "ReadMe-API-Explorer"}},
                        {});
}

void HttpRequest::fetch(const File& file, Request request)
{
    // Checked before the entry is made, so a refused name does not stay pending.
    if (!Files::isSafeName(file.saveName)) return logs::warn("refused to fetch " + file.saveName);
    pending_[file.saveName] = std::move(request);
    std::string path = pathOf(file.saveName);
    Http::Download options;
    options.done = [this, name = file.saveName, path](const Http::Reply& reply) {
        // The extracted node also keeps the callbacks alive while they run.
        auto ended = pending_.extract(name); // so that the file may be asked for again
        bool isGood = reply.good() && sizeOf(path) >= kLeastBytes;
        // A good reply with, say, 4 bytes counts as a failure. The file has to go, or Local::Any
        // would later take it for the real one.
        if (reply.good() && !isGood) Files::removePath(path);
        Files::forgetFound();
        if (isGood) return ended.mapped().callback(name, false);
        if (ended.mapped().failed) ended.mapped().failed(name);
    };
    Http::shared().download(file.url, path, std::move(options));
}

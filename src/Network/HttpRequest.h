#pragma once

#include "engine/core/Singles.h"
#include "engine/core/Value.h"
#include "src/Common/Once.h"

#include <map>
#include <string>

/// Fetches single files: those of the resource server by their names, others by their addresses. They are
/// found among the resources afterwards, and one that is there already is not fetched again. (Packages are
/// the DownloadController's.)
class HttpRequest : public Single<HttpRequest> {
public:
    /// Called with the saved name once the file is on the device. `isLocal`: it was there already. Not called
    /// on failure, nor for a second request while the file is downloading.
    using Callback = std::function<void(const std::string& name, bool isLocal)>;
    void downloadFile(const std::string& name, Callback callback = {}, bool force = false);
    /// Calls back after `maxDelay` seconds at the latest, even without the file. `isForceDown` disables this
    /// timeout.
    void downloadFile_2(const std::string& name, Callback callback, bool force = false,
                        bool isForceDown = false, double maxDelay = LOAD_MAX_DELAY);
    /// These stay on the device for 7 and for 30 days.
    void downloadVideo(const std::string& name, Callback callback = {}, bool force = false);
    void downloadMp3(const std::string& name, Callback callback = {});

    /// Saves the response to a file, whose name the callback gets.
    void sendGetRequest(const std::string& url, Callback succFunc,
                        std::function<void(const std::string&)> failFuc);
    /// Posts JSON and ignores the response.
    void sendRequest(const std::string& url, const Value& data);

    /// The name under which the file of an address is saved.
    static std::string hash(const std::string& url);

private:
    static constexpr double LOAD_MAX_DELAY = 15;
    struct File {
        std::string saveName, url;
        int days = 0; // until it is removed; 0: never
    };
    enum class Local { Never, Whole, Any }; // which local file makes a download unnecessary
    struct Request {
        Once<std::string, bool> callback;
        std::function<void(const std::string&)> failed;
    };
    static File fileOf(const std::string& name);
    /// True when a transfer began.
    bool request(const File& file, const Once<std::string, bool>& told, Local local);
    void fetch(const File& file, Request request);

    std::map<std::string, Request> pending_; // by save name
};

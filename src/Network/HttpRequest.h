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
    /// Told when the file is there, under the name it was saved by. `isLocal`: it was there already.
    /// Nobody hears of a failure, nor who asks for a file that is on its way.
    using Callback = std::function<void(const std::string& name, bool isLocal)>;
    void downloadFile(const std::string& name, Callback callback = {}, bool force = false);
    /// Tells at the latest after so many seconds, whether the file came or not; never with `isForceDown`.
    void downloadFile_2(const std::string& name, Callback callback, bool force = false,
                        bool isForceDown = false, double maxDelay = LOAD_MAX_DELAY);
    /// These stay on the device for 7 and for 30 days.
    void downloadVideo(const std::string& name, Callback callback = {}, bool force = false);
    void downloadMp3(const std::string& name, Callback callback = {});

    /// What the address answers is in the file.
    void sendGetRequest(const std::string& url, Callback succFunc,
                        std::function<void(const std::string&)> failFuc);
    /// Posts JSON; nothing is done with the answer.
    void sendRequest(const std::string& url, const Value& data);

    /// The name under which the file of an address is saved.
    static std::string hash(const std::string& url);

private:
    static constexpr double LOAD_MAX_DELAY = 15;
    struct File {
        std::string saveName, url;
        int days = 0; // until it is removed; 0: never
    };
    enum class Local { Never, Whole, Any }; // which file on the device answers in place of a transfer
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

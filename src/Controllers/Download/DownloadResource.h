#pragma once

#include "src/Common/Once.h"
#include "src/Controllers/Download/DownloadTypes.h"

#include <vector>

/// Fetches the packages of one feature. It is a member of the feature's controller, which gives it the rules:
///
///     DownloadResource packages_{{.getResource = [] { return List{{DOWNLOAD_TYPE::SYSTEM, "raffle"}}; },
///                                 .isDownloadResLevelAvailable = [this] { return isUnlocked(); }}};
class DownloadResource : public Object {
public:
    using List = std::vector<Res>;
    struct Rules {
        std::function<List()> getResource;
        /// Whether the player's level allows background downloads.
        std::function<bool()> isDownloadResLevelAvailable = [] { return true; };
        std::function<bool()> isNeedForceDownload = [] { return false; };
        std::function<bool()> isNeedForceDownloadOnEnterTheme = [] { return false; };
        bool listen_level = true; // a level-up starts the download once the level allows it
        std::function<void(double percentage)> onDownloading = {};
        std::function<void()> onDownloadFinish = {}; // whoever asked for the last one
    };
    struct Request {
        std::optional<DOWNLOAD_PRIORITY> priority = {};
        std::optional<int> order = {};
        std::string cb_key = {}; // a later request with the same key replaces the callbacks
        std::function<void(double percentage)> progress = {};
        Once<bool> done = {};                   // whether all packages are there
        bool require_resource_config = false;   // an unknown package makes the list "invalid"
        bool notify_component_callbacks = true; // also call the rules' onDownloading
    };

    explicit DownloadResource(Rules rules);

    bool hasDownloadEnd() const { return getResourceListDownloadState(rules_.getResource()) == "ready"; }
    void downloadResource(std::function<void(double percentage)> progress = {}, Once<bool> done = {});
    /// At a login: the feature's packages join the entrance downloads when its rules say so, and are
    /// otherwise fetched in the background.
    void checkForceDownloadResource();
    void checkForceDownloadResourceOnEnterTheme();

    /// Fetches what is missing of any list. Returns whether a download runs.
    bool downloadResourceList(const List& list, const Request& request);
    /// "ready" when all are, else "invalid", "failed" or "downloading".
    static std::string getResourceListDownloadState(const List& list, bool require_resource_config = false);
    static void setResourceListForceDownload(const List& list);
    static void setResourceListForceDownloadOnEnterTheme(const List& list);

private:
    Rules rules_;
};

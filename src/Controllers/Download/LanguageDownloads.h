#pragma once

#include "src/Controllers/Download/DownloadConfig.h"

class DownloadController;
class DownloadQueue;

/// Downloads the packs of the player's language alongside other downloads. Each finished pack pushes
/// EVENTNAMES::SYSTEM::LANGUAGE_RES_DOWNLOAD_FINISH {down_type_enum, down_key}.
class LanguageDownloads {
public:
    LanguageDownloads(DownloadController& downloads, DownloadConfig& config, DownloadQueue& queue)
        : downloads_(downloads), config_(config), queue_(queue)
    {
    }

    void downloadAllLanguageRes(const std::string& language);
    /// The language that the part of a pack's key after its last "_" stands for; empty when there is none.
    static std::string getResLanguageKey(const std::string& key);

private:
    static bool isWanted(const std::string& key, const std::string& language);

    DownloadController& downloads_;
    DownloadConfig& config_;
    DownloadQueue& queue_;
    std::string chosen_;
};

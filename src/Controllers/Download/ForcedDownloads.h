/*
 * Lists the packs to fetch first and starts those of a theme, using a DownloadController that it
 * does not own and that must outlive it.
 */
#pragma once

#include "src/Controllers/Download/DownloadTypes.h"

#include <functional>

class DownloadController;

/// Packs that must be on the device before the lobby or a theme opens.
class ForcedDownloads {
public:
    explicit ForcedDownloads(DownloadController& downloads) : downloads_(downloads) {}

    using List = std::map<Res, const RES_CONFIG*>;
    List getEntranceDownloadList() const;
    List getThemeDownloadList() const;

    using Progress = std::function<void(const Res& res, double percent, double received, double total)>;
    // With nothing left to fetch, onFinish is called before this returns. Both callbacks may be
    // empty.
    void startThemeDownload(Progress onProgress, std::function<void()> onFinish);

private:
    void addIfNeeded(List& list, DOWNLOAD_TYPE type, const std::string& key) const;
    void addLobbyPacks(List& list) const;
    void bring(const Res& res, const Progress& onProgress, const std::function<void()>& ended);

    DownloadController& downloads_;
};

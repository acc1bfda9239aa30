#pragma once

#include "engine/io/ZipPackage.h"

#include <map>
#include <memory>

/// Downloads zips from the resource server, never the same one twice at a time. Retries a failure twice.
class DownloadZip {
public:
    struct Handlers {
        std::function<void()> success; // also when the server has nothing newer
        std::function<void(double percent, double received, double total)> progress;
        std::function<void(int errorCode)> error;
    };

    DownloadZip();

    /// Downloads into a folder below the download root. The names are the resource server's, without ".zip"
    /// and ".md5". If the zip is already downloading, these handlers replace the earlier ones.
    void downloadZip(const std::string& dir, const std::string& zipFileName, const std::string& md5FileName,
                     Handlers handlers);

private:
    void retry(const std::string& zip, int code, const Handlers& handlers);

    struct Download {
        std::shared_ptr<ZipPackage> package;
        int retries = 0;
    };
    std::map<std::string, Download> downloading_; // by the zip's name
};

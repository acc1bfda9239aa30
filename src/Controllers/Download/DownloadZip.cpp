/*
 * Keeps one ZipPackage per zip name while that zip is being fetched, so a second call for the same
 * name swaps the callbacks and starts no second transfer. A failure goes from the package to
 * retry, which starts it again or gives up. At either end the map entry is taken out first and the
 * caller's handler runs after that.
 */
#include "src/Controllers/Download/DownloadZip.h"

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/io/Files.h"
#include "src/Config/Config.h"

namespace {
constexpr int kRetries = 2;
}

DownloadZip::DownloadZip()
{
    Files::removePath(Files::inHome("arriving")); // what a killed run left behind
}

void DownloadZip::downloadZip(const std::string& dir, const std::string& zipFileName,
                              const std::string& md5FileName, Handlers handlers)
{
    Download& download = downloading_[zipFileName];
    bool isNew = !download.package;
    if (isNew) {
        std::string server = Config::resourceServer();
        download.package =
            std::make_shared<ZipPackage>(server + zipFileName + ".zip", server + md5FileName + ".md5",
                                         Files::inHome(Config::cachedir() + "/" + dir));
        download.package->setConnectionTimeout(15);
    }
    download.retries = 0;
    download.package->onProgress = handlers.progress;
    download.package->onSuccess = [this, zipFileName, success = handlers.success] {
        auto ended = downloading_.extract(zipFileName); // the caller may want the same zip again
        if (success) success();
    };
    download.package->onError = [this, zipFileName, handlers](int code) {
        retry(zipFileName, code, handlers);
    };
    if (isNew) download.package->update();
}

void DownloadZip::retry(const std::string& zip, int code, const Handlers& handlers)
{
    Download& download = downloading_[zip];
    if (code == ZipPackage::NoNewVersion) {
        // A copy, because the call takes out the package that holds the original.
        auto success = download.package->onSuccess;
        return success();
    }
    logs::info(format("download onError : %s %d", zip.c_str(), code));
    // The failures that find 0 and 1 here start the package again; the third finds 2 and is
    // reported.
    if (download.retries++ < kRetries) {
        download.package->deleteVersion();
        download.package->update();
        return;
    }
    // Keeps the package alive until the handler returns, since zip and handlers live inside its
    // onError.
    auto ended = downloading_.extract(zip);
    if (handlers.error) handlers.error(code);
}

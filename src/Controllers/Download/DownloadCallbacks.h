#pragma once

#include "src/Controllers/Download/DownloadTypes.h"

#include <vector>

/// The callbacks of each pack's download, kept until it ends.
class DownloadCallbacks {
public:
    struct Three {
        PackCallback onSuccess;
        ProgressCallback onProgress;
        PackCallback onError;
    };

    /// Replaces the callbacks under `cbKey`, unless `not_replace_cb` is set. Stores nothing without
    /// `onSuccess`.
    void store(const Res& res, std::string cbKey, Three callbacks, bool not_replace_cb);

    void tellProgress(const Res& res, double percent, double received, double total) const;
    void tellSuccess(const Res& res);
    /// Who has no `onError` waits on, since a pack that failed is fetched again.
    void tellError(const Res& res);

private:
    using Callers = std::map<std::string, Three>;
    void tellEnd(const Res& res, PackCallback Three::*which);

    std::map<Res, Callers> callers_;
    int last_ = 0;
};

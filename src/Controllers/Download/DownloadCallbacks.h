#pragma once

#include "src/Controllers/Download/DownloadTypes.h"

#include <vector>

/// Who wants to hear of which pack's download. They are kept until it has ended.
class DownloadCallbacks {
public:
    struct Three {
        PackCallback onSuccess;
        ProgressCallback onProgress;
        PackCallback onError;
    };

    /// Replaces those under the same key, unless they are to be kept. Without `onSuccess` nothing is stored.
    void store(const Res& res, std::string cbKey, Three callbacks, bool not_replace_cb);

    void tellProgress(const Res& res, double percent, double received, double total) const;
    void tellSuccess(const Res& res);
    void tellError(const Res& res);

private:
    using Callers = std::map<std::string, Three>;
    void tellEnd(const Res& res, PackCallback Three::*which);

    std::map<Res, Callers> callers_;
    int last_ = 0;
};

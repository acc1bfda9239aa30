#pragma once

#include "src/Controllers/Download/DownloadTypes.h"

#include <map>
#include <string>

/// The download progress of a theme's required packs.
class ThemeDownloadProgress {
public:
    ThemeDownloadProgress() = default;
    /// `total` packs, of which `finished` were there already.
    ThemeDownloadProgress(int total, int finished) : total_(total), finished_(finished) {}

    void add(const Res& res) { packs_[res] = {}; }
    void set(const Res& res, double percent, double received, double size);
    void finish() { finished_ = total_; }

    int total() const { return total_; }
    int finished() const { return finished_; }
    /// Progress over all packs, 0..100.
    double percent() const;
    /// "Loading Game Resources ( 12 KB / 488 KB )"; empty until a size is known.
    std::string text() const;

private:
    struct Pack {
        double percent = 0, received = 0, size = 0; // bytes
    };
    int total_ = 0, finished_ = 0;
    std::map<Res, Pack> packs_; // those that were not there
};

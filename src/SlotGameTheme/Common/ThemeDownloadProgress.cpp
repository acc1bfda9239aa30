/*
 * Adds up the reports of the packs still to be loaded into one percentage and one line of text.
 * Packs must be added before set can update them.
 */
#include "src/SlotGameTheme/Common/ThemeDownloadProgress.h"

#include "engine/core/Text.h"

#include <algorithm>
#include <cmath>

void ThemeDownloadProgress::set(const Res& res, double percent, double received, double size)
{
    auto pack = packs_.find(res);
    // Reports for packs that were not added are ignored.
    if (pack != packs_.end()) pack->second = {percent, size > 0 ? std::min(received, size) : received, size};
}

double ThemeDownloadProgress::percent() const
{
    if (total_ == 0) return 0;
    double sum = 0;
    for (const auto& [res, pack] : packs_) sum += pack.percent;
    double average = packs_.empty() ? 0 : sum / static_cast<double>(packs_.size());
    // With 4 packs, 1 finished and the others at 50 on average: (100 + 50 * 3) / 4 = 62.5.
    return std::min(100.0, (finished_ * 100 + average * (total_ - finished_)) / total_);
}

std::string ThemeDownloadProgress::text() const
{
    constexpr double kKilo = 1024;
    double received = 0, size = 0;
    for (const auto& [res, pack] : packs_) {
        received += pack.received;
        size += pack.size;
    }
    if (size <= 0) return "";
    double all = std::floor(size / kKilo), here = std::min(all, std::floor(received / kKilo));
    if (all < kKilo) return format("Loading Game Resources ( %.0f KB / %.0f KB )", here, all);
    // Rounds down to two decimals: 1536 KB gives 1.50.
    auto mega = [](double kilo) { return std::floor(kilo / kKilo * 100) / 100; };
    return format("Loading Game Resources ( %.2f MB / %.2f MB )", mega(here), mega(all));
}

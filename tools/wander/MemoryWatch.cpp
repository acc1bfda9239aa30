#include "tools/wander/MemoryWatch.h"

#include "engine/Clock.h"
#include "engine/Object.h"
#include "engine/Text.h"
#include "engine/Texture.h"
#include "engine/Value.h"

#include <stdexcept>

#ifdef __SANITIZE_ADDRESS__
extern "C" size_t __sanitizer_get_current_allocated_bytes(); // its header is not installed everywhere
#elif defined(__GLIBC__)
#include <malloc.h>
#endif

namespace {

constexpr double kStretch = 300; // seconds
/// What a kind may grow by: a share, and as much on top.
struct Kind {
    const char* name;
    double slack;
};
constexpr double kShare = 1.25;
constexpr Kind kinds[] = {{"objects", 300}, {"values", 2000}, {"pictures", 100}, {"bytes", 8e6}};

double bytesInUse()
{
#ifdef __SANITIZE_ADDRESS__
    return static_cast<double>(__sanitizer_get_current_allocated_bytes());
#elif defined(__GLIBC__)
    return static_cast<double>(mallinfo2().uordblks);
#else
    return 0;
#endif
}

} // namespace

MemoryWatch::Counts MemoryWatch::countNow()
{
    return {static_cast<double>(Object::alive()), static_cast<double>(Value::alive()),
            static_cast<double>(Texture::alive()), bytesInUse()};
}

/// Screens come and go, but what is there at the least stays the same.
void MemoryWatch::look()
{
    Counts counts = countNow();
    if (Clock::now() >= stretchEnds_) {
        compare();
        least_.push_back(counts);
        stretchEnds_ = Clock::now() + kStretch;
    }
    for (int kind = 0; kind < kKinds; ++kind)
        least_.back()[kind] = std::min(least_.back()[kind], counts[kind]);
}

void MemoryWatch::compare() const
{
    size_t part = least_.size() / 3;
    if (part < 2) return;
    for (int kind = 0; kind < kKinds; ++kind) {
        double early = 0, late = 1e300; // the most at first, the least at last
        for (size_t i = 0; i < part; ++i) {
            early = std::max(early, least_[i][kind]);
            late = std::min(late, least_[least_.size() - 1 - i][kind]);
        }
        if (late > early * kShare + kinds[kind].slack)
            throw std::runtime_error(
                format("%s grow: there were %.0f, and now %.0f", kinds[kind].name, early, late));
    }
}

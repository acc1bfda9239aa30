#include "tools/wander/MemoryWatch.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Object.h"
#include "engine/core/Text.h"
#include "engine/core/Value.h"
#include "engine/draw/Texture.h"
#include "platform/Native.h"
#include "platform/sdk/SdkSimulator.h"
#include "src/UI/CreatorUI/AnimationClip.h"
#include "src/UI/CreatorUITools.h"

#include <span>
#include <stdexcept>

namespace {

constexpr double kStretch = 300; // seconds
/// What a kind may grow by from one part of the time to the next: a share, and as much on top.
struct Kind {
    const char* name;
    double slack;
};
constexpr double kShare = 1.02;
constexpr Kind kinds[] = {{"objects", 50}, {"values", 800}, {"pictures", 25}, {"bytes", 4e6}};

} // namespace

MemoryWatch::Counts MemoryWatch::countNow()
{
    return {static_cast<double>(Object::alive()), static_cast<double>(Value::alive()),
            static_cast<double>(Texture::alive()), Native::getMemoryInUse()};
}

/// Screens come and go, but what is there at the least stays the same.
void MemoryWatch::look()
{
    SdkSimulator::of(Sdk::Kind::Analytics).forgetCalls(); // its log is bounded, but fills slowly like a leak
    bool isStretchOver = Clock::now() >= stretchEnds_;
    if (isStretchOver) { // these caches grow with each screen that is seen for the first time
        CreatorUITools::getInstance().forgetAll();
        AnimationClip::forgetAll();
    }
    Counts counts = countNow();
    if (isStretchOver) {
        compare();
        if (!least_.empty())
            logs::debug(format("at the least %.0f objects, %.0f values, %.0f pictures, %.0f bytes",
                               least_.back()[0], least_.back()[1], least_.back()[2], least_.back()[3]));
        least_.push_back(counts);
        stretchEnds_ = Clock::now() + kStretch;
    }
    for (int kind = 0; kind < kKinds; ++kind)
        least_.back()[kind] = std::min(least_.back()[kind], counts[kind]);
}

/// What is loaded once and kept makes a step, and so do ever larger screens. What is forgotten makes a slope
/// that goes on.
void MemoryWatch::compare()
{
    constexpr size_t kParts = 4, kLeast = 2; // stretches in a part
    constexpr int kSlope = 3;                // comparisons one after the other
    if (least_.empty()) return;
    auto stretches = std::span(least_).subspan(1); // the first has the login screen, and nothing loaded
    size_t size = stretches.size() / kParts;
    if (size < kLeast) return;
    stretches = stretches.last(size * kParts);
    for (int kind = 0; kind < kKinds; ++kind) {
        std::array<double, kParts> least;
        bool grows = true;
        for (size_t part = 0; part < kParts; ++part) {
            least[part] = stretches[part * size][kind];
            for (size_t i = 1; i < size; ++i)
                least[part] = std::min(least[part], stretches[part * size + i][kind]);
            grows &= part == 0 || least[part] > least[part - 1] * kShare + kinds[kind].slack;
        }
        growing_[kind] = grows ? growing_[kind] + 1 : 0;
        if (growing_[kind] == kSlope)
            throw std::runtime_error(format("%s grow: at the least there were %.0f, %.0f, %.0f, and now %.0f",
                                            kinds[kind].name, least[0], least[1], least[2], least[3]));
    }
}

/*
 * Turns raw window changes into one announcement for the screens. The stage's callback dispatches
 * an event to this object itself, whose listener has a timer run flushScreenResize; a return to
 * the foreground calls that directly. It compares the current size with the remembered one and, if
 * there is news, pushes BEFORE_RESIZE and then SCREEN_RESIZE.
 */
#include "src/Common/ScreenControl.h"

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/scene/Screen.h"
#include "engine/scene/Stage.h"
#include "platform/Device.h"
#include "platform/Native.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Event/EventNames.h"

#include <algorithm>
#include <utility>

namespace {

constexpr const char* kResized = "glview_window_resized";

Size seen()
{
    return {Screen::width(), Screen::height()};
}

float shrinkScale(Size size)
{
    // The smaller ratio decides, so that neither side overflows.
    return std::min(size.width / Screen::kDesignWidth, size.height / Screen::kDesignHeight);
}

/// Listeners know the frame's height as its width: the game was once played lying down.
Value describe(Size size)
{
    return {{"frame_width", size.height}, {"frame_height", size.width}, {"shrinkscale_h", shrinkScale(size)}};
}

} // namespace

ScreenControl::ScreenControl() : size_(seen())
{
    Stage::shared().resized = [this] { dispatchEvent(kResized); };
    addEventListener(kResized, [this](const Value&) { onWindowResized(); });
    EventCenter::registerEvent(EVENTNAMES::SYSTEM::ENTER_FOREGROUND, "ScreenControl",
                               [this](const Value&) { flushScreenResize(true); });
}

ScreenControl::~ScreenControl()
{
    // The callback holds `this` and must not outlive it.
    Stage::shared().resized = nullptr;
}

float ScreenControl::SHRINKSCALE_H()
{
    return shrinkScale(seen());
}

float ScreenControl::DYNAMIC_ISLAND_H()
{
    return (Screen::height() - 90) / Screen::kDesignHeight;
}

bool ScreenControl::getIsPortrait()
{
    return !Device::shared().isChromeOS();
}

void ScreenControl::resetScreenOrientation()
{
    Native::setScreenOrientation(ScreenOrientation::vertical);
}

void ScreenControl::onWindowResized()
{
    TimerCallFunc::addCallFunc([this] { flushScreenResize(false); }, 0, "ScreenControl", "flush");
}

void ScreenControl::flushScreenResize(bool isReturning)
{
    using Change = Device::WindowChange;
    const Device& device = Device::shared();
    Screen::setFit(device.isInMultiWindowMode() ? Screen::Fit::All : Screen::Fit::Width);

    // The size is remembered even if nothing is announced below, so the next comparison starts
    // from the latest one.
    Size old = std::exchange(size_, seen());
    Change reason = device.lastWindowChange();
    // Entering or leaving multi-window mode counts even at an unchanged size. On a return to the
    // foreground the last change may be an old one, so only the size decides.
    bool isForced = !isReturning && (reason == Change::MultiEnter || reason == Change::MultiExit);
    if (old == size_ && !isForced) return;
    // Holds for forced changes too: a size announced last is not announced again.
    if (told_ == size_) return;
    told_ = size_;

    // Indexed by Device::WindowChange, so the order must match that enum.
    static const char* const names[] = {"SURFACE", "MULTI_ENTER", "MULTI_EXIT", "FOLD"};
    logs::info(format("[VLScreenAdapt] SCREEN_RESIZE reason=%s FRAME=%gx%g shrink=%g",
                      names[static_cast<int>(reason)], size_.height, size_.width, shrinkScale(size_)));
    EventCenter::pushEvent(EVENTNAMES::SYSTEM::BEFORE_RESIZE);
    EventCenter::pushEvent(
        EVENTNAMES::SYSTEM::SCREEN_RESIZE,
        {{"reason", reason}, {"layout_change", false}, {"old", describe(old)}, {"new", describe(size_)}});
}

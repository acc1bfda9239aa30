#pragma once

#include "src/SlotGameTheme/OlderBase/ThemeBaseViewControlDelegate.h"

namespace grimvale {

/// Lets the whole theme tremble, or ripple like water.
class ScreenEffects : public ThemeBaseViewControlDelegate {
public:
    explicit ScreenEffects(ThemeBaseViewControl& theme);

    /// `data` is that of THEME_EVENT::PLAY_TREMBLE.
    void playReelTremble(const Value& data) const;
    void stopReelTremble() const;
    /// From the middle of the board. Ignored while it ripples.
    void addWareEffect(double wareTime = 1) const;
    void removeWareEffect() const;
};

} // namespace grimvale

#pragma once

#include "src/SlotGameTheme/Managers/SlotJackpotManager.h"

/// The jackpot meters of a theme on the older base. While they are locked, as during a bonus game, they keep
/// their values.
class ThemeBaseJackpotControl : public SlotJackpotManager {
public:
    using SlotJackpotManager::SlotJackpotManager;

    /// `values` are shown in the meters' order; without one a meter stays as it is.
    void lockJackpotMeters(bool lock, const Value& values = {});
    double getResetValue(int jp_level, double bet) const { return getMeterValue(jp_level, bet); }

protected:
    void onBetChange(const Value& data) override;

private:
    bool isLocked_ = false;
};

#pragma once

#include "engine/core/Value.h"

/// What a sidebar icon derives from, beside BaseTipItem, to be told what spins earn for its game. Any other
/// icon only gets a token flown in.
class MiniGameIcon {
public:
    struct SpinGain {
        double progress = 0; // in percent of the bar
        double token = 0;    // paid because the bar has filled
    };

    /// The reels have stopped, and the icon's action is queued.
    virtual void prepareForFlyToken(const SpinGain& gain) = 0;
    /// A spin's reply has brought this block; the reels still turn.
    virtual void updateMaxAndBooster(const Value& /*block*/) {}

protected:
    ~MiniGameIcon() = default;
};

#pragma once

#include "engine/core/Object.h"

class BaseSlotReel;

/// Receives the callbacks of a board's reels. The board's manager implements it.
class ReelOwner {
public:
    virtual ~ReelOwner();

    /// A symbol has come into a column.
    virtual void onSymbolRollingUpdate(int /*key*/, int /*col*/) {}
    /// The result is in place but for the bounce; `is_fast` when it was put there at once.
    virtual void onReelFallBottom(int /*col*/, bool /*is_fast*/) {}
    virtual void onReelStop(int /*col*/) {}

protected:
    friend class BaseSlotReel;
    Handle<BaseSlotReel> spinLayer;
};

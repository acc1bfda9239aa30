#pragma once

#include "src/SlotGameTheme/core/BaseThemeModule.h"

/// The sounds of a result that the server marks as special: one while the reels turn longer, one when they
/// have stopped.
class SlotSpecialTypeManager : public BaseThemeModule {
public:
    using BaseThemeModule::BaseThemeModule;

protected:
    EventMap getBaseEventMap() override;

private:
    void onSpecialTypeStart(const Value& data);
    void onAllReelStop();

    Value running_; // `start_audio`, `stop_audio`; null outside a special result
};

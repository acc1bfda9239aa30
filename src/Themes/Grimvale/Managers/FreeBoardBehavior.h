/*
 * Declares the free games' own order of steps and the two hooks that supply its popups, for a
 * retrigger and for the final win.
 */
#pragma once

#include "src/SlotGameTheme/Managers/SlotFreeBehaviorManager.h"

namespace grimvale {

/// The steps after a free spin.
class FreeBoardBehavior : public SlotFreeBehaviorManager {
public:
    using SlotFreeBehaviorManager::SlotFreeBehaviorManager;

protected:
    std::vector<Step> getMsgProcessors() override;
    Value getFreespinRetriggerData(const Value& free_game_data) override;
    Value getFreespinCollectData(const Value& params) override;
};

} // namespace grimvale

#pragma once

#include "src/SlotGameTheme/Managers/SlotBaseBehaviorManager.h"

namespace grimvale {

class BaseBoardManager;

/// The steps after a paid spin: a moon into its counter, the wins, the wheel, the free games, and the pay.
class BaseBoardBehavior : public SlotBaseBehaviorManager {
public:
    using SlotBaseBehaviorManager::SlotBaseBehaviorManager;

protected:
    std::vector<Step> getMsgProcessors() override;
    Value getFreespinTriggerData(const Value& free_game_data) override;

private:
    BaseBoardManager& baseBoard() const;
    void MsgProcessor_CollectScatter(const Value& params);
    void MsgProcessor_TransitionBase2Wheel(const Value& params);
    void MsgSelector_Grand(const Value& params);
    void MsgProcessor_TransitionWheel2Base(const Value& params);
    void MsgProcessor_TransitionBase2Free(const Value& params);
    void MsgProcessor_ResetScatterAnimation(const Value& params);
    void MsgProcessor_TransitionFree2Base(const Value& params);
};

} // namespace grimvale

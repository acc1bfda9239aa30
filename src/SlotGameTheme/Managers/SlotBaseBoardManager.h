#pragma once

#include "src/SlotGameTheme/Managers/SlotBoardManager.h"

/// The board of the paid spins, from which the free games begin.
class SlotBaseBoardManager : public SlotBoardManager {
public:
    using SlotBoardManager::SlotBoardManager;
    std::string getBoardType() const override { return "base"; }

protected:
    std::string getBoardNodePath() const override { return "down_node.down_node.node_board_root.base_board"; }
    EventMap getExtraEventMap() override;
    EventMap getExtraActiveEventMap() override;
    /// The step at which to resume free games that the player left before the first spin.
    virtual std::string getFirstFreeSpinBehaviorTree() { return "freespin_selector"; }

private:
    void onRecoverFreeSpin(const Value& data);
    void onRecoverBonusGame(const Value& data);
    void onRecoverFirstFreeSpin(const Value& data);
};

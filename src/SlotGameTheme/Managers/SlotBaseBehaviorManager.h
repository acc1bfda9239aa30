#pragma once

#include "src/SlotGameTheme/Managers/SlotBehaviorManager.h"

/// The steps after a paid spin, into free games and back out of them. Themes give their own list or popups.
class SlotBaseBehaviorManager : public SlotBehaviorManager {
public:
    using SlotBehaviorManager::SlotBehaviorManager;

protected:
    std::vector<Step> getMsgProcessors() override;
    /// The data of the popup that begins the free games, for SlotUIManager::openPopupUI. It shows
    /// `free_spins`.
    virtual Value getFreespinTriggerData(const Value& /*free_game_data*/) { return {}; }

    virtual void MsgProcessor_FreeStartPopup(const Value& params);
    /// Goes to the free board. The list goes on after this step when the free games are over. `to_board`,
    /// `from_board`, `from_behavior`, `switch_board_delay`.
    virtual void MsgProcessor_FreespinStart(const Value& params);
    /// The same at once; the board waits `freespin_delay` before the first spin, and gets `init_data`.
    void MsgProcessor_FreespinStart_noTransition(const Value& params);

private:
    void jumpToFreeBoard(const Value& params, const std::string& step, const Value& link);
};

#pragma once

#include "src/SlotGameTheme/Managers/SlotBehaviorManager.h"

/// The steps after a free spin, until the free games are paid and the player is back on the base board.
/// Themes give their own list or popups.
class SlotFreeBehaviorManager : public SlotBehaviorManager {
public:
    using SlotBehaviorManager::SlotBehaviorManager;

protected:
    std::vector<Step> getMsgProcessors() override;
    /// Popup data for SlotUIManager::openPopupUI. The first popup shows `total_win` after `delay` seconds,
    /// and with `not_clear_symbol_animation` the symbols keep playing; the second shows `free_spins`.
    virtual Value getFreespinCollectData(const Value& /*params*/) { return {}; }
    virtual Value getFreespinRetriggerData(const Value& /*free_game_data*/) { return {}; }

    void MsgProcessor_FreeRetriggerPopup(const Value& params);
    virtual void MsgSelector_FreeRetriggerSpin(const Value& params);
    virtual void MsgSelector_FreeFinished(const Value& params);
    /// Shows the free games' total win. Parameter: `not_stopmusic`.
    void MsgProcessor_UIFreespinCollectConfirm(const Value& params);
    /// Returns to the board where the free games began.
    virtual void MsgProcessor_FreeFreespinEnd(const Value& params);
    virtual void MsgProcessor_EnableFreeAutoSpin(const Value& params);
    void MsgProcessor_EnableFreeCollectState(const Value& params);

private:
    void collect(const Value& theme);
};

#pragma once

#include "src/SlotGameTheme/Managers/SlotBoardManager.h"

/// The board of the free games.
class SlotFreeBoardManager : public SlotBoardManager {
public:
    using SlotBoardManager::SlotBoardManager;
    std::string getBoardType() const override { return "free"; }

    /// `link_board_config` may say `freespin_delay`: the seconds before the first spin.
    void onEnterBoard(const std::string& from_board, const Value& link_board_config,
                      bool is_recover) override;
    void onExitBoard(const std::string& to_board, bool is_recover) override;

protected:
    std::string getBoardNodePath() const override { return "down_node.down_node.node_board_root.free_board"; }
    EventMap getExtraEventMap() override;

private:
    void reconnectFreeSpin();
    /// Goes on with the next spin, or with the end of the free games when none is left.
    void playOnAfter(double delay);
};

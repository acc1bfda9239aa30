/*
 * Names the respin board's type and the place of its node in the theme's tree; SlotBoardManager
 * does the rest.
 */
#pragma once

#include "src/SlotGameTheme/Managers/SlotBoardManager.h"

/// The board of a theme's respins.
class SlotRespinBoardManager : public SlotBoardManager {
public:
    using SlotBoardManager::SlotBoardManager;
    std::string getBoardType() const override { return "respin"; }

protected:
    std::string getBoardNodePath() const override
    {
        return "down_node.down_node.node_board_root.respin_board";
    }
};

#pragma once

#include "src/Systems/Activity/Boards/Dialogs/GameDialog.h"

/// The levels that lie ahead, with their prizes. With `from` "choose_multi" its button leads on to the board.
class GameLevelsDialog : public GameDialog {
public:
    GameLevelsDialog(MiniGameController& played, const Value& data);

    struct Rows {
        std::vector<int> levels; // from the player's own on, and always the last
        size_t columns = 0;      // of their prizes, for CommonRewardLayout
    };
    static Rows rowsOf(const MiniGameController& game, int most);

private:
    void showLevel(Node& cell, int level, size_t columns, float height) const;
};

#pragma once

#include "src/Systems/Activity/Boards/Dialogs/GameDialog.h"

/// All levels with their prizes, from the player's own on. With `from` "choose_multi" its button leads on to
/// the board.
class GameLevelsDialog : public GameDialog {
public:
    GameLevelsDialog(MiniGameController& played, const Value& data);

    struct List {
        int last;       // the level with the grand prize
        size_t columns; // of the levels' prizes, for CommonRewardLayout
    };
    static List listOf(const MiniGameController& game);

private:
    void showLevel(Node& cell, int level, size_t columns, float height) const;
};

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
    /// As the board counts: the grand prize is the last level's, or comes after it.
    static std::string nameOf(const MiniGameController& game, int level);

private:
    void showLevel(Node& cell, int level, size_t columns, float height) const;
};

#pragma once

#include "src/Systems/Activity/Boards/Dialogs/GameDialog.h"

/// The levels that lie ahead, with their prizes. With `from` "choose_multi" its button leads on to the board.
class GameLevelsDialog : public GameDialog {
public:
    GameLevelsDialog(MiniGameController& played, const Value& data);

private:
    void showLevel(Node& cell, int level, float height) const;

    size_t columns_ = 0; // of the prizes
};

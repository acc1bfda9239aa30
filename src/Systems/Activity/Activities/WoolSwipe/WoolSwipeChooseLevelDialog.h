#pragma once

#include "src/Systems/Activity/Boards/Dialogs/GameLevelsDialog.h"

class WoolSwipeController;

/// The prizes ahead, before a level is played. Its button marks the level as begun, and leads to the board.
class WoolSwipeChooseLevelDialog : public GameLevelsDialog {
public:
    WoolSwipeChooseLevelDialog(WoolSwipeController& played, const Value& data);
};

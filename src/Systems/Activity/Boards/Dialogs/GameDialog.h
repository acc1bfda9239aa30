#pragma once

#include "src/Systems/Activity/ActivityDialogsCreator.h"
#include "src/Systems/Activity/Boards/BoardKit.h"

/// Base of the kit's dialogs, in the colours of their game. The layout's root has a `frame`, an empty `dress`
/// behind it, and may have a sprite `hero` for the game's.
class GameDialog : public ActivityBaseDialogCreator {
public:
    GameDialog(MiniGameController& played, std::string_view layout, const Value& data);

protected:
    void setText(std::string_view label, std::string_view text) const;

    MiniGameController& game;
};

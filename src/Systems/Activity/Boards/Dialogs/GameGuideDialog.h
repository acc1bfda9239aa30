#pragma once

#include "src/Systems/Activity/ActivityDialogsCreator.h"
#include "src/UI/LiftedNodes.h"

class MiniGameController;

/// One step of a game's guide: the `node` of its data stands out from the darkened board, and the game's hero
/// says its `text`. A tap anywhere goes on; one on a button of the `node` presses that too.
class GameGuideDialog : public ActivityBaseDialogCreator {
public:
    GameGuideDialog(const MiniGameController& game, const Value& data);

private:
    void playShow() override;
    double playHide() override;
    void onExit() override;
    void onScreenResize() override;
    void placeSpeech();
    void pressTapped();

    Handle<Node> target_;
    LiftedNodes lifted_;
};

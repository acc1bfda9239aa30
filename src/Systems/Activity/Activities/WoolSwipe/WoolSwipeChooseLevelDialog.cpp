/*
 * Gives the level prizes dialog a play button that stores the level as chosen, without which
 * openMainDialog would lead back here, and then opens the board if none is recorded.
 */
#include "src/Systems/Activity/Activities/WoolSwipe/WoolSwipeChooseLevelDialog.h"

#include "src/Systems/Activity/Activities/WoolSwipe/WoolSwipeController.h"
#include "src/UI/UICommonButton.h"

WoolSwipeChooseLevelDialog::WoolSwipeChooseLevelDialog(WoolSwipeController& played, const Value& data)
    : GameLevelsDialog(played, data)
{
    root().need<Button>("play_node.btn").onClick([this, &played] {
        played.setLevelChosen();
        if (!played.tryGetRecordMainDialog()) played.openMainDialog({}, takeClosed());
        hide();
    });
}

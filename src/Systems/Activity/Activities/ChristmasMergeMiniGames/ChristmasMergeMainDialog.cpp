/*
 * Puts the console's button on the merge board and fades the music in when the board shows.
 */
#include "src/Systems/Activity/Activities/ChristmasMergeMiniGames/ChristmasMergeMainDialog.h"

#include "src/HControllers/AudioControl.h"
#include "src/Systems/Activity/Activities/ChristmasMergeMiniGames/ChristmasMergeController.h"

ChristmasMergeMainDialog::ChristmasMergeMainDialog(ChristmasMergeController& game, const Value& data)
    : MergeMainDialog(game, data)
{
    game.addConsoleButton(root().need("top"));
}

void ChristmasMergeMainDialog::onShowStart()
{
    MergeMainDialog::onShowStart();
    // The fade starts from the volume it finds, so this has to come before it.
    AudioControl::getInstance().volumeGroupAudio(0);
    ChristmasMergeController::dealMusic_FadeLoopMusic(*this, 1, 1.5);
}

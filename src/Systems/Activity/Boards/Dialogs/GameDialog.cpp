/*
 * Dresses a dialog in its game's look: a backdrop slightly smaller than the layout's frame goes
 * into the dress node, and the hero's picture is set from the game's files. Derived dialogs then
 * fill their labels through setText().
 */
#include "src/Systems/Activity/Boards/Dialogs/GameDialog.h"

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "src/Systems/Activity/Generic/ActivityDress.h"
#include "src/UI/ActionTools.h"

GameDialog::GameDialog(MiniGameController& played, std::string_view layout, const Value& data)
    : ActivityBaseDialogCreator(played.getActivityName(), layout, data), game(played)
{
    constexpr float kRim = 24;
    Size frame = root().need("frame").size();
    ActivityDress::addBackdrop(root().need("dress"), ActivityLook::of(activityName),
                               {frame.width - kRim, frame.height - kRim}, {0, frame.height / 6},
                               frame.width / 2);
    // A layout without a hero is fine, hence find() and not need().
    if (auto* hero = root().find<Sprite>("hero")) {
        hero->setPicture(game.getPicturePath("hero.png"));
        ActionTools::respirationNode(*hero);
    }
}

void GameDialog::setText(std::string_view label, std::string_view text) const
{
    root().need<Label>(label).setText(text);
}

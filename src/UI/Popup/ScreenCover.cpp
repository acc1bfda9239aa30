/*
 * Counts the covers alive and acts where a count leaves or reaches 0: the first cover pauses the
 * theme, the first over the dialogs also stops those that are open, and the last of each kind
 * undoes it, whatever the order in which they end.
 */
#include "src/UI/Popup/ScreenCover.h"

#include "src/UI/Popup/PopupController.h"
#include "src/UI/ThemePause.h"

namespace {

int coversOverTheme = 0, coversOverDialogs = 0; // the latter are among the former

} // namespace

ScreenCover::ScreenCover(Over over) : over_(over)
{
    if (++coversOverTheme == 1) ThemePause::pauseTheme();
    // With one cover over the dialogs already there the count becomes 2, and they are not paused
    // again.
    if (over_ != Over::Dialogs || ++coversOverDialogs > 1) return;
    for (const auto& dialog : PopupController::getInstance().openDialogs())
        ThemePause::pauseAllActionsOnNode(*dialog);
}

ScreenCover::~ScreenCover()
{
    if (over_ == Over::Dialogs && --coversOverDialogs == 0)
        for (const auto& dialog : PopupController::getInstance().openDialogs())
            ThemePause::resumeAllActionsOnNode(*dialog);
    if (--coversOverTheme == 0) ThemePause::resumeTheme();
}

bool ScreenCover::isOverDialogs()
{
    return coversOverDialogs > 0;
}

void ScreenCover::holdNewTheme()
{
    if (coversOverTheme > 0) ThemePause::pauseTheme();
}

/*
 * Fills the screen on construction, calls onCovered() 0.15 seconds after the show begins unless
 * the dialog is hiding by then, and fades out on hiding, returning the length of that fade.
 */
#include "src/Systems/Activity/ActivityBase/ActivityScreen.h"

ActivityScreen::ActivityScreen(std::string activity, std::string_view layout, const Value& data)
    : ActivityBaseDialogCreator(std::move(activity), layout, data)
{
    fillScreen();
}

void ActivityScreen::playShow()
{
    node().run(sequence(delay(0.15), call([this] {
                            if (!isHiding()) onCovered();
                        })));
}

double ActivityScreen::playHide()
{
    constexpr double kFade = 0.15;
    node().run(fadeOut(kFade));
    return kFade;
}

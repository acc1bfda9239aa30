#include "src/Systems/Activity/ActivityBase/ActivityScreen.h"

#include "src/Systems/Inbox/InboxControl.h"
#include "src/UI/Banner.h"
#include "src/UI/Popup/OnScreen.h"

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

void ActivityScreen::onCountDownEndDo()
{
    OnScreen::await(Layer::Bubble, [name = activityName] {
        if (InboxControl::mailOfEvent(name).content.empty()) // else the inbox has told him
            Banner::show("This event is over. Thanks for playing!");
    });
}

/*
 * Gives a tall card its backdrop, head and running clock, and has it redrawn at each data update,
 * whatever the event carries. The constructor does not call refresh(), which a derived class has
 * yet to supply, so that class draws the first state itself.
 */
#include "src/Systems/Activity/Generic/ActivityCard.h"

#include "engine/scene/Screen.h"
#include "engine/text/Label.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Systems/Activity/ActivityEvents.h"
#include "src/Systems/Activity/Generic/ActivityClock.h"
#include "src/Systems/Activity/Generic/ActivityDress.h"

ActivityCard::ActivityCard(const std::string& name, std::string_view layout, const Value& data)
    : ActivityBaseDialogCreator(name, layout, data)
{
    constexpr float kHead = 405;
    ActivityLook look = ActivityLook::of(name);
    Node& dress = root().need("dress");
    // The light shares its height with the head, so it shines from behind the motif.
    ActivityDress::addBackdrop(dress, look, {642, 1052}, {-195, kHead}, 620);
    ActivityDress::addHead(dress, look, kHead);
    showTimeLeft(root().need<Label>("time_label"), activityName);
    useCommonResolution = false;
    EventCenter::registerObjectEvent(
        EVENTNAMES::ACTIVITY_C::UPDATE_DATA, [this](const Value&) { refresh(); }, *this);
}

void ActivityCard::onScreenResize()
{
    constexpr float kNeededHeight = 1130;
    // A screen of 904 gives 0.8.
    if (!isFromActivityCenter()) setScale(std::min(1.f, Screen::height() / kNeededHeight));
}

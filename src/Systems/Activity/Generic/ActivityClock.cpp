/*
 * Gives the label a function that asks the hub for the time left, with its own copy of the name.
 */
#include "src/Systems/Activity/Generic/ActivityClock.h"

#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/UI/Labels/CountDownLabel.h"

void showTimeLeft(Label& label, const std::string& activityName)
{
    CountDownLabel::start(label, [activityName] {
        return ActivityCenterControl::getInstance().getActivityLeftTime(activityName);
    });
}

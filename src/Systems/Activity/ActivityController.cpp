/*
 * Registers an activity's controller with the hub and supplies defaults that ask the hub for the
 * end time and for whether the activity can be played. The default showDialog() ends in the
 * subclass's openMainDialog().
 */
#include "src/Systems/Activity/ActivityController.h"

#include "engine/scene/Node.h"
#include "src/Common/ServerClock.h"
#include "src/Systems/Activity/ActivityCenterControl.h"

ActivityController::ActivityController(std::string activityName)
    : activityName_(std::move(activityName)), actId_(ActivityCenterControl::getActivityID(activityName_))
{
    ActivityCenterControl::getInstance().addController(activityName_, *this);
}

bool ActivityController::checkIsActActive() const
{
    return ServerClock::getTsLeftTimeNew(
               ActivityCenterControl::getInstance().getActivityEndTimeByType(actId_)) > 0;
}

std::shared_ptr<Node> ActivityController::createSideBar()
{
    return ActivityPackages::createObject<Node>(activityName_, "SidebarItem");
}

void ActivityController::showDialog(const Value& data, Once<Value> callback, bool overlap)
{
    // The callback still runs, with an empty value, so a waiting caller goes on.
    if (!ActivityCenterControl::getInstance().canPlay(activityName_)) return callback({});
    // Copied, so that `style` does not end up in the caller's data.
    Value options = data.isTable() ? data.deepCopy() : Value::table();
    if (overlap) options.set("style", 1);
    openMainDialog(options, std::move(callback));
}

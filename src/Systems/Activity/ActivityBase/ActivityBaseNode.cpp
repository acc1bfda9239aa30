/*
 * Finds the activity's controller and builds the named layout from the activity's own folder under
 * this node. ActCtrl stays empty when the hub has no controller. Cascading is turned on last, when
 * the layout's nodes are in place.
 */
#include "src/Systems/Activity/ActivityBase/ActivityBaseNode.h"

#include "src/Controllers/Download/ResourcePath.h"
#include "src/Systems/Activity/ActivityCenterControl.h"
#include "src/Systems/Activity/ActivityController.h"
#include "src/UI/CreatorUITools.h"
#include "src/UI/NodeTools.h"

ActivityBaseNode::ActivityBaseNode(std::string_view activityName, std::string_view layoutName)
{
    auto& hub = ActivityCenterControl::getInstance();
    if (ActivityController* controller = hub.getController(activityName)) ActCtrl = *controller;
    std::string folder = "activities/" + hub.getResourceKeyByName(activityName);
    CreatorUITools::getInstance().createUi(ResourcePath{folder}.getCreatorUIPath(layoutName), *this);
    NodeTools::setEnableRecursiveCascading(*this, true);
}

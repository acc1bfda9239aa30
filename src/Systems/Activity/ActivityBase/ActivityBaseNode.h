#pragma once

#include "engine/scene/Node.h"

class ActivityController;

/// Base of an activity's nodes that are no dialogs, such as its advert and its item in the inbox. It builds a
/// layout of the activity's package; the subclass's constructor binds and fills the nodes.
class ActivityBaseNode : public Node {
public:
    ActivityBaseNode(std::string_view activityName, std::string_view layoutName);

protected:
    Handle<ActivityController> ActCtrl; // empty for an activity without a controller
};

using ActivityBaseAdv = ActivityBaseNode;
using ActivityBaseInboxMail = ActivityBaseNode;

#pragma once

#include "engine/scene/Node.h"

/// The inbox's row of an ended pass. It names the prizes that wait, and COLLECT opens their dialogs one after
/// the other, until the player closes one without collecting.
class PassMailItem : public Node {
public:
    /// Registers the row and its dialogs for a pass of either kind, at the program's start.
    static void declare(const std::string& activityName);

    PassMailItem(const std::string& activityName, const Value& mail);
};

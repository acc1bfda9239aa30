#pragma once

#include "engine/scene/Node.h"

/// The time bonus as a button: the time that is left, or that it can be collected. The footer and the menu
/// have one each, with nodes of the same names.
class TimeBonusNode : public Node {
public:
    explicit TimeBonusNode(std::string_view layout);

private:
    void refresh();
    void showWait();
};

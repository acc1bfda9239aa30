#pragma once

#include "engine/scene/Node.h"

/// Shows "XP FASTER" and the time that is left, in turn. It is empty while the package is missing.
class ExpDoubleTag : public Node {
public:
    explicit ExpDoubleTag(double endTs);

private:
    void playLoopAni(Node& tag);
};

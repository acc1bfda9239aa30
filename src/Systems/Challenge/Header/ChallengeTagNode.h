#pragma once

#include "engine/scene/Node.h"

/// The number of a level on the board's track.
class ChallengeTagNode : public Node {
public:
    explicit ChallengeTagNode(int level);
    /// Shows whether the level has been passed.
    void updateTag();

private:
    int index;
};

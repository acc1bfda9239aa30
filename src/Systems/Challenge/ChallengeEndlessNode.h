#pragma once

#include "engine/scene/Node.h"

/// The top entry of the ladder's board: the prize of the endless mode, locked until the ladder is completed.
/// It is anchored at its middle.
class ChallengeEndlessNode : public Node {
public:
    static constexpr Size kSize{408, 190};

    ChallengeEndlessNode();

    void updateNode();

private:
    Node& ui_;
};

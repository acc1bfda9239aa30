#pragma once

#include "engine/scene/Node.h"

class MiniGameController;

/// The golden lottery drum. Its balls lie at the bottom, and fly about while a draw is under way.
class LuckyLumoDrum : public Node {
public:
    explicit LuckyLumoDrum(const MiniGameController& raffle);

    void setWhirling(bool isWhirling) { isWhirling_ = isWhirling; }

private:
    void moveBalls(double seconds);

    std::vector<Node*> balls_;
    bool isWhirling_ = false;
    float wildness_ = 0; // 0 at rest, 1 in full flight
    float turned_ = 0;
};

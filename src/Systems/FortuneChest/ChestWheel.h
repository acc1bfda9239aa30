#pragma once

#include "engine/scene/Node.h"

class BaseWheelExtend;

/// The wheel that multiplies what an opened chest holds. It waits for a tap, but not for long.
class ChestWheel : public Node {
public:
    /// `stopped` follows when the player has seen where the wheel rests.
    ChestWheel(double powerUp, std::function<void()> stopped);

private:
    Node& buildFace();
    void spin();
    void celebrate();

    std::function<void()> stopped_;
    BaseWheelExtend* spinner_;
};

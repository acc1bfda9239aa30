#pragma once

#include "engine/scene/Node.h"

class GenieTreasureController;

/// One floor of the lamp tower, centred on its origin: its hall, and its lamps as `lamps.cell_1_1` and so on.
/// It shows the stored state, as it was when the floor was made.
class GenieTreasureFloor : public Node {
public:
    static constexpr Size kSize{600, 700};

    GenieTreasureFloor(const GenieTreasureController& game, std::function<void(int lamp)> tapped);

    /// The lamps appear in the middle and move apart.
    void spreadLamps(double pace);
    /// The lamps rattle, for a player who is to open one.
    void inviteToPick() const;
    /// What a lamp holds rises from it. Those that the player does not get stay pale.
    void openLamp(int lamp, int reward, bool isWon) const;
    Node& lamp(int number) const;

private:
    const GenieTreasureController& game_;
};

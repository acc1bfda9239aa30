#pragma once

#include "rules/LaborMiniGame2025/MineWall.h"
#include "src/Systems/Activity/Boards/BoardGrid.h"

class LaborActController;

/// The bricks of the stored wall, centred on its origin. It only shows: the board tells it what is hit.
class LaborWallView : public Node {
public:
    using Place = BoardGrid::Place;

    LaborWallView(const LaborActController& game, const std::function<void(Place)>& tapped);

    BoardGrid& grid() const { return *grid_; }
    /// As it is shown.
    int knocksLeft(Place place) const { return wall_.knocksLeft(place.row - 1, place.column - 1); }
    /// The pickaxe comes down, and the brick shakes until it is hit.
    void swing(Place place) const;
    /// The brick cracks, or crumbles when nothing of it is left.
    void hit(Place place, int left, bool hasOre) const;

private:
    void showBrick(Place place) const;
    void scatter(Place place, int kind, int pieces) const;

    const LaborActController& game_;
    const MineWall wall_;
    BoardGrid* grid_;
};

#pragma once

#include "src/Systems/Activity/Boards/BoardGrid.h"

/// The month's picture in its gold frame, 552 points wide, below the tiles that are still covered. Its tiles
/// have a column for each mission and a row for each line.
class PaintingCanvas : public Node {
public:
    static constexpr float kTile = 96;

    PaintingCanvas();

    void showPicture(int64_t number);
    /// Covers the tiles that the predicate does not know as uncovered. With targets, each tells its own.
    void cover(const std::function<bool(int cell)>& isUncovered, bool showsTargets);
    /// The tile flies off its part of the picture.
    void uncover(int cell, double delay);
    Node& tile(int cell) const;
    void onTap(std::function<void(int cell)> tapped);

    /// Tiles are numbered mission by mission.
    static BoardGrid::Place placeOf(int cell);

private:
    Node& root_;
    BoardGrid& grid_;
    int64_t shown_ = 0;
};

#pragma once

#include "engine/scene/Node.h"

#include <optional>

/// Rows of cells, centred on its origin. A cell is an empty node named like "cell_2_5", with its origin in
/// its middle. Rows count from the top and columns from the left, both from 1.
class BoardGrid : public Node {
public:
    struct Place {
        int row, column;
        bool operator==(const Place&) const = default;
    };
    struct Touches {
        std::function<void(Place)> tapped;
        /// The finger that began on the cell is now at this point of the grid.
        std::function<void(Place, Vec2)> dragged = {};
        /// A drag has ended, on another cell or elsewhere.
        std::function<void(Place from, std::optional<Place> to)> dropped = {};
    };

    BoardGrid(int rows, int columns, Size pitch);
    /// Puts a grid into the holder, in place of all that it had.
    static BoardGrid& fill(Node& holder, int rows, int columns, Size pitch);

    Node& cell(Place place) const;
    Vec2 positionOf(Place place) const;
    std::optional<Place> placeAt(Vec2 point) const;
    /// Gives each cell a button, `btn`.
    void listen(const Touches& touches);

    const int rows, columns;
    const Size pitch;
};

/*
 * Lays out named cells in rows and columns around the grid's origin, and translates between places
 * and points. Places count from 1, with row 1 at the top and column 1 on the left. positionOf()
 * and placeAt() are each other's counterpart, and listen() uses the latter to tell where a drag
 * ends.
 */
#include "src/Systems/Activity/Boards/BoardGrid.h"

#include "engine/core/Text.h"
#include "engine/widgets/Button.h"

#include <cmath>

BoardGrid::BoardGrid(int rowCount, int columnCount, Size cellSize)
    : rows(rowCount), columns(columnCount), pitch(cellSize)
{
    setName("grid");
    for (int row = 1; row <= rows; ++row)
        for (int column = 1; column <= columns; ++column) {
            Node& added = add(std::make_shared<Node>());
            // cell() finds the node by this name, so both formats must stay the same.
            added.setName(format("cell_%d_%d", row, column));
            added.setPosition(positionOf({row, column}));
        }
}

BoardGrid& BoardGrid::fill(Node& holder, int rowCount, int columnCount, Size cellSize)
{
    // The holder loses all its children, not just an earlier grid, so a holder can be filled again
    // without doubling the cells.
    holder.removeAllChildren();
    return holder.add(std::make_shared<BoardGrid>(rowCount, columnCount, cellSize));
}

Node& BoardGrid::cell(Place place) const
{
    return need(format("cell_%d_%d", place.row, place.column));
}

Vec2 BoardGrid::positionOf(Place place) const
{
    // With 3 columns of width 100, the middles lie at -100, 0 and 100. The rows' sign is reversed
    // because y grows upwards: of 3 rows of height 100, row 1 lies at 100.
    return {pitch.width * static_cast<float>(2 * place.column - columns - 1) / 2,
            pitch.height * static_cast<float>(rows + 1 - 2 * place.row) / 2};
}

std::optional<BoardGrid::Place> BoardGrid::placeAt(Vec2 point) const
{
    // With 3 columns of width 100, x = -100 gives floor(1.5 - 1) + 1 = 1. floor() matters just
    // outside the left and top edges, where a plain cast would round towards 0 and count the point
    // as inside. The right and bottom edges themselves are already outside: x = 150 gives column
    // 4.
    Place place{static_cast<int>(std::floor(rows / 2.0 - point.y / pitch.height)) + 1,
                static_cast<int>(std::floor(columns / 2.0 + point.x / pitch.width)) + 1};
    if (place.row < 1 || place.row > rows || place.column < 1 || place.column > columns) return {};
    return place;
}

// Puts a button over each cell. Call it once per grid, as a second call would add another set of
// buttons. `tapped` must be set, because it is called without a check.
void BoardGrid::listen(const Touches& touches)
{
    for (int row = 1; row <= rows; ++row)
        for (int column = 1; column <= columns; ++column) {
            Place place{row, column};
            auto& button = cell(place).add(std::make_shared<Button>());
            button.setName("btn");
            button.setSize(pitch);
            button.onClick([tapped = touches.tapped, place] { tapped(place); });
            // Without `dropped` no touch handler is set, so `dragged` alone has no effect.
            if (!touches.dropped) continue;
            button.onTouch([this, touches, place](Button::Phase phase, const Touch& touch) {
                // Converted to the grid's own coordinates, which placeAt() expects.
                Vec2 point = fromWorld(touch.position);
                if (phase == Button::Phase::Moved && touches.dragged) touches.dragged(place, point);
                // The drop is reported in the Cancelled phase. The second argument is empty when
                // the touch ended outside the grid.
                if (phase == Button::Phase::Cancelled) touches.dropped(place, placeAt(point));
            });
        }
}

#pragma once

/// What client and server both know of the box cutting game's map. A cell is [box, 0, goods index], with
/// index 0 where no goods lie.
namespace ShoppingBoard {

enum Box { Open, Plain, TwoLayers, SecondLayer };
/// Where scissors cut, from the place where they were found.
enum Way { AlongRow = 1, AlongColumn, BothWays };

struct Shape {
    int rows, columns;
};
/// By goods type, from 1.
inline constexpr Shape goodsConfig[] = {{1, 1}, {1, 1}, {2, 1}, {2, 1}, {3, 1}, {3, 1}, {4, 1},
                                        {4, 1}, {2, 2}, {2, 2}, {3, 2}, {4, 2}, {3, 3}};

} // namespace ShoppingBoard

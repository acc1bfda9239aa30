#pragma once

#include "engine/core/Value.h"

#include <algorithm>
#include <map>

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

/// The goods that lie on the map, {goods_index, type, pos}: by their shapes when the state does not list
/// them.
inline Value goodsIn(const Value& state)
{
    if (state.has("goods_list")) return state["goods_list"];
    struct Area {
        int top = 100, left = 100, bottom = 0, right = 0;
    };
    std::map<int, Area> areas;
    for (int row = 0; const Value& cells : state["map"].list())
        for (int column = (++row, 0); const Value& cell : cells.list())
            if (++column; int index = cell[3].countUpTo(100)) {
                Area& area = areas[index];
                area = {std::min(area.top, row), std::min(area.left, column), std::max(area.bottom, row),
                        std::max(area.right, column)};
            }
    Value goods = Value::table();
    for (const auto& [index, area] : areas) {
        auto shape = std::ranges::find_if(goodsConfig, [&area = area](const Shape& known) {
            return known.rows == area.bottom - area.top + 1 && known.columns == area.right - area.left + 1;
        });
        goods.add({{"goods_index", index},
                   {"type", shape - std::begin(goodsConfig) + 1},
                   {"pos", Value::list({area.top, area.left})}});
    }
    return goods;
}

} // namespace ShoppingBoard

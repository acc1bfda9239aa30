#pragma once

#include "rules/ShoppingMiniGame/ShoppingBoard.h"
#include "src/Systems/Activity/Boards/BoardGrid.h"

class ShoppingController;

/// The boxes of one level with the goods below them, centred on its origin. It only shows: the board tells
/// it what is cut.
class ShoppingMapView : public Node {
public:
    using Place = BoardGrid::Place;

    /// Of the stored state.
    ShoppingMapView(const ShoppingController& game, const std::function<void(Place)>& tapped);

    BoardGrid& grid() const { return *grid_; }
    /// A ShoppingBoard::Box, which may come as text; open outside the map.
    int boxAt(Place place) const
    {
        return Value(cellAt(place)[1].toNumber()).countUpTo(ShoppingBoard::SecondLayer);
    }
    /// An entry of the `goods_list` on a `mat` that fills its cells, named like "goods_2".
    std::shared_ptr<Node> makeGoods(const Value& goods) const;
    bool isFree(const Value& goodsIndex) const;

    /// The box trembles until it is cut.
    void shake(Place place, bool isHard) const;
    void cutFirstLayer(Place place) const;
    /// Returns the index of the goods that this has freed, or 0.
    int open(Place place) const;

private:
    Value cellAt(Place place) const { return map_[place.row][place.column]; }
    void addGoods(const Value& goods);
    void throwOffBox(Place place, const char* effect) const;

    const ShoppingController& game_;
    Value map_; // as it is shown
    BoardGrid* grid_;
};

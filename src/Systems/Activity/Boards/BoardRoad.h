#pragma once

#include "engine/widgets/ScrollView.h"
#include "src/Common/Once.h"

/// A road of places with a piece that walks along it. A map that is higher than the view can be scrolled, and
/// follows the piece by itself.
///
///     auto& road = holder.add(std::make_shared<BoardRoad>(view, map, std::vector<Vec2>{{90, 80}, {210,
///     80}})); road.content().add(background, -1); road.place(1).add(house);          // an empty node at
///     (210, 80), named "place_1" road.piece().add(figure);          // drawn as if it looked to the right
///     road.standAt(0);
///     road.walk(1, [this] { onHouse(); });
class BoardRoad : public ScrollView {
public:
    /// The view is centred on its origin. `places` are points of the map, measured from its lower left
    /// corner, and count from 0.
    BoardRoad(Size view, Size map, std::vector<Vec2> places);

    Node& place(int index) const { return *places_.at(static_cast<size_t>(index)); }
    int lastPlace() const { return static_cast<int>(places_.size()) - 1; }
    Node& piece() const { return piece_; }
    /// Where the piece stands, or sets its foot next.
    int position() const { return position_; }

    /// In a view of another shape, the piece is still seen.
    void setSize(Size size) override;
    /// Puts the piece there at once, and shows it.
    void standAt(int place);
    /// Hops from place to place, at most one lap. The first place follows the last one, as in a ring; steps
    /// below 0 lead back.
    /// `arrived` is called at the end, and dropped when the road goes or the piece is moved again before
    /// that.
    void walk(int steps, Once<> arrived);
    /// Goes straight to the place: slides, or flies so high above the way.
    void leapTo(int place, float height, Once<> arrived);

private:
    void turnTo(int place);
    float offsetOf(int place) const;

    std::vector<Node*> places_;
    Node& piece_;
    int position_ = 0;
};

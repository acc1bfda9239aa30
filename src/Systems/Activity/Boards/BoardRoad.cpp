/*
 * Keeps a piece on a row of place nodes and scrolls the map after it. `standAt`, `walk` and
 * `leapTo` each stop the piece's running actions first, so the latest order wins. They share
 * `position_`, which changes when a hop begins, not when it lands.
 */
#include "src/Systems/Activity/Boards/BoardRoad.h"

#include "src/Systems/Activity/Boards/BoardKit.h"

#include <cmath>

BoardRoad::BoardRoad(Size view, Size map, std::vector<Vec2> places)
    : piece_(content().add(std::make_shared<Node>(), 1))
{
    setName("road");
    clipToBox();
    setSize(view);
    setContentSize(map);
    piece_.setName("piece");
    for (Vec2 position : places) {
        Node& added = content().add(std::make_shared<Node>());
        added.setName("place_" + std::to_string(places_.size()));
        added.setPosition(position);
        places_.push_back(&added);
    }
    // Needs at least one place, since `place` throws for an index out of range.
    standAt(0);
}

/// Roads lead upwards, so most of the view shows what lies ahead.
float BoardRoad::offsetOf(int index) const
{
    // Counted from the top of the map: with a map 2000 high, a view of 1000 and a place at 500,
    // the offset is 840.
    constexpr float kAhead = 0.66f;
    return std::clamp(content().height() - place(index).y() - height() * kAhead, 0.0f, range());
}

void BoardRoad::setSize(Size size)
{
    ScrollView::setSize(size);
    // The constructor sets the size before any place exists.
    if (!places_.empty()) jumpTo(offsetOf(position_));
}

void BoardRoad::standAt(int index)
{
    piece_.stopAll();
    piece_.setPosition(place(index).position());
    position_ = index;
    jumpTo(offsetOf(index));
}

/// The piece sets off to a place, and the view with it.
void BoardRoad::turnTo(int index)
{
    // A way that is almost vertical keeps the piece facing as it did.
    float way = place(index).x() - piece_.x();
    if (std::fabs(way) > 1) piece_.setScale(way < 0 ? -1 : 1, 1);
    position_ = index;
    springTo(offsetOf(index), 0);
}

void BoardRoad::walk(int steps, Once<> arrived)
{
    constexpr double kHopTime = 0.24;
    constexpr float kHopHeight = 36;
    int count = lastPlace() + 1;
    if (steps < -count || steps > count) return arrived.drop();
    std::vector<Action> way;
    for (int step = 1; step <= std::abs(steps); ++step) {
        // `%` keeps the sign in C++, hence the second `+ count`: one step back from 0 among 3
        // places gives -1, then 2.
        int next = ((position_ + (steps < 0 ? -step : step)) % count + count) % count;
        way.push_back(call([this, next] { turnTo(next); }));
        way.push_back(::jumpTo(kHopTime, place(next).position(), kHopHeight, 1));
        way.push_back(call([this, next] {
            BoardKit::pulse(place(next));
            BoardKit::playSound("step");
        }));
    }
    way.push_back(call([arrived] { arrived(); }));
    piece_.stopAll();
    piece_.run(sequenceOf(std::move(way)));
}

void BoardRoad::leapTo(int index, float height, Once<> arrived)
{
    constexpr float kSpeed = 700;
    Vec2 to = place(index).position();
    // 350 units take half a second; very short and very long ways are held between the limits.
    double seconds = std::clamp((to - piece_.position()).length() / kSpeed, 0.35f, 1.2f);
    piece_.stopAll();
    turnTo(index);
    BoardKit::playSound("move");
    piece_.run(
        sequence(eased(ease::quadInOut, ::jumpTo(seconds, to, height, 1)), call([arrived] { arrived(); })));
}

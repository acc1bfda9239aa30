#pragma once

#include "engine/draw/Sprite.h"

class Sea;
class SeaFish;

/// A net on its way through the sea, packed into a float. It hits the fish that it was aimed at or, shot at
/// the open water, the first that it meets.
class FlyingNet : public Sprite {
public:
    FlyingNet(const Sea& sea, Vec2 from, Vec2 at, const SeaFish* target, bool isDouble,
              std::function<void(SeaFish&)> hit);

protected:
    void update(double seconds) override;

private:
    void aimAt(Vec2 point);
    void turnAtEdges();

    const Sea& sea_;
    int target_ = 0; // its number; 0 for none
    Vec2 way_;       // of one second
    std::function<void(SeaFish&)> hit_;
};

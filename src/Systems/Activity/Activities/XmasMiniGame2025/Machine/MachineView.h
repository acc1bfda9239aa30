#pragma once

#include "engine/scene/Node.h"
#include "src/Systems/Activity/Activities/XmasMiniGame2025/Machine/CoinPile.h"

/// Shows the coin pusher as seen from above its front edge: the cabinet with its lights from the back to the
/// front, and the coins in between.
class MachineView : public Node {
public:
    explicit MachineView(const CoinMachine& machine);

    /// The machine fills this box around the node's origin.
    void fit(Size room);
    /// Where a point of the machine is in this node.
    Vec2 project(Vec3 point) const { return camera_.project(point); }
    /// The point at this height that is seen here.
    Vec3 pointAt(Vec2 place, float height) const { return camera_.pointAt(place, height); }

protected:
    void draw(Canvas& canvas, const Transform& world, const Paint& paint) override;

private:
    void update(double seconds) override { time_ += seconds; }
    void drawShafts();
    void drawCabinet();
    void drawBoard();
    void drawPusher();
    void drawHole();
    void drawWalls();
    void drawFront();
    void drawLights(Vec3 first, Vec3 last, int count);
    void shade(Vec3 middle, float x, float z, float alpha);

    const CoinMachine& machine_;
    MachineCamera camera_;
    SpacePainter painter_{camera_};
    CoinPile pile_;
    Frame board_, pusher_, back_, side_, front_;
    SpacePainter::Decal shade_, glow_, bulb_;
    double time_ = 0;
};

#pragma once

#include "engine/draw/Canvas.h"
#include "engine/scene/Node.h"
#include "src/Systems/Activity/Activities/XmasMiniGame2025/Machine/CoinMachine.h"

/// Shows the coin pusher as seen from a fixed place above its front edge. The machine is drawn from the back
/// to the front, and the coins from the lowest to the highest, each over its own shadow.
class MachineView : public Node {
public:
    explicit MachineView(const CoinMachine& machine);

    /// Where a point of the machine is in this node.
    Vec2 project(Vec3 point) const;
    /// The point of the playing field that is seen here.
    Vec3 fieldAt(Vec2 place) const;

protected:
    void draw(Canvas& canvas, const Transform& world, const Paint& paint) override;

private:
    struct Item {
        float height;
        int type;
        Pose pose;
        float shade; // above 0 for the shadow of a coin
    };

    void face(std::initializer_list<Vec3> corners, Color top, Color bottom);
    void carpet(const Frame& picture, Vec3 corner, Vec3 right, Vec3 down, float light = 1);
    void drawMachine();
    void drawPusher();
    void drawHole();
    void drawWalls();
    std::vector<Item> sorted() const;
    static void addTower(std::vector<Item>& items, const CoinMachine::Coin& tower);
    void drawCoin(const Item& item);
    void drawRim(const Item& item, Vec3 up);
    void add(Vec3 point, Vec2 uv, float light, float alpha = 1);
    void flush(Texture* texture);

    const CoinMachine& machine_;
    Frame board_, pusher_, back_, shade_;
    std::vector<Frame> faces_;
    std::vector<Vertex> vertices_;
    std::vector<uint16_t> corners_;
    Canvas* canvas_ = nullptr; // while drawing
    Transform world_;
    Paint paint_;
};

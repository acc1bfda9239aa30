#pragma once

#include "engine/draw/Canvas.h"
#include "src/Systems/Activity/Activities/XmasMiniGame2025/Machine/MachineCamera.h"

/// Draws flat pieces of a scene in three dimensions, each over those before.
class SpacePainter {
public:
    /// A picture with the place of its visible part, ready to be drawn often.
    class Decal {
    public:
        Decal() = default;
        explicit Decal(const Frame& picture);

    private:
        friend SpacePainter;
        std::shared_ptr<Texture> texture_;
        Vec2 corners_[4], uvs_[4]; // from -1 to 1, and in the texture
    };
    /// Multiplies a picture's colours at its upper edge, as it is painted, and at its lower one.
    struct Light {
        float upper = 1, lower = 1, alpha = 1;
        Canvas::Blend blend = Canvas::Blend::Normal;
    };

    explicit SpacePainter(const MachineCamera& camera) : camera_(camera) {}

    /// Everything is drawn between these two.
    void begin(Canvas& canvas, const Transform& world, const Paint& paint);
    void end() { flush(); }

    /// `right` and `up` lead from the picture's middle to its edges.
    void decal(const Decal& picture, Vec3 middle, Vec3 right, Vec3 up, const Light& light);
    /// A large picture from its upper left corner on. `right` and `down` lead along its whole edges.
    void carpet(const Frame& picture, Vec3 corner, Vec3 right, Vec3 down, float light = 1);
    /// A plain one; the first two corners have the first colour.
    void face(const std::array<Vec3, 4>& corners, Color upper, Color lower);

private:
    void use(Texture* texture, Canvas::Blend blend);
    void add(Vec3 point, Vec2 uv, float light, float alpha);
    void addCorners(std::initializer_list<int> backwards);
    void flush();

    const MachineCamera& camera_;
    Canvas* canvas_ = nullptr; // while drawing
    Transform world_;
    Paint paint_;
    Texture* texture_ = nullptr;
    Canvas::Blend blend_ = Canvas::Blend::Normal;
    std::vector<Vertex> vertices_;
    std::vector<uint16_t> corners_;
};

#pragma once

#include "engine/core/Geometry.h"
#include "engine/draw/Texture.h"

#include <array>
#include <functional>
#include <vector>

struct SDL_Renderer;

struct Vertex {
    Vec2 position;
    Vec2 uv; // 0..1 from the upper left
    Paint paint;
};

/// A part of a texture in its place, for pictures made of many such: letters.
struct Patch {
    Rect box;
    Rect uv; // 0..1 from the upper left
};

/// Where nodes draw themselves. Collects triangles of one texture and sends them together.
/// Positions are world points; colours are not premultiplied, the canvas does that.
class Canvas {
public:
    enum class Blend {
        Normal,
        Add,     // light: brightens what lies behind
        Replace, // source one, destination zero
        Erase,   // takes away where the source is opaque
        Keep     // takes away where the source is not opaque
    };

    explicit Canvas(SDL_Renderer* renderer);
    ~Canvas();

    /// Clears everything and draws in this part of the window: `world` is what is seen there.
    void begin(const Rect& world, const Rect& pixels, Color background = {0, 0, 0});
    void end();

    void sprite(const Frame& frame, const Transform& world, const Rect& box, const Paint& paint,
                Blend blend = Blend::Normal);
    /// The picture's solid parts in plain white, to cut a layer by.
    void silhouette(const Frame& frame, const Transform& world, const Rect& box, float threshold);
    void triangles(Texture* texture, const Vertex* vertices, size_t count, const uint16_t* indices,
                   size_t indexCount, Blend blend = Blend::Normal);
    /// Draws patches of one texture and colour, without culling.
    void patches(Texture& texture, const std::vector<Patch>& patches, const Transform& world,
                 const Paint& paint);
    void fill(const Transform& world, const Rect& box, const Paint& paint, Blend blend = Blend::Normal);

    /// Only what lies in the box is drawn until it is popped. Boxes nest.
    void pushClip(const Rect& world);
    void popClip();
    /// The part of the world that can be seen now.
    const Rect& visible() const { return clips_.back(); }
    /// Pixels per world point.
    float density() const { return scale_.y; }

    /// Draws into a layer of its own, which is popped onto what lies below it. A layer popped with Erase or
    /// Keep cuts the one below to its shape.
    void pushLayer();
    void popLayer(const Paint& paint = {}, Blend blend = Blend::Normal);
    /// Draws into a texture of this many points. What was in it stays.
    void pushTarget(Texture& target, const Rect& world);
    void popTarget();
    std::shared_ptr<Texture> makeTarget(Size size);
    /// Carries out all that the drawing needs, and shows none of it.
    void drawUnseen(const std::function<void()>& drawing);

    SDL_Renderer* renderer() const { return renderer_; }
    int drawCalls() const { return drawCalls_; }

private:
    struct Target {
        SDL_Texture* texture;
        Rect world;  // what it shows
        Rect pixels; // where, from the upper left
        size_t clips;
    };
    struct Point { // as the renderer takes it
        float x, y;
        uint8_t r, g, b, a;
        float u, v;
    };

    SDL_Texture* takeLayer(size_t index);
    void open(const Target& target);
    void aim(const Target& target);
    void applyClip();
    void use(SDL_Texture* texture, Blend blend);
    void quad(const Frame& frame, const Transform& world, const Rect& box, const Paint& paint, Blend blend);
    void flush();
    Point point(Vec2 position, Vec2 uv, const Paint& paint, Blend blend) const;

    SDL_Renderer* renderer_;
    std::vector<Target> targets_;
    std::vector<Rect> clips_;
    std::vector<SDL_Texture*> layers_; // of the window's size, reused
    size_t layersInUse_ = 0;
    bool isUnseen_ = false;
    std::vector<Point> points_;
    std::vector<int> indices_;
    SDL_Texture* texture_ = nullptr;
    Blend blend_ = Blend::Normal;
    Vec2 scale_, origin_; // world to pixels of the current target
    int drawCalls_ = 0;
};

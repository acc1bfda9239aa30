/*
 * Turns sprites, meshes and fills into triangles in pixels and collects them, so that neighbours
 * with the same texture and blend mode go out in one draw call. Each drawing method calls use(),
 * which flushes when texture or mode changes, and then adds to points_ and indices_; a change of
 * target or clip flushes as well. Targets and clips are stacks: the top target sets scale_ and
 * origin_, the top clip sets the clip box. A frame runs from begin() to end(), and pushes and pops
 * between them have to pair up.
 */
#include "engine/draw/Canvas.h"

#include "engine/core/Log.h"
#include "engine/text/GlyphSheets.h"

#include <SDL.h>

#include <cmath>

namespace {

// All pictures are premultiplied, so that light and ordinary pictures can share a draw call.
SDL_BlendMode mode(Canvas::Blend blend)
{
    auto both = [](SDL_BlendFactor source, SDL_BlendFactor destination) {
        return SDL_ComposeCustomBlendMode(source, destination, SDL_BLENDOPERATION_ADD, source, destination,
                                          SDL_BLENDOPERATION_ADD);
    };
    // With a source alpha of 0.25, "over" leaves 0.75 of what lies below and adds the source,
    // "erase" leaves 0.75 and adds nothing, "keep" leaves 0.25, and "replace" leaves none. Alpha
    // follows the same factors as colour, so layers stay premultiplied.
    static const SDL_BlendMode over = both(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA);
    static const SDL_BlendMode replace = both(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ZERO);
    static const SDL_BlendMode erase = both(SDL_BLENDFACTOR_ZERO, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA);
    static const SDL_BlendMode keep = both(SDL_BLENDFACTOR_ZERO, SDL_BLENDFACTOR_SRC_ALPHA);
    switch (blend) {
    case Canvas::Blend::Replace:
        return replace;
    case Canvas::Blend::Erase:
        return erase;
    case Canvas::Blend::Keep:
        return keep;
    default:
        return over;
    }
}

uint8_t channel(float share)
{
    return static_cast<uint8_t>(std::clamp(share, 0.0f, 1.0f) * 255 + 0.5f);
}

} // namespace

Canvas::Canvas(SDL_Renderer* renderer) : renderer_(renderer) {}

Canvas::~Canvas()
{
    // The layers belong to the canvas but the renderer does not. Destroying an SDL renderer also
    // frees its textures, so the canvas has to go first.
    for (SDL_Texture* layer : layers_) SDL_DestroyTexture(layer);
}

void Canvas::begin(const Rect& world, const Rect& pixels, Color background)
{
    GlyphSheets::tidy();
    drawCalls_ = 0;
    targets_.clear();
    clips_.clear();
    SDL_Texture* whole = SDL_GetRenderTarget(renderer_); // a picture in place of the window
    // Masks need two layers. They are made ahead, since a screen that opens has much else to do in its frame.
    constexpr size_t kForMasks = 2;
    // At most one layer is made in a frame, so the two are spread over two frames. As targets_ is
    // empty here, the layer takes the size of the window.
    if (!whole && layers_.size() < kForMasks) takeLayer(layers_.size());
    SDL_RenderSetClipRect(renderer_, nullptr);
    SDL_SetRenderDrawColor(renderer_, background.r, background.g, background.b, 255);
    SDL_RenderClear(renderer_);
    open({whole, world, pixels, 0});
}

void Canvas::end()
{
    flush();
    SDL_SetRenderTarget(renderer_, nullptr); // also when drawing broke off within a layer
}

void Canvas::open(const Target& target)
{
    // What was collected so far belongs to the old target and clip, so it has to go out before
    // either changes.
    flush();
    targets_.push_back(target);
    // The height of the clip stack before this target adds its own. If two clips were there,
    // popTarget() cuts back to two, whatever was pushed in between.
    targets_.back().clips = clips_.size();
    clips_.push_back(target.world);
    aim(target);
}

void Canvas::aim(const Target& target)
{
    SDL_SetRenderTarget(renderer_, target.texture);
    // World y runs upwards and pixel y downwards. A world of 100 by 50 from (0, 0), shown on 200
    // by 100 pixels, gives a scale of 2 and an origin of (0, 100); world y 50 then lands on 100 -
    // 50 * 2 = 0, the upper edge.
    scale_ = {target.pixels.width / target.world.width, target.pixels.height / target.world.height};
    origin_ = {target.pixels.x - target.world.x * scale_.x,
               target.pixels.y + (target.world.y + target.world.height) * scale_.y};
    // The GL renderer counts a clip box from the other end in a texture, but takes one that equals the last
    // as set already.
    SDL_Rect another{-1, -1, 1, 1};
    SDL_RenderSetClipRect(renderer_, &another);
    applyClip();
}

void Canvas::applyClip()
{
    const Rect& clip = clips_.back();
    // Each edge is rounded by itself, not the width, so clips that touch in the world share a
    // pixel edge. Edges at 10.4 and 20.6 become 10 and 21, a box 11 wide.
    int left = static_cast<int>(std::floor(origin_.x + clip.x * scale_.x + 0.5f));
    int right = static_cast<int>(std::floor(origin_.x + clip.right() * scale_.x + 0.5f));
    int top = static_cast<int>(std::floor(origin_.y - clip.top() * scale_.y + 0.5f));
    int bottom = static_cast<int>(std::floor(origin_.y - clip.y * scale_.y + 0.5f));
    SDL_Rect box{left, top, std::max(0, right - left), std::max(0, bottom - top)};
    // Only the bottom target is hidden, by a box outside it. Layers and textures opened meanwhile
    // are still drawn in full.
    if (isUnseen_ && targets_.size() == 1) box = {-1, -1, 1, 1};
    SDL_RenderSetClipRect(renderer_, &box);
}

void Canvas::drawUnseen(const std::function<void()>& drawing)
{
    auto show = [this](bool isSeen) {
        // Flushing at both switches keeps earlier points visible and those of the unseen drawing
        // hidden.
        flush();
        isUnseen_ = !isSeen;
        applyClip();
    };
    show(false);
    errors::guard("draw", drawing);
    show(true);
}

void Canvas::pushClip(const Rect& world)
{
    flush();
    // The intersection means that a nested clip can narrow what shows but never widen it.
    clips_.push_back(clips_.back().intersection(world));
    applyClip();
}

void Canvas::popClip()
{
    flush();
    clips_.pop_back();
    applyClip();
}

Canvas::Point Canvas::point(Vec2 position, Vec2 uv, const Paint& paint, Blend blend) const
{
    float a = paint.alpha, r = paint.r, g = paint.g, b = paint.b;
    // The tint is reduced to its brightness, so pure red becomes 0.3 in all three channels. The
    // grey of the picture itself comes from the texture that the caller chose.
    if (paint.grey) r = g = b = r * 0.3f + g * 0.59f + b * 0.11f;
    // The renderer refuses everything that was collected when one of these is a hair outside.
    uv = {std::clamp(uv.x, 0.0f, 1.0f), std::clamp(uv.y, 0.0f, 1.0f)};
    // Colour is multiplied by alpha here, as the blend modes expect: red 1 at alpha 0.5 gives 128.
    // For Add the alpha is 0, so "over" keeps all that lies below and adds the light to it.
    return {origin_.x + position.x * scale_.x,
            origin_.y - position.y * scale_.y,
            channel(r * a),
            channel(g * a),
            channel(b * a),
            blend == Blend::Add ? uint8_t{0} : channel(a),
            uv.x,
            uv.y};
}

void Canvas::use(SDL_Texture* texture, Blend blend)
{
    if (blend == Blend::Add) blend = Blend::Normal; // the same mode with an alpha of 0
    // The flush has to come before the assignments, since flush() draws with texture_ and blend_
    // as they were for the collected points.
    if (texture != texture_ || blend != blend_) flush();
    texture_ = texture;
    blend_ = blend;
}

void Canvas::sprite(const Frame& frame, const Transform& world, const Rect& box, const Paint& paint,
                    Blend blend)
{
    Vec2 low = world * Vec2{box.x, box.y}, lowRight = world * Vec2{box.right(), box.y};
    Vec2 high = world * Vec2{box.x, box.top()}, highRight = world * Vec2{box.right(), box.top()};
    const Rect& seen = visible();
    // All four corners count, since a turned or mirrored box may have any of them outermost. A box
    // outside the visible part returns before its texture is even asked for.
    auto [left, right] = std::minmax({low.x, lowRight.x, high.x, highRight.x});
    auto [bottom, top] = std::minmax({low.y, lowRight.y, high.y, highRight.y});
    if (right <= seen.x || left >= seen.right() || top <= seen.y || bottom >= seen.top()) return;
    SDL_Texture* texture = paint.grey ? frame.texture->grey() : frame.texture->plain();
    if (!texture) return;
    use(texture, blend);
    quad(frame, world, box, paint, blend);
}

void Canvas::silhouette(const Frame& frame, const Transform& world, const Rect& box, float threshold)
{
    SDL_Texture* texture = frame.texture->mask(threshold);
    if (!texture) return;
    use(texture, Blend::Normal);
    quad(frame, world, box, {}, Blend::Normal);
}

void Canvas::quad(const Frame& frame, const Transform& world, const Rect& box, const Paint& paint,
                  Blend blend)
{
    Vec2 low = world * Vec2{box.x, box.y}, lowRight = world * Vec2{box.right(), box.y};
    Vec2 high = world * Vec2{box.x, box.top()}, highRight = world * Vec2{box.right(), box.top()};
    Size sheet = frame.texture->size();
    float u0 = frame.rect.x / sheet.width, u1 = frame.rect.right() / sheet.width;
    // Sheet rows run downwards, so rect.top() is the lower edge of the picture and v1 belongs to
    // its low corners. In a sheet 256 high, a rect from y 64 with height 32 gives 0.25 and 0.375.
    float v0 = frame.rect.y / sheet.height, v1 = frame.rect.top() / sheet.height;
    int first = static_cast<int>(points_.size());
    // The picture's lower edge runs down the left side of the rect. The rect is measured as it
    // lies in the sheet, so its width spans the picture's height.
    if (frame.rotated) { // the picture's upper left corner lies at the upper right
        points_.push_back(point(low, {u0, v0}, paint, blend));
        points_.push_back(point(lowRight, {u0, v1}, paint, blend));
        points_.push_back(point(high, {u1, v0}, paint, blend));
        points_.push_back(point(highRight, {u1, v1}, paint, blend));
    } else {
        points_.push_back(point(low, {u0, v1}, paint, blend));
        points_.push_back(point(lowRight, {u1, v1}, paint, blend));
        points_.push_back(point(high, {u0, v0}, paint, blend));
        points_.push_back(point(highRight, {u1, v0}, paint, blend));
    }
    // Two triangles share the diagonal from lower right to upper left. With four points collected
    // before, the indices are 4, 5, 6 and 6, 5, 7.
    for (int corner : {0, 1, 2, 2, 1, 3}) indices_.push_back(first + corner);
}

void Canvas::triangles(Texture* texture, const Vertex* vertices, size_t count, const uint16_t* indices,
                       size_t indexCount, Blend blend)
{
    if (!count || !indexCount) return;
    // The first vertex decides between grey and plain for the whole mesh, as one draw call has one
    // texture. Each vertex still has its tint greyed by its own paint.
    bool grey = vertices[0].paint.grey;
    SDL_Texture* handle = !texture ? nullptr : grey ? texture->grey() : texture->plain();
    if (texture && !handle) return;
    use(handle, blend);
    // Read only after use(), which may flush and empty points_. The caller's indices count from
    // its own first vertex and are shifted by this.
    int first = static_cast<int>(points_.size());
    for (size_t i = 0; i < count; ++i)
        points_.push_back(point(vertices[i].position, vertices[i].uv, vertices[i].paint, blend));
    for (size_t i = 0; i < indexCount; ++i) indices_.push_back(first + indices[i]);
}

void Canvas::patches(Texture& texture, const std::vector<Patch>& patches, const Transform& world,
                     const Paint& paint)
{
    SDL_Texture* handle = paint.grey ? texture.grey() : texture.plain();
    if (!handle) return;
    use(handle, Blend::Normal);
    // World and pixel transforms are joined once, so a patch needs one transformed corner and two
    // edge vectors. At scale 2 without rotation, a patch of 10 by 5 has the edges (20, 0) and (0,
    // -10).
    Transform pixels = Transform{scale_.x, 0, 0, -scale_.y, origin_.x, origin_.y} * world;
    // Colour is worked out once for all patches; only place and uv change. The uv values bypass
    // the clamp in point(), so patches must bring them within 0 to 1.
    Point corner = point({}, {}, paint, Blend::Normal);
    auto add = [&](Vec2 place, float u, float v) {
        corner.x = place.x;
        corner.y = place.y;
        corner.u = u;
        corner.v = v;
        points_.push_back(corner);
    };
    for (const Patch& patch : patches) {
        int first = static_cast<int>(points_.size());
        Vec2 low = pixels * Vec2{patch.box.x, patch.box.y};
        Vec2 right{pixels.a * patch.box.width, pixels.b * patch.box.width};
        Vec2 up{pixels.c * patch.box.height, pixels.d * patch.box.height};
        add(low, patch.uv.x, patch.uv.top());
        add(low + right, patch.uv.right(), patch.uv.top());
        add(low + up, patch.uv.x, patch.uv.y);
        add(low + right + up, patch.uv.right(), patch.uv.y);
        for (int next : {0, 1, 2, 2, 1, 3}) indices_.push_back(first + next);
    }
}

void Canvas::fill(const Transform& world, const Rect& box, const Paint& paint, Blend blend)
{
    static const uint16_t corners[] = {0, 1, 2, 2, 1, 3};
    Vertex vertices[] = {{world * Vec2{box.x, box.y}, {}, paint},
                         {world * Vec2{box.right(), box.y}, {}, paint},
                         {world * Vec2{box.x, box.top()}, {}, paint},
                         {world * Vec2{box.right(), box.top()}, {}, paint}};
    // Without a texture, fills in a row share a draw call, but a fill between sprites splits
    // theirs.
    triangles(nullptr, vertices, 4, corners, 6, blend);
}

void Canvas::flush()
{
    if (indices_.empty()) return;
    SDL_BlendMode blend = mode(blend_);
    // SDL takes the mode from the texture if there is one, otherwise from the renderer's draw
    // mode.
    if (texture_)
        SDL_SetTextureBlendMode(texture_, blend);
    else
        SDL_SetRenderDrawBlendMode(renderer_, blend);
    const Point* first = points_.data();
    // Positions, colours and uv are read from the same array, a whole Point apart. The last
    // argument is the size of an index in bytes.
    SDL_RenderGeometryRaw(renderer_, texture_, &first->x, sizeof(Point),
                          reinterpret_cast<const SDL_Color*>(&first->r), sizeof(Point), &first->u,
                          sizeof(Point), static_cast<int>(points_.size()), indices_.data(),
                          static_cast<int>(indices_.size()), 4);
    points_.clear();
    indices_.clear();
    ++drawCalls_;
}

std::shared_ptr<Texture> Canvas::makeTarget(Size size)
{
    SDL_Texture* texture =
        SDL_CreateTexture(renderer_, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_TARGET,
                          static_cast<int>(std::ceil(size.width)), static_cast<int>(std::ceil(size.height)));
    if (!texture) return nullptr;
    SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
    // The new texture has to be cleared, as its first content is undefined. Points collected for
    // the current target go out before the detour, and the clip is set again after it.
    SDL_Texture* before = SDL_GetRenderTarget(renderer_);
    flush();
    SDL_SetRenderTarget(renderer_, texture);
    SDL_SetRenderDrawColor(renderer_, 0, 0, 0, 0);
    SDL_RenderClear(renderer_);
    SDL_SetRenderTarget(renderer_, before);
    if (!clips_.empty()) applyClip();
    return std::make_shared<Texture>(texture, size);
}

void Canvas::pushTarget(Texture& target, const Rect& world)
{
    Size size = target.size();
    // Nothing is cleared, so drawing adds to what the texture already holds.
    open({target.plain(), world, {0, 0, size.width, size.height}, 0});
}

void Canvas::popTarget()
{
    flush();
    clips_.resize(targets_.back().clips);
    targets_.pop_back();
    // With no target left, the window is set again and there is no scale or clip to restore.
    if (targets_.empty()) {
        SDL_SetRenderTarget(renderer_, nullptr);
        return;
    }
    aim(targets_.back());
}

/// A layer as large as the window, or as the texture that is drawn into.
SDL_Texture* Canvas::takeLayer(size_t index)
{
    int width = 0, height = 0, oldWidth = 0, oldHeight = 0;
    SDL_GetRendererOutputSize(renderer_, &width, &height);
    SDL_Texture* below = targets_.empty() ? nullptr : targets_.back().texture;
    if (below) SDL_QueryTexture(below, nullptr, nullptr, &width, &height);
    // The index may be at most one past the end. The reference below is taken after this, since
    // growing the vector moves its elements.
    if (index == layers_.size()) layers_.push_back(nullptr);
    SDL_Texture*& layer = layers_[index];
    if (layer) SDL_QueryTexture(layer, nullptr, nullptr, &oldWidth, &oldHeight);
    // The old size stays 0 when there is no layer yet, so this also covers the first use. A layer
    // of the right size is reused with its old content.
    if (oldWidth != width || oldHeight != height) {
        if (layer) SDL_DestroyTexture(layer);
        layer = SDL_CreateTexture(renderer_, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_TARGET, width, height);
    }
    return layer;
}

void Canvas::pushLayer()
{
    flush();
    Rect clip = clips_.back();
    Target target = targets_.back();
    target.texture = takeLayer(layersInUse_++);
    open(target);
    // The layer keeps the world and pixels of the target below but would start with the whole
    // world as its clip. The narrower clip is put back, so only the part that can show is cleared
    // and drawn.
    clips_.back() = clip;
    applyClip();
    SDL_SetRenderDrawColor(renderer_, 0, 0, 0, 0);
    SDL_SetRenderDrawBlendMode(renderer_, SDL_BLENDMODE_NONE);
    SDL_RenderFillRect(renderer_, nullptr); // within the clip, unlike a clear
}

void Canvas::popLayer(const Paint& paint, Blend blend)
{
    // Both are read before popTarget() removes them. The pop also sends the last points into the
    // layer and brings back the scale and clip of the target below, which point() needs.
    Target layer = targets_.back();
    Rect box = clips_.back();
    popTarget();
    --layersInUse_;
    int width = 0, height = 0;
    SDL_QueryTexture(layer.texture, nullptr, nullptr, &width, &height);
    auto corner = [&](float x, float y) {
        Point p = point({x, y}, {}, paint, blend);
        // The layer is as large as the target below, so a pixel's place there is also its place in
        // the layer: x 200 of 800 gives 0.25. Only the clip's box is drawn, as the layer may hold
        // old pixels outside it.
        p.u = std::clamp(p.x / static_cast<float>(width), 0.0f, 1.0f);
        p.v = std::clamp(p.y / static_cast<float>(height), 0.0f, 1.0f);
        return p;
    };
    use(layer.texture, blend);
    // Assigning loses nothing, since popTarget() has just flushed and nothing was collected after
    // it.
    points_ = {corner(box.x, box.y), corner(box.right(), box.y), corner(box.x, box.top()),
               corner(box.right(), box.top())};
    indices_ = {0, 1, 2, 2, 1, 3};
    flush(); // the layer may be reused at once
}

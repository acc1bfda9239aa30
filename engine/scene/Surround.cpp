#include "engine/scene/Surround.h"

#include "engine/draw/Canvas.h"
#include "engine/scene/Screen.h"
#include "engine/scene/Stage.h"

#include <SDL.h>

#include <array>
#include <utility>

namespace {

/// Side lengths that the picture is scaled through. Halving averages all pixels, and doubling smooths them.
constexpr float kBlurSides[] = {256, 128, 64, 32, 16, 8, 4, 8, 16, 32, 64};
constexpr size_t kEdgeStep = 4; // what runs on from the picture's edge is as soft as that

void copy(SDL_Renderer* renderer, SDL_Texture* from, const SDL_Rect* part, SDL_Texture* to)
{
    SDL_SetRenderTarget(renderer, to);
    SDL_RenderSetClipRect(renderer, nullptr);
    SDL_SetTextureBlendMode(from, SDL_BLENDMODE_NONE);
    SDL_RenderCopy(renderer, from, part, nullptr);
}

/// Fills the place beside the picture, from its edge at `inner` to `outer`, with the picture mirrored there.
void drawMirrored(SDL_Renderer* renderer, SDL_Texture* picture, float depth, float inner, float outer,
                  SDL_Color innerColor, SDL_Color outerColor)
{
    float bottom = Screen::window().height;
    float edge = outer < inner ? 0 : 1, inside = outer < inner ? depth : 1 - depth;
    const SDL_Vertex corners[] = {{{inner, 0}, innerColor, {edge, 0}},
                                  {{outer, 0}, outerColor, {inside, 0}},
                                  {{inner, bottom}, innerColor, {edge, 1}},
                                  {{outer, bottom}, outerColor, {inside, 1}}};
    const int order[] = {0, 1, 2, 2, 1, 3};
    SDL_RenderGeometry(renderer, picture, corners, 4, order, 6);
}

} // namespace

bool Surround::makeTextures()
{
    if (!picture_ || picture_->size() != Screen::window()) picture_ = canvas_.makeTarget(Screen::window());
    if (blurSteps_.empty())
        for (float side : kBlurSides) blurSteps_.push_back(canvas_.makeTarget({side, side}));
    return picture_ && std::ranges::count(blurSteps_, nullptr) == 0;
}

void Surround::draw(SDL_Texture* target)
{
    SDL_Renderer* renderer = canvas_.renderer();
    bool hasSides = Screen::pixels().x > 0 && makeTextures();
    drawing_ = hasSides ? this : nullptr;
    SDL_SetRenderTarget(renderer, hasSides ? picture_->plain() : target);
    Stage::shared().draw(canvas_);
    if (!std::exchange(drawing_, nullptr)) return;
    copy(renderer, picture_->plain(), nullptr, target);
}

void Surround::blurPicture()
{
    SDL_Renderer* renderer = canvas_.renderer();
    Rect area = Screen::pixels();
    // Scaling a small picture up would mix in what lies next to its outermost pixels.
    const SDL_Rect middle{static_cast<int>(area.x) + 1, 0, static_cast<int>(area.width) - 2,
                          static_cast<int>(Screen::window().height)};
    copy(renderer, picture_->plain(), &middle, blurSteps_.front()->plain());
    for (size_t i = 1; i < blurSteps_.size(); ++i)
        copy(renderer, blurSteps_[i - 1]->plain(), nullptr, blurSteps_[i]->plain());
}

/// The colours along the picture's left or right edge, without its lines.
SDL_Texture* Surround::blurEdge(bool isLeft)
{
    constexpr int kWidth = 2, kSide = static_cast<int>(kBlurSides[0]);
    const SDL_Rect strip{isLeft ? 0 : kSide - kWidth, 0, kWidth, kSide};
    copy(canvas_.renderer(), blurSteps_[0]->plain(), &strip, blurSteps_[1]->plain());
    for (size_t i = 2; i <= kEdgeStep; ++i)
        copy(canvas_.renderer(), blurSteps_[i - 1]->plain(), nullptr, blurSteps_[i]->plain());
    SDL_Texture* edge = blurSteps_[kEdgeStep]->plain();
    SDL_SetTextureBlendMode(edge, SDL_BLENDMODE_BLEND);
    return edge;
}

void Surround::fillSides()
{
    if (!drawing_) return;
    constexpr SDL_Color kInner{150, 125, 200, 255}, kOuter{55, 45, 95, 255}; // towards night blue
    constexpr SDL_Color kWhole{255, 255, 255, 255}, kGone{150, 125, 200, 0};
    constexpr float kDepth = 0.2f; // the share of the picture's width that lends its colours
    Canvas& canvas = drawing_->canvas_;
    SDL_Renderer* renderer = canvas.renderer();
    const auto& steps = drawing_->blurSteps_;
    canvas.pushTarget(*drawing_->picture_, Screen::bounds()); // the canvas finds its own target again
    drawing_->blurPicture();
    Rect area = Screen::pixels();
    float glow = std::min(area.width / 4, area.x);
    for (auto [inner, outer, glowEnd] :
         {std::array{area.x, 0.f, area.x - glow},
          std::array{area.right(), Screen::window().width, area.right() + glow}}) {
        // No edge is seen: the picture's outermost colours run on and fade.
        SDL_Texture* edge = drawing_->blurEdge(outer < inner);
        SDL_SetRenderTarget(renderer, drawing_->picture_->plain());
        SDL_RenderSetClipRect(renderer, nullptr);
        drawMirrored(renderer, steps.back()->plain(), kDepth, inner, outer, kInner, kOuter);
        drawMirrored(renderer, edge, 1, inner, glowEnd, kWhole, kGone);
    }
    canvas.popTarget();
}

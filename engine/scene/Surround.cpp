#include "engine/scene/Surround.h"

#include "engine/draw/Canvas.h"
#include "engine/scene/Screen.h"
#include "engine/scene/Stage.h"

#include <SDL.h>

namespace {

/// Side lengths that the picture is scaled through. Halving averages all pixels, and doubling smooths them.
constexpr float kBlurSides[] = {256, 128, 64, 32, 16, 8, 4, 8, 16, 32, 64};

/// The area between two x, with the blurred picture mirrored at the inner one and darker towards the outer.
void drawSide(SDL_Renderer* renderer, SDL_Texture* blurred, float inner, float outer)
{
    constexpr SDL_Color kInner{150, 125, 200, 255}, kOuter{55, 45, 95, 255}; // towards night blue
    constexpr float kDepth = 0.2f; // the share of the picture's width that lends its colours
    float bottom = Screen::window().height;
    float edge = outer < inner ? 0 : 1, inside = outer < inner ? kDepth : 1 - kDepth;
    const SDL_Vertex corners[] = {{{inner, 0}, kInner, {edge, 0}},
                                  {{outer, 0}, kOuter, {inside, 0}},
                                  {{inner, bottom}, kInner, {edge, 1}},
                                  {{outer, bottom}, kOuter, {inside, 1}}};
    const int order[] = {0, 1, 2, 2, 1, 3};
    SDL_RenderGeometry(renderer, blurred, corners, 4, order, 6);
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
    Rect area = Screen::pixels();
    int left = static_cast<int>(area.x), right = static_cast<int>(area.right());
    bool hasSides = left > 0 && makeTextures();
    SDL_SetRenderTarget(renderer, hasSides ? picture_->plain() : target);
    Stage::shared().draw(canvas_);
    if (!hasSides) return;

    auto copy = [renderer](SDL_Texture* from, const SDL_Rect* part, SDL_Texture* to, const SDL_Rect* place) {
        SDL_SetRenderTarget(renderer, to);
        SDL_RenderSetClipRect(renderer, nullptr);
        SDL_SetTextureBlendMode(from, SDL_BLENDMODE_NONE);
        SDL_RenderCopy(renderer, from, part, place);
    };
    const SDL_Rect middle{left, 0, right - left, static_cast<int>(Screen::window().height)};
    copy(picture_->plain(), &middle, blurSteps_.front()->plain(), nullptr);
    for (size_t i = 1; i < blurSteps_.size(); ++i)
        copy(blurSteps_[i - 1]->plain(), nullptr, blurSteps_[i]->plain(), nullptr);
    copy(picture_->plain(), &middle, target, &middle);
    drawSide(renderer, blurSteps_.back()->plain(), static_cast<float>(left), 0);
    drawSide(renderer, blurSteps_.back()->plain(), static_cast<float>(right), Screen::window().width);
}

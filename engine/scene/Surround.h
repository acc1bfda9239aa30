#pragma once

#include <memory>
#include <vector>

class Canvas;
class Texture;
struct SDL_Texture;

/// Draws the stage in a window that is wider than the picture. At the sides the colours of the scene's edges
/// run on, blurred and dimmed.
class Surround {
public:
    explicit Surround(Canvas& canvas) : canvas_(canvas) {}

    /// Draws into a texture of the window's size, or into the window when it is null.
    void draw(SDL_Texture* target);
    /// For the stage, when the scene is drawn and the overlay is not: that lies above the sides too.
    static void fillSides();

private:
    bool makeTextures();
    void blurPicture();
    SDL_Texture* blurEdge(bool isLeft);

    static inline Surround* drawing_ = nullptr;

    Canvas& canvas_;
    std::shared_ptr<Texture> picture_;
    std::vector<std::shared_ptr<Texture>> blurSteps_;
};

#pragma once

#include <memory>
#include <vector>

class Canvas;
class Texture;
struct SDL_Texture;

/// Draws the stage in a window that is wider than the picture. The sides get the colours of the picture's
/// edges, blurred and dimmed.
class Surround {
public:
    explicit Surround(Canvas& canvas) : canvas_(canvas) {}

    /// Draws into a texture of the window's size, or into the window when it is null.
    void draw(SDL_Texture* target);

private:
    bool makeTextures();

    Canvas& canvas_;
    std::shared_ptr<Texture> picture_;
    std::vector<std::shared_ptr<Texture>> blurSteps_;
};

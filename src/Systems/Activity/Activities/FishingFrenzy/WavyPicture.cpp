/*
 * Draws a picture as a grid of triangles and shifts each grid point by a wave, while the texture
 * coordinates stay put, so the image itself bends. sway advances phase_, push turns phase and
 * motion into a shift, and draw applies it to the points.
 */
#include "src/Systems/Activity/Activities/FishingFrenzy/WavyPicture.h"

#include <array>
#include <cmath>
#include <numbers>

namespace {

constexpr int kColumns = 8, kRows = 5;
constexpr size_t kPoints = (kColumns + 1) * (kRows + 1);

// Two triangles for each cell, as indices into the grid's 9 by 6 points. Cell 9 is the second cell
// of the second row: its first corner is 9 + 1 = 10, and the one below is 19.
constexpr auto kCells = [] {
    std::array<uint16_t, size_t{6} * kColumns * kRows> corners{};
    size_t next = 0;
    for (int cell = 0; cell < kColumns * kRows; ++cell) {
        int first = cell / kColumns * (kColumns + 1) + cell % kColumns, below = first + kColumns + 1;
        for (int corner : {first, first + 1, below, first + 1, below + 1, below})
            corners[next++] = static_cast<uint16_t>(corner);
    }
    return corners;
}();

} // namespace

Vec2 WavyPicture::push(Vec2 point) const
{
    float turn = 2 * std::numbers::pi_v<float>;
    float wave = std::sin(turn * phase_);
    switch (motion_) {
    case Motion::Swim: { // the tail, on the left, swings widest
        float tail = (1 - point.x) / 2;
        return {0.07f * tail * tail * std::cos(turn * phase_),
                0.16f * tail * tail * std::sin(turn * phase_ + 2.6f * point.x)};
    }
    case Motion::Flap: { // fins that rise look shorter from above
        // The cube of y keeps the sign, so both fins draw in towards the middle, and the tail
        // starts beyond -0.4.
        float fin = point.y * point.y, tail = std::max(0.f, -point.x - 0.4f);
        return {-0.12f * fin * wave, -0.16f * point.y * fin * (1 + wave) + 0.3f * tail * wave};
    }
    case Motion::Pulse: { // the body pumps, and the arms follow
        float arms = std::max(0.f, -point.y);
        return {0.1f * point.x * wave + 0.12f * arms * std::sin(turn * phase_ + 4 * point.y),
                -0.06f * point.y * wave};
    }
    case Motion::Walk: {
        float legs = std::max(0.f, -point.y);
        // The body bobs twice for each swing of the legs, and the feet at -1 do not bob at all.
        return {0.05f * legs * std::sin(turn * phase_ + 5 * point.x),
                0.025f * std::sin(2 * turn * phase_) * (1 - legs)};
    }
    case Motion::Grow:
        break;
    }
    // Grow ends up here. The share is 0 at the foot and 1 at the top, so the foot never moves.
    float high = (1 + point.y) / 2;
    return {0.35f * high * high * std::sin(turn * phase_ + 1.5f * point.y), 0};
}

void WavyPicture::draw(Canvas& canvas, const Transform& world, const Paint& paint)
{
    if (!frame()) return;
    std::array<Vertex, kPoints> grid;
    Rect kept = frame().kept(), box = frame().keptIn(size());
    float halfWidth = width() / 2, halfHeight = height() / 2;
    for (size_t i = 0; i < kPoints; ++i) {
        float right = static_cast<float>(i % (kColumns + 1)) / kColumns;
        float down = static_cast<float>(i / (kColumns + 1)) / kRows;
        // The texture counts downwards and the sprite upwards, hence 1 - down.
        Vec2 place{box.x + right * box.width, box.y + (1 - down) * box.height};
        // Shares are taken of the full picture and not of its kept part, so the margins do not
        // shift the wave.
        Vec2 pushed = push({place.x / halfWidth - 1, place.y / halfHeight - 1});
        grid[i] = {world * Vec2{place.x + pushed.x * halfWidth, place.y + pushed.y * halfHeight},
                   frame().uv({kept.x + right * kept.width, kept.y + down * kept.height}), paint};
    }
    canvas.triangles(frame().texture.get(), grid.data(), grid.size(), kCells.data(), kCells.size(), blend());
}

/*
 * Distorts a picture by shifting where it is sampled, while the grid it is drawn on stays still.
 * update() ages the waves and drops those that reach their lifespan. draw() asks look() for each
 * grid point, and look() takes the summed shift of the running waves from push().
 */
#include "engine/draw/Ripple.h"

#include <cmath>
#include <numbers>

namespace {
constexpr float kCell = 16; // points between two places that are pushed
constexpr float kShade = 0.03f;
constexpr double kPushPerStrength = 4; // points
} // namespace

void Ripple::addWave(Wave wave)
{
    // push() divides by all three, so none may be zero or negative.
    for (double* size : {&wave.radius, &wave.lifespan, &wave.cycle}) *size = std::max(0.01, *size);
    waves_.push_back({wave});
}

void Ripple::update(double seconds)
{
    for (Running& running : waves_) running.passed += seconds;
    std::erase_if(waves_, [](const Running& running) { return running.passed >= running.wave.lifespan; });
}

Vec2 Ripple::push(Vec2 point) const
{
    Vec2 sum;
    for (const auto& [wave, passed] : waves_) {
        Vec2 away = point - wave.center;
        double distance = away.length();
        if (distance >= wave.radius || distance == 0) continue;
        double share = distance / wave.radius; // the waves reach the radius at half their life
        // With a radius of 800 and a lifespan of 2, a point 400 away starts to move after 0.5
        // seconds.
        double since = wave.kind == Kind::Rubber ? passed : passed - share * wave.lifespan / 2;
        if (since <= 0) continue;
        double height = wave.strength * kPushPerStrength * (1 - passed / wave.lifespan);
        if (wave.kind != Kind::Gel) height *= 1 - share;
        // Both ramps avoid a jump: one over the first cycle, one near the centre, where the
        // direction of the push flips. A point 8 away gets 8 / 32, a quarter of the height.
        height *= std::min(1.0, since / wave.cycle) * std::min(1.0, distance / (2 * kCell));
        height *= std::sin(2 * std::numbers::pi * since / wave.cycle);
        sum += away * static_cast<float>(height / distance);
    }
    return sum;
}

Vertex Ripple::look(Vec2 place, const Paint& paint) const
{
    Vec2 pushed = push(place), seen = place - pushed;
    // Places pushed over the edge repeat the border, so nothing beside the frame in its sheet
    // shows. Height is turned round because the frame counts from its upper edge.
    Vec2 shares{std::clamp(seen.x / width(), 0.0f, 1.0f), 1 - std::clamp(seen.y / height(), 0.0f, 1.0f)};
    Size picture = frame().size;
    // Light comes from above, so the slopes that face down lie in shade.
    float light = 1 - std::clamp(pushed.y * kShade, 0.0f, 0.4f);
    return {place,
            frame().uv({shares.x * picture.width, shares.y * picture.height}),
            {paint.r * light, paint.g * light, paint.b * light, paint.alpha, paint.grey}};
}

void Ripple::draw(Canvas& canvas, const Transform& world, const Paint& paint)
{
    if (waves_.empty() || !frame()) return Sprite::draw(canvas, world, paint);
    // Whole cells that end exactly at the edge: a width of 100 gives 6 cells of about 16.7 points.
    int across = std::max(1, static_cast<int>(width() / kCell)),
        up = std::max(1, static_cast<int>(height() / kCell));
    float wide = width() / static_cast<float>(across), high = height() / static_cast<float>(up);
    std::vector<Vertex> vertices;
    std::vector<uint16_t> corners;
    for (int row = 0; row <= up; ++row)
        for (int column = 0; column <= across; ++column) {
            // A row holds across + 1 points, so with 6 cells the point above 0 is 7.
            auto here = static_cast<int>(vertices.size()), above = here + across + 1;
            vertices.push_back(
                look({wide * static_cast<float>(column), high * static_cast<float>(row)}, paint));
            // Only now, since look() works in the node's own space.
            vertices.back().position = world * vertices.back().position;
            if (row == up || column == across) continue;
            for (int corner : {here, here + 1, above, above, here + 1, above + 1})
                corners.push_back(static_cast<uint16_t>(corner));
        }
    canvas.triangles(frame().texture.get(), vertices.data(), vertices.size(), corners.data(), corners.size());
}

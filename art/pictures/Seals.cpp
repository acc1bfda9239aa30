#include "art/pictures/Seals.h"
#include "art/pictures/Motifs.h"

#include <cairo.h>
#include <cmath>

namespace {

Shape sealEdge(const std::string& name, Vec2 center, double radius)
{
    auto isIn = [&](const char* folder) { return name.find(folder) != std::string::npos; };
    if (isIn("/Events/")) return shapes::star(center, radius * 1.03, radius * 0.82, 10, radius * 0.06);
    if (isIn("/Hidden/")) return shapes::star(center, radius, radius * 0.924, 8, radius * 0.04);
    if (isIn("/theme")) return shapes::circle(center, radius * 0.96);
    return shapes::star(center, radius, radius * 0.88, 20, radius * 0.03);
}

/// Turns the paper grey, and lightens it, since a tint can only darken.
void bleach(Paper& paper)
{
    cairo_surface_t* surface = cairo_get_target(paper.pen());
    cairo_surface_flush(surface);
    auto* pixels = reinterpret_cast<uint32_t*>(cairo_image_surface_get_data(surface));
    int count = cairo_image_surface_get_stride(surface) / 4 * cairo_image_surface_get_height(surface);
    for (uint32_t* pixel = pixels; pixel != pixels + count; ++pixel) {
        uint32_t alpha = *pixel >> 24, r = *pixel >> 16 & 255, g = *pixel >> 8 & 255, b = *pixel & 255;
        if (alpha == 0) continue;
        double light = (0.3 * r + 0.4 * g + 0.1 * b + 0.2 * std::max({r, g, b})) / alpha;
        light = std::pow(std::clamp((light - 0.12) * 1.5, 0.0, 1.0), 0.7);
        *pixel = alpha << 24 | static_cast<uint32_t>(light * alpha) * 0x010101;
    }
    cairo_surface_mark_dirty(surface);
}

} // namespace

void seals::seal(Paper& paper, const Picture& picture)
{
    bool isTinted = picture.colour.empty();
    Vec2 center = paper.area().center();
    float radius = static_cast<float>(std::min(picture.width, picture.height)) * 0.47f;
    Finish metal = isTinted ? silver() : gold();
    paper.draw(sealEdge(picture.name, center, radius),
               metal.withBevel(radius * 0.08).withRim(kRim, radius * 0.025));
    paper.draw(
        shapes::circle(center, radius * 0.74),
        finish(isTinted ? "#544E68 #2A2638" : picture.colour).withFall(0.9).withRim(kRim, radius * 0.03));

    Rect field = inset(paper.area(), center.x - radius * 0.56);
    bool hasMotif = motifs::has(picture.motif);
    if (hasMotif) motifs::paint(paper, picture.motif, field);
    if (!picture.words.empty()) {
        Rect foot{field.x, center.y + radius * 0.3f, field.width, radius * 0.4f};
        paper.draw(letters::fitted(picture.words, {kTitleFont, radius * 1.2}, hasMotif ? foot : field),
                   finish("white").withRim(kRim, radius * 0.05));
    }
    if (isTinted) bleach(paper);
}

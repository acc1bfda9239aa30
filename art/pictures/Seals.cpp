/*
 * Paints a seal from back to front: a metal edge, a coloured disc if there is a colour, then the
 * motif and the words. All sizes are shares of one radius, taken from the picture's shorter side,
 * so a seal keeps its proportions at any size.
 */
#include "art/pictures/Seals.h"
#include "art/pictures/Motifs.h"

namespace {

Shape sealEdge(const std::string& name, Vec2 center, double radius)
{
    auto isIn = [&](const char* folder) { return name.find(folder) != std::string::npos; };
    // The widest edge: at a side of 100 the radius is 47 and this reaches 48.4, still within the
    // 50 to the border.
    if (isIn("/Events/")) return shapes::star(center, radius * 1.03, radius * 0.82, 10, radius * 0.06);
    if (isIn("/Hidden/")) return shapes::star(center, radius, radius * 0.924, 8, radius * 0.04);
    if (isIn("/theme")) return shapes::circle(center, radius * 0.96);
    return shapes::star(center, radius, radius * 0.88, 20, radius * 0.03);
}

} // namespace

void seals::seal(Paper& paper, const Picture& picture)
{
    bool isOpen = picture.colour.empty();
    Vec2 center = paper.area().center();
    float radius = static_cast<float>(std::min(picture.width, picture.height)) * 0.47f;
    Shape edge = sealEdge(picture.name, center, radius);
    // Without a colour the middle is cut out, exactly where the disc would lie.
    if (isOpen) edge = shapes::without(edge, shapes::circle(center, radius * 0.74));
    Finish metal = isOpen ? silver() : gold();
    paper.draw(edge, metal.withBevel(radius * 0.08).withRim(kRim, radius * 0.025));
    if (!isOpen)
        paper.draw(shapes::circle(center, radius * 0.74),
                   finish(picture.colour).withFall(0.9).withRim(kRim, radius * 0.03));

    // In a square picture this leaves a field 1.12 radii wide around the middle: 52.6 at a side of
    // 100.
    Rect field = inset(paper.area(), center.x - radius * 0.56);
    // Asked first because paint() throws for an unknown motif. The answer also places the words:
    // at the foot below a motif, else over the whole field.
    bool hasMotif = motifs::has(picture.motif);
    if (hasMotif) motifs::paint(paper, picture.motif, field);
    if (picture.words.empty()) return;
    Rect foot{field.x, center.y + radius * 0.3f, field.width, radius * 0.4f};
    paper.draw(letters::fitted(picture.words, {kTitleFont, radius * 1.2}, hasMotif ? foot : field),
               finish("white").withRim(kRim, radius * 0.05));
}

/*
 * Paints buttons, discs and checkboxes in layers from the back to the front: a metal edge, a
 * coloured face, then the motif or words. Sizes derive from the picture's height or its shorter
 * side within limits, so that small ones keep a visible edge and large ones don't get a clumsy
 * one. Buttons and discs take their state into account through the finish of face and edge, which
 * the label's outline follows as well.
 */
#include "art/pictures/Buttons.h"
#include "art/pictures/Motifs.h"

#include <algorithm>

namespace {

// A disabled button is grey whatever its colour. A pressed one has each stop of its ramp mixed
// with a dark tint, which keeps the course of the gradient.
Finish faceOf(const Picture& picture)
{
    if (picture.state == Picture::State::Disabled) return finish("grey");
    Finish face = finish(picture.colour.empty() ? "violet" : picture.colour);
    if (picture.state == Picture::State::Down)
        for (Ramp::Stop& stop : face.ramp.stops) stop.tint = stop.tint.mixed(tint(0x140B2E), 0.22);
    return face;
}

Finish edgeOf(const Picture& picture)
{
    return picture.state == Picture::State::Disabled ? silver().withFall(0.3) : gold();
}

/// White or gold on the button's face, with an outline of its own dark shade.
void label(Paper& paper, const Picture& picture, const Finish& face, Rect room)
{
    double rim = std::clamp(picture.height * 0.04, 1.2, 3.0);
    // The outline comes from the face as the state has left it, so a disabled button's words have
    // a grey shade around them and not that of its colour.
    Finish white = finish("white")
                       .withFall(0.3)
                       .withRim(face.ramp.at(0).mixed(kRim, 0.35), rim)
                       .withShadow(rim * 0.8, rim * 0.6, 0.35);
    paper.draw(letters::fitted(picture.words, {"Lato-Black.ttf", picture.height * 0.46, 0.4}, room), white);
}

} // namespace

namespace buttons {

void button(Paper& paper, const Picture& picture)
{
    float w = static_cast<float>(picture.width), h = static_cast<float>(picture.height);
    float edge = std::clamp(h * 0.055f, 2.f, 5.f), margin = std::clamp(h * 0.05f, 2.f, 5.f);
    // More room stays free below than above: at a height of 100 the margin is 5, with 2.5 above
    // the box and 7 below it.
    Rect outer{margin * 0.8f, margin * 0.5f, w - margin * 1.6f, h - margin * 1.9f};
    // Up to a height of 130 the ends are half circles; taller buttons get corners of at most 36.
    double corner = std::min(outer.height / 2.0, h > 130 ? 36.0 : 1000.0);
    // The rounding must end within the corners that a nine-slice keeps, or it would be stretched.
    // An inset of 30 with a margin of 5 allows 25; an inset of 0 sets no limit.
    for (double inset : {picture.insetX, picture.insetY})
        if (inset > 0) corner = std::min(corner, inset - margin);
    Finish face = faceOf(picture);
    paper.draw(
        shapes::box(outer, corner),
        edgeOf(picture).withBevel(edge * 0.7).withRim(kRim, 1.2).withShadow(margin, margin * 0.7, 0.55));
    Rect inner{outer.x + edge, outer.y + edge, outer.width - 2 * edge, outer.height - 2 * edge};
    // A thicker lower side, as if the face stood out.
    paper.draw(shapes::box(inner, corner - edge), flat(face.ramp.at(0.02)));
    // The face ends 4.5 points earlier at a height of 100, so that much of the darker box behind
    // it shows below.
    Rect top = inner;
    top.height -= h * 0.045f;
    paper.draw(shapes::box(top, corner - edge), face.withBevel(h * 0.12).withGloss(0.62).withFall(0.7));
    Rect room{top.x + h * 0.25f, top.y + h * 0.1f, top.width - h * 0.5f, top.height - h * 0.2f};
    if (!picture.motif.empty()) {
        // Half the width is the limit, so that a motif on a narrow button leaves room for words.
        float icon = std::min(top.height * 0.78f, top.width * 0.5f);
        bool alone = picture.words.empty();
        motifs::paint(paper, picture.motif,
                      {alone ? top.center().x - icon / 2 : room.x - icon * 0.1f, top.center().y - icon / 2,
                       icon, icon});
        // Beside words the motif stands at the left, and the words get what remains of the room.
        if (!alone) {
            room.x += icon;
            room.width -= icon;
        }
    }
    if (!picture.words.empty()) label(paper, picture, face, room);
}

// The motif takes precedence, and words are drawn only without one. The centre sits 2% of the size
// above the middle, which leaves more room below the disc.
void disc(Paper& paper, const Picture& picture)
{
    float size = static_cast<float>(std::min(picture.width, picture.height)), radius = size * 0.46f;
    Vec2 center{static_cast<float>(picture.width / 2), static_cast<float>(picture.height / 2 - size * 0.02)};
    float edge = std::clamp(size * 0.06f, 1.5f, 6.f);
    Finish face = faceOf(picture);
    paper.draw(shapes::circle(center, radius), edgeOf(picture)
                                                   .withBevel(edge * 0.7)
                                                   .withRim(kRim, std::min(1.2f, size * 0.02f))
                                                   .withShadow(size * 0.04, size * 0.025));
    paper.draw(shapes::circle(center, radius - edge),
               face.withBevel(size * 0.13).withGloss(0.55).withFall(0.7));
    // A square of this side just fits within the face: at a size of 100 the face has a radius of
    // 40, and the corners of the square are 39.7 from the centre.
    float icon = radius * 1.22f;
    Rect box{center.x - icon / 2, center.y - icon / 2, icon, icon};
    if (!picture.motif.empty())
        motifs::paint(paper, picture.motif, box);
    else if (!picture.words.empty())
        label(paper, picture, face, box);
}

// A disc with defaults: a cross on red, unless the picture brings its own motif or colour. Words
// are not shown.
void close(Paper& paper, const Picture& picture)
{
    Picture cross = picture;
    if (cross.motif.empty()) cross.motif = "cross";
    cross.words.clear();
    if (cross.colour.empty()) cross.colour = "red";
    disc(paper, cross);
}

void checkbox(Paper& paper, const Picture& picture)
{
    float size = static_cast<float>(std::min(picture.width, picture.height)), margin = size * 0.08f;
    Rect box{margin, margin, size - 2 * margin, size - 2 * margin};
    paper.draw(shapes::box(box, size * 0.2), gold().withBevel(size * 0.04).withRim(kRim, 1));
    Rect field{box.x + size * 0.07f, box.y + size * 0.07f, box.width - size * 0.14f,
               box.height - size * 0.14f};
    paper.draw(shapes::box(field, size * 0.14),
               smooth(tint(0x2C1458), tint(0x4A2890)).withInner(tint(0x05010E, 0.7), size * 0.14));
    // The motif is larger than the field, so a tick may reach over the golden edge. At a size of
    // 50 the field is 35 wide and the motif 50. Without a motif the box stays empty.
    if (!picture.motif.empty()) motifs::paint(paper, picture.motif, {0, -margin * 0.5f, size, size});
}

} // namespace buttons

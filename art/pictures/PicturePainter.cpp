/*
 * Paints a picture by the function that a table holds for its role. paint() makes the paper, lets
 * a picture's own SVG text go before the role, and otherwise hands paper and picture to the
 * function found. Collages and smeared pictures call paint() again for their parts, each on a
 * paper of its own, so pictures can be nested.
 */
#include "art/pictures/PicturePainter.h"
#include "art/Drawing.h"
#include "art/pictures/Boards.h"
#include "art/pictures/Buttons.h"
#include "art/pictures/Frames.h"
#include "art/pictures/Lights.h"
#include "art/pictures/Motifs.h"
#include "art/pictures/Seals.h"
#include "art/pictures/Signs.h"

#include <algorithm>
#include <map>
#include <stdexcept>

namespace {

void icon(Paper& paper, const Picture& picture)
{
    // 3% of the shorter side, kept between 1 and 5: a side of 100 gives 3, one of 200 stops at 5.
    double margin = std::clamp(std::min(picture.width, picture.height) * 0.03, 1.0, 5.0);
    Rect box = inset(paper.area(), margin);
    motifs::paint(paper, picture.motif, box, picture.colour);
    if (picture.words.empty()) return;
    // The words come after the motif and lie over it, in a band about a third as high as the box.
    float h = box.height * 0.34f;
    double rim = std::clamp(h * 0.08, 1.0, 4.0);
    paper.draw(letters::fitted(picture.words, {"Lato-Black.ttf", h},
                               {box.x, box.top() - h * 1.05f, box.width, h * 0.9f}),
               finish("white").withRim(kRim, rim));
}

/// A motif in a light of its own, for the one thing that a screen is about.
void hero(Paper& paper, const Picture& picture)
{
    lights::rays(paper, picture);
    double margin = std::min(picture.width, picture.height) * 0.14;
    motifs::paint(paper, picture.motif, inset(paper.area(), margin), picture.colour);
}

void drawing(Paper& paper, const Picture& picture)
{
    motifs::paintPart(paper, picture.motif, paper.area(), picture.colour);
}

// Parts are painted in their order, so later ones cover earlier ones. Places are counted from the
// middle: a part 50 wide with atX 10 starts at (200 - 50) / 2 + 10 = 85 in a whole 200 wide. atY
// is subtracted because it counts upwards, while the paper's y runs down.
void collage(Paper& paper, const Picture& picture)
{
    for (const Picture& part : picture.parts)
        paper.place(picturePainter::paint(part),
                    {static_cast<float>((picture.width - part.width) / 2 + part.atX),
                     static_cast<float>((picture.height - part.height) / 2 - part.atY)});
}

void fill(Paper& paper, const Picture& picture)
{
    Finish colour = finish(picture.colour.empty() ? "light" : picture.colour);
    // Black is taken literally; other colours come from a point at 0.6 on the ramp of their
    // finish.
    Tint tint = picture.colour == "black" ? ::tint(0x000000) : colour.ramp.at(0.6);
    paper.draw(shapes::box(paper.area()), flat(tint));
}

/// What a clip shows through: whole inside, nothing outside.
void stencil(Paper& paper, const Picture& picture)
{
    // Half the shorter side at most, and for a nine-slice no more than insetX, so that the
    // rounding stays within the corner that is kept. A slice of 200 by 80 with insetX 12 gets 12.
    double corner =
        std::min({picture.width, picture.height, picture.sliced() ? 2 * picture.insetX : 1e9}) / 2;
    bool isRound = picture.width == picture.height;
    // Equal sides keep the full corner, so 80 by 80 without insets gets 40 and becomes a circle.
    // Other shapes stop at 20.
    paper.draw(shapes::box(paper.area(), isRound ? corner : std::min(corner, 20.0)), flat(tint(0xFFFFFF)));
}

/// The part at half its size, drawn out up and down by what the height has left. Sheets that lie half a way
/// apart are laid on each other, then half of that, and so on.
void smeared(Paper& paper, const Picture& picture)
{
    // Throws if there is no part.
    const Picture& part = picture.parts.at(0);
    Paper drawn(picture.width, picture.height);
    // The height that the halved part leaves free. A symbol 100 high in a picture 68 high leaves
    // 18, so it starts at 9, in the middle.
    double way = picture.height - part.height / 2;
    drawn.place(picturePainter::paint(part), {0, static_cast<float>(way / 2)}, 0.5);
    // With 18 left, the shifts are 4.5, 2.25, 1.125, 0.56 and 0.28. Each pass doubles the copies,
    // 32 in the end, and together the shifts stay just under 9, so the smear does not leave the
    // paper.
    for (double shift = way / 4; shift > 0.2; shift /= 2) {
        Paper next(picture.width, picture.height);
        // The two copies have half strength and must add up to the whole. Laid over each other in
        // the usual way, they would reach only three quarters where both are opaque.
        cairo_set_operator(next.pen(), CAIRO_OPERATOR_ADD);
        for (double side : {-shift, shift}) next.place(drawn, {0, static_cast<float>(side)}, 1, 0.5);
        drawn = std::move(next);
    }
    paper.place(drawn, {});
}

// Gives the role an entry, so that such a picture stays empty instead of failing as unknown.
void blank(Paper&, const Picture&) {}

using Paint = void (*)(Paper&, const Picture&);

// The one list of roles: paint() looks them up here and roles() reports them from here, so a new
// role needs only an entry. "tab" and "button" share a painter.
const std::map<std::string, Paint>& painters()
{
    static const std::map<std::string, Paint> painters = {
        {"panel", frames::panel},
        {"plate", frames::plate},
        {"card", frames::card},
        {"frame", frames::frame},
        {"bubble", frames::bubble},
        {"title", signs::title},
        {"words", signs::words},
        {"reels", boards::reels},
        {"poster", boards::poster},
        {"logo", signs::logo},
        {"symbol", signs::symbol},
        {"tag", signs::tag},
        {"line", frames::line},
        {"track", frames::track},
        {"bar", frames::bar},
        {"button", buttons::button},
        {"tab", buttons::button},
        {"disc", buttons::disc},
        {"close", buttons::close},
        {"checkbox", buttons::checkbox},
        {"icon", icon},
        {"hero", hero},
        {"seal", seals::seal},
        {"drawing", drawing},
        {"collage", collage},
        {"glow", lights::glow},
        {"rays", lights::rays},
        {"spark", lights::spark},
        {"confetti", lights::confetti},
        {"sweep", lights::sweep},
        {"shadow", lights::shadow},
        {"ring", lights::ring},
        {"badge", lights::badge},
        {"spinner", lights::spinner},
        {"background", lights::background},
        {"curtain", lights::curtain},
        {"fill", fill},
        {"stencil", stencil},
        {"smeared", smeared},
        {"blank", blank},
    };
    return painters;
}

} // namespace

namespace picturePainter {

std::vector<std::string> roles()
{
    std::vector<std::string> names;
    for (const auto& [name, paint] : painters()) names.push_back(name);
    return names;
}

Paper paint(const Picture& picture)
{
    // The area decides, not the longer side: 300 by 300 and 1000 by 80 still get 2, 400 by 300
    // gets 1.
    bool isLarge = picture.width * picture.height > 300 * 300;
    Paper paper(picture.width, picture.height, isLarge ? 1 : 2);
    // The role is not looked up here, so a picture with SVG text may have an unknown one.
    if (!picture.drawing.empty()) {
        Drawing(picture.drawing).paint(paper, paper.area());
        return paper;
    }
    auto found = painters().find(picture.role);
    if (found == painters().end())
        throw std::runtime_error(picture.name + ": there is no role " + picture.role);
    found->second(paper, picture);
    return paper;
}

} // namespace picturePainter

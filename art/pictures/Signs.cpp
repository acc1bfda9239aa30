/*
 * Paints lettering on a given paper, from ribbon headlines to the small flags in corners. The
 * painters keep no state and don't call one another. Colours come from the picture, or from a
 * scheme or a fixed default where it names none, and nearly all measures follow from its size.
 * Painting goes from back to front, so the order of the draw calls decides what covers what. Rims,
 * grown outlines and shadows reach beyond the letters, which is why letters are fitted into inset
 * boxes.
 */
#include "art/pictures/Signs.h"
#include "art/pictures/Scheme.h"
#include "engine/core/Text.h"

#include <algorithm>

namespace {

/// A name on one line or, where that gives larger letters, on two.
std::vector<std::string> linesFor(const Picture& picture)
{
    std::vector<std::string> lines = split(picture.words, '\n');
    // Looks for the space nearest the middle; on a tie the earlier one wins. "THE BIG WIN" has 11
    // characters and its middle at 5, with spaces at 3 and 7, both 2 away, so it breaks into "THE"
    // and "BIG WIN".
    size_t middle = picture.words.size() / 2, before = picture.words.rfind(' ', middle),
           after = picture.words.find(' ', middle);
    size_t gap =
        before == std::string::npos || (after != std::string::npos && after - middle < middle - before)
            ? after
            : before;
    // Takes a letter to be 0.65 of its height wide. Eleven characters at a height of 200 would
    // need 1430, more than twice a width of 400, so they go on two lines. Words that already hold
    // a line break keep their own lines.
    bool isLong = 0.65 * static_cast<double>(picture.words.size()) * picture.height > 2 * picture.width;
    if (lines.size() == 1 && gap != std::string::npos && isLong)
        lines = {picture.words.substr(0, gap), picture.words.substr(gap + 1)};
    return lines;
}

} // namespace

namespace signs {

void title(Paper& paper, const Picture& picture)
{
    const Scheme& scheme = Scheme::find(picture.name);
    Finish cloth = finish(picture.colour.empty() ? scheme.ribbon : picture.colour);
    float w = static_cast<float>(picture.width), h = static_cast<float>(picture.height);
    // At 600 by 100 the tail is min(78, 90) = 78, the drop 14 and the bottom 82. The limit by
    // height keeps the tails of a very wide ribbon from growing long.
    float tail = std::min(w * 0.13f, h * 0.9f), drop = h * 0.14f, bottom = h * 0.82f;
    auto fold = [&](float side) { // left: 1, right: -1, mirrored about the middle
        auto at = [&](float x, float y) { return Vec2{side > 0 ? x : w - x, y}; };
        // The last point is the notch, cut in from the outer edge about halfway up the tail.
        paper.draw(
            shapes::polygon({at(3, 4 + drop), at(tail * 1.3f, 4 + drop), at(tail * 1.3f, bottom + drop - 2),
                             at(3, bottom + drop - 2), at(tail * 0.38f, (bottom + 2 * drop) / 2)}),
            cloth.withFall(0.9).withBevel(2).withRim(kRim, 1.5));
        // The darkest tone of the cloth makes this triangle look like the underside of the fold,
        // between the band's lower edge and the tail.
        paper.draw(shapes::polygon({at(tail * 0.8f, bottom), at(tail * 1.3f, bottom),
                                    at(tail * 1.3f, bottom + drop - 2)}),
                   flat(cloth.ramp.at(0)));
    };
    fold(1);
    fold(-1);
    // The band begins at 0.8 of a tail while the tails reach in to 1.3, so it has to be painted
    // after both folds to cover their inner ends.
    Rect band{tail * 0.8f, 3, w - tail * 1.6f, bottom - 3};
    paper.draw(shapes::box(band, 5), gold().withFall(0.4).withBevel(2).withRim(kRim, 1.5).withShadow(3, 2));
    float seam = std::clamp(h * 0.045f, 2.f, 5.f);
    // Only the top and bottom are narrowed, so the gold beneath shows as two seams and not at the
    // sides.
    Rect cloths{band.x, band.y + seam, band.width, band.height - 2 * seam};
    paper.draw(shapes::box(cloths, 2), cloth.withFall(0.75).withInner(cloth.ramp.at(0).faded(0.5), h * 0.12));
    // Without words the ribbon stays bare.
    if (picture.words.empty()) return;
    double rim = std::clamp(h * 0.035, 1.5, 4.0);
    paper.draw(letters::fitted(
                   picture.words, {kTitleFont, h * 0.62, h * 0.02},
                   inset({cloths.x + h * 0.1f, cloths.y, cloths.width - h * 0.2f, cloths.height}, h * 0.12)),
               gold().withBevel(h * 0.035).withRim(tint(0x4A1008), rim).withShadow(rim, rim));
}

void words(Paper& paper, const Picture& picture)
{
    constexpr size_t kMostInCapitals = 3;
    double lines = static_cast<double>(split(picture.words, '\n').size());
    // Line breaks count as spaces here, so four words are a sentence however they are spread over
    // lines.
    bool isSentence = split(replaceAll(picture.words, "\n", " "), ' ').size() > kMostInCapitals;
    // The letters of a sentence leave room for what hangs below the line.
    Typeface font = isSentence ? Typeface{"Lato-Black.ttf", 0.8 * picture.height / lines}
                               : Typeface{kTitleFont, picture.height, picture.height * 0.03};
    // Rim and bevel follow the height of one line in a sentence. Two lines in a height of 120 give
    // 60 and a rim of 3.
    double tall = isSentence ? picture.height / lines : picture.height;
    double rim = std::clamp(tall * 0.05, 1.5, 5.0);
    // Leaves room around the letters for the rim and for the shadow, which is as large as the rim.
    Rect box = inset(paper.area(), rim * 2.4);
    bool isGold = picture.colour.empty() || picture.colour == "gold";
    Finish face = isGold ? gold() : finish(picture.colour);
    paper.draw(letters::fitted(picture.words, font, box), face.withBevel(std::max(1.0, tall * 0.05))
                                                              .withRim(isGold ? tint(0x4A1A08) : kRim, rim)
                                                              .withShadow(rim, rim));
}

void logo(Paper& paper, const Picture& picture)
{
    const Scheme& scheme = Scheme::find(picture.name);
    Finish face = finish(picture.colour.empty() ? scheme.accent : picture.colour);
    std::vector<std::string> lines = linesFor(picture);
    // Outline measures follow the height of one line, so a logo on two lines gets thinner edges. A
    // height of 200 on two lines gives 100 for each and a unit of 3.
    float tall = static_cast<float>(picture.height) / static_cast<float>(lines.size()), line = tall * 0.03f;
    // The size of 100 only sets the proportions of letters, spacing and arch; the finished shape
    // is then fitted into its box.
    Typeface font{kTitleFont, 100, 4};
    for (size_t i = 0; i < lines.size(); ++i) {
        // The first line bends upwards, as a sign above a gate does.
        double arch = i == 0 && lines[i].size() > 4 ? letters::measure(lines[i], font).width * 0.05 : 0;
        Rect box =
            inset({0, static_cast<float>(i) * tall, static_cast<float>(picture.width), tall}, line * 3.4);
        Shape words = shapes::fitted(letters::words(lines[i], font, {}, arch), box);
        // Three layers of one shape, the widest first. With a unit of 3 the dark one grows by 7.8
        // and the gold one by 5.1, which leaves a dark edge of 2.7 around the gold. The inset of
        // 10.2 above holds both.
        paper.draw(words, flat(kRim)
                              .withGrow(line * 2.6)
                              .withGlow(scheme.glow.faded(0.7), line * 2)
                              .withShadow(line, line, 0.6));
        paper.draw(words, gold().withGrow(line * 1.7).withBevel(line * 1.4));
        paper.draw(
            words,
            face.withBevel(tall * 0.05).withGloss(0.45).withFall(0.9).withRim(face.ramp.at(0), line * 0.4));
    }
}

void symbol(Paper& paper, const Picture& picture)
{
    // The shorter side rules, so a symbol keeps its proportions on a paper that isn't square. At
    // 100 the letter is inset by 12, and the gold edge takes 4.5 of that.
    double size = std::min(picture.width, picture.height), line = size * 0.045;
    Finish face = finish(picture.colour.empty() ? "red" : picture.colour);
    Shape letter = shapes::fitted(letters::words(picture.words, {kTitleFont, 100}, {}),
                                  inset(paper.area(), size * 0.12));
    // The coloured letter is set into a rounded gold edge.
    paper.draw(letter, gold()
                           .withGrow(line)
                           .withBevel(line)
                           .withRim(tint(0x2A1038), size * 0.016)
                           .withShadow(size * 0.035, size * 0.03));
    paper.draw(
        letter,
        face.withBevel(size * 0.07).withGloss(0.45).withFall(0.8).withRim(face.ramp.at(0), line * 0.3));
}

void tag(Paper& paper, const Picture& picture)
{
    Rect body = inset(paper.area(), 3);
    Finish cloth = finish(picture.colour.empty() ? "red" : picture.colour);
    // A low flag gets fully round ends: a body 24 high has a radius of 12. From a height of 28 on
    // the radius stays at 14.
    paper.draw(shapes::box(body, std::min(body.height / 2.0, 14.0)),
               cloth.withBevel(3).withGloss(0.35).withRim(tint(0xFFE08A), 1.2).withRim(kRim, 1));
    if (!picture.words.empty())
        paper.draw(letters::fitted(picture.words, {"Lato-Black.ttf", body.height * 0.8},
                                   inset(body, body.height * 0.18)),
                   finish("white").withRim(cloth.ramp.at(0), 1.5));
}

} // namespace signs

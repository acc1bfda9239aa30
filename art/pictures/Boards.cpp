/*
 * Composes large pictures from the painters of frames, lights, motifs and signs. Parts with a size
 * of their own are painted on a separate paper and then placed on the whole, and what is painted
 * later covers what came before, so the order of the steps is part of the design.
 */
#include "art/pictures/Boards.h"
#include "art/pictures/Frames.h"
#include "art/pictures/Lights.h"
#include "art/pictures/Motifs.h"
#include "art/pictures/Scheme.h"
#include "art/pictures/Signs.h"

#include <algorithm>

namespace {

// Keeps the name, colour, words and all else of the whole, so that the part is painted in the same
// scheme, and changes only the size.
Picture part(const Picture& whole, double width, double height)
{
    Picture picture = whole;
    picture.width = width;
    picture.height = height;
    return picture;
}

} // namespace

namespace boards {

void reels(Paper& paper, const Picture& picture)
{
    const Scheme& scheme = Scheme::find(picture.colour.empty() ? picture.name : picture.colour);
    // Empty words or words that are no number read as 0, which becomes one column and keeps the
    // division below valid.
    int columns = std::max(1, std::atoi(picture.words.c_str()));
    float w = static_cast<float>(picture.width), h = static_cast<float>(picture.height),
          column = w / static_cast<float>(columns);
    Tint dark = scheme.panel.at(0).mixed(tint(0x0A0418), 0.55), light = scheme.panel.at(0.6);
    for (int i = 0; i < columns; ++i) {
        // Each strip is a drum: lit in the middle, dark where it turns away.
        Shape strip = shapes::box({static_cast<float>(i) * column + 1.5f, 0, column - 3, h}, 4);
        paper.wash(strip,
                   {{{0, dark.mixed(tint(0x0A0418), 0.6)},
                     {0.25, dark},
                     {0.5, light},
                     {0.75, dark},
                     {1, dark.mixed(tint(0x0A0418), 0.6)}}},
                   0, h);
    }
    // Dividers come after the strips to cover the gaps between them. With five columns on a width
    // of 1000, the first gap runs from 198.5 to 201.5 and its divider from 198 to 202.
    for (int i = 1; i < columns; ++i) {
        Picture line = part(picture, 4, h);
        Paper divider(line.width, line.height);
        frames::line(divider, line);
        paper.place(divider, {static_cast<float>(i) * column - 2, 0});
    }
}

void poster(Paper& paper, const Picture& picture)
{
    const Scheme& scheme = Scheme::find(picture.name);
    float w = static_cast<float>(picture.width), h = static_cast<float>(picture.height);
    // Its corners hide below the frame.
    float margin = 2 + 0.9f * std::clamp(std::min(w, h) * 0.06f, 3.f, 16.f);
    // The margin follows the edge width in frames::frame: a side of 400 has an edge of 16, which
    // covers 3 to 19, and the scene starts at 16.4, beneath it. If one formula changes, the other
    // must too.
    Paper scene(w - 2 * margin, h - 2 * margin, 1);
    lights::background(scene, part(picture, scene.width(), scene.height()));
    paper.place(scene, {margin, margin});

    float sign = picture.words.empty() ? 0 : h * 0.3f, icon = std::min(w * 0.66f, (h - sign) * 0.74f);
    Vec2 center{w / 2, (h - sign) / 2 + margin * 0.4f};
    paper.shineAt(center, icon * 0.85, scheme.glow.faded(0.8));
    if (!picture.motif.empty())
        motifs::paint(paper, picture.motif, {center.x - icon / 2, center.y - icon / 2, icon, icon});
    frames::frame(paper, picture);
    if (picture.words.empty()) return;
    Picture name = part(picture, w * 0.92, sign);
    Paper words(name.width, name.height);
    signs::logo(words, name);
    paper.place(words, {w * 0.04f, h - sign - margin * 0.8f});
}

} // namespace boards

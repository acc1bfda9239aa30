#include "art/cards/SetPictures.h"
#include "art/pictures/Motifs.h"

#include <cmath>
#include <map>
#include <mutex>
#include <numbers>

namespace {

constexpr float kMotifSize = 200, kSceneSize = 630;
constexpr int kFirstGolden = 7;

struct Spot {
    Vec2 place;
    float size;
};
/// The golden cards stand on clouds, the others in two rows on the ground.
constexpr Spot kSpots[SetPictures::kCards] = {{{-205, -40}, 140},  {{0, -25}, 140},  {{205, -40}, 140},
                                              {{-190, -205}, 165}, {{0, -190}, 165}, {{190, -205}, 165},
                                              {{-115, 160}, 185},  {{115, 175}, 185}};

/// Each motif is painted once, for all the sets that show it.
const Paper& paintedMotif(const std::string& name)
{
    struct Painted {
        std::once_flag once;
        Paper paper{kMotifSize, kMotifSize};
    };
    static std::mutex mutex;
    static std::map<std::string, Painted> all;
    std::unique_lock lock(mutex);
    Painted& painted = all[name];
    lock.unlock();
    std::call_once(painted.once, [&] {
        Paper large(kMotifSize, kMotifSize);
        motifs::paint(large, name, inset(large.area(), 4));
        painted.paper = Paper(kMotifSize, kMotifSize, 1);
        painted.paper.place(large, {});
    });
    return painted.paper;
}

void placeMotif(Paper& paper, const std::string& name, Vec2 middle, float size)
{
    paper.place(paintedMotif(name), middle - Vec2{size / 2, size / 2}, size / kMotifSize);
}

void groundShadow(Paper& paper, Vec2 middle, float width)
{
    cairo_t* pen = paper.pen();
    cairo_save(pen);
    cairo_translate(pen, middle.x, middle.y);
    cairo_scale(pen, width / 2, width / 12);
    cairo_arc(pen, 0, 0, 1, 0, 2 * std::numbers::pi);
    cairo_set_source_rgba(pen, kRim.r, kRim.g, kRim.b, 0.3);
    cairo_fill(pen);
    cairo_restore(pen);
}

/// What a motif in the sky stands on: a row of puffs, above a darker one.
void cloudSeat(Paper& paper, Vec2 middle, float width)
{
    cairo_t* pen = paper.pen();
    for (auto [shade, drop] : {std::pair{tint(0xB9B2E6), 6}, std::pair{tint(0xFFFFFF), 0}}) {
        for (int puff = -2; puff <= 2; ++puff) {
            cairo_new_sub_path(pen);
            cairo_arc(pen, middle.x + puff * width * 0.19, middle.y + drop,
                      width * (0.14 - 0.008 * puff * puff - 0.01 * std::abs(puff)), 0, 2 * std::numbers::pi);
        }
        cairo_set_source_rgb(pen, shade.r, shade.g, shade.b);
        cairo_fill(pen);
    }
}

void goldenRays(Paper& paper, Vec2 middle)
{
    constexpr int kRays = 12;
    cairo_t* pen = paper.pen();
    for (int ray = 0; ray < kRays; ++ray) {
        double angle = 2 * std::numbers::pi * ray / kRays;
        cairo_move_to(pen, middle.x, middle.y);
        cairo_arc(pen, middle.x, middle.y, paper.height(), angle, angle + std::numbers::pi / kRays);
    }
    cairo_save(pen);
    cairo_clip(pen);
    paper.shineAt(middle, paper.height() * 0.8, tint(0xFFB428));
    cairo_restore(pen);
}

/// Room for a square whose middle lies `offset` beside the paper's; y of the offset points up.
Paper paperAround(float size, Vec2 offset)
{
    return Paper(2 * std::ceil(size / 2 + std::abs(offset.x)), 2 * std::ceil(size / 2 + std::abs(offset.y)),
                 1);
}

Vec2 besideMiddle(const Paper& paper, Vec2 offset)
{
    return paper.area().center() + Vec2{offset.x, -offset.y};
}

} // namespace

Paper SetPictures::card(int card) const
{
    Paper paper(224, 240, 1);
    landscape.paint(paper, paper.area(), 0.66, number * 10 + card);
    Vec2 middle{112, 126};
    if (card >= kFirstGolden) goldenRays(paper, middle);
    groundShadow(paper, {middle.x, 212}, 140);
    placeMotif(paper, motifs[card - 1], middle, 172);
    return paper;
}

Paper SetPictures::thumbnail() const
{
    constexpr double kSize = 260, kCorner = 30, kQuarter = std::numbers::pi / 2;
    Paper paper(kSize, kSize, 1);
    for (int corner = 0; corner < 4; ++corner)
        cairo_arc(paper.pen(), corner == 0 || corner == 3 ? kSize - kCorner : kCorner,
                  corner < 2 ? kSize - kCorner : kCorner, kCorner, corner * kQuarter,
                  (corner + 1) * kQuarter);
    cairo_clip(paper.pen());
    landscape.paint(paper, paper.area(), 0.62, number * 10);
    placeMotif(paper, motifs[7], {130, 112}, 160);
    placeMotif(paper, motifs[0], {54, 186}, 92);
    placeMotif(paper, motifs[1], {206, 186}, 92);
    return paper;
}

Vec2 SetPictures::placeOf(int card)
{
    return kSpots[card - 1].place;
}

Paper SetPictures::scene(Vec2 shownAt) const
{
    Vec2 offset = Vec2{} - shownAt;
    Paper paper = paperAround(kSceneSize, offset);
    Vec2 middle = besideMiddle(paper, offset);
    Rect box{std::round(middle.x - kSceneSize / 2), std::round(middle.y - kSceneSize / 2), kSceneSize,
             kSceneSize};
    cairo_rectangle(paper.pen(), box.x, box.y, box.width, box.height);
    cairo_clip(paper.pen());
    landscape.paint(paper, box, 0.5, number * 10 + 9);
    return paper;
}

Paper SetPictures::decoration(int card, Vec2 shownAt) const
{
    auto [place, size] = kSpots[card - 1];
    Paper paper = paperAround(size * 1.3f, place - shownAt);
    Vec2 middle = besideMiddle(paper, place - shownAt);
    if (card >= kFirstGolden) {
        paper.shineAt(middle, size * 0.57, tint(0xFFE08A, 0.7));
        cloudSeat(paper, middle + Vec2{0, size * 0.44f}, size * 1.2f);
    } else {
        groundShadow(paper, middle + Vec2{0, size * 0.48f}, size * 0.8f);
    }
    placeMotif(paper, motifs[card - 1], middle, size);
    return paper;
}

Paper SetPictures::sparkles() const
{
    Paper paper(44, 44);
    paper.draw(shapes::star({18, 20}, 15, 4, 4), flat(landscape.light));
    paper.draw(shapes::star({34, 34}, 8, 2, 4), flat(landscape.light));
    return paper;
}

/*
 * Puts the pictures of a set together from a landscape, a landmark and motifs. Motifs and
 * landmarks are painted once, kept for the whole run and shared by all threads; the pictures just
 * place them, scaled. kSpots ties the scene to its decorations: scene leaves a pale shape at each
 * spot, and decoration puts the full motif there at the same size. Spots have y pointing up while
 * Cairo has it pointing down, so it is flipped wherever a spot turns into a point on paper.
 */
#include "art/cards/SetPictures.h"
#include "art/pictures/Motifs.h"

#include <cmath>
#include <map>
#include <memory>
#include <mutex>
#include <numbers>

namespace {

// Motifs are kept at this size, and placeMotif scales from it: a size of 172 is a scale of 0.86.
constexpr float kMotifSize = 200, kSceneSize = 630;
constexpr Size kLandmarkSize{350, 400}; // its foot is at the lower edge
// Cards 7 and 8 must stay the last two of kSpots, the ones in the sky, since this number decides
// who gets a cloud.
constexpr int kFirstGolden = 7;

struct Spot {
    Vec2 place;
    float size;
};
/// They stand around the landmark: two beside it, four before it, and the golden ones above on clouds.
constexpr Spot kSpots[SetPictures::kCards] = {{{-226, -66}, 118}, {{226, -66}, 118}, {{-232, -226}, 136},
                                              {{-80, -236}, 136}, {{80, -236}, 136}, {{232, -226}, 136},
                                              {{-226, 146}, 126}, {{226, 146}, 126}};

/// Each motif is painted once, for all the sets that show it.
const Paper& painted(const std::string& name, Size size, void (*paint)(Paper&, const std::string&))
{
    struct Painted {
        std::once_flag once;
        std::unique_ptr<Paper> paper;
    };
    // The name alone is the key, so one name must come with one size and one way of painting.
    // Landmarks have a folder before their name, which keeps them apart from the cards' motifs.
    static std::mutex mutex;
    static std::map<std::string, Painted> all;
    std::unique_lock lock(mutex);
    Painted& result = all[name];
    // The lock covers just the lookup, so different motifs can be painted at the same time. The
    // reference stays good because a map does not move its entries, and none is erased.
    lock.unlock();
    // Threads that want the same motif wait here until it is done. If painting throws, the next
    // caller tries again.
    std::call_once(result.once, [&] {
        Paper large(size.width, size.height);
        paint(large, name);
        result.paper = std::make_unique<Paper>(size.width, size.height, 1);
        result.paper->place(large, {});
    });
    return *result.paper;
}

const Paper& paintedMotif(const std::string& name)
{
    return painted(name, {kMotifSize, kMotifSize}, [](Paper& paper, const std::string& motif) {
        motifs::paint(paper, motif, inset(paper.area(), 4));
    });
}

const Paper& paintedLandmark(const std::string& name)
{
    return painted(name, kLandmarkSize, [](Paper& paper, const std::string& motif) {
        // Moved down by 8, towards the lower edge, which placeLandmark puts on the ground.
        Rect sheet = inset(paper.area(), 10);
        motifs::paintPart(paper, motif, {sheet.x, sheet.y + 8, sheet.width, sheet.height});
    });
}

void placeMotif(Paper& paper, const std::string& name, Vec2 middle, float size)
{
    paper.place(paintedMotif(name), middle - Vec2{size / 2, size / 2}, size / kMotifSize);
}

/// What is still missing: washed out, so that one can just guess it.
void placePaleMotif(Paper& paper, const std::string& name, Vec2 middle, float size, Tint light)
{
    cairo_t* pen = paper.pen();
    // In a group of its own, the wash of light falls on the motif alone: ATOP paints just where
    // something is already drawn, and outside the group that would be the landscape as well.
    // Popping the group also brings the former operator back.
    cairo_push_group(pen);
    placeMotif(paper, name, middle, size);
    cairo_set_operator(pen, CAIRO_OPERATOR_ATOP);
    cairo_set_source_rgba(pen, light.r, light.g, light.b, 0.75);
    cairo_paint(pen);
    cairo_pop_group_to_source(pen);
    cairo_paint_with_alpha(pen, 0.42);
}

void groundShadow(Paper& paper, Vec2 middle, float width)
{
    cairo_t* pen = paper.pen();
    cairo_save(pen);
    cairo_translate(pen, middle.x, middle.y);
    // The unit circle becomes an ellipse six times as wide as high. The restore at the end keeps
    // this scale from what is drawn next.
    cairo_scale(pen, width / 2, width / 12);
    // The shade is even up to 0.6 of the radius and fades out from there to the edge.
    cairo_pattern_t* shade = cairo_pattern_create_radial(0, 0, 0.6, 0, 0, 1);
    cairo_pattern_add_color_stop_rgba(shade, 0, kRim.r, kRim.g, kRim.b, 0.4);
    cairo_pattern_add_color_stop_rgba(shade, 1, kRim.r, kRim.g, kRim.b, 0);
    cairo_set_source(pen, shade);
    cairo_arc(pen, 0, 0, 1, 0, 2 * std::numbers::pi);
    cairo_fill(pen);
    cairo_pattern_destroy(shade);
    cairo_restore(pen);
}

/// From the landmark to the front of the scene, wider the nearer it is.
void pathTo(Paper& paper, Vec2 foot, float bottom, Tint light)
{
    cairo_t* pen = paper.pen();
    // The path is 68 wide at the foot and 180 at the bottom, whatever the drop.
    float drop = bottom - foot.y;
    cairo_move_to(pen, foot.x - 34, foot.y);
    cairo_curve_to(pen, foot.x - 80, foot.y + drop * 0.4, foot.x + 20, foot.y + drop * 0.5, foot.x - 70,
                   bottom);
    cairo_line_to(pen, foot.x + 110, bottom);
    cairo_curve_to(pen, foot.x + 140, foot.y + drop * 0.5, foot.x + 10, foot.y + drop * 0.4, foot.x + 34,
                   foot.y);
    cairo_pattern_t* ramp = cairo_pattern_create_linear(0, foot.y, 0, bottom);
    cairo_pattern_add_color_stop_rgba(ramp, 0, light.r, light.g, light.b, 0.5);
    cairo_pattern_add_color_stop_rgba(ramp, 1, light.r, light.g, light.b, 0.16);
    cairo_set_source(pen, ramp);
    cairo_fill(pen);
    cairo_pattern_destroy(ramp);
}

/// What a motif in the sky stands on: a row of puffs, above a darker one.
void cloudSeat(Paper& paper, Vec2 middle, float width)
{
    cairo_t* pen = paper.pen();
    // The darker row lies 6 lower and is painted first, so that just its lower rim shows under the
    // white one.
    for (auto [shade, drop] : {std::pair{tint(0xB9B2E6), 6.f}, std::pair{tint(0xFFFFFF), 0.f}}) {
        // The puffs shrink outwards: radii of 0.14, 0.122 and 0.088 of the width.
        for (int puff = -2; puff <= 2; ++puff) {
            cairo_new_sub_path(pen);
            cairo_arc(pen, middle.x + puff * 0.19 * width, middle.y + drop,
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
        // Rays start every 30 degrees and are 15 wide, so light and gap alternate evenly.
        double angle = 2 * std::numbers::pi * ray / kRays;
        cairo_move_to(pen, middle.x, middle.y);
        cairo_arc(pen, middle.x, middle.y, paper.height(), angle, angle + std::numbers::pi / kRays);
    }
    // The path is not part of the saved state and is still there for the clip; the restore ends
    // the clip, so the motif is not cut into rays.
    cairo_save(pen);
    cairo_clip(pen);
    paper.shineAt(middle, paper.height() * 0.8, tint(0xFFB428));
    cairo_restore(pen);
}

/// The landmark with its foot at this point; haze in the colours of the land lies around its lower half.
void placeLandmark(Paper& paper, const std::string& name, Vec2 foot, double scale, const Landscape& landscape)
{
    cairo_t* pen = paper.pen();
    double width = kLandmarkSize.width * scale, height = kLandmarkSize.height * scale;
    // Painted before the group, so the haze does not tint the shadow.
    groundShadow(paper, foot, static_cast<float>(width * 1.08));
    cairo_push_group(pen);
    paper.place(paintedLandmark(name), foot - Vec2{static_cast<float>(width / 2), static_cast<float>(height)},
                scale);
    cairo_pattern_t* haze = cairo_pattern_create_linear(0, foot.y - height, 0, foot.y);
    const Tint &above = landscape.light, &below = landscape.near;
    cairo_pattern_add_color_stop_rgba(haze, 0, above.r, above.g, above.b, 0.12);
    cairo_pattern_add_color_stop_rgba(haze, 0.5, below.r, below.g, below.b, 0.05);
    cairo_pattern_add_color_stop_rgba(haze, 1, below.r, below.g, below.b, 0.4);
    // As in placePaleMotif, the haze keeps to the shape of the landmark, strongest at the foot.
    cairo_set_operator(pen, CAIRO_OPERATOR_ATOP);
    cairo_set_source(pen, haze);
    cairo_paint(pen);
    cairo_pattern_destroy(haze);
    cairo_pop_group_to_source(pen);
    cairo_paint(pen);
}

/// Room for a square whose middle lies `offset` beside the paper's; y of the offset points up.
Paper paperAround(float size, Vec2 offset)
{
    // The paper grows on both sides, as its middle must stay the point it is shown at: a size of
    // 630 with an offset of 20 needs 2 * (315 + 20) = 670. Rounding up before doubling gives an
    // even number, so the middle is a whole pixel.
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
    // Seeds within a set: 0 for the thumbnail, 1 to 8 for the cards, 9 for the scene, on top of
    // ten times its number. Set 3 uses 30 to 39, so a ninth card would get the scene's view.
    landscape.paint(paper, paper.area(), 0.66, number * 10 + card);
    Vec2 middle{112, 126};
    if (card >= kFirstGolden) goldenRays(paper, middle);
    // The motif is 172 high around 126 and so ends at 212, where the shadow lies.
    groundShadow(paper, {middle.x, 212}, 140);
    placeMotif(paper, motifs[card - 1], middle, 172);
    return paper;
}

Paper SetPictures::thumbnail() const
{
    constexpr double kSize = 260, kCorner = 30, kQuarter = std::numbers::pi / 2;
    Paper paper(kSize, kSize, 1);
    // The quarter circles go from the lower right to the lower left, upper left and upper right;
    // Cairo joins them by straight lines.
    for (int corner = 0; corner < 4; ++corner)
        cairo_arc(paper.pen(), corner == 0 || corner == 3 ? kSize - kCorner : kCorner,
                  corner < 2 ? kSize - kCorner : kCorner, kCorner, corner * kQuarter,
                  (corner + 1) * kQuarter);
    cairo_clip(paper.pen());
    landscape.paint(paper, paper.area(), 0.62, number * 10);
    placeLandmark(paper, landmark, {130, 218}, 0.52, landscape);
    // The first two cards stand before the landmark, so they come after it.
    placeMotif(paper, motifs[0], {54, 196}, 84);
    placeMotif(paper, motifs[1], {206, 196}, 84);
    return paper;
}

Vec2 SetPictures::placeOf(int card)
{
    // Cards run from 1 to kCards; the index is not checked.
    return kSpots[card - 1].place;
}

Paper SetPictures::scene(Vec2 shownAt) const
{
    // The scene's own middle is the origin, so it lies beside the paper's middle by the opposite
    // of shownAt. Shown 20 higher, it is drawn 20 lower on its paper and ends up in place.
    Vec2 offset = Vec2{} - shownAt;
    Paper paper = paperAround(kSceneSize, offset);
    Vec2 middle = besideMiddle(paper, offset);
    // Whole pixels keep the edges of the clip sharp.
    Rect box{std::round(middle.x - kSceneSize / 2), std::round(middle.y - kSceneSize / 2), kSceneSize,
             kSceneSize};
    cairo_rectangle(paper.pen(), box.x, box.y, box.width, box.height);
    cairo_clip(paper.pen());
    // The default of 0.17 would put the disc about 107 pixels from a side, near the golden card at
    // 315 - 226 = 89; 0.31 puts it about 195 from it.
    landscape.paint(paper, box, 0.5, number * 10 + 9, 0.31);
    Vec2 foot = middle + Vec2{0, 112};
    pathTo(paper, foot, box.y + box.height, landscape.light);
    placeLandmark(paper, landmark, foot, 0.98, landscape);
    for (int card = 1; card <= kCards; ++card) {
        auto [place, size] = kSpots[card - 1];
        placePaleMotif(paper, motifs[card - 1], middle + Vec2{place.x, -place.y}, size, landscape.light);
    }
    return paper;
}

Paper SetPictures::decoration(int card, Vec2 shownAt) const
{
    auto [place, size] = kSpots[card - 1];
    // 1.3 times the size leaves 0.65 on each side of the middle, more than the 0.57 given to the
    // glow. When the layer is shown right at its spot, the offset is 0 and there is no further
    // margin.
    Paper paper = paperAround(size * 1.3f, place - shownAt);
    Vec2 middle = besideMiddle(paper, place - shownAt);
    if (card >= kFirstGolden) {
        paper.shineAt(middle, size * 0.57, tint(0xFFE08A, 0.7));
        cloudSeat(paper, middle + Vec2{0, size * 0.44f}, size * 1.2f);
    } else {
        groundShadow(paper, middle + Vec2{0, size * 0.48f}, size * 0.8f);
    }
    // Last, so that the motif stands in front of its glow and cloud or its shadow.
    placeMotif(paper, motifs[card - 1], middle, size);
    return paper;
}

Paper SetPictures::sparkles() const
{
    // Depends on nothing but the light, so all sparkle layers of a set look the same.
    Paper paper(44, 44);
    paper.draw(shapes::star({18, 20}, 15, 4, 4), flat(landscape.light));
    paper.draw(shapes::star({34, 34}, 8, 2, 4), flat(landscape.light));
    return paper;
}

/*
 * Draws and moves light effects: spinner, rays, sweep, sparkle, bulbs, frame, beam and burst. Each
 * has a dress function that gives the actor pictures, bones and slots, and a move function that
 * writes timed keys for those names into a clip. The two share no state but the look, so sizes,
 * counts and places are worked out again from it and the formulas have to stay equal on both
 * sides. Turns and positions are keyed on bones, while fades and picture changes go to slots,
 * which often carry the same name. Looping motions end on the values they began with.
 */
#include "art/skeletons/Puppet.h"
#include "engine/core/Random.h"

#include <cmath>

namespace puppets {
namespace {

constexpr double kTurn = 6.28318530718;

double longer(const Look& look)
{
    return std::max(look.size.width, look.size.height);
}

// ---- spinner: a ring that turns around a coin

void dressSpinner(Actor& actor, const Look& look)
{
    // The shorter side is used for both directions so that the ring stays round in a look that is
    // not square.
    double size = shorter(look);
    actor.part("ring", painted("spinner", size, size));
    actor.part("coin", motif("token", size * 0.46, size * 0.46));
}

void moveSpinner(Clip& clip, Motion motion, const Look&)
{
    if (motion == Motion::Vanish) return;
    clip.turn("ring", {{0, 0}, {1, -360}}, Way::Steady);
    // A width that runs through 0 to -1 and back makes the flat coin seem to flip around its
    // upright axis, while the ring makes one full turn in the same second.
    clip.width("coin", {{0, 1}, {0.5, -1}, {1, 1}});
}

// ---- rays: turn behind what was won

void dressRays(Actor& actor, const Look& look)
{
    // The picture is drawn at most 640 wide and the slot's scale makes up the rest. A look 960
    // long gives a 640 picture at scale 1.5, a look 460 long a 460 picture at scale 1.
    double size = std::min(longer(look), 640.0), scale = longer(look) / size;
    actor.picture("rays", painted("rays", size, size, look.colour));
    actor.picture("glow", painted("glow", size / 2, size / 2, look.colour));
    // A colour of its own stays what it is.
    auto light = [&look](const std::string& golden) {
        // Replaces the first six digits and keeps the last two, so "ffb45090" becomes "ffffff90".
        // The strings passed in need at least six characters, or substr throws.
        return look.colour.empty() ? golden : "ffffff" + golden.substr(6);
    };
    for (const char* bone : {"glow", "slow", "fast"}) actor.bone(bone);
    // The glow picture is half as large as the rays, so 1.5 times the scale brings it to three
    // quarters of the longer side.
    actor.slot({.name = "glow",
                .bone = "glow",
                .pictures = {"glow"},
                .scale = scale * 1.5,
                .adds = true,
                .tint = light("ffb45090")});
    actor.slot({.name = "slow",
                .bone = "slow",
                .pictures = {"rays"},
                .scale = scale,
                .adds = true,
                .tint = light("ffcc70b0")});
    // Uses the same picture as the slow rays, smaller and 11 degrees apart, so that the two layers
    // do not cover each other when the clip starts.
    actor.slot({.name = "fast",
                .bone = "fast",
                .pictures = {"rays"},
                .scale = scale * 0.75,
                .degrees = 11,
                .adds = true,
                .tint = light("ffd88080")});
}

void moveRays(Clip& clip, Motion motion, const Look&)
{
    if (motion == Motion::Vanish) return;
    // The sixteen rays look the same after each eighth of a turn.
    clip.turn("slow", {{0, 0}, {4, -45}}, Way::Steady);
    // Turns against the other layer. The 45 degrees are tied to the symmetry of the picture, and
    // with another number of rays the loop could jump at 4.
    clip.turn("fast", {{0, 0}, {4, 45}}, Way::Steady);
    clip.size("glow", {{0, 1}, {1, 1.12}, {2, 1}, {3, 1.12}, {4, 1}});
    clip.fade("fast", {{0, 0.5}, {2, 0.2}, {4, 0.5}});
    // The extra pop from 0 is left out of Idle, where it would return with each repeat.
    if (motion != Motion::Idle) clip.size("", {{0, 0}, {0.35, 1.1}, {0.5, 1}});
}

// ---- sweep: a band of light that runs over a button or a title

/// What is as high as wide is taken for a wheel, anything else for a plate with cut corners.
std::vector<Vec2> lightedArea(float w, float h)
{
    // Takes half sizes and compares them exactly, so even a small difference gives the plate. For
    // 130 by 45 the cut is 15.75, and the outline starts at (-114.25, 45) and runs clockwise.
    if (w != h) {
        float cut = std::min(w, h) * 0.35f;
        return {{-w + cut, h}, {w - cut, h},   {w, h - cut},   {w, -h + cut},
                {w - cut, -h}, {-w + cut, -h}, {-w, -h + cut}, {-w, h - cut}};
    }
    constexpr int kCorners = 32;
    std::vector<Vec2> circle;
    for (int i = 0; i < kCorners; ++i) {
        float angle = -6.2832f * static_cast<float>(i) / kCorners; // clockwise, as above
        circle.push_back({w * std::cos(angle), w * std::sin(angle)});
    }
    return circle;
}

void dressSweep(Actor& actor, const Look& look)
{
    float w = look.size.width / 2, h = look.size.height / 2;
    // The border slot stands before the band and names it as its last, so that the light is cut to
    // the outline. The stars are added after the band and may shine past the edge.
    actor.slot({.name = "edge", .bone = "", .pictures = {}, .border = lightedArea(w, h), .last = "band"});
    // The band is taller than the plate, 2.8 against 2 half heights, because it is tilted by 18
    // degrees and still has to reach both edges. Above 400 the picture stops growing and the scale
    // takes over: a half height of 200 gives 400 at scale 1.4.
    double width = std::clamp<double>(h * 1.1, 24, 160), height = std::min(h * 2.8, 400.0);
    actor.picture("band", painted("sweep", width, height));
    // The band waits left of the area by its own width, so nothing of it shows before the clip
    // moves it.
    actor.bone("band", {-w - width, 0});
    actor.slot({.name = "band",
                .bone = "band",
                .pictures = {"band"},
                .scale = h * 2.8 / height,
                .degrees = -18,
                .adds = true});
    double star = std::clamp(h * 0.9, 20.0, 70.0);
    actor.picture("star", painted("spark", star, star));
    for (int i = 0; i < 2; ++i) {
        actor.bone(numbered("star", i), i ? Vec2{-w * 0.8, h * 0.7} : Vec2{w * 0.82, -h * 0.5});
        actor.slot(
            {.name = numbered("star", i), .bone = numbered("star", i), .pictures = {"star"}, .adds = true});
    }
}

void moveSweep(Clip& clip, Motion motion, const Look& look)
{
    if (motion == Motion::Vanish) return;
    // Repeats the band width from dressSweep, with 0.55 of the whole height in place of 1.1 of the
    // half. A look of 260 by 90 has a band of 49.5 that starts at -179.5 and travels 368.9 to
    // 189.4, well past the right edge at 130.
    double way = look.size.width + 2.2 * std::clamp<double>(look.size.height * 0.55, 24, 160);
    // Idle waits until 2.8 before the next sweep. The shorter end must stay above 1.07, when star
    // 0 has gone out, or its keys would be out of order.
    double end = motion == Motion::Idle ? 2.8 : 1.1;
    clip.moveX("band", {{0, 0}, {0.8, way}, {end, way}});
    for (int i = 0; i < 2; ++i) {
        // Star 1 sits at the upper left and lights first, star 0 at the lower right follows, in
        // the direction the band travels.
        double at = i ? 0.15 : 0.65;
        clip.size(numbered("star", i), {{0, 0}, {at, 0}, {at + 0.2, 1}, {at + 0.42, 0}, {end, 0}});
        clip.turn(numbered("star", i), {{at, 0}, {at + 0.42, 70}});
    }
}

// ---- sparkle: stars that twinkle here and there, or burst from the middle

int starsOf(const Look& look)
{
    // Dressing and moving both count here, so the clip names the stars the actor has. A look of
    // 240 by 240 gives 12.8, cut down to 12, and one of 300 by 300 gives 20, held at 18.
    return std::clamp(static_cast<int>(look.size.width * look.size.height / 4500), 8, 18);
}

void dressSparkle(Actor& actor, const Look& look)
{
    Random random(look.chance);
    double star = std::clamp(shorter(look) * 0.3, 24.0, 72.0);
    actor.picture("star", painted("spark", star, star, look.colour));
    for (int i = 0; i < starsOf(look); ++i) {
        // Evenly around the middle, at a random distance.
        double angle = kTurn * i * 0.381966, far = std::sqrt(random.between(0.08, 1)) * 0.46;
        actor.bone(numbered("star", i),
                   {look.size.width * far * std::cos(angle), look.size.height * far * std::sin(angle)});
        actor.slot({.name = numbered("star", i),
                    .bone = numbered("star", i),
                    .pictures = {"star"},
                    .scale = random.between(0.6, 1.1),
                    .adds = true});
    }
}

void moveSparkle(Clip& clip, Motion motion, const Look& look)
{
    if (motion == Motion::Vanish) return;
    int count = starsOf(look);
    Random random(look.chance + 1);
    for (int i = 0; i < count; ++i) {
        std::string star = numbered("star", i);
        if (motion == Motion::Idle || motion == Motion::Still) {
            // Steps of five mix the order, so neighbours in number do not light one after another:
            // with 12 stars, numbers 0 to 3 take places 0, 5, 10 and 3, and star 1 starts at
            // 0.645. The latest possible start is about 1.44, so a star is out again by 2.29,
            // before the closing key at 2.4.
            double at = 0.02 + 1.5 * ((i * 5) % count) / count;
            clip.size(star, {{0, 0}, {at, 0}, {at + 0.35, 1}, {at + 0.85, 0}, {2.4, 0}});
            clip.turn(star, {{at, -30}, {at + 0.85, 45}});
            continue;
        }
        // The angle has to be the one from dressSparkle. The star then moves along the line from
        // the middle through its own place, beginning inside of it and ending the same distance
        // outside.
        double angle = kTurn * i * 0.381966, far = 0.25 * random.between(0.5, 1);
        clip.size(star, {{0, 0}, {0.12, 1.2}, {0.8, 0}});
        clip.moveX(star, {{0, -look.size.width * far * std::cos(angle)},
                          {0.8, look.size.width * far * std::cos(angle)}});
        clip.moveY(star, {{0, -look.size.height * far * std::sin(angle)},
                          {0.8, look.size.height * far * std::sin(angle)}});
        clip.turn(star, {{0, 0}, {0.8, 120}});
    }
}

// ---- bulbs: lamps along the edge, lit in turn

std::vector<Vec2> bulbPlaces(const Look& look)
{
    double w = look.size.width, h = look.size.height;
    std::vector<Vec2> places;
    if (std::abs(w - h) < 0.1 * w) { // a wheel
        // Rounding to whole threes, with limits that are multiples of three too, lets the three
        // phases in moveBulbs close around the ring without two equal neighbours. A width of 100
        // gives 15 lamps, one of 300 gives 45, held at 24.
        int count = std::clamp(static_cast<int>(w * 3 / 60) * 3, 9, 24);
        for (int i = 0; i < count; ++i)
            places.push_back(
                {w * 0.46 * std::sin(kTurn * i / count), w * 0.46 * std::cos(kTurn * i / count)});
        return places;
    }
    double around = 2 * (w + h);
    int count = std::clamp(static_cast<int>(around / 130) * 3, 12, 45);
    for (int i = 0; i < count; ++i) {
        double way = around * i / count;
        // Unrolls the edge from the lower left corner along the bottom, up the right side, back
        // along the top and down the left. The tests build on each other, so their order matters.
        // For 480 by 110 there are 27 lamps, and lamp 14 at 611.9 falls on the top edge at (458.1,
        // 110), which is (218.1, 55) from the middle.
        Vec2 at = way < w           ? Vec2{way, 0}
                  : way < w + h     ? Vec2{w, way - w}
                  : way < 2 * w + h ? Vec2{2 * w + h - way, h}
                                    : Vec2{0, around - way};
        places.push_back(at - Vec2{w / 2, h / 2});
    }
    return places;
}

void dressBulbs(Actor& actor, const Look& look)
{
    Paper off(26, 26), on(26, 26);
    off.draw(shapes::circle({13, 13}, 9), gold().withBevel(3).withRim(tint(0x3A1A10), 1.5));
    off.draw(shapes::circle({13, 13}, 5.5), smooth(tint(0xE8A040), tint(0x9A5010)).withBevel(3));
    on.draw(shapes::circle({13, 13}, 9), gold().withBevel(3).withRim(tint(0x3A1A10), 1.5));
    on.draw(shapes::circle({13, 13}, 6.5), smooth(tint(0xFFFFFF), tint(0xFFE89A)).withBevel(3));
    actor.picture("off", off);
    actor.picture("on", on);
    actor.picture("glow", painted("glow", 60, 60));
    int number = 0;
    for (Vec2 place : bulbPlaces(look)) {
        actor.slot({.name = numbered("bulb", number), .bone = "", .pictures = {"off", "on"}, .at = place});
        // The number goes up here, after both slots have used it, so a bulb and its glow share one
        // number.
        actor.slot({.name = numbered("glow", number++),
                    .bone = "",
                    .pictures = {"glow"},
                    .at = place,
                    .adds = true,
                    .hidden = true});
    }
}

void moveBulbs(Clip& clip, Motion motion, const Look& look)
{
    int count = static_cast<int>(bulbPlaces(look).size());
    double step = motion == Motion::Act ? 0.1 : 0.22;
    for (int i = 0; i < count; ++i) {
        std::vector<std::pair<double, std::string>> bulb, glow;
        for (int phase = 0; phase < 3; ++phase) {
            // Bulb i is lit in the phase that equals i % 3, so bulb 4 is lit in phase 1 and the
            // light moves on by one place per step.
            bool lit = (i + 3 - phase) % 3 == 0;
            bulb.push_back({phase * step, lit ? "on" : "off"});
            glow.push_back({phase * step, lit ? "glow" : ""});
        }
        // Repeats the first state after the third step, so the cycle closes at 0.66, or at 0.3 for
        // Act.
        bulb.push_back({3 * step, bulb.front().second});
        glow.push_back({3 * step, glow.front().second});
        clip.show(numbered("bulb", i), bulb);
        clip.show(numbered("glow", i), glow);
    }
}

// ---- frame: around a winning symbol, with two sparks that run along it

void dressFrame(Actor& actor, const Look& look)
{
    float w = look.size.width, h = look.size.height;
    Paper frame(w, h);
    double line = std::clamp(shorter(look) * 0.05, 5.0, 12.0), corner = shorter(look) * 0.12;
    // Leaves 6 free around the border so that the glow has room on the paper. A look of 170 by 170
    // has a line of 8.5, an inset of 14.5 and an opening 141 wide.
    Rect outer{6, 6, w - 12, h - 12};
    float inset = static_cast<float>(6 + line);
    Shape border = shapes::without(shapes::box(outer, corner),
                                   shapes::box({inset, inset, w - 2 * inset, h - 2 * inset}, corner * 0.7));
    frame.draw(border,
               gold().withBevel(line * 0.4).withRim(tint(0x4A1A08), 1.5).withGlow(tint(0xFFD060, 0.8), 6));
    actor.part("frame", frame);
    actor.picture("light", painted("spark", 64, 64));
    for (int i = 0; i < 2; ++i) {
        actor.bone(numbered("light", i));
        actor.slot({.name = numbered("light", i),
                    .bone = numbered("light", i),
                    .pictures = {"light"},
                    .adds = true});
    }
}

void moveFrame(Clip& clip, Motion motion, const Look& look)
{
    if (motion == Motion::Vanish) return;
    double w = look.size.width / 2 - 10, h = look.size.height / 2 - 10;
    clip.size("frame", {{0, 1}, {0.3, 1.05}, {0.6, 1}, {0.9, 1.05}, {1.2, 1}});
    // The four corners clockwise from the upper left, with the first three repeated. Light 1
    // starts two entries later and reads up to index 6, so it runs opposite light 0 without
    // wrapping the index.
    const double x[] = {-w, w, w, -w, -w, w, w}, y[] = {h, h, -h, -h, h, h, -h};
    for (int i = 0; i < 2; ++i) {
        Keys right, up;
        for (int corner = 0; corner <= 4; ++corner) {
            right.push_back({corner * 0.3, x[corner + 2 * i]});
            // A side takes 0.3 whatever its length. After four sides the light is back at its
            // first corner at 1.2, together with the pulse of the frame and the full turn of the
            // spark.
            up.push_back({corner * 0.3, y[corner + 2 * i]});
        }
        clip.moveX(numbered("light", i), right, Way::Steady);
        clip.moveY(numbered("light", i), up, Way::Steady);
        clip.turn(numbered("light", i), {{0, 0}, {1.2, 360}}, Way::Steady);
    }
    if (motion != Motion::Idle) clip.size("", {{0, 1.5}, {0.2, 0.95}, {0.3, 1}});
}

// ---- beam: a searchlight that looks around

void dressBeam(Actor& actor, const Look& look)
{
    double w = std::clamp<double>(look.size.width, 80, 360),
           h = std::clamp<double>(look.size.height, 160, 600);
    Paper beam(w, h, 1);
    // Lays ever narrower shapes over each other. The middle is covered by each of them and the
    // sides by the widest alone, so the light adds up towards the centre.
    for (double part = 1; part > 0.15; part -= 0.17) { // softer towards its sides
        // Cairo keeps its own reference to the source while it is set, so the pointer may release
        // the pattern at the end of the pass. The gradient runs from the narrow foot at y = h to
        // nothing at y = 0, since y grows downwards here.
        std::shared_ptr<cairo_pattern_t> light(cairo_pattern_create_linear(0, h, 0, 0),
                                               cairo_pattern_destroy);
        cairo_pattern_add_color_stop_rgba(light.get(), 0, 1, 0.95, 0.8, 0.22);
        cairo_pattern_add_color_stop_rgba(light.get(), 1, 1, 0.9, 0.6, 0);
        cairo_set_source(beam.pen(), light.get());
        cairo_move_to(beam.pen(), w / 2 - 6 * part, h);
        cairo_line_to(beam.pen(), w / 2 - w / 2 * part, 0);
        cairo_line_to(beam.pen(), w / 2 + w / 2 * part, 0);
        cairo_line_to(beam.pen(), w / 2 + 6 * part, h);
        cairo_fill(beam.pen());
    }
    actor.picture("beam", beam);
    actor.bone("lamp", {0, -look.size.height / 2});
    // Lifting the picture by half its height puts its narrow foot on the bone, so that the beam
    // swings around its source and not around its middle.
    actor.slot({.name = "beam", .bone = "lamp", .pictures = {"beam"}, .at = {0, h / 2}, .adds = true});
}

void moveBeam(Clip& clip, Motion motion, const Look&)
{
    if (motion == Motion::Vanish) return;
    if (motion == Motion::Act) { // flashes up
        // A single flash: the beam opens quickly, then narrows while it fades out by 0.8. It ends
        // unlike it began, in contrast to the swing below.
        clip.width("lamp", {{0, 0.2}, {0.15, 1}, {0.8, 0.5}});
        clip.fade("beam", {{0, 0}, {0.1, 1}, {0.45, 1}, {0.8, 0}});
        return;
    }
    clip.turn("lamp", {{0, -16}, {1.5, 20}, {3, -16}});
    clip.fade("beam", {{0, 0.8}, {0.7, 1}, {1.5, 0.7}, {2.3, 1}, {3, 0.8}});
}

// ---- burst: a flash, a ring and stars, when something arrives

void dressBurst(Actor& actor, const Look& look)
{
    double size = std::clamp(shorter(look), 100.0, 400.0);
    actor.part("flash", painted("glow", size * 0.8, size * 0.8, look.colour), {}, "", true);
    Paper ring(size, size);
    ring.draw(shapes::ring({size / 2, size / 2}, size * 0.42, size * 0.37),
              flat(tint(0xFFF2C0)).withGlow(tint(0xFFC040, 0.9), size * 0.06));
    actor.part("ring", ring, {}, "", true);
    double star = size * 0.2;
    actor.picture("star", painted("spark", star, star));
    for (int i = 0; i < 10; ++i) {
        // Ten bones 36 degrees apart act as directions, and each star hangs on its own. Moving a
        // star along x then carries it straight outwards, without sines in moveBurst.
        actor.bone(numbered("way", i), {}, "", 36 * i);
        actor.bone(numbered("star", i), {size * 0.1, 0}, numbered("way", i));
        actor.slot({.name = numbered("star", i),
                    .bone = numbered("star", i),
                    .pictures = {"star"},
                    .scale = i % 2 ? 0.7 : 1,
                    .adds = true});
    }
}

void moveBurst(Clip& clip, Motion motion, const Look& look)
{
    // The size must be limited as in dressBurst, or the stars would fly out of proportion to the
    // ring. Idle stretches the end to 2 as a pause, and the other end of 0.7 has to stay behind
    // the star keys at 0.65.
    double size = std::clamp(shorter(look), 100.0, 400.0), end = motion == Motion::Idle ? 2 : 0.7;
    clip.size("flash", {{0, 0.2}, {0.12, 1.2}, {0.45, 0.3}, {end, 0.3}});
    clip.fade("flash", {{0, 0}, {0.06, 1}, {0.45, 0}, {end, 0}});
    clip.size("ring", {{0, 0.1}, {0.5, 1.15}, {end, 1.15}});
    clip.fade("ring", {{0, 0}, {0.05, 1}, {0.25, 0.8}, {0.5, 0}, {end, 0}});
    for (int i = 0; i < 10; ++i) {
        // Odd stars, which are also drawn smaller, fly less far. At size 220 they travel 66, the
        // even ones 92.4, counted from where they rest.
        double far = size * (i % 2 ? 0.3 : 0.42);
        clip.moveX(numbered("star", i), {{0, 0}, {0.6, far}, {end, far}});
        clip.size(numbered("star", i), {{0, 0}, {0.15, 1.1}, {0.65, 0}, {end, 0}});
    }
}

} // namespace

std::vector<Puppet> lights()
{
    // Each row keeps a dress function beside its own move function. Swapping just one of them
    // would key names the actor does not have.
    return {
        {"spinner", "loading spinner jiazai wait", {110, 110}, dressSpinner, moveSpinner},
        {"burst",
         "jieshou receive accept baozha zha bao hit ding shouji explode",
         {220, 220},
         dressBurst,
         moveBurst},
        {"beam", "shedeng beam searchlight spotlight dengguang", {200, 500}, dressBeam, moveBeam},
        {"bulbs", "deng dengpai lamp lamps bulb bulbs marquee paomadeng", {300, 300}, dressBulbs, moveBulbs},
        {"frame", "kuang frame border rim win_line xuanzhong select", {170, 170}, dressFrame, moveFrame},
        {"rays", "rays ray glow guang shine halo light guangshu beiguang", {460, 460}, dressRays, moveRays},
        {"sweep",
         "saoguang sg sweep guangxiao anniu button btn jindu jindutiao progress bar buy spin",
         {260, 90},
         dressSweep,
         moveSweep},
        {"sparkle",
         "lizi xing xingxing star stars sparkle spark fx effect particle",
         {240, 240},
         dressSparkle,
         moveSparkle},
    };
}

} // namespace puppets

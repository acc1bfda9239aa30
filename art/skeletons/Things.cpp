/*
 * Makes puppets for props: lock, fire, wheel, pointer, arrow, curtain, and a plain drawing in soft
 * light. Each pairs a dress function that makes bones and slots with a move function that keys
 * them by the same names; where both need the size, they clamp it alike. A motion for which the
 * move function adds nothing is left to play(), which has a common way for an actor to come and
 * go.
 */
#include "art/skeletons/Puppet.h"

#include <cmath>

namespace puppets {
namespace {

// ---- thing: any drawing, afloat in soft light

void dressThing(Actor& actor, const Look& look)
{
    double size = std::clamp(shorter(look), 40.0, 400.0);
    actor.part("glow", painted("glow", size, size), {}, "", true);
    actor.part("thing", motif(look.motif.empty() ? "star" : look.motif, size * 0.8, size * 0.8, look.colour));
    actor.picture("star", painted("spark", size * 0.3, size * 0.3));
    for (int i = 0; i < 4; ++i) {
        actor.bone(numbered("star", i), {size * (i % 2 ? 0.32 : -0.32), size * (i < 2 ? 0.28 : -0.24)});
        actor.slot(
            {.name = numbered("star", i), .bone = numbered("star", i), .pictures = {"star"}, .adds = true});
    }
}

void moveThing(Clip& clip, Motion motion, const Look& look)
{
    double size = std::clamp(shorter(look), 40.0, 400.0);
    // The clip stays empty, so play() adds its common way of vanishing.
    if (motion == Motion::Vanish) return;
    if (motion == Motion::Idle) {
        clip.moveY("thing", {{0, 0}, {1, size * 0.03}, {2, 0}});
        clip.turn("thing", {{0, -2}, {1, 2}, {2, -2}});
        clip.size("glow", {{0, 1}, {1, 1.15}, {2, 1}});
        for (int i = 0; i < 4; ++i) {
            // (i * 3) % 4 gives 0, 3, 2, 1, so the stars begin at 0.1, 1.36, 0.94 and 0.52. The
            // latest is out at 1.81, inside the loop of 2 seconds.
            double at = 0.1 + 0.42 * ((i * 3) % 4);
            clip.size(numbered("star", i), {{0, 0}, {at, 0}, {at + 0.2, 0.9}, {at + 0.45, 0}, {2, 0}});
        }
        return;
    }
    for (int i = 0; i < 4; ++i)
        clip.size(numbered("star", i),
                  {{0, 0}, {0.15 + i * 0.05, 0}, {0.35 + i * 0.05, 1.2}, {0.65 + i * 0.05, 0}});
    clip.size("glow", {{0, 0.6}, {0.25, 1.4}, {0.7, 1}});
    if (motion == Motion::Act || motion == Motion::Sad) {
        clip.size("thing", {{0, 1}, {0.1, 0.86}, {0.25, 1.18}, {0.4, 0.96}, {0.55, 1}});
        clip.turn("thing", {{0.1, 0}, {0.2, 6}, {0.3, -6}, {0.45, 0}});
    } else if (motion != Motion::Still) {
        // The lines above already fill the clip, so play() would add no pop; it is made here
        // instead.
        clip.size("", {{0, 0}, {0.22, 1.15}, {0.34, 0.95}, {0.45, 1}});
    }
}

// ---- lock: rattles, and bursts when it opens

void dressLock(Actor& actor, const Look& look)
{
    Look lock = look;
    lock.motif = "lock";
    dressThing(actor, lock);
    // Counts on dressThing() adding the glow first. A hidden slot shows nothing unless a clip
    // gives it a picture.
    actor.slots.front().hidden = true; // no light around what is shut
}

void moveLock(Clip& clip, Motion motion, const Look&)
{
    if (motion == Motion::Act || motion == Motion::Open || motion == Motion::Tense)
        clip.turn("thing", {{0, 0}, {0.08, 9}, {0.16, -9}, {0.24, 9}, {0.32, -9}, {0.4, 0}});
    if (motion == Motion::Open) {
        // Holds its size for the 0.4 seconds of rattling, then swells and is gone, while the stars
        // burst from 0.42 on. The return keeps the stars from getting a second set of sizes below.
        clip.size("thing", {{0, 1}, {0.4, 1}, {0.5, 1.25}, {0.7, 0}});
        for (int i = 0; i < 4; ++i)
            clip.size(numbered("star", i), {{0, 0}, {0.42, 0}, {0.6, 1.6}, {0.95, 0}});
        return;
    }
    // Stars stand at full size unless told otherwise, so they are held at 0. The second key also
    // gives the clip a length of at least 2 seconds, or 0.5.
    for (int i = 0; i < 4; ++i)
        clip.size(numbered("star", i), {{0, 0}, {motion == Motion::Idle ? 2 : 0.5, 0}});
    if (motion == Motion::Vanish) clip.size("thing", {{0, 1}, {0.08, 1.08}, {0.28, 0}});
    if (motion == Motion::Appear) clip.size("thing", {{0, 0}, {0.22, 1.12}, {0.45, 1}});
    if (motion == Motion::Opened) clip.size("thing", {{0, 0}});
}

// ---- fire: two flames that lick past each other

void dressFire(Actor& actor, const Look& look)
{
    double size = std::clamp(shorter(look), 40.0, 300.0);
    actor.part("glow", painted("glow", size * 1.3, size * 1.3, "orange"), {}, "", true);
    actor.picture("flame", motif("fire", size, size, look.colour));
    for (const char* name : {"back", "front"}) {
        // The bone sits at the foot of the flame and the picture is lifted by as much, so
        // stretching the height in moveFire() leaves the foot in place.
        actor.bone(name, {0, -size * 0.45});
        actor.slot({.name = name,
                    .bone = name,
                    .pictures = {"flame"},
                    .at = {0, size * 0.45},
                    .scale = *name == 'b' ? 0.95 : 0.85});
    }
}

void moveFire(Clip& clip, Motion motion, const Look&)
{
    if (motion == Motion::Vanish) return;
    // One flame rises while the other sinks, and they lean opposite ways. First and last keys are
    // equal, so the 0.8 seconds can repeat.
    clip.height("back", {{0, 1}, {0.2, 1.16}, {0.4, 0.98}, {0.6, 1.2}, {0.8, 1}});
    clip.turn("back", {{0, -5}, {0.4, 6}, {0.8, -5}});
    clip.height("front", {{0, 1.1}, {0.2, 0.95}, {0.4, 1.14}, {0.6, 0.94}, {0.8, 1.1}});
    clip.turn("front", {{0, 5}, {0.4, -5}, {0.8, 5}});
    clip.size("glow", {{0, 1}, {0.2, 1.1}, {0.4, 1}, {0.6, 1.15}, {0.8, 1}});
}

// ---- wheel and its pointer

void dressWheel(Actor& actor, const Look& look)
{
    double size = std::clamp(shorter(look), 60.0, 500.0);
    actor.part("wheel", motif("parts/wheel", size, size, look.colour));
    double mark = size * 0.2;
    actor.picture("pointer", motif("parts/pointer", mark * 0.91, mark));
    // The pivot lies above the picture's middle, so the pointer swings from its upper part: at a
    // size of 420 the pivot is 218.4 up and the picture's middle 25.2 below it.
    actor.bone("pointer", {0, size * 0.52});
    actor.slot({.name = "pointer", .bone = "pointer", .pictures = {"pointer"}, .at = {0, -mark * 0.3}});
}

void moveWheel(Clip& clip, Motion motion, const Look&)
{
    if (motion == Motion::Idle) clip.turn("wheel", {{0, 0}, {12, -360}}, Way::Steady);
    if (motion != Motion::Act) return;
    // Swings 12 degrees the other way first, then comes to four whole turns, so the wheel ends as
    // it began.
    clip.turn("wheel", {{0, 0}, {0.3, 12}, {3.2, -1440}});
    Keys ticks = {{0, 0}};
    // Each gap is 1.12 times the last, so the ticks slow down with the wheel: they begin at 0.4,
    // 0.56, 0.739 and so on. The tenth and last ends at about 2.99, before the wheel stops at 3.2.
    for (double at = 0.4, gap = 0.08; at < 3; at += 2 * gap, gap *= 1.12) {
        ticks.push_back({at, 18});
        ticks.push_back({at + gap, 0});
    }
    clip.turn("pointer", ticks);
}

void dressPointer(Actor& actor, const Look& look)
{
    double h = std::clamp<double>(look.size.height, 40, 300);
    actor.picture("pointer", motif("parts/pointer", h * 0.91, h));
    actor.bone("pointer", {0, h * 0.38});
    actor.slot({.name = "pointer", .bone = "pointer", .pictures = {"pointer"}, .at = {0, -h * 0.38}});
}

void movePointer(Clip& clip, Motion motion, const Look&)
{
    if (motion == Motion::Vanish) return;
    if (motion == Motion::Idle)
        clip.turn("pointer", {{0, 0}, {0.06, 14}, {0.16, 0}, {0.3, 0}});
    else
        clip.turn("pointer", {{0, 0}, {0.1, 16}, {0.25, -6}, {0.4, 0}});
}

// ---- arrow: beckons along its way

void dressArrow(Actor& actor, const Look& look)
{
    double size = std::clamp(shorter(look), 30.0, 200.0);
    actor.part("arrow",
               motif(look.motif.starts_with("arrow") ? look.motif : "arrow_down", size, size, look.colour));
}

void moveArrow(Clip& clip, Motion motion, const Look& look)
{
    if (motion == Motion::Vanish) return;
    // Clamped as in dressArrow(), so the way is a fifth of the arrow's drawn size.
    double way = std::clamp(shorter(look), 30.0, 200.0) * 0.2;
    Keys beckon = {{0, 0}, {0.35, way}, {0.6, 0}, {0.8, 0}};
    if (look.motif == "arrow_left" || look.motif == "arrow_right")
        clip.moveX("arrow", beckon);
    else
        clip.moveY("arrow", beckon);
}

// ---- curtain: two halves that draw aside

void dressCurtain(Actor& actor, const Look& look)
{
    // w is the width of one half. Large cloths are painted smaller and scaled up, the longer side
    // at 700 pixels: 1000 by 600 is painted 700 by 420 and shown at about 1.43.
    double w = look.size.width / 2, h = look.size.height, scale = std::max(1.0, std::max(w, h) / 700);
    actor.picture("cloth", painted("curtain", w / scale, h / scale, look.colour));
    for (int side : {-1, 1}) {
        std::string name = side < 0 ? "left" : "right";
        // The bones stand at the outer edges and the cloth reaches inwards from them, so narrowing
        // a bone draws its half aside.
        actor.bone(name, {side * w, 0});
        actor.bone(name + "_cloth", {}, name);
        actor.slot({.name = name,
                    .bone = name + "_cloth",
                    .pictures = {"cloth"},
                    .at = {-side * w / 2, 0},
                    .scale = scale});
    }
}

void moveCurtain(Clip& clip, Motion motion, const Look&)
{
    constexpr double kAside = 0.14;
    for (const char* side : {"left", "right"}) {
        // Ends at kAside, where Opened begins and ends, so the two clips join without a jump;
        // closing starts there too.
        if (motion == Motion::Open || motion == Motion::Act)
            clip.width(side, {{0, 1}, {0.15, 1.03}, {1, kAside * 0.9}, {1.2, kAside}});
        if (motion == Motion::Vanish || motion == Motion::Appear)
            clip.width(side, {{0, kAside}, {0.8, 1.03}, {1, 1}}); // it closes
        if (motion == Motion::Opened) clip.width(side, {{0, kAside}, {1.5, kAside * 1.06}, {3, kAside}});
        if (motion == Motion::Idle) clip.height(side, {{0, 1}, {1.5, 1.006}, {3, 1}});
    }
}

} // namespace

std::vector<Puppet> things()
{
    // guessPuppet() takes the first match, so a name with keywords of both pointer and wheel gives
    // the pointer.
    return {
        {"curtain", "curtain mubu lianzi", {720, 600}, dressCurtain, moveCurtain},
        {"pointer", "zhizhen pointer needle", {60, 98}, dressPointer, movePointer},
        {"wheel", "zhuanpan wheel lunpan turntable", {420, 420}, dressWheel, moveWheel},
        {"arrow", "jiantou arrow arrows", {70, 70}, dressArrow, moveArrow},
        {"lock", "suo lock locked locking", {100, 100}, dressLock, moveLock},
        {"fire", "huo fire flame huoyan", {140, 140}, dressFire, moveFire},
        {"thing", "", {160, 160}, dressThing, moveThing},
    };
}

} // namespace puppets

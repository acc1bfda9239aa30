/*
 * Supplies puppets as pairs of functions: one dresses an actor with bones, pictures and slots, the
 * other fills a clip for a given motion. The two meet only through names such as "head" or
 * "eyes_closed", which must agree. Lengths in the clips are multiplied by the scale of the sheet,
 * so movements grow with the figure, while angles and factors need no scaling. Motions without a
 * case of their own get the calm loop, which ends as it begins.
 */
#include "art/skeletons/Figure.h"

#include <cmath>

/// The wolf and the girl of a village at the edge of a forest, and its fires. In gold the two are light that
/// lies over themselves.
namespace puppets {
namespace {

// Joints below are places on this sheet, and the figures' usual size of 186 by 220 keeps its
// proportions.
constexpr Size kSheet{220, 260};

double unitOf(const Look& look)
{
    // Must agree with the scale that Figure works out from the same height and sheet. At a height
    // of 220 it is about 0.85, so 12 on the sheet become about 10.
    return look.size.height / kSheet.height;
}

Keys trembling(double from, double to, double degrees)
{
    Keys keys = {{from, 0}};
    int sign = 1;
    // Swings to the other side every 0.05 seconds and comes to rest at the end. From 0 to 0.12 the
    // keys are 0 at 0, plus at 0.05, minus at 0.1 and 0 at 0.12.
    for (double at = from + 0.05; at < to; at += 0.05, sign = -sign) keys.push_back({at, sign * degrees});
    keys.push_back({to, 0});
    return keys;
}

// ---- wolf

void dressWolf(Actor& actor, const Look& look)
{
    bool isLight = look.colour == "gold";
    Figure wolf(actor, "grimvale/parts/wolf_", kSheet, look.size.height);
    // The body's joint lies near the lower edge of the sheet, so a change of its height stretches
    // the figure up from its feet. Head and tail hang on it and move along.
    wolf.bone("body", {110, 252});
    wolf.bone("tail", {162, 250}, "body");
    wolf.bone("head", {110, 128}, "body");
    // The order of the slots is the order of painting: the tail lies behind the body, and mouth
    // and eyes lie on the head.
    wolf.slot("tail", "tail", {"tail"}, isLight);
    wolf.slot("body", "body", {"body"}, isLight);
    wolf.slot("head", "head", {"head"}, isLight);
    wolf.slot("mouth", "head", {"mouth", "mouth_open"}, isLight);
    wolf.slot("eyes", "head", {"eyes", "eyes_closed"}, isLight);
}

// Ducks for a quarter of a second, rises until 0.6, holds and sinks back in the last 0.35. The
// span must be longer than 0.95 seconds, or the keys would no longer be in order; 0 to 2.6 gives
// 0, 0.25, 0.6, 2.25 and 2.6.
void howl(Clip& clip, double unit, double from, double to)
{
    clip.moveY(
        "head",
        {{from, 0}, {from + 0.25, -7 * unit}, {from + 0.6, 12 * unit}, {to - 0.35, 12 * unit}, {to, 0}});
    clip.turn("head", {{from, 0}, {from + 0.25, -3}, {from + 0.6, 17}, {to - 0.35, 14}, {to, 0}});
    // The mouth opens on the way up, between the ducking and the highest point, and shuts as the
    // head begins to sink.
    clip.show("mouth", {{from, "mouth"}, {from + 0.45, "mouth_open"}, {to - 0.3, "mouth"}});
    clip.show("eyes", {{from, "eyes"}, {from + 0.45, "eyes_closed"}, {to - 0.3, "eyes"}});
    clip.height("body", {{from, 1}, {from + 0.25, 0.95}, {from + 0.6, 1.06}, {to - 0.35, 1.05}, {to, 1}});
}

void moveWolf(Clip& clip, Motion motion, const Look& look)
{
    double unit = unitOf(look);
    if (motion == Motion::Act) {
        howl(clip, unit, 0, 2.6);
        clip.turn("tail", {{0, 0}, {0.6, -12}, {2.2, -10}, {2.6, 0}});
        return;
    }
    if (motion == Motion::Tense) {
        // Turning, size and height are separate lines of one bone, so the trembling lies on top of
        // the crouch.
        clip.turn("head", trembling(0.3, 2.4, 1.4));
        clip.size("head", {{0, 1}, {0.3, 1.1}, {2.3, 1.12}, {2.7, 1}});
        clip.moveY("head", {{0, 0}, {0.3, -8 * unit}, {2.3, -8 * unit}, {2.7, 0}});
        clip.height("body", {{0, 1}, {0.3, 0.94}, {2.3, 0.94}, {2.7, 1}});
        clip.show("mouth", {{0, "mouth"}, {0.25, "mouth_open"}, {2.4, "mouth"}});
        clip.turn("tail", {{0, 0}, {0.3, 10}, {0.7, -4}, {1.1, 10}, {1.5, -4}, {1.9, 10}, {2.7, 0}});
        return;
    }
    clip.height("body", {{0, 1}, {1.6, 1.025}, {3.2, 1}, {4.8, 1.025}, {6.4, 1}});
    clip.turn("head", {{0, 0}, {1.4, 3}, {2.6, 3}, {3.6, -3}, {5, -2}, {6.4, 0}});
    clip.turn("tail", {{0, 0}, {0.8, 8}, {1.6, 0}, {2.4, 8}, {3.2, 0}, {4, 5}, {4.8, -3}, {6.4, 0}});
    // Two blinks of 0.14 seconds. The first key opens the eyes again if the clip before left them
    // shut.
    clip.show("eyes",
              {{0, "eyes"}, {2.1, "eyes_closed"}, {2.24, "eyes"}, {5.2, "eyes_closed"}, {5.34, "eyes"}});
}

// ---- girl with a red hood and a lantern

void dressHood(Actor& actor, const Look& look)
{
    bool isLight = look.colour == "gold";
    Figure girl(actor, "grimvale/parts/hood_", kSheet, look.size.height);
    girl.bone("body", {110, 252});
    girl.bone("head", {110, 136}, "body");
    girl.bone("arm", {152, 150}, "body");
    girl.bone("lantern", {194, 178}, "arm");
    girl.slot("body", "body", {"body"}, isLight);
    girl.slot("lantern", "lantern", {"lantern"}, isLight);
    double size = 90 * girl.unit();
    actor.picture("shine", painted("glow", size, size, "orange"));
    // The light isn't drawn on the sheet, so it goes to the actor directly. Its bone hangs below
    // the lantern's joint and follows its swing.
    actor.bone("shine", {0, -34 * static_cast<float>(girl.unit())}, "lantern");
    // Stands between lantern and arm, so the light falls on the lantern but lies behind the arm.
    // It is additive in every colour of the figure.
    actor.slot({.name = "shine", .bone = "shine", .pictures = {"shine"}, .adds = true});
    girl.slot("arm", "arm", {"arm"}, isLight);
    girl.slot("head", "head", {"head"}, isLight);
    girl.slot("eyes", "head", {"eyes_open", "eyes_closed"}, isLight);
}

void moveHood(Clip& clip, Motion motion, const Look& look)
{
    double unit = unitOf(look);
    Keys flicker = {{0, 1}, {0.3, 1.12}, {0.5, 0.98}, {0.9, 1.1}, {1.2, 1}};
    switch (motion) {
    case Motion::Act: // lifts the lantern and looks around
        clip.turn("arm", {{0, 0}, {0.5, 62}, {2.1, 58}, {2.6, 0}});
        // The lantern hangs on the arm and inherits its turn, so it is turned back to stay nearly
        // upright: 62 - 50 leaves 12 degrees, and 58 - 58 leaves 0.
        clip.turn("lantern", {{0, 0}, {0.5, -50}, {0.9, -66}, {1.3, -54}, {2.1, -58}, {2.6, 0}});
        clip.turn("head", {{0, 0}, {0.5, -7}, {1.2, 6}, {1.9, -5}, {2.6, 0}});
        clip.size("shine", {{0, 1}, {0.5, 2}, {1.2, 2.3}, {2.1, 2}, {2.6, 1}});
        return;
    case Motion::Open: // leaps for joy
        // An empty name moves the whole actor. The body is pressed flat at 0.12 before the leap
        // and at 0.66 on landing, when the height is 0 again.
        clip.moveY("", {{0, 0}, {0.12, -4 * unit}, {0.4, 26 * unit}, {0.66, 0}, {0.94, 20 * unit}, {1.2, 0}});
        clip.height("body",
                    {{0, 1}, {0.12, 0.9}, {0.35, 1.06}, {0.66, 0.92}, {0.9, 1.05}, {1.2, 0.96}, {1.4, 1}});
        clip.turn("lantern", {{0, 0}, {0.3, 24}, {0.7, -24}, {1.1, 18}, {1.6, -10}, {2, 0}});
        clip.turn("head", {{0, 0}, {0.35, 8}, {0.8, -8}, {1.3, 0}});
        clip.show("eyes", {{0, "eyes_closed"}, {1.4, "eyes_open"}});
        return;
    case Motion::Tense:
        clip.turn("head", trembling(0.3, 2.4, 1));
        clip.height("body", {{0, 1}, {0.3, 0.96}, {2.3, 0.96}, {2.7, 1}});
        clip.turn("arm", {{0, 0}, {0.3, 40}, {2.3, 44}, {2.7, 0}});
        // Again works against the arm, with a sway of some degrees left over: 40 - 40 at the start
        // and 44 - 44 at the end of the hold.
        clip.turn("lantern", {{0, 0}, {0.3, -40}, {0.8, -32}, {1.3, -48}, {1.8, -36}, {2.3, -44}, {2.7, 0}});
        clip.size("shine", {{0, 1}, {0.3, 1.7}, {2.3, 2}, {2.7, 1}});
        return;
    default:
        clip.height("body", {{0, 1}, {1.5, 1.02}, {3, 1}, {4.5, 1.02}, {6, 1}});
        clip.turn("head", {{0, 0}, {1.5, 3}, {3, -2}, {4.2, -4}, {6, 0}});
        clip.turn("arm", {{0, 0}, {1.5, 4}, {3, 0}, {4.5, 5}, {6, 0}});
        // Starts and ends at -5 and not at rest, so the swing goes on without a halt when the loop
        // repeats.
        clip.turn("lantern", {{0, -5}, {1, 6}, {2, -6}, {3, 5}, {4, -5}, {5, 6}, {6, -5}});
        clip.size("shine", flicker);
        clip.show("eyes", {{0, "eyes_open"},
                           {1.9, "eyes_closed"},
                           {2.02, "eyes_open"},
                           {4.6, "eyes_closed"},
                           {4.72, "eyes_open"}});
    }
}

// ---- blaze: flames in a row, with their feet at the skeleton's origin

constexpr int kFlames = 5;

void dressBlaze(Actor& actor, const Look& look)
{
    double high = look.size.height, wide = look.size.width;
    actor.picture("glow", painted("glow", wide, high * 1.6, "orange"));
    actor.bone("glow");
    actor.slot({.name = "glow", .bone = "glow", .pictures = {"glow"}, .adds = true});
    // One picture serves all the flames; the slots differ only in place and scale.
    actor.picture("flame", motif("fire", high, high));
    for (int i = 0; i < kFlames; ++i) {
        // Runs from -0.4 to 0.4. At a width of 150 the flames stand at -60, -30, 0, 30 and 60, and
        // their scales go from 0.76 outside to 1 in the middle.
        double aside = (i - (kFlames - 1) / 2.0) / kFlames;
        std::string name = numbered("flame", i);
        actor.bone(name, {static_cast<float>(aside * wide), 0});
        // The picture's middle is raised above the bone, so a change of the bone's height makes
        // the flame shoot up from its foot.
        actor.slot({.name = name,
                    .bone = name,
                    .pictures = {"flame"},
                    .at = {0, static_cast<float>(high * 0.44)},
                    .scale = 1 - 0.6 * std::abs(aside)});
    }
}

void moveBlaze(Clip& clip, Motion, const Look&)
{
    for (int i = 0; i < kFlames; ++i) {
        // Neighbours move against each other: odd flames start at 0.9 and grow to 1.25, while even
        // ones start at 1.2 and shrink to 0.85. They also bend to opposite sides. First and last
        // keys agree, so the second can repeat without a jump, whatever the motion.
        double high = i % 2 ? 1.25 : 0.85, low = i % 2 ? 0.9 : 1.2, bend = i % 2 ? 7 : -7;
        clip.height(numbered("flame", i), {{0, low}, {0.25, high}, {0.5, 1}, {0.75, high}, {1, low}});
        clip.turn(numbered("flame", i), {{0, bend}, {0.5, -bend}, {1, bend}});
    }
    clip.size("glow", {{0, 1}, {0.25, 1.1}, {0.5, 1}, {0.75, 1.12}, {1, 1}});
}

} // namespace

std::vector<Puppet> foresters()
{
    // These sizes apply where neither table nor node gives one. Wolf and girl are scaled by height
    // alone, so another width doesn't stretch them, but the blaze spreads its flames over the
    // width.
    return {{"grey wolf", "", {186, 220}, dressWolf, moveWolf},
            {"red hood", "", {186, 220}, dressHood, moveHood},
            {"blaze", "", {150, 60}, dressBlaze, moveBlaze}};
}

} // namespace puppets

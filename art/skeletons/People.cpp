/*
 * Builds and moves two figures, a cub with jointed limbs and changing faces, and a hand that shows
 * a tap. The cub is set up in sheet coordinates and scaled to the look, and its move function
 * turns sheet units into the same scale. The hand works from a limited height that its two
 * functions calculate alike. Dressing creates the bones and slots, and the clips then address them
 * by name.
 */
#include "art/skeletons/Figure.h"

namespace puppets {
namespace {

// ---- cub: the carnival's fox cub. Its parts are drawn where they belong on one sheet of 200 by 240.

double heightOf(const Look& look)
{
    // The factor 1.2 is the sheet's 240 by 200, so a narrow look limits the height before the cub
    // gets too wide. For 250 by 300 both sides allow 300. Both cub functions use this, which keeps
    // movement and drawing in scale.
    return std::clamp<double>(std::min(look.size.height, look.size.width * 1.2f), 80, 520);
}

void dressCub(Actor& actor, const Look& look)
{
    Figure cub(actor, "parts/cub_", {200, 240}, heightOf(look), look.colour);
    // Sheet coordinates count down from the top, so this bone lies near the feet. Stretching the
    // body in the clips then works upwards from the ground and takes head, arms and tail along.
    cub.bone("body", {100, 226});
    cub.bone("tail", {130, 200}, "body");
    cub.bone("left_arm", {62, 154}, "body");
    cub.bone("right_arm", {138, 154}, "body");
    cub.bone("head", {100, 136}, "body");
    cub.bone("left_ear", {62, 52}, "head");
    cub.bone("right_ear", {138, 52}, "head");
    // The slots are listed from back to front: the tail behind the body, the ears behind the head,
    // the face on top of it.
    cub.slot("tail", "tail", {"tail"});
    cub.slot("body", "body", {"body"});
    cub.slot("scarf", "body", {"scarf"});
    cub.slot("left_ear", "left_ear", {"ear"});
    cub.mirrored("right_ear", "ear");
    cub.slot("head", "head", {"head"});
    cub.slot("eyes", "head", {"eyes", "eyes_closed", "eyes_happy", "eyes_sad"});
    cub.slot("mouth", "head", {"mouth", "mouth_happy", "mouth_sad"});
    cub.slot("left_arm", "left_arm", {"arm"}); // before the face when they are raised
    cub.mirrored("right_arm", "arm");
}

// The tail wags twice per breath, and the tracks are back at their start after the given seconds.
// A caller that loops should pass the length of its other tracks, as Idle does with 4.
void breathe(Clip& clip, double unit, double seconds)
{
    clip.height("body", {{0, 1}, {seconds / 2, 1.02}, {seconds, 1}});
    clip.moveY("head", {{0, 0}, {seconds / 2, 1.5 * unit}, {seconds, 0}});
    clip.turn("tail", {{0, 0}, {seconds / 4, 9}, {seconds / 2, 0}, {seconds * 3 / 4, 9}, {seconds, 0}});
}

void moveCub(Clip& clip, Motion motion, const Look& look)
{
    // One sheet unit in the size of the actor: 1.25 for a height of 300. Distances are multiplied
    // by it, while angles and scales need no change.
    double unit = heightOf(look) / 240;
    switch (motion) {
    case Motion::Idle:
    case Motion::Opened:
        breathe(clip, unit, 4);
        clip.turn("head", {{0, 0}, {1.2, 3}, {2.4, -2}, {4, 0}});
        clip.turn("left_arm", {{0, 0}, {2, -5}, {4, 0}});
        clip.turn("right_arm", {{0, 0}, {2, 5}, {4, 0}});
        clip.turn("left_ear", {{2.6, 0}, {2.7, 12}, {2.8, 0}, {2.9, 8}, {3, 0}});
        // Two blinks of 0.12 at uneven times. The open eyes have to be shown again after each one,
        // as a picture stays until the next key.
        clip.show("eyes",
                  {{0, "eyes"}, {1.5, "eyes_closed"}, {1.62, "eyes"}, {3.3, "eyes_closed"}, {3.42, "eyes"}});
        return;
    case Motion::Sad:
        breathe(clip, unit, 3);
        clip.turn("head", {{0, -4}, {1.5, -7}, {3, -4}});
        clip.moveY("head", {{0, -5 * unit}, {1.5, -7 * unit}, {3, -5 * unit}});
        // A single key holds the ears down for the whole clip. The signs differ because the two
        // sides mirror each other, as with the arms.
        clip.turn("left_ear", {{0, 34}});
        clip.turn("right_ear", {{0, -34}});
        clip.show("eyes", {{0, "eyes_sad"}});
        clip.show("mouth", {{0, "mouth_sad"}});
        return;
    case Motion::Tense: {
        Keys shiver;
        // Seventeen keys 0.05 apart fill 0.8. Numbers 0 and 16 are both even and give -1.6, so the
        // shiver repeats without a jump.
        for (int i = 0; i <= 16; ++i) shiver.push_back({i * 0.05, i % 2 ? 1.6 : -1.6});
        clip.turn("head", shiver);
        clip.height("body", {{0, 0.93}, {0.4, 0.9}, {0.8, 0.93}});
        clip.turn("left_arm", {{0, -125}, {0.4, -135}, {0.8, -125}}); // paws at the cheeks
        clip.turn("right_arm", {{0, 125}, {0.4, 135}, {0.8, 125}});
        clip.turn("tail", {{0, 0}, {0.2, 16}, {0.4, 0}, {0.6, 16}, {0.8, 0}});
        clip.show("mouth", {{0, "mouth_happy"}});
        return;
    }
    case Motion::Vanish:
    case Motion::Still:
        return;
    case Motion::Appear:
        // Comes up from below, 200 deep at a height of 300, overshoots by 17.5 and settles at
        // 0.45, while the arm is just starting to wave.
        clip.moveY("", {{0, -160 * unit}, {0.3, 14 * unit}, {0.45, 0}});
        clip.size("", {{0, 0.3}, {0.3, 1.05}, {0.45, 1}});
        clip.turn("right_arm", {{0.4, 0}, {0.6, 125}, {0.8, 100}, {1, 130}, {1.2, 100}, {1.5, 0}}); // waves
        clip.show("mouth", {{0, "mouth_happy"}, {1.5, "mouth"}});
        return;
    default: // cheers
        // Motions without a case of their own end here, Act among them. Two jumps peak at 0.35 and
        // 0.9, and the body track below squashes the cub around take-off and landing and stretches
        // it in the air, so both tracks have to be retimed together.
        clip.moveY("", {{0, 0},
                        {0.12, -4 * unit},
                        {0.35, 34 * unit},
                        {0.56, 0},
                        {0.68, -4 * unit},
                        {0.9, 34 * unit},
                        {1.1, 0},
                        {1.2, 0}});
        clip.height("body", {{0, 1},
                             {0.12, 0.88},
                             {0.3, 1.06},
                             {0.56, 0.92},
                             {0.7, 0.88},
                             {0.85, 1.06},
                             {1.1, 0.94},
                             {1.2, 1}});
        clip.turn("left_arm", {{0, 0}, {0.3, -140}, {0.6, -110}, {0.9, -145}, {1.2, 0}});
        clip.turn("right_arm", {{0, 0}, {0.3, 140}, {0.6, 110}, {0.9, 145}, {1.2, 0}});
        clip.turn("head", {{0, 0}, {0.3, 7}, {0.8, -7}, {1.2, 0}});
        clip.turn("tail",
                  {{0, 0}, {0.15, 22}, {0.3, -5}, {0.45, 22}, {0.6, -5}, {0.75, 22}, {0.9, -5}, {1.2, 0}});
        clip.show("eyes", {{0, "eyes_happy"}});
        clip.show("mouth", {{0, "mouth_happy"}});
    }
}

// ---- hand: shows where to tap

void dressHand(Actor& actor, const Look& look)
{
    // The proportion 120 to 130 is kept, so a height of 130 gives a width of 120. The width of the
    // look plays no part.
    double h = std::clamp<double>(look.size.height, 60, 260), w = h * 120 / 130;
    Paper ring(h, h);
    ring.draw(shapes::ring({h / 2, h / 2}, h * 0.42, h * 0.36),
              flat(tint(0xFFF2C0)).withGlow(tint(0xFFC040, 0.8), h * 0.05));
    for (int i = 0; i < 2; ++i) actor.part(numbered("ring", i), ring, {}, "", true);
    actor.picture("hand", motif("parts/hand", w, h));
    // The finger's tip lies in the middle, where the tap goes.
    actor.bone("hand", {w * 0.5, -h * 0.62});
    // The bone lies low and to the right, and the picture is shifted back from it. The hand thus
    // tilts around a point away from the fingertip, which swings on to the target.
    actor.slot({.name = "hand", .bone = "hand", .pictures = {"hand"}, .at = {-w * 0.32, h * 0.22}});
}

void moveHand(Clip& clip, Motion motion, const Look& look)
{
    if (motion == Motion::Vanish) return;
    // Has to equal the limits in dressHand, so that the dip of the hand fits its drawn size.
    double h = std::clamp<double>(look.size.height, 60, 260);
    clip.turn("hand", {{0, -14}, {0.35, 2}, {0.5, 2}, {0.9, -14}, {1.3, -14}});
    clip.moveY("hand", {{0, -h * 0.06}, {0.35, 0}, {0.5, 0}, {0.9, -h * 0.06}, {1.3, -h * 0.06}});
    clip.size("hand", {{0, 1.06}, {0.35, 0.95}, {0.5, 0.95}, {0.9, 1.06}, {1.3, 1.06}});
    for (int i = 0; i < 2; ++i) {
        std::string ring = numbered("ring", i);
        // The first ring starts at 0.35, just when the hand reaches its pressed pose, and the
        // second follows at 0.5 as it lifts. They have faded by 0.95 and 1.1, so neither is cut
        // off when the clip repeats at 1.3.
        double at = 0.35 + i * 0.15;
        clip.size(ring, {{0, 0}, {at, 0.1}, {at + 0.6, 1.1}, {1.3, 1.1}});
        clip.fade(ring, {{0, 0}, {at, 0}, {at + 0.05, 1}, {at + 0.6, 0}, {1.3, 0}});
    }
}

} // namespace

std::vector<Puppet> people()
{
    // The sizes belong to the proportions above: 250 by 300 lets the cub use the full height and
    // width of its sheet.
    return {
        {"cub",
         "juese hetun role ren npc character hero figure dongwu animal lumo logo_role",
         {250, 300},
         dressCub,
         moveCub},
        {"hand", "shou shouzhi hand finger guide tap yindao", {110, 120}, dressHand, moveHand},
    };
}

} // namespace puppets

#include "art/skeletons/Puppet.h"

// A foil pack in two halves that move alike, so that a card can lie between them. It appears and rattles;
// when it vanishes, its strip tears off and it slips down.

namespace puppets {
namespace {

constexpr double kPackGone = 0.62; // seconds

void movePack(Clip& clip, Motion motion)
{
    if (motion == Motion::Appear) {
        clip.size("", {{0, 0}, {0.18, 1.12}, {0.28, 1}, {0.46, 1.06}, {0.55, 1}});
        clip.turn("", {{0, -20}, {0.2, 4}, {0.28, -4}, {0.35, 4}, {0.42, -3}, {0.5, 0}});
    }
    if (motion == Motion::Idle) clip.size("", {{0, 1}, {0.5, 1.04}, {1, 1}});
    if (motion == Motion::Vanish) {
        clip.moveY("", {{0, 0}, {0.08, 8}, {0.5, -430}});
        clip.size("", {{0, 1}, {0.42, 1}, {kPackGone, 0}});
        clip.fade("foil", {{0, 1}, {0.36, 1}, {0.55, 0}});
    }
}

void dressPackFront(Actor& actor, const Look& look)
{
    actor.part("foil", motif("parts/pack_body", 294, 384, look.colour), {0, -6});
    actor.part("strip", motif("parts/pack_strip", 294, 68, look.colour), {0, 203});
}

void movePackFront(Clip& clip, Motion motion, const Look&)
{
    movePack(clip, motion);
    if (motion != Motion::Vanish) return;
    clip.moveX("strip", {{0, 0}, {0.4, 170}}, Way::Steady);
    clip.moveY("strip", {{0, 0}, {0.1, 60}, {0.4, 480}}, Way::Steady); // against the pack's fall
    clip.turn("strip", {{0, 0}, {0.4, -55}}, Way::Steady);
    clip.fade("strip", {{0, 1}, {0.2, 1}, {0.4, 0}});
}

void dressPackBack(Actor& actor, const Look& look)
{
    actor.part("light", painted("rays", 400, 400), {0, 180}, "", true);
    actor.part("foil", motif("parts/pack_lining", 294, 384, look.colour), {0, 6});
}

void movePackBack(Clip& clip, Motion motion, const Look&)
{
    movePack(clip, motion);
    if (motion != Motion::Vanish) return clip.fade("light", {{0, 0}});
    clip.fade("light", {{0, 0}, {0.08, 1}, {0.5, 0}});
    clip.size("light", {{0, 0.4}, {0.4, 2.2}});
    clip.moveY("light", {{0, 0}, {0.08, 0}, {0.5, 260}});
}

} // namespace

std::vector<Puppet> cardPacks()
{
    return {
        {"pack front", "kabao", {294, 440}, dressPackFront, movePackFront},
        {"pack back", "kabao_xia", {294, 440}, dressPackBack, movePackBack},
    };
}

} // namespace puppets

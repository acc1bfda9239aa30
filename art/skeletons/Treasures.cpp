/*
 * Builds three puppets, a chest, a gift and a burst of coins, and writes the clips that move them.
 * Each has a pair of functions: the dressing one puts pictures, bones and slots on an Actor, and
 * the moving one adds keys to a Clip for one Motion. The two meet through names such as "box",
 * "lid" or "coin" plus a number, so a renamed bone has to change in both. Chest and gift share one
 * pair of functions, steered by a Container record, and borrow the coin code for their opening.
 */
#include "art/skeletons/Puppet.h"
#include "engine/core/Random.h"

#include <cmath>

namespace puppets {
namespace {

// ---- coins that leap out of something and fall

constexpr int kCoins = 14;

void dressCoins(Actor& actor, const Look& look)
{
    // The coin's size follows the look between two limits: a shorter side of 260 gives 52, below
    // 140 it stays at 28, and above 320 at 64.
    double size = std::clamp(shorter(look) * 0.2, 28.0, 64.0);
    actor.picture("coin", motif(look.motif.empty() || look.motif == "coins" ? "coin" : look.motif, size, size,
                                look.colour));
    for (int i = 0; i < kCoins; ++i) {
        actor.bone(numbered("coin", i));
        // The scale runs through 0.75, 0.875 and 1 as i % 3 goes 0, 1, 2. The 0.25 comes first and
        // makes the product a double, so the division by 2 does not truncate.
        actor.slot({.name = numbered("coin", i),
                    .bone = numbered("coin", i),
                    .pictures = {"coin"},
                    .scale = 0.75 + 0.25 * (i % 3) / 2});
    }
}

/// Coins fly as far as the look is large.
void throwCoins(Clip& clip, const Look& look, double from, double spread)
{
    // Seeded from the look, so the same chance repeats the same throw. The draws come in a fixed
    // order for each coin: duration, sideways reach, height, spin. Adding or moving one changes
    // every value drawn after it.
    Random random(look.chance);
    for (int i = 0; i < kCoins; ++i) {
        std::string coin = numbered("coin", i);
        // Starts are staggered: with from 0.4 and spread 0.3, coin 0 leaves at 0.4 and coin 13 at
        // about 0.68.
        double start = from + spread * i / kCoins, end = start + random.between(0.9, 1.15);
        double far = random.between(-0.55, 0.55) * look.size.width,
               high = random.between(0.32, 0.5) * look.size.height;
        // Gravity is derived from the wanted height and flight time. With a launch speed of 0.42 *
        // gravity * time, the peak is 0.42 * 0.42 / 2 * 11.3 * high, which is almost exactly high.
        // At the end the coin is about 0.9 * high below its start. Changing 11.3 or 0.42 alone
        // breaks that match.
        double time = end - start, gravity = 11.3 * high / (time * time);
        clip.fly(coin, start, end, {far / time, gravity * time * 0.42}, gravity);
        // Keeps a coin invisible while it waits for its start. The shortest flight is 0.9, which
        // leaves room for the 0.05 fade in and the 0.15 fade out without the keys crossing.
        clip.fade(coin, {{0, 0}, {start, 0}, {start + 0.05, 1}, {end - 0.15, 1}, {end, 0}});
        // Passing from 1 through 0 to -1 mirrors the picture, which reads as a coin flipping over
        // three times in flight.
        clip.width(coin, {{start, 1}, {start + time / 3, -1}, {start + time * 2 / 3, 1}, {end, -1}});
        clip.turn(coin, {{start, 0}, {end, random.between(-200, 200)}}, Way::Steady);
    }
}

void moveCoins(Clip& clip, Motion motion, const Look& look)
{
    // Vanish gets no keys here, while all other motions throw the coins: Idle spreads the starts
    // over 1.6, the rest bunch them into 0.25.
    if (motion == Motion::Vanish) return;
    throwCoins(clip, look, 0, motion == Motion::Idle ? 1.6 : 0.25);
}

// ---- chest and gift: closed, shaken, opened

struct Container {
    // The drawings of a container. back and inside may be null, and both dressing and moving test
    // them before using the bones of those names; body and lid are used untested, so they must be
    // set.
    const char* body;
    const char* lid;
    const char* back; // the opened lid, when it stays on
    const char* inside;
    double top; // where the lid lies, as a share of the height above the middle
};

const Container kChest = {"parts/chest_body", "parts/chest_lid", "parts/chest_back", "parts/chest_gold",
                          0.08};
const Container kGift = {"parts/gift_box", "parts/gift_lid", nullptr, nullptr, 0.02};

void dressContainer(Actor& actor, const Look& look, const Container& kind)
{
    // moveContainer repeats this clamp, because its key distances are shares of the same size.
    // Change both together, or lid and box travel by the wrong amounts.
    double size = std::clamp(shorter(look), 60.0, 420.0), top = size * kind.top;
    // Puts the bone on the pivot and shifts the picture back by the same amount. The drawing
    // therefore stays where it was, but turns and stretches around the pivot, as the lid does
    // around its rim.
    auto part = [&](const char* name, const char* drawing, Vec2 pivot, const char* parent, bool hidden) {
        actor.picture(name, motif(drawing, size, size, look.colour));
        actor.bone(name, pivot, parent);
        actor.slot({.name = name, .bone = name, .pictures = {name}, .at = Vec2{} - pivot, .hidden = hidden});
    };
    actor.picture("rays", painted("rays", size, size));
    actor.bone("rays", {0, top});
    actor.slot(
        {.name = "rays", .bone = "rays", .pictures = {"rays"}, .scale = 1.5, .adds = true, .hidden = true});
    // The box bone sits at the foot and "middle" undoes the offset: at size 260 they are -104 and
    // +104. Parts under "middle" are thus placed from the centre, while squashing "box" keeps the
    // foot on the ground.
    actor.bone("box", {0, -size * 0.4});
    Vec2 foot{0, size * 0.4};
    actor.bone("middle", foot, "box");
    if (kind.back) part("back", kind.back, {0, top}, "middle", true);
    if (kind.inside) part("inside", kind.inside, {0, top}, "middle", true);
    part("body", kind.body, {}, "middle", false);
    part("lid", kind.lid, {0, top}, "middle", false);
    actor.picture("star", painted("spark", size * 0.24, size * 0.24));
    for (int i = 0; i < 5; ++i) {
        // Five stars in a zigzag above the opening: x runs from -0.34 to 0.34 of the size, and odd
        // ones stand 0.14 of the size higher than even ones.
        actor.bone(numbered("star", i), {size * (i - 2) * 0.17, top + size * (i % 2 ? 0.16 : 0.02)});
        actor.slot({.name = numbered("star", i),
                    .bone = numbered("star", i),
                    .pictures = {"star"},
                    .adds = true,
                    .hidden = true});
    }
    // The coins get their own copy of the look, since only their motif differs; colour, size and
    // chance carry over.
    Look coins = look;
    coins.motif = "";
    dressCoins(actor, coins);
    // Coins start hidden here, unlike in the plain coins puppet, and the Open motion has to show
    // them. The test goes by name prefix, so no other part of a container may have a name that
    // begins with "coin".
    for (Actor::Slot& slot : actor.slots)
        if (slot.name.starts_with("coin")) slot.hidden = true;
}

/// What belongs to the open look, from the given moment on.
void showOpen(Clip& clip, const Container& kind, double at)
{
    // For a later moment there are two keys, one at 0 and one at the change. For a moment of 0
    // there is a single key, which avoids two different pictures at the same time.
    auto from = [at](const char* picture) {
        return at > 0 ? std::vector<std::pair<double, std::string>>{{0, ""}, {at, picture}}
                      : std::vector<std::pair<double, std::string>>{{0, picture}};
    };
    clip.show("rays", from("rays"));
    // The opened lid takes over from the closed one at the same instant. Without a back drawing
    // the lid is left untouched here, and moveContainer decides whether it flies off or is simply
    // gone.
    if (kind.back) {
        clip.show("back", from("back"));
        clip.show("lid", at > 0 ? std::vector<std::pair<double, std::string>>{{0, "lid"}, {at, ""}}
                                : std::vector<std::pair<double, std::string>>{{0, ""}});
    }
    if (kind.inside) clip.show("inside", from("inside"));
    for (int i = 0; i < 5; ++i) clip.show(numbered("star", i), from("star"));
}

void moveContainer(Clip& clip, Motion motion, const Look& look, const Container& kind)
{
    double size = std::clamp(shorter(look), 60.0, 420.0);
    Keys twinkle;
    switch (motion) {
    case Motion::Idle:
        // Height and width move against each other, 0.9 high with 1.06 wide at 1.9, so the box
        // seems to keep its volume. Both end at 1, as they began, so a repeat does not jump.
        clip.height(
            "box",
            {{0, 1}, {0.7, 1.025}, {1.4, 1}, {1.9, 0.9}, {2.05, 1.06}, {2.25, 0.97}, {2.4, 1}, {3, 1}});
        clip.width("box", {{1.4, 1}, {1.9, 1.06}, {2.05, 0.97}, {2.25, 1.02}, {2.4, 1}});
        clip.turn("box", {{1.95, 0}, {2.05, 3}, {2.15, -3}, {2.25, 2}, {2.35, 0}});
        clip.moveY("lid", {{1.9, 0}, {2.05, size * 0.05}, {2.2, 0}});
        clip.turn("lid", {{1.9, 0}, {2.05, 4}, {2.2, 0}});
        return;
    case Motion::Act:
        clip.turn("box", {{0, 0}, {0.08, 4}, {0.16, -4}, {0.24, 4}, {0.32, -4}, {0.4, 0}});
        clip.moveY("box", {{0, 0}, {0.2, size * 0.12}, {0.4, 0}, {0.5, size * 0.03}, {0.6, 0}});
        clip.moveY("lid", {{0, 0}, {0.2, size * 0.06}, {0.42, 0}});
        return;
    // The box crouches until 0.25 and springs to its tallest at 0.4. The lid, rays and contents
    // all change at 0.36, inside that spring, so 0.36 must stay the same in all these keys.
    case Motion::Open:
        clip.height("box", {{0, 1}, {0.25, 0.82}, {0.4, 1.12}, {0.55, 0.96}, {0.7, 1}});
        clip.width("box", {{0, 1}, {0.25, 1.1}, {0.4, 0.94}, {0.55, 1.02}, {0.7, 1}});
        showOpen(clip, kind, 0.36);
        if (kind.back) {
            clip.height("back", {{0.36, 0.15}, {0.5, 1.12}, {0.62, 1}});
        } else {
            // The loose lid climbs for 2.6 / 5.5, about 0.47, to some 0.61 of the size, so it
            // peaks near 0.83. The fade from 0.9 to 1.1 therefore falls in its descent and ends
            // with the flight.
            clip.fly("lid", 0.36, 1.1, {size * 0.9, size * 2.6}, size * 5.5);
            clip.turn("lid", {{0.36, 0}, {1.1, -220}}, Way::Steady);
            clip.fade("lid", {{0.36, 1}, {0.9, 1}, {1.1, 0}});
        }
        if (kind.inside) clip.moveY("inside", {{0.36, -size * 0.14}, {0.6, size * 0.03}, {0.72, 0}});
        clip.size("rays", {{0.36, 0}, {0.7, 1.1}, {0.9, 1}});
        clip.turn("rays", {{0.36, 0}, {1.9, 20}});
        for (int i = 0; i < 5; ++i)
            clip.size(numbered("star", i), {{0.4 + i * 0.1, 0}, {0.65 + i * 0.1, 1.1}, {1 + i * 0.1, 0}});
        // Coins leave between 0.4 and about 0.68, just after the lid gives way, and the last lands
        // by 1.83 at the latest. Their slots were hidden when dressed, so the loop below shows
        // them, while the fade keeps each unseen until its start.
        throwCoins(clip, look, 0.4, 0.3);
        for (int i = 0; i < kCoins; ++i) clip.show(numbered("coin", i), {{0, "coin"}});
        return;
    case Motion::Opened:
        showOpen(clip, kind, 0);
        if (!kind.back) clip.show("lid", {{0, ""}});
        clip.turn("rays", {{0, 0}, {4, 45}}, Way::Steady);
        clip.height("box", {{0, 1}, {1, 1.02}, {2, 1}, {3, 1.02}, {4, 1}});
        for (int i = 0; i < 5; ++i) {
            // Doubling i modulo 5 gives the order 0, 2, 4, 1, 3, so the stars start at 0.1, 1.5,
            // 2.9, 0.8 and 2.2. Each lasts 0.6 and the gaps are 0.7, so one twinkles at a time,
            // and the last is done at 3.5, before the clip's end at 4.
            double at = 0.1 + 0.7 * ((i * 2) % 5);
            clip.size(numbered("star", i), {{0, 0}, {at, 0}, {at + 0.25, 1}, {at + 0.6, 0}, {4, 0}});
        }
        return;
    case Motion::Appear:
        // The whole puppet drops from 1.2 sizes up and lands at 0.28. The box is flattest just
        // after that, at 0.32, and then the small bounce follows.
        clip.moveY("", {{0, size * 1.2}, {0.28, 0}, {0.4, size * 0.1}, {0.52, 0}});
        clip.height("box", {{0.26, 1}, {0.32, 0.78}, {0.42, 1.05}, {0.56, 1}});
        clip.fade("body", {{0, 0}, {0.08, 1}});
        clip.fade("lid", {{0, 0}, {0.08, 1}});
        return;
    default:
        return;
    }
}

void dressChest(Actor& actor, const Look& look)
{
    // Chest and gift each have two thin functions that fix the Container, because the table in
    // treasures() takes functions without that argument.
    dressContainer(actor, look, kChest);
}

void moveChest(Clip& clip, Motion motion, const Look& look)
{
    moveContainer(clip, motion, look, kChest);
}

void dressGift(Actor& actor, const Look& look)
{
    dressContainer(actor, look, kGift);
}

void moveGift(Clip& clip, Motion motion, const Look& look)
{
    moveContainer(clip, motion, look, kGift);
}

} // namespace

// Each entry must pair dressing and moving functions of the same kind: moving a gift with the
// chest's keys would address "back" and "inside", which a gift never gets.
std::vector<Puppet> treasures()
{
    return {
        {"chest", "baoxiang chest xiangzi treasure", {260, 260}, dressChest, moveChest},
        {"gift", "liwu lihe gift present libao bag", {220, 220}, dressGift, moveGift},
        {"coins", "jinbi coins jbdxh penbi coinfly", {360, 360}, dressCoins, moveCoins},
    };
}

} // namespace puppets

#pragma once

#include "engine/core/Geometry.h"
#include "rules/FishingFrenzy/FishingRules.h"

#include <iterator>

/// The creatures of the fishing game, the ways on which they cross the sea, and the layout of their
/// catalogue.
namespace FishingFrenzyConfig {

using namespace FishingRules;

enum class Motion {
    Swim,  // from the side: a wave runs from head to tail
    Flap,  // from above: the fins beat
    Pulse, // upright: the body pumps, and the arms trail
    Walk,  // on legs, which sway
    Grow   // from the ground: a plant
};
/// How a caught one leaves: a lord bursts, a fish turns into the net, an upright one is pulled straight in.
enum class Shrink { Burst = 1, Turn, Pull };

struct Fish {
    int set, position;
    const char *name, *picture;
    float z_pos;            // the depth, below 0; the picture shrinks and darkens with it
    int pool_num;           // as many swim at once; a lord comes alone
    bool constant_rotation; // it stays upright on its way
    Shrink shrink_type;
    double death_time;  // -1 for those whose end is a show of its own
    float radius_scale; // of the part that a shot hits
    Motion motion;
    const char* weapon = nullptr; // the picture that deals the blows of a caught one
};
// clang-format off
inline constexpr Fish fishConfig[] = {
    {Normal, 1, "Clownfish",           "clownfish",     -600, 6, false, Shrink::Turn,  0.5, 0.8f,  Motion::Swim},
    {Normal, 2, "Anglerfish",          "anglerfish",    -520, 3, false, Shrink::Turn,  0.5, 0.75f, Motion::Swim},
    {Normal, 3, "Jellyfish",           "jellyfish",     -560, 3, true,  Shrink::Pull,  0.5, 1,     Motion::Pulse},
    {Normal, 4, "Sailfish",            "sailfish",      -540, 3, false, Shrink::Turn,  0.5, 1,     Motion::Swim},
    {Normal, 5, "Lobster",             "lobster",       -580, 3, false, Shrink::Turn,  0.5, 0.75f, Motion::Flap},
    {Normal, 6, "Octopus",             "octopus",       -500, 3, true,  Shrink::Pull,  0.5, 0.7f,  Motion::Pulse},
    {Normal, 7, "Lionfish",            "lionfish",      -480, 3, false, Shrink::Turn,  0.5, 0.75f, Motion::Swim},
    {Normal, 8, "Butterflyfish",       "butterflyfish", -460, 3, false, Shrink::Turn,  0.5, 0.8f,  Motion::Swim},
    {Normal, 9, "Turtle",              "turtle",        -440, 3, false, Shrink::Turn,  0.5, 0.72f, Motion::Flap},
    {Giant,  1, "Devil Rays",          "ray",           -400, 1, false, Shrink::Turn,  0.5, 0.55f, Motion::Flap},
    {Giant,  2, "Killer Whale",        "whale",         -360, 1, false, Shrink::Turn,  0.5, 0.8f,  Motion::Swim},
    {Giant,  3, "Shark",               "shark",         -320, 1, false, Shrink::Pull,  0.5, 1,     Motion::Swim},
    {Giant,  4, "Golden Devil Rays",   "golden_ray",    -280, 1, false, Shrink::Turn,  0.5, 0.6f,  Motion::Flap},
    {Giant,  5, "Golden Killer Whale", "golden_whale",  -240, 1, false, Shrink::Turn,  0.5, 0.8f,  Motion::Swim},
    {Giant,  6, "Golden Shark",        "golden_shark",  -200, 1, false, Shrink::Pull,  0.5, 1,     Motion::Swim},
    {Crab,   1, "Bomb Crab",           "bomb_crab",     -150, 1, true,  Shrink::Turn,  -1,  0.7f,  Motion::Walk, "bomb"},
    {Crab,   2, "Hammer Crab",         "hammer_crab",   -150, 1, true,  Shrink::Turn,  -1,  0.7f,  Motion::Walk, "hammer"},
    {Crab,   3, "Drill Crab",          "drill_crab",    -150, 1, true,  Shrink::Turn,  -1,  0.7f,  Motion::Walk, "drill"},
    {Lord,   1, "Mosasaurus",          "mosasaurus",    -100, 0, true,  Shrink::Burst, -1,  1,     Motion::Swim, "mosasaurus"},
    {Lord,   2, "Ironbound Bull",      "bull",          -100, 0, true,  Shrink::Burst, -1,  1,     Motion::Walk, "bull"},
    {Lord,   3, "Treasure Hoarder",    "hoarder",       -100, 0, true,  Shrink::Turn,  -1,  1.6f,  Motion::Walk},
};
// clang-format on
static_assert([] {
    for (int kind = 1; kind <= kKinds; ++kind)
        if (kindAt(fishConfig[kind - 1].set, fishConfig[kind - 1].position) != kind) return false;
    return std::size(fishConfig) == kKinds;
}());

/// A way across the sea, whose origin is its centre. Fish take the ways of the first three types: straight,
/// curved, and an S that leads there and back and there again. The crabs' and lords' ways lead straight to
/// the left (4) or to the right (5).
struct Behavior {
    int type;
    double time; // seconds for all of it
    Vec2 start_pos, end_pos, mid_pos1 = {}, mid_pos2 = {};
};
inline constexpr Behavior fish_behavior_list[] = {
    {1, 10, {670, 0}, {-670, -400}},
    {1, 10, {660, -600}, {-660, -400}},
    {1, 10, {660, -400}, {-660, 150}},
    {1, 12, {-400, -920}, {-100, 920}},
    {1, 10, {300, -920}, {-680, 400}},
    {2, 14, {0, -910}, {-770, 880}, {440, -104}, {113, 800}},
    {2, 12, {-660, 100}, {680, -400}, {-380, -578}, {248, 545}},
    {2, 18, {-660, 500}, {-630, -546}, {500, 527}, {519, -650}},
    {2, 13, {378, 933}, {-670, 270}, {248, 497}, {-170, 247}},
    {2, 13, {-660, 400}, {680, -100}, {-380, -278}, {248, 845}},
    {2, 13, {-250, 976}, {-97, -970}, {486, 420}, {-648, -402}},
    {2, 13, {-674, 548}, {692, 495}, {-253, 727}, {375, 702}},
    {3, 40, {660, -400}, {-665, 490}, {-2414, -400}, {2260, 473}},
    {3, 40, {-660, -400}, {665, 490}, {2414, -400}, {-2260, 473}},
    {3, 40, {666, 566}, {-666, -300}, {-2492, 740}, {2593, -683}},
    {3, 40, {-666, 566}, {666, -300}, {2492, 740}, {-2593, -683}},
    {4, 15, {800, -300}, {-800, 0}},
    {4, 15, {800, 100}, {-800, 300}},
    {4, 15, {800, -100}, {-800, -300}},
    {5, 15, {-800, 100}, {800, 300}},
    {5, 15, {-800, 0}, {800, 0}},
    {5, 15, {-800, -200}, {800, -300}},
};

/// The catalogue: a card for each set on its front page, and the kinds' cards on a page for each set.
struct CatalogSet {
    const char* fish_cata_name;
    Vec2 item_pos, icon_pos; // the card, and the picture in it
    const char* ui_name;     // the layout of a kind's card
    const char* text_info[3] = {};
};
inline constexpr CatalogSet fish_cata_config[] = {
    {"Normal Fish", {-150, 197}, {-6, 12.5f}, "normal_card"},
    {"Giant Fish", {150, 197}, {14, 10}, "giant_card"},
    {"Boost Crab",
     {-150, -163},
     {0, 18},
     "boss_card",
     {"Explode 3 times at random\nlocations on the screen.",
      "Obtain a hammer and strike\nit towards the entire screen.",
      "Launch a drill that bounces\nof the edges of the screen."}},
    {"Ocean Lord",
     {150, -163},
     {6, 14},
     "boss_card",
     {"The Mosasaurus will breathe\nin and out across the entire\nscreen.",
      "The Ironbound Bull will jump\nat random locations on the\nscreen and may trigger Bull\nMadness.",
      "The Treasure Hoarder will\noffer a Pick Bonus, which\nincludes higher multipliers,\ncoins, and "
      "boosters."}},
};

} // namespace FishingFrenzyConfig

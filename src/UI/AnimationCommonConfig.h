/*
 * Step tables for node animations, as constants shared by all includers. A table holds up to three
 * lists, for scale, angle and move, and every list carries its own durations, so the lists of one
 * table need not be equally long. Most tables fill just one list; the two that grow and shake fill
 * two, whose times are matched by hand.
 */
#pragma once

#include "engine/core/Geometry.h"

#include <vector>

/// The steps of an animation (see AnimationCommon.h): seconds, and what is reached or added in them.
struct AnimConfig {
    struct Scale {
        double duration;
        float scale = 1;
        bool delay = false; // only waits
    };
    struct Angle {
        double duration;
        float angle;
    };
    struct Move {
        double duration;
        Vec2 pos;
    };
    // The tables name these lists in designated initializers, which must follow the order of
    // declaration. The empty defaults let a table leave out what it does not move.
    std::vector<Scale> scale = {};
    std::vector<Angle> angle = {};
    std::vector<Move> move = {};
    bool isBy = false; // scales are multiples of what the node has when it starts
};

namespace AnimationCommonConfig {

// A sixtieth of a second, so 3 * kTick is 0.05 s. The 60.0 matters: 1 / 60 in integers would be 0.
constexpr double kTick = 1 / 60.0;

// These angles are amounts to add: 8 - 16 + 14 - 10 + 4 = 0, so the node ends as it began.
// Changing one means balancing the others.
inline const AnimConfig AnimShakingConfig1{
    .angle = {{3 * kTick, 8}, {6 * kTick, -16}, {6 * kTick, 14}, {5 * kTick, -10}, {3 * kTick, 4}}};
inline const AnimConfig AnimJumpConfig1{.scale = {{0.3, 1.3f}, {0.3, 0.95f}, {0.3, 1.3f}, {0.3, 1}}};
inline const AnimConfig AnimBreakingDownConfig1{.scale = {{0.2, 1.3f}, {0.15, 0.95f}, {0.15, 1}}};
inline const AnimConfig AnimPopConfig1{.scale = {{0.2, 1.2f}, {0.2, 0.95f}, {0.2, 1}}};
// A node at scale 0.5 dips to 0.45 and comes back to 0.5.
inline const AnimConfig AnimPopConfigBy1{.scale = {{8 * kTick, 0.9f}, {10 * kTick, 1}}, .isBy = true};
/// Turns about with a start, then rests.
inline const AnimConfig AnimScaleToBigAndShakingConfig1{.scale = {{10 * kTick, 1.26f},
                                                                  {8 * kTick, 1.47f},
                                                                  {kTick, 1.5f},
                                                                  {2 * kTick, 1.44f},
                                                                  {6 * kTick, 1.26f},
                                                                  {7 * kTick, 1.06f},
                                                                  {2 * kTick, 1},
                                                                  {.duration = 3, .delay = true}},
                                                        .angle = {{10 * kTick, -20},
                                                                  {8 * kTick, 5.45f},
                                                                  {kTick, 8.64f},
                                                                  {2 * kTick, 15},
                                                                  {6 * kTick, -5},
                                                                  {7 * kTick, 0}}};
// Both lists last 0.9 s. The second scale step repeats 1.8 to hold the size from 0.2 s to 0.7 s
// while the angle swings, and both return in the last 0.2 s. These angles are reached, not added,
// hence the final 0.
inline const AnimConfig AnimScaleToBigAndShakingConfig2{
    .scale = {{0.2, 1.8f}, {0.5, 1.8f}, {0.2, 1}},
    .angle = {{0.2, -12}, {0.15, 12}, {0.15, -8}, {0.2, 6}, {0.2, 0}}};
// Up 12 and down 12 cancel out, so repeating it does not make the node drift.
inline const AnimConfig AnimMoveByUpDownConfig1{.move = {{0.6, {0, 12}}, {0.6, {0, -12}}}};

} // namespace AnimationCommonConfig

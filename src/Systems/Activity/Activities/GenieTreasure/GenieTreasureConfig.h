#pragma once

#include "rules/GenieTreasure/GenieTower.h"

#include <string_view>

/// How the lamp event's screens show what its lamps hold, and how long its animations take.
namespace GenieTreasureConfig {

/// Its name in the catalogue, what it does, and the reply's field with its amount, which then is shown
/// instead.
struct LampReward {
    std::string_view name, text, quantity = {};
};
/// By GenieTower::Reward, from 1.
inline constexpr LampReward LAMP_REWARD_UI[] = {
    {"COINS", "Coin rewards.", "win"},
    {"GEMS", "Gem rewards.", "delta_chips"},
    {"CARDS", "Card rewards."},
    {"STAMPS", "Stamp rewards."},
    {"MAGIC\nGEM", "1", "delta_gem_1"},
    {"MAGIC\nGEM", "1", "delta_gem_2"},
    {"MAGIC\nGEM", "1", "delta_gem_3"},
    {"ADD\nSYMBOL", "Add 2 WILD."},
    {"EXTRA\nSPINS", "Add 2 EXTRA\nSPINS."},
    {"HIGHER\nMULT", "Increase the value\nof the randomly\nappearing\nmultiplier."},
    {"STAFF\nI", "3", "delta_gt_staff"},
    {"1 WILD\nGEM", "Choose one\ngem you want."},
    {"1 WILD\nBOOSTER", "Choose one\nbooster\nyou want."},
    {"DOUBLE\nWIN", "Double the lamp\nrewards in the\nnext 3 common\nstages."},
    {"ONLY\nGEMS", "Only gems in the\nnext 3 common\nstages."},
    {"AVG BET\n+20%", "AVG BET\n+20%"},
    {"STAFF\nII", "10", "delta_gt_staff"},
    {"2 WILD\nGEM", "Choose two\ngems you want."},
    {"2 WILD\nBOOSTER", "Choose two\nboosters\nyou want."},
    {"ALL\nYOURS", "Get all lamps in\nthe next 3\ncommon\nstages."},
    {"TIME\nREWIND", "Go back 1-5 stages\nand pick new\nlamps for free."},
    {"FINAL\nVORTEX", "Play the feature\ninstantly and\nreturn to the\ncurrent stage."},
};
static_assert(std::size(LAMP_REWARD_UI) == GenieTower::kRewards);

/// The buffs that last for some floors, with what the board calls them.
inline constexpr struct {
    const char *buff, *name;
} kBuffs[] = {
    {"double", "DOUBLE WIN"}, {"all_gem", "ONLY GEMS"}, {"all_get", "ALL YOURS"}, {"replay", "FREE CLIMB"}};

inline constexpr int kFastest = 3; // the player chooses a speed of 1 to 3
/// Sounds that the package has for each speed.
inline constexpr std::string_view SPEED_SOUNDS[] = {"gameEnter",  "upward",     "attackBox1",  "attackBox2",
                                                    "attackBox3", "lampMove",   "vortexEnter", "celebrate",
                                                    "genieShow",  "jarActivate"};

/// In seconds at the lowest speed: the flight to the next floor; the lamps, which appear in the middle and
/// move apart; and how a reward is shown.
inline constexpr double FLY_UP_DURATION = 0.8, LAMP_APPEAR = 0.2, LAMP_SPREAD = 0.5;
inline constexpr double FADE_IN = 0.5, SHOW_DURATION = 1.0, FADE_OUT = 0.2;
/// The mark of a doubled reward appears large and flies onto it.
inline constexpr double APPEAR_DURATION = 0.2, FLY_DURATION = 0.35;
inline constexpr float APPEAR_SCALE = 1.5f, LAND_SCALE = 0.5f;

} // namespace GenieTreasureConfig

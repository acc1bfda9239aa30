#pragma once

#include "art/sound/Recording.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace sounds {

/// One sound to be made. Fields left at 0 take the recipe's default.
struct Order {
    double seconds = 0;
    double pitch = 0;     // in semitones
    int level = 0;        // of sounds that top one another, from 0 on
    double slowing = 0;   // seconds in which a wheel comes to rest
    double decibels = 0;  // louder or softer than others of its kind
    uint64_t variety = 0; // the same recipe sounds a little different for each number
};

struct Recipe {
    std::string name;
    double seconds;  // 0 when the recipe decides the length
    double decibels; // relative to other sounds
    std::function<Recording(const Order&)> make;
    bool loops = false;
};

/// All recipes. Effects are in C major or A minor, so that they sound well over the music.
namespace recipes {

std::vector<Recipe> buttons();
std::vector<Recipe> reels();
std::vector<Recipe> wins();
std::vector<Recipe> world();
std::vector<Recipe> music();

const std::vector<Recipe>& all();
/// Throws when no recipe has this name.
const Recipe& find(std::string_view name);

} // namespace recipes

/// A finished sound: its loop closed or its ends faded, as loud as the others.
Recording make(const Recipe& recipe, Order order);

} // namespace sounds

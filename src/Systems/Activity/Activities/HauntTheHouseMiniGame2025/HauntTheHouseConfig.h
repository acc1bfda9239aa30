/*
 * Lays out the candy box as a table of sets, each with its name, its place on the cover and its
 * candies in the order of their numbers.
 */
#pragma once

#include "engine/core/Geometry.h"

#include <string_view>
#include <vector>

/// The pages of the haunted house's candy box.
namespace HauntTheHouseConfig {

struct Candy {
    std::string_view name;
    Vec2 pos; // on its set's page
};

struct CandySet {
    std::string_view name;
    Vec2 item_pos; // of its cell on the cover
    std::vector<Candy> candies;
};

// Position is identity here: set 2, candy 3 is "Big Eye", and the stored catalogue and the
// pictures are looked up by the same numbers. Reordering entries would put names on the wrong
// candies.
inline const std::vector<CandySet> candyConfig = {
    {"Gummy",
     {-149, 179},
     {{"Apple", {-195, 163}},
      {"Orange", {0, 163}},
      {"Strawberry", {195, 163}},
      {"Blueberry", {-195, -100}},
      {"Pineapple", {0, -100}},
      {"Cherry", {195, -100}},
      {"Grape", {-195, -363}},
      {"Lemon", {0, -363}},
      {"Watermelon", {195, -363}}}},
    {"Hard Candy",
     {150, 179},
     {{"Spiral", {-143, 162}},
      {"Ring", {143, 162}},
      {"Big Eye", {-143, -100}},
      {"Spider Web", {143, -100}},
      {"Skull", {-143, -363}},
      {"Spot", {143, -363}}}},
    {"Expression",
     {-149, -178},
     {{"Dazed", {-148, 91}}, {"Astonished", {148, 91}}, {"Dizzy", {-148, -273}}, {"Happy", {148, -273}}}},
    {"Marshmallow",
     {149, -179},
     {{"Rainbow", {-148, 91}}, {"Blue", {148, 91}}, {"Green", {-148, -273}}, {"Pink", {148, -273}}}},
};

} // namespace HauntTheHouseConfig

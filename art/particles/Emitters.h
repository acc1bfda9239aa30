#pragma once

#include "art/Finish.h"
#include "engine/core/Geometry.h"

#include <string>
#include <string_view>
#include <vector>

namespace emitters {

struct Spread {
    double middle = 0, around = 0;
};

/// A stream of small pictures. Lengths are points, y up; angles degrees, 0 to the right and 90 up.
struct Emitter {
    std::string name;
    std::string words; // keywords in particle file names that select this emitter
    std::string role;  // of its picture, as in an art table; or a motif
    std::string motif;
    double picture = 48; // size of the file

    int most = 40;
    double duration = -1; // seconds; for ever below 0
    Spread life{1, 0.3}, size{30, 8}, lastSize{30, 8};
    Spread angle{90, 180}, speed{60, 30}, turn, lastTurn;
    Vec2 gravity, area; // area: how far from the centre particles start
    Tint first{1, 1, 1, 1}, last{1, 1, 1, 0};
    double colourful = 0; // colour variance between particles
    double around = 0;    // tangential acceleration
    bool adds = false;    // additive blending
};

const std::vector<Emitter>& all();
/// Throws for an unknown name.
const Emitter& find(std::string_view name);
/// Picks an emitter by the words in a particle file's name; sparkles by default.
const Emitter& guess(const std::string& file);

/// The property list that Particles read.
std::string describe(const Emitter& emitter, const std::string& picture);

} // namespace emitters

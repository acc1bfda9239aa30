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
    std::string words; // of particle files' names that call for it
    std::string role;  // of its picture, as in an art table; or a motif
    std::string motif;
    double picture = 48; // size of the file

    int most = 40;
    double duration = -1; // seconds; for ever below 0
    Spread life{1, 0.3}, size{30, 8}, lastSize{30, 8};
    Spread angle{90, 180}, speed{60, 30}, turn, lastTurn;
    Vec2 gravity, area; // where they start: that far from the middle
    Tint first{1, 1, 1, 1}, last{1, 1, 1, 0};
    double colourful = 0; // how much each one's colour differs
    double around = 0;    // pushes sideways as seen from the middle
    bool adds = false;    // light
};

const std::vector<Emitter>& all();
/// Throws when there is none of this name.
const Emitter& find(std::string_view name);
/// By the words of a particle file's name; sparkles when it tells nothing.
const Emitter& guess(const std::string& file);

/// The property list that Particles read.
std::string describe(const Emitter& emitter, const std::string& picture);

} // namespace emitters

#pragma once

#include "art/pictures/Picture.h"
#include "art/skeletons/Actor.h"

#include <string_view>

namespace puppets {

/// What an animation is about, read from its name.
enum class Motion {
    Idle,   // goes on and on
    Appear, // comes in
    Vanish,
    Act,    // does once what it is there for: a chest jumps, coins burst, a figure cheers
    Open,   // what can be opened opens
    Opened, // and stays so
    Tense,  // can hardly wait
    Sad,
    Still,
};

/// A picture of a scene.
struct Part {
    Picture picture;
    Vec2 at;           // its middle, from the scene's
    std::string moves; // "float", "breathe", "sway", "turn", "twinkle", "fall", or not
};

struct Look {
    Size size;               // of the whole actor
    std::string words;       // for those that are lettering
    std::string motif;       // a drawing in art/motifs
    std::string colour;      // a finish
    std::vector<Part> parts; // of a scene, back to front
    uint64_t chance = 1;
};

/// A kind of actor that plays for any name.
struct Puppet {
    const char* name;
    const char* words; // of skeletons' and nodes' names that call for it
    Size size;         // when no one says
    void (*dress)(Actor&, const Look&);
    void (*move)(Clip&, Motion, const Look&);
};

std::vector<Puppet> lights();
std::vector<Puppet> treasures();
std::vector<Puppet> things();
std::vector<Puppet> symbols();
std::vector<Puppet> people();
std::vector<Puppet> foresters();
std::vector<Puppet> lettering();
/// Pictures that an art table puts together: look.parts. It plays for no name.
const Puppet& scenePuppet();

const std::vector<Puppet>& allPuppets();
/// Throws when there is none of this name.
const Puppet& findPuppet(std::string_view name);
/// The first whose words are in the names (as sources::wordsOf has them), or nothing.
const Puppet* guessPuppet(const std::string& words);
Motion guessMotion(const std::string& animation, bool loops);

/// Dressed, with one clip for each motion asked for.
Actor play(const Puppet& puppet, const Look& look, const std::map<std::string, Motion>& motions);

/// The smaller of width and height.
double shorter(const Look& look);
/// "star" and 3 give "star3".
std::string numbered(const char* name, size_t number);

/// Pictures from the painter's kit.
Paper painted(const char* role, double width, double height, const std::string& colour = "",
              const std::string& words = "");
Paper motif(const std::string& name, double width, double height, const std::string& colour = "");

} // namespace puppets

#pragma once

#include "art/pictures/Picture.h"
#include "art/skeletons/Actor.h"

#include <string_view>

namespace puppets {

/// What an animation is about, read from its name.
enum class Motion {
    Idle,   // loops
    Appear, // comes in
    Vanish,
    Act,    // does once what it is there for: a chest jumps, coins burst, a figure cheers
    Open,   // what can be opened opens
    Opened, // stays open
    Tense,  // anticipation
    Herald, // announces what follows, and builds up to it
    Sad,
    Still,
};

/// A picture of a scene.
struct Part {
    Picture picture;
    Vec2 at;           // its middle, from the scene's
    std::string moves; // "float", "breathe", "sway", "turn", "twinkle", "fall", or empty
};

struct Look {
    Size size;               // of the whole actor
    std::string words;       // the text, for puppets that are lettering
    std::string motif;       // a drawing in art/motifs
    std::string colour;      // a finish
    std::vector<Part> parts; // of a scene, back to front
    uint64_t chance = 1;
};

/// A kind of actor, chosen by keywords in a skeleton's name.
struct Puppet {
    const char* name;
    const char* words; // keywords in skeleton and node names that select this puppet
    Size size;         // default size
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
std::vector<Puppet> cardPacks();
/// The puppet that shows the pictures an art table lists (look.parts). No keyword selects it.
const Puppet& scenePuppet();

const std::vector<Puppet>& allPuppets();
/// Throws for an unknown name.
const Puppet& findPuppet(std::string_view name);
/// The first puppet with a keyword in `words` (see sources::wordsOf), or null.
const Puppet* guessPuppet(const std::string& words);
Motion guessMotion(const std::string& animation, bool loops);

/// Builds the puppet's actor, with one clip for each requested motion.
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

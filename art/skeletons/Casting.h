#pragma once

#include "art/Maker.h"
#include "art/skeletons/Puppet.h"
#include "art/skeletons/SkeletonWriter.h"
#include "engine/core/Value.h"

#include <set>

namespace puppets {

/// One actor of a skeleton. There is a role for each thing that its animations show.
struct Role {
    const Puppet* puppet = nullptr;
    Look look;
    Vec2 centre; // from the skeleton's origin
    std::map<std::string, Motion> motions;
};

struct Play {
    std::vector<Role> roles;
    std::map<std::string, std::string> skins; // each with its colour; without one it looks like the default
    std::set<std::string> slots;

    /// Everything as text, to tell whether it changed.
    std::string text() const;
    Troupe perform() const;
};

/// Reads layouts and art tables, and guesses from names what they leave open.
class Casting {
public:
    explicit Casting(const Workshop& workshop);

    const std::map<std::string, Play>& plays() const { return plays_; }

private:
    struct Wish {
        std::string skeleton, animation, node;
        bool loops = true;
        Size size;
        Vec2 anchor{0.5, 0.5};
    };

    void readNode(const Value& node);
    void readLine(const std::string& skeleton, const Value& line);
    void cast(const Wish& wish);
    Role choose(const Wish& wish) const;

    std::map<std::string, Play> plays_;
    std::map<std::string, Value> lines_; // of the art tables, by skeleton
};

} // namespace puppets

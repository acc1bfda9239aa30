#pragma once

#include "art/Paper.h"

#include <map>
#include <string>
#include <utility>
#include <vector>

namespace puppets {

/// A value over time: {{0, 1}, {0.5, 1.2}, {1, 1}}.
using Keys = std::vector<std::pair<double, double>>;

/// The interpolation between two keys.
enum class Way { Smooth, Steady, Jump };

/// One animation of an actor. Angles are degrees counter-clockwise, lengths points, y up, all as changes of
/// how the bone lies at rest; sizes are factors.
class Clip {
public:
    void turn(const std::string& bone, Keys keys, Way way = Way::Smooth)
    {
        add(bone, "rotate", std::move(keys), way);
    }
    void moveX(const std::string& bone, Keys keys, Way way = Way::Smooth)
    {
        add(bone, "translatex", std::move(keys), way);
    }
    void moveY(const std::string& bone, Keys keys, Way way = Way::Smooth)
    {
        add(bone, "translatey", std::move(keys), way);
    }
    void width(const std::string& bone, Keys keys, Way way = Way::Smooth)
    {
        add(bone, "scalex", std::move(keys), way);
    }
    void height(const std::string& bone, Keys keys, Way way = Way::Smooth)
    {
        add(bone, "scaley", std::move(keys), way);
    }
    void size(const std::string& bone, const Keys& keys, Way way = Way::Smooth);
    /// A throw: leaves with a speed (points a second) and falls. At rest before and after.
    void fly(const std::string& bone, double from, double to, Vec2 speed, double gravity);
    /// Animates a slot's opacity.
    void fade(const std::string& slot, Keys keys, Way way = Way::Smooth);
    /// Switches a slot's picture at the given times; "" hides it.
    void show(const std::string& slot, std::vector<std::pair<double, std::string>> changes);

    struct Line {
        std::string owner, kind;
        Keys keys;
        Way way;
        std::vector<double> curve; // overrides the Way, for a single pair of keys
    };
    std::vector<Line> bones, slots;
    std::map<std::string, std::vector<std::pair<double, std::string>>> shows;

private:
    void add(const std::string& bone, const std::string& kind, Keys keys, Way way);
};

/// A figure in the making: bones, pictures that hang on them, and animations.
class Actor {
public:
    struct Bone {
        std::string name, parent; // "" is the actor itself
        Vec2 at;
        double degrees = 0;
        bool mirrored = false; // left and right change places
    };
    struct Slot {
        std::string name, bone;
        std::vector<std::string> pictures; // the first is seen at rest
        Vec2 at;                           // the picture's middle, from the bone
        double scale = 1, degrees = 0;
        bool adds = false; // additive blending
        bool hidden = false;
        std::string tint = "";         // "rrggbbaa"; additive slots are golden by default
        std::vector<Vec2> border = {}; // clipping polygon for the slots up to `last`; has no picture
        std::string last = "";
    };

    void bone(const std::string& name, Vec2 at = {}, const std::string& parent = "", double degrees = 0)
    {
        bones.push_back({name, parent, at, degrees});
    }
    void picture(const std::string& name, const Paper& paper) { pictures[name] = paper.finished(); }
    void slot(Slot slot) { slots.push_back(std::move(slot)); }
    /// A bone with one picture in its middle, both of this name.
    void part(const std::string& name, const Paper& paper, Vec2 at = {}, const std::string& parent = "",
              bool adds = false);

    Vec2 centre; // from the skeleton's origin
    std::vector<Bone> bones;
    std::vector<Slot> slots;
    std::map<std::string, std::shared_ptr<cairo_surface_t>> pictures;
    std::map<std::string, Clip> clips;
};

} // namespace puppets

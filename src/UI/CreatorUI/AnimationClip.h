#pragma once

#include "engine/core/Ease.h"
#include "engine/scene/Node.h"

#include <array>
#include <memory>
#include <string>
#include <vector>

/// The data of an animation clip: what moves which node when. Shared by all that play it.
struct AnimationClip {
    enum class Property { Position, Y, Scale, ScaleX, Opacity, Active, Text };
    struct Key {
        double time;
        std::array<float, 2> value;
        std::string text;
        ease::Curve curve; // to the next key
    };
    struct Track {
        std::string path; // dotted, below the node that carries the controller; "" is that node
        Property property;
        std::vector<Key> keys;

        void show(Node& node, double time) const;
    };
    struct Event {
        double time;
        std::string name;
    };

    std::string name;
    double duration = 0, speed = 1;
    bool repeats = false;
    std::vector<Track> tracks;
    std::vector<Event> events; // named ones, in order of time

    /// By path below the search paths ("commontips/clips/open_ooc"), read once. What cannot be read gives one
    /// log line and a clip that moves nothing.
    static std::shared_ptr<const AnimationClip> load(std::string_view path);
    static AnimationClip read(const Value& record);
    /// Clears the cache; call after packages were replaced.
    static void forgetAll();
};

#pragma once

#include "engine/core/Geometry.h"

#include <cstdint>
#include <string>
#include <vector>

namespace skeleton {

/// What animations change in a skeleton. Nearly all of it is one row of numbers (Data says which is which),
/// so that resets, curves and fades treat everything alike.
struct Pose {
    std::vector<float> values;
    std::vector<int> attachments;            // by slot: the name's number, kNone without one
    const std::vector<int>* order = nullptr; // the slots from back to front

    static constexpr int kNone = -1;

    /// Blends towards the other pose by `share`; the first `rotations` numbers turn the shorter way.
    void fade(const Pose& other, float share, size_t rotations);
};

/// Normalizes an angle to -180..180.
float shortTurn(float degrees);

/// A value at a time, and how it goes on to the next one.
struct Key {
    enum class Shape : uint8_t { Linear, Stepped, Bezier };
    float time = 0, value = 0;
    Vec2 leave, arrive; // control points (time, value) of a Bezier curve
    Shape shape = Shape::Linear;
};

/// One number of the pose over time.
struct Curve {
    size_t place = 0;      // in Pose::values
    std::vector<Key> keys; // by time, never empty

    bool hasBegun(float time) const { return time >= keys.front().time; }
    float at(float time) const;
};

struct Animation {
    struct Deform {
        Curve progress; // from shape 0 to shape 1 and so on; its place is that of the first number
        std::vector<std::vector<float>> shapes;
    };
    struct Change {
        float time;
        int name;
    };
    struct Attachments {
        int slot;
        std::vector<Change> changes;
    };
    struct Order {
        float time;
        std::vector<int> slots;
    };
    struct Event {
        float time;
        std::string name;
    };

    std::string name;
    float duration = 0;
    std::vector<Curve> curves;
    std::vector<Deform> deforms;
    std::vector<Attachments> attachments;
    std::vector<Order> orders;
    std::vector<Event> events;

    /// Writes the animated values into the pose; a value stays unchanged before its first key.
    void apply(float time, Pose& pose) const;
};

} // namespace skeleton

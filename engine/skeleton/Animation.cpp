/*
 * Evaluates keyed curves at a moment, writes the results into a pose, and blends one pose into
 * another. Animation::apply() goes through the timelines; for each, latest() finds the key in
 * force, and Curve::at() goes on from there towards the next key. The lists must be sorted by
 * time, because latest() searches them by halves.
 */
#include "engine/skeleton/Animation.h"

#include <algorithm>
#include <cmath>

namespace skeleton {
namespace {

/// The last one that is due; null before the first.
template <class T>
const T* latest(const std::vector<T>& list, float time)
{
    // Of several items at the same time, the last one wins.
    auto next = std::upper_bound(list.begin(), list.end(), time,
                                 [](float moment, const T& item) { return moment < item.time; });
    return next == list.begin() ? nullptr : &next[-1];
}

float cubic(float s, float a, float b, float c, float d)
{
    float r = 1 - s;
    return r * r * r * a + 3 * r * r * s * b + 3 * r * s * s * c + s * s * s * d;
}

// Finds the s at which the curve's time equals the wanted one, then takes the value there.
// Newton's steps do the search, while low and high close in on the answer. This needs control
// times between those of the keys, so that time rises with s.
float bezier(const Key& key, const Key& next, float time)
{
    float length = next.time - key.time, low = 0, high = 1, s = (time - key.time) / length;
    for (int round = 0; round < 16; ++round) {
        float off = cubic(s, key.time, key.leave.x, key.arrive.x, next.time) - time;
        if (std::fabs(off) < length * 1e-4f) break;
        (off > 0 ? high : low) = s;
        float r = 1 - s;
        float slope = 3 * (r * r * (key.leave.x - key.time) + 2 * r * s * (key.arrive.x - key.leave.x) +
                           s * s * (next.time - key.arrive.x));
        s -= off / slope;
        // The negated test also catches NaN, so a flat slope leads to halving the interval
        // instead.
        if (!(s > low && s < high)) s = (low + high) / 2;
    }
    return cubic(s, key.value, key.leave.y, key.arrive.y, next.value);
}

} // namespace

float shortTurn(float degrees)
{
    return std::remainder(degrees, 360.0f);
}

void Pose::fade(const Pose& other, float share, size_t rotations)
{
    // From 170 to -170 the difference is -340, which becomes a turn of 20; half of it gives 180.
    for (size_t i = 0; i < rotations; ++i) values[i] += shortTurn(other.values[i] - values[i]) * share;
    for (size_t i = rotations; i < values.size(); ++i) values[i] += (other.values[i] - values[i]) * share;
    // Names and orders cannot be mixed, so they switch over at once, whatever the share.
    attachments = other.attachments;
    order = other.order;
}

float Curve::at(float time) const
{
    const Key* key = latest(keys, time);
    if (!key) return keys.front().value;
    if (key == &keys.back() || key->shape == Key::Shape::Stepped) return key->value;
    const Key& next = key[1];
    if (key->shape == Key::Shape::Bezier) return bezier(*key, next, time);
    // The next key lies after `time` and this one does not, so the divisor is above zero.
    return key->value + (next.value - key->value) * (time - key->time) / (next.time - key->time);
}

void Animation::apply(float time, Pose& pose) const
{
    for (const Curve& curve : curves)
        if (curve.hasBegun(time)) pose.values[curve.place] = curve.at(time);
    for (const Deform& deform : deforms) {
        if (!deform.progress.hasBegun(time)) continue;
        const Key* key = latest(deform.progress.keys, time);
        // The key's index is also its shape's index, as key i of the progress has the value i. A
        // progress of 2.25 therefore mixes a quarter of shape 3 into shape 2.
        auto from = static_cast<size_t>(key - deform.progress.keys.data());
        size_t to = std::min(from + 1, deform.shapes.size() - 1);
        float share = deform.progress.at(time) - static_cast<float>(from);
        const std::vector<float>&a = deform.shapes[from], &b = deform.shapes[to];
        float* values = &pose.values[deform.progress.place];
        for (size_t i = 0; i < a.size(); ++i) values[i] = a[i] + (b[i] - a[i]) * share;
    }
    for (const Attachments& slot : attachments)
        if (const Change* change = latest(slot.changes, time))
            pose.attachments[static_cast<size_t>(slot.slot)] = change->name;
    // The pose only points to the slots, so the animation must outlive that use.
    if (const Order* order = latest(orders, time)) pose.order = &order->slots;
}

} // namespace skeleton

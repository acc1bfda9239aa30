/*
 * Fills an actor's animations and parts as plain lists, to be read once the figure is complete.
 * Bones, slots and pictures are tied together by name alone, so a clip must use the names that the
 * actor was given.
 */
#include "art/skeletons/Actor.h"

namespace puppets {

void Clip::add(const std::string& bone, const std::string& kind, Keys keys, Way way)
{
    bones.push_back({bone, kind, std::move(keys), way, {}});
}

void Clip::size(const std::string& bone, const Keys& keys, Way way)
{
    width(bone, keys, way);
    height(bone, keys, way);
}

void Clip::fly(const std::string& bone, double from, double to, Vec2 speed, double gravity)
{
    // With a speed of 300 upwards, a gravity of 600 and one second, the throw ends at height 0 and
    // arrives at -300. Both control points then lie at 100, and the curve peaks at 75.
    double time = to - from, end = speed.y * time - gravity * time * time / 2;
    moveX(bone, {{from, 0}, {to, speed.x * time}}, Way::Steady);
    // A parabola is a Bezier curve whose control points continue its ends.
    double third = time / 3, arriving = speed.y - gravity * time;
    bones.push_back({bone,
                     "translatey",
                     {{from, 0}, {to, end}},
                     Way::Smooth,
                     {from + third, speed.y * third, to - third, end - arriving * third}});
}

void Clip::fade(const std::string& slot, Keys keys, Way way)
{
    slots.push_back({slot, "alpha", std::move(keys), way, {}});
}

void Clip::show(const std::string& slot, std::vector<std::pair<double, std::string>> changes)
{
    // Replaces earlier changes of the same slot, whereas the other calls append.
    shows[slot] = std::move(changes);
}

void Actor::part(const std::string& name, const Paper& paper, Vec2 at, const std::string& parent, bool adds)
{
    bone(name, at, parent);
    picture(name, paper);
    slot({.name = name, .bone = name, .pictures = {name}, .adds = adds});
}

} // namespace puppets

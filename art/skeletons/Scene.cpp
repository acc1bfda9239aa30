/*
 * Shows a list of pictures as one actor, each on its own bone and slot, in list order from back to
 * front. dressScene() paints and places them, and moveScene() makes them fall, idle or pop up, by
 * the motion and each part's `moves`. Both seed their random numbers from look.chance, so the same
 * look gives the same scene.
 */
#include "art/pictures/PicturePainter.h"
#include "art/skeletons/Puppet.h"
#include "engine/core/Random.h"

namespace puppets {
namespace {

std::string nameOf(size_t part)
{
    return "part" + std::to_string(part);
}

/// Pictures that fall begin anywhere.
Vec2 placeOf(const Look& look, size_t part)
{
    if (look.parts[part].moves != "fall") return look.parts[part].at;
    // Seeded anew for each part, so dressScene() and fall() get the same place although they ask
    // separately.
    Random random(look.chance + part);
    return {static_cast<float>(random.between(-0.5, 0.5) * look.size.width),
            static_cast<float>(random.between(-0.5, 0.5) * look.size.height)};
}

bool isLight(const Part& part)
{
    return part.picture.role == "rays" || part.picture.role == "glow" || part.picture.role == "spark";
}

void dressScene(Actor& actor, const Look& look)
{
    for (size_t i = 0; i < look.parts.size(); ++i) {
        const Part& part = look.parts[i];
        std::string name = nameOf(i);
        actor.bone(name, placeOf(look, i));
        actor.picture(name, picturePainter::paint(part.picture));
        actor.slot({.name = name, .bone = name, .pictures = {name}, .adds = isLight(part)});
    }
}

constexpr double kRound = 4; // seconds, after which all is as it was

/// Down to the foot of the scene, and on from its top.
void fall(Clip& clip, const std::string& name, const Look& look, size_t part, Random& random)
{
    // Offsets count from the part's place. With a height of 640 and a start at 160, it sinks 480
    // in 3 seconds, jumps to 160 above its place, which is the top, and sinks back in the last
    // second, at 160 a second throughout.
    double high = look.size.height, start = placeOf(look, part).y, down = -high / 2 - start;
    double end = kRound * -down / high;
    clip.moveY(name, {{0, 0}, {end, down}, {end + 0.001, down + high}, {kRound, 0}}, Way::Steady);
    double aside = random.between(-60, 60), turns = random.between(-1, 1) < 0 ? -360 : 360;
    clip.moveX(name, {{0, 0}, {1, aside}, {2, 0}, {3, -aside}, {kRound, 0}});
    clip.turn(name, {{0, 0}, {kRound, turns}}, Way::Steady);
    clip.width(name, {{0, 1}, {1, -1}, {2, 1}, {3, -1}, {kRound, 1}});
}

void keepMoving(Clip& clip, const std::string& name, const Part& part, Random& random)
{
    // The latest start is 1.6, so the last twinkle is out by 3.9, inside the round of 4 seconds.
    double high = part.picture.height, start = random.between(0, kRound / 2 - 0.4);
    if (part.moves == "float") clip.moveY(name, {{0, 0}, {1, high * 0.04}, {2, 0}, {3, high * 0.04}, {4, 0}});
    if (part.moves == "breathe") clip.size(name, {{0, 1}, {1, 1.05}, {2, 1}, {3, 1.05}, {4, 1}});
    if (part.moves == "sway") clip.turn(name, {{0, -4}, {2, 4}, {4, -4}});
    // 22.5 is 360 / 16: sixteen like rays look the same at the end as at the start, so the loop
    // has no jump.
    if (part.moves == "turn") clip.turn(name, {{0, 0}, {kRound, 22.5}}, Way::Steady); // 16 rays
    if (part.moves == "twinkle")
        clip.size(name, {{0, 0},
                         {start, 0},
                         {start + 0.3, 1},
                         {start + 0.8, 0},
                         {start + 1.8, 0},
                         {start + 2, 0.7},
                         {start + 2.3, 0},
                         {kRound, 0}});
}

void moveScene(Clip& clip, Motion motion, const Look& look)
{
    Random random(look.chance);
    for (size_t i = 0; i < look.parts.size(); ++i) {
        std::string name = nameOf(i);
        // Parts pop up one after another: number 5 waits until 0.3 and has settled at 0.72.
        double at = 0.06 * static_cast<double>(i);
        if (look.parts[i].moves == "fall") fall(clip, name, look, i, random);
        if (motion == Motion::Idle) keepMoving(clip, name, look.parts[i], random);
        if (motion == Motion::Appear || motion == Motion::Act)
            clip.size(name, {{0, 0}, {at, 0}, {at + 0.2, 1.15}, {at + 0.32, 0.95}, {at + 0.42, 1}});
    }
}

} // namespace

const Puppet& scenePuppet()
{
    static const Puppet puppet{"scene", "", {640, 640}, dressScene, moveScene};
    return puppet;
}

} // namespace puppets

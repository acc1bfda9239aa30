/*
 * Makes two puppets for reel symbols, alike but for the face: one shows a square picture, the
 * other a drawing as large as its cell. Both go through dress(), so they share bone and slot names
 * and can share moveSymbol(). Around the face lie rays, a glow, a brightening copy of the face and
 * a few stars, which the motions show, fade or hide. The face is not scaled below 1, because it
 * lies over a still picture that must stay covered.
 */
#include "art/pictures/PicturePainter.h"
#include "art/skeletons/Puppet.h"

namespace puppets {
namespace {

// ---- symbol of a slot machine's reels. It plays over the still picture, which it must never uncover.

constexpr int kStars = 5;
constexpr double kDensity = 2; // pixels a point, as the still pictures have

double sizeOf(const Look& look)
{
    // The effects keep to between 40 and 300 points, however small or large the cell.
    return std::clamp(shorter(look), 40.0, 300.0);
}

Paper face(const Look& look, const std::string& role, Size size)
{
    Picture picture;
    picture.role = role;
    picture.motif = look.motif;
    picture.words = look.words;
    picture.colour = look.colour;
    // A face of 124 points is painted 248 pixels wide, and its slots show it at 1 / kDensity.
    picture.width = size.width * kDensity;
    picture.height = size.height * kDensity;
    return picturePainter::paint(picture);
}

void dress(Actor& actor, double size, const Paper& face)
{
    actor.picture("rays", painted("rays", size, size));
    actor.picture("glow", painted("glow", size, size));
    actor.picture("face", face);
    actor.picture("star", painted("spark", size * 0.3, size * 0.3));
    for (const char* bone : {"rays", "glow", "face"}) actor.bone(bone);
    actor.slot({.name = "rays", .bone = "rays", .pictures = {"rays"}, .scale = 1.9, .adds = true});
    actor.slot({.name = "glow", .bone = "glow", .pictures = {"glow"}, .scale = 1.6, .adds = true});
    actor.slot({.name = "face", .bone = "face", .pictures = {"face"}, .scale = 1 / kDensity});
    // The same picture again on the face's bone, added to it, so it brightens the face and follows
    // its size and turn. Left alone it would stay fully bright, so each motion fades or hides it.
    actor.slot({.name = "shine", .bone = "face", .pictures = {"face"}, .scale = 1 / kDensity, .adds = true});
    for (int i = 0; i < kStars; ++i) {
        std::string star = numbered("star", i);
        // From right to left in steps of 0.18, from 0.36 to -0.36 of the size, by turns above and
        // below the middle.
        actor.bone(star, {size * (0.36 - 0.18 * i), size * (i % 2 ? -0.3 : 0.32)});
        actor.slot({.name = star, .bone = star, .pictures = {"star"}, .adds = true});
    }
}

void dressSymbol(Actor& actor, const Look& look)
{
    double size = sizeOf(look);
    auto side = static_cast<float>(size);
    dress(actor, size, face(look, look.motif.empty() ? "symbol" : "icon", {side, side}));
}

/// The whole drawing, as large as its cell.
void dressDrawnSymbol(Actor& actor, const Look& look)
{
    // The face takes the look's size unclamped, to cover the cell; only the effects use sizeOf().
    dress(actor, sizeOf(look), face(look, look.motif.empty() ? "symbol" : "drawing", look.size));
}

void twinkle(Clip& clip, double seconds)
{
    for (int i = 0; i < kStars; ++i) {
        // (i * 2) % 5 gives 0, 2, 4, 1, 3, so neighbours do not light up in a row. The last to
        // begin does so at 0.65 of the time and is out at 0.87, before the closing key.
        double at = (0.05 + 0.15 * ((i * 2) % kStars)) * seconds, long_ = 0.22 * seconds;
        clip.size(numbered("star", i), {{0, 0}, {at, 0}, {at + long_ / 2, 1}, {at + long_, 0}, {seconds, 0}});
    }
}

void hide(Clip& clip, const std::vector<std::string>& slots)
{
    for (const std::string& slot : slots) clip.show(slot, {{0, ""}});
}

/// Four beats, each stronger than the one before, and a leap.
void buildUp(Clip& clip)
{
    Keys face = {{0, 1}}, shine = {{0, 0.5}}, glow = {{0, 0.6}};
    for (int beat = 1; beat <= 4; ++beat) {
        // Beats fall at 0.15, 0.65, 1.15 and 1.65. The first takes the face to 1.105, the fourth
        // to 1.27, and the calm after them rises too, from 1.035 to 1.14; the leap at 2.2 reaches
        // 1.42.
        double at = 0.5 * beat - 0.35, calm = at + 0.3;
        face.insert(face.end(), {{at, 1.05 + 0.055 * beat}, {calm, 1 + 0.035 * beat}});
        shine.insert(shine.end(), {{at, 0.3 + 0.05 * beat}, {calm, 0}});
        glow.insert(glow.end(), {{at, 0.8 + 0.12 * beat}, {calm, 0.7 + 0.09 * beat}});
    }
    face.insert(face.end(), {{2.2, 1.42}, {2.5, 1.36}, {2.8, 1}});
    shine.insert(shine.end(), {{2.2, 0.7}, {2.8, 0}});
    glow.insert(glow.end(), {{2.2, 1.7}, {2.8, 0.8}});
    clip.size("face", face);
    clip.turn("face", {{0, 0}, {1.95, 0}, {2.2, 9}, {2.35, -6}, {2.5, 3}, {2.8, 0}});
    clip.fade("shine", shine);
    clip.size("glow", glow);
    clip.fade("glow", {{0, 0}, {0.15, 0.6}, {1.95, 0.9}, {2.2, 1}, {2.8, 0}});
    clip.size("rays", {{0, 0.3}, {0.95, 0.7}, {1.95, 1}, {2.2, 1.5}, {2.8, 0.6}});
    clip.fade("rays", {{0, 0}, {0.95, 0.5}, {1.95, 0.8}, {2.2, 1}, {2.5, 1}, {2.8, 0}});
    clip.turn("rays", {{0, 0}, {2.8, 110}}, Way::Steady);
    twinkle(clip, 2.8);
}

void moveSymbol(Clip& clip, Motion motion, const Look&)
{
    switch (motion) {
    case Motion::Appear: // has landed
        hide(clip, {"rays"});
        clip.size("face", {{0, 1}, {0.1, 1.2}, {0.24, 1.02}, {0.33, 1.07}, {0.45, 1}});
        // The face goes once it is back at size 1, so the still picture under it takes over
        // without a jump.
        clip.show("face", {{0, "face"}, {0.45, ""}});
        clip.fade("shine", {{0, 0.7}, {0.4, 0}});
        clip.size("glow", {{0, 0.6}, {0.3, 1.2}});
        clip.fade("glow", {{0, 0.9}, {0.4, 0}});
        twinkle(clip, 0.5);
        return;
    case Motion::Idle:
        // With the face hidden, only its shine and the stars pass over the still picture.
        hide(clip, {"rays", "glow", "face"});
        clip.fade("shine", {{0, 0}, {0.8, 0}, {1.1, 0.35}, {1.5, 0}, {2.4, 0}});
        twinkle(clip, 2.4);
        return;
    case Motion::Tense:
        hide(clip, {"rays"});
        clip.size("face", {{0, 1}, {0.22, 1.14}, {0.5, 1}});
        clip.fade("shine", {{0, 0}, {0.22, 0.45}, {0.5, 0}});
        clip.size("glow", {{0, 0.8}, {0.22, 1.25}, {0.5, 0.8}});
        twinkle(clip, 0.5);
        return;
    case Motion::Act: // has won
        clip.size("face", {{0, 1}, {0.14, 1.24}, {0.3, 1.06}, {0.42, 1.14}, {1.1, 1.1}, {1.4, 1}});
        clip.turn("face", {{0, 0}, {0.14, 7}, {0.3, -6}, {0.46, 4}, {0.6, 0}});
        clip.fade("shine", {{0, 0.6}, {0.3, 0}, {0.7, 0}, {0.9, 0.4}, {1.2, 0}});
        clip.size("rays", {{0, 0.3}, {0.25, 1}, {1.1, 1}, {1.4, 0.3}});
        clip.fade("rays", {{0, 0}, {0.2, 0.9}, {1.1, 0.9}, {1.4, 0}});
        clip.turn("rays", {{0, 0}, {1.4, 45}}, Way::Steady);
        clip.fade("glow", {{0, 0}, {0.2, 1}, {1.1, 1}, {1.4, 0}});
        twinkle(clip, 1.4);
        return;
    case Motion::Herald: // has won a feature
        return buildUp(clip);
    default:
        // The other motions leave just the face, at rest.
        hide(clip, {"rays", "glow", "shine"});
        for (int i = 0; i < kStars; ++i) hide(clip, {numbered("star", i)});
    }
}

} // namespace

std::vector<Puppet> symbols()
{
    return {{"symbol", "", {124, 124}, dressSymbol, moveSymbol},
            {"drawn symbol", "", {131, 122}, dressDrawnSymbol, moveSymbol}};
}

} // namespace puppets

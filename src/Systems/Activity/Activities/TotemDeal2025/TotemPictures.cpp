/*
 * Maps a totem's type to its picture, colours and sparks, and builds the paths of the deal's
 * particles and sounds. The type tests take whatever is neither Caiman nor Elephant for a panther,
 * so callers must sort out 0 and coin keys first. The nodes made here are added to the parent that
 * is passed in.
 */
#include "src/Systems/Activity/Activities/TotemDeal2025/TotemPictures.h"

#include "engine/draw/Particles.h"
#include "engine/draw/Sprite.h"
#include "rules/TotemDeal2025/TotemDealBoard.h"
#include "src/HControllers/Jukebox.h"

using namespace TotemDealBoard;

namespace {

const std::string kFolder = "activities/totem_deal_2025/";

} // namespace

std::string TotemPictures::nameOf(int type)
{
    return type == Caiman ? "caiman" : type == Elephant ? "elephant" : "panther";
}

Color TotemPictures::lightOf(int type)
{
    return Color::hex(type == Caiman ? 0x6CFFB0 : type == Elephant ? 0xFFD65A : 0xFF6A7A);
}

Color TotemPictures::groundOf(int type)
{
    return Color::hex(type == Caiman ? 0x0E6A46 : type == Elephant ? 0x9A6410 : 0x8A1A34);
}

Node& TotemPictures::addTotem(Node& parent, int type)
{
    std::string path = kFolder + "nopack/" + nameOf(type);
    Node& totem = parent.add(std::make_shared<Sprite>(path + ".png"));
    totem.setName("totem");
    auto addEyes = [&]() -> Sprite& {
        auto& eyes = totem.add(std::make_shared<Sprite>(path + "_eyes.png"));
        eyes.setPosition(totem.width() / 2, totem.height() / 2);
        return eyes;
    };
    addEyes();
    // A second pair of eyes lies over the plain one and adds its light, swinging between opacity
    // 40 and 255, so the eyes brighten and dim but stay visible.
    Sprite& glow = addEyes();
    glow.setBlend(Canvas::Blend::Add);
    glow.run(forever(sequence(fadeTo(0.9, 40), fadeTo(0.9, 255))));
    return totem;
}

void TotemPictures::addBurst(Node& parent, int type)
{
    auto& burst = parent.add(std::make_shared<Particles>(particles("burst")), 5);
    burst.setColor(lightOf(type));
    // The callers keep no handle to the burst, so it has to remove itself.
    burst.removeWhenFinished = true;
}

std::string TotemPictures::particles(std::string_view name)
{
    return kFolder + "particles/" + std::string(name) + ".plist";
}

void TotemPictures::playSound(std::string_view name)
{
    Jukebox::playMusic(name, {.resPath = kFolder + "sounds/"});
}

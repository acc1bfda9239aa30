/*
 * Synthesises the recordings listed in the table at the end, layer by layer. Each builder starts
 * with an empty Recording, adds tones, noise and drums at offsets in seconds, and adds the room
 * last, so that it lies over the whole mix. An Order carries the length, a pitch shift and a
 * variety, which goes into the noise and the random scatter. Builders whose row begins with 0 use
 * fixed times and do not read order.seconds themselves. Where a layer is shaped, the times of its
 * envelope, of its filter curve and of the next layer are written separately and have to be
 * changed together.
 */
#include "art/sound/Phrases.h"
#include "engine/core/Random.h"

#include <cmath>

namespace sounds {

using namespace phrases;
using namespace timbres;
using namespace tones;

namespace {

Recording whoosh(const Order& order)
{
    Recording sound;
    whooshOver(sound, 0, order.seconds, 1, order.variety);
    sound.addRoom(0.4, 0.15);
    return sound;
}

Recording transition(const Order& order)
{
    Recording sound;
    double length = order.seconds;
    whooshOver(sound, 0, length * 0.8, 0.9, order.variety);
    std::vector<double> keys;
    for (int i = 0; i < 16; ++i) keys.push_back(pentatonic(60, i));
    play(sound, {harp, keys, length * 0.04, 0.4, 0.4}, length * 0.05, order.pitch);
    // The variety is shifted by 3 so that the swell does not take the same noise argument as the
    // cymbal and the whoosh.
    Tone swell = filtered(noise(length * 0.7, order.variety + 3), Pass::High, {{{0, 5000}}});
    // The swell peaks at 0.68 of the length and is silent at 0.7, where the drum and the cymbal
    // strike. For 1.9 s that is 1.292 s and 1.33 s.
    sound.add(shaped(std::move(swell), {{{0, 0}, {length * 0.68, 0.5}, {length * 0.7, 0}}}), 0, 0.4);
    sound.add(drum(36 + order.pitch, 0.8), length * 0.7, 0.9);
    sound.add(cymbal(order.variety, 1.4), length * 0.7, 0.35);
    sound.addRoom(1.3, 0.25);
    return sound;
}

Recording sparkle(const Order& order)
{
    Recording sound;
    // The number grows with the length: 0.8 s gives 6 + 8 = 14, and the cast drops fractions.
    glitter(sound, 0, order.seconds * 0.6, static_cast<int>(6 + order.seconds * 10), 0.6, order);
    sound.addRoom(1, 0.25);
    return sound;
}

Recording magic(const Order& order)
{
    Recording sound;
    double length = order.seconds;
    chord(sound, choir, {60 + order.pitch, 67 + order.pitch, 76 + order.pitch}, 0, length * 0.6, 0.5);
    glitter(sound, length * 0.05, length * 0.6, 26, 0.5, order);
    sound.add(air(length * 0.9, 1500, 7000, 9000, order.variety), 0, 0.3);
    sound.addRoom(1.6, 0.3);
    return sound;
}

Recording burst(const Order& order)
{
    Recording sound;
    Tone boom = filtered(noise(0.9, order.variety), Pass::Low, {{{0, 5000}, {0.15, 900}, {0.9, 150}}});
    sound.add(shaped(std::move(boom), {{{0, 0}, {0.004, 1}, {0.12, 0.5}, {0.9, 0}}}), 0, 1.2);
    sound.add(drum(33 + order.pitch, 0.7), 0, 1);
    glitter(sound, 0.08, 0.7, 16, 0.35, order);
    sound.addRoom(1.1, 0.2);
    return sound;
}

Recording firework(const Order& order)
{
    Recording sound;
    Tone rocket = note(whistle, 84 + order.pitch, 0.6, {{{0, -7}, {0.6, 9}}});
    sound.add(shaped(std::move(rocket), {{{0, 0}, {0.2, 0.6}, {0.6, 0}}}), 0, 0.25, -0.3);
    sound.add(air(0.6, 800, 3000, 4500, order.variety), 0, 0.4, -0.3);
    // The burst starts at 0.62 s, just after the rocket has faded at 0.6 s. It comes with a room
    // of its own and passes through the second one below as well.
    Recording flower = burst(order);
    sound.add(flower, 0.62, 0.9);
    // Seeding with the variety keeps the scatter the same for equal orders.
    Random random(order.variety);
    for (int i = 0; i < 40; ++i)
        sound.add(hat(static_cast<uint64_t>(i), 0.02), 0.75 + random.between(0, 1.1),
                  random.between(0.1, 0.5), random.between(-0.9, 0.9));
    sound.addRoom(1, 0.15);
    return sound;
}

Recording fire(const Order& order)
{
    Recording sound;
    sound.add(air(0.7, 250, 1300, 500, order.variety), 0, 1.2);
    Random random(order.variety);
    for (int i = 0; i < 26; ++i)
        sound.add(note(wood, random.between(70, 96), 0.01), random.between(0.1, 0.8),
                  random.between(0.05, 0.3), random.between(-0.7, 0.7));
    sound.addRoom(0.6, 0.15);
    return sound;
}

Recording thunder(const Order& order)
{
    Recording sound;
    sound.add(shaped(filtered(noise(0.12, order.variety), Pass::High, {{{0, 3000}}}, 1),
                     {{{0, 0}, {0.003, 1}, {0.12, 0}}}),
              0, 0.9);
    // The rumble takes another variety than the crack and starts at 0.04 s, while the crack still
    // sounds until 0.12 s.
    Tone rumble = filtered(noise(1.8, order.variety + 1), Pass::Low, {{{0, 1600}, {0.3, 400}, {1.8, 90}}}, 1);
    sound.add(shaped(std::move(rumble), {{{0, 0}, {0.03, 1}, {0.25, 0.5}, {0.5, 0.8}, {1.8, 0}}}), 0.04, 1.8);
    sound.addRoom(1.6, 0.25);
    return sound;
}

Recording roar(const Order& order)
{
    Recording sound;
    Tone throat = note(saw, 33 + order.pitch, 0.9, {{{0, 0}, {0.2, 4}, {0.9, -3}}});
    // The factor swings between 0.2 and 1, so the throat flutters without ever falling silent. 190
    // radians a second are about 30 swings.
    for (size_t i = 0; i < throat.size(); ++i)
        throat[i] *= static_cast<float>(0.6 + 0.4 * std::sin(static_cast<double>(i) / kRate * 190));
    throat = filtered(std::move(throat), Pass::Low, {{{0, 500}, {0.25, 1900}, {0.9, 350}}}, 1.2);
    sound.add(shaped(std::move(throat), {{{0, 0}, {0.15, 1}, {0.6, 0.7}, {0.95, 0}}}), 0, 1.2);
    sound.add(
        shaped(filtered(noise(0.9, order.variety), Pass::Band, {{{0, 500}, {0.25, 1400}, {0.9, 400}}}, 1.3),
               {{{0, 0}, {0.15, 0.7}, {0.9, 0}}}),
        0, 0.6);
    sound.addRoom(1.2, 0.25);
    return sound;
}

Recording howl(const Order& order)
{
    Recording sound;
    Timbre wolf = {{{1, 1}, {2, 0.5}, {3, 0.25}, {4, 0.1}, {5, 0.05}}, 0.15, 0.5, 0.01, 0, 20};
    // The call takes 0.6 of the order and leaves time for the answer and the room. For 3.6 s the
    // call lasts 2.16 s, and the answer runs from 0.97 s to 2.7 s.
    double length = order.seconds * 0.6;
    Curve call = {{{0, -9},
                   {length * 0.18, -1},
                   {length * 0.3, 0},
                   {length * 0.7, 0.3},
                   {length, -5},
                   {length + 0.5, -9}}};
    Curve far = {{{0, -7}, {length * 0.25, 0}, {length * 0.6, -0.5}, {length, -6}}};
    Tone voice = filtered(note(wolf, 69 + order.pitch, length, call), Pass::Low,
                          {{{0, 700}, {length * 0.3, 1700}, {length, 600}}}, 1);
    sound.add(
        mixed(std::move(voice), filtered(noise(length, order.variety), Pass::Band, {{{0, 900}}}, 3), 0.03), 0,
        0.9, -0.1);
    sound.add(filtered(note(wolf, 65 + order.pitch, length * 0.8, far), Pass::Low, {{{0, 900}}}),
              length * 0.45, 0.25, 0.7);
    sound.addRoom(2.4, 0.45);
    return sound;
}

} // namespace

// A builder is reached from outside through its row alone, since it lives in the unnamed
// namespace. The first number is above 0 just where the builder reads order.seconds.
std::vector<Recipe> recipes::world()
{
    return {
        {"whoosh", 0.5, -6, whoosh},   {"transition", 1.9, -1, transition},
        {"sparkle", 0.8, -5, sparkle}, {"magic", 1.6, -4, magic},
        {"burst", 0, -2, burst},       {"firework", 0, -3, firework},
        {"fire", 0, -4, fire},         {"thunder", 0, -2, thunder},
        {"roar", 0, -2, roar},         {"howl", 3.6, -3, howl},
    };
}

} // namespace sounds

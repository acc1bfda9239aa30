/*
 * Makes the short sounds of buttons and small interface events, one function for each. A function
 * lays tones into a Recording at given start times and, where the sound has an echoing room, adds
 * that last so it covers everything laid before. The order's pitch shifts the notes, and its
 * variety seeds the noise, so repeated sounds can differ while the same order gives the same
 * result. The table at the end ties each function to its name.
 */
#include "art/sound/Phrases.h"
#include "engine/core/Random.h"

namespace sounds {

using namespace phrases;
using namespace timbres;
using namespace tones;

namespace {

Recording click(const Order& order)
{
    Recording sound;
    sound.add(note(marimba, 79 + order.pitch, 0.03), 0);
    // The wooden note lies 12 steps, an octave, above the marimba and starts with it at 0, so the
    // two are heard as one click. Both add order.pitch, which keeps that distance when the sound
    // is shifted.
    sound.add(note(wood, 91 + order.pitch, 0.02), 0, 0.35);
    return sound;
}

Recording press(const Order& order)
{
    Recording sound;
    sound.add(drum(48 + order.pitch, 0.16), 0, 0.8);
    sound.add(note(wood, 72 + order.pitch, 0.05), 0.005, 0.6);
    play(sound, {glass, {79, 84}, 0.045, 0.08, 0.4}, 0.02, order.pitch);
    sound.addRoom(0.3, 0.1);
    return sound;
}

Recording tick(const Order& order)
{
    Recording sound;
    sound.add(note(wood, 84 + order.pitch, 0.02), 0);
    sound.add(note(coin, 103 + order.pitch, 0.01), 0, 0.12);
    return sound;
}

Recording open(const Order& order)
{
    Recording sound;
    // The rush of air covers 0 to 0.26 and the rising notes enter at 0.07, inside it.
    whooshOver(sound, 0, 0.26, 0.5, order.variety);
    play(sound, {vibraphone, {72, 76, 79, 84}, 0.045, 0.16, 0.55}, 0.07, order.pitch);
    sound.addRoom(0.6, 0.2);
    return sound;
}

Recording close(const Order& order)
{
    Recording sound;
    sound.add(air(0.22, 1800, 1200, 300, order.variety), 0, 0.5);
    // Falls through 79, 76, 72, the first three notes of the opening sound in reverse, so the two
    // are heard as a pair.
    play(sound, {vibraphone, {79, 76, 72}, 0.05, 0.1, 0.5}, 0.01, order.pitch);
    sound.addRoom(0.4, 0.15);
    return sound;
}

Recording notify(const Order& order)
{
    Recording sound;
    play(sound, {bell, {84, 91}, 0.11, 0.25, 0.6}, 0, order.pitch);
    sound.addRoom(0.8, 0.2);
    return sound;
}

Recording card(const Order& order)
{
    Recording sound;
    sound.add(air(0.11, 1200, 4500, 2500, order.variety), 0, 0.9, -0.2);
    // The knock comes at 0.09, before the 0.11 of air has run out, so the card seems to land at
    // the end of its slide.
    sound.add(note(wood, 79 + order.pitch, 0.02), 0.09, 0.5, 0.2);
    return sound;
}

Recording tear(const Order& order)
{
    Recording sound;
    Random random(order.variety);
    // Lays many tiny rips at uneven gaps. Steps of 0.004 to 0.02 over 0.32 make roughly 16 to 80
    // of them. The lower bound must stay above 0, or the loop might not end.
    for (double at = 0; at < 0.32; at += random.between(0.004, 0.02)) {
        // Each rip gets its own noise seed, as even the smallest step moves at * 1000 by 4. The
        // band climbs from 2000 to nearly 4880, so the tear seems to speed away.
        Tone rip = filtered(noise(0.03, order.variety + static_cast<uint64_t>(at * 1000)), Pass::Band,
                            {{{0, 2000 + at * 9000}}}, 1);
        sound.add(shaped(std::move(rip), {{{0, 0}, {0.002, 1}, {0.03, 0}}}), at, random.between(0.3, 1),
                  at * 2 - 0.3);
    }
    glitter(sound, 0.28, 0.6, 12, 0.45, order);
    sound.addRoom(0.8, 0.15);
    return sound;
}

Recording pop(const Order& order)
{
    Recording sound;
    // The variety adds 0 to 3 steps, so pops in a row need not sound alike: with pitch 0, a
    // variety of 6 gives key 72.
    double key = 70 + order.pitch + static_cast<double>(order.variety % 4);
    sound.add(shaped(note(sine, key, 0.08, {{{0, -8}, {0.07, 9}}}), {{{0, 1}, {0.09, 0.4}, {0.12, 0}}}), 0);
    sound.add(hat(order.variety, 0.02), 0.05, 0.15);
    sound.addRoom(0.25, 0.1);
    return sound;
}

Recording merge(const Order& order)
{
    // Starts from a finished pop, with its variation and its own room, and lays the chimes over it
    // from 0.08. The room added at the end therefore works on the pop a second time.
    Recording sound = pop(order);
    play(sound, {marimba, {72, 79, 84}, 0.055, 0.1, 0.6}, 0.08, order.pitch);
    play(sound, {glass, {91, 96}, 0.06, 0.25, 0.4}, 0.2, order.pitch);
    sound.addRoom(0.7, 0.2);
    return sound;
}

Recording unlock(const Order& order)
{
    Recording sound;
    // Two knocks with a metallic note between them, at 0, 0.09 and 0.1, form the lock; the bells
    // wait until 0.2 so that they do not cover it.
    sound.add(note(wood, 74 + order.pitch, 0.03), 0, 0.9);
    sound.add(note(coin, 79 + order.pitch, 0.03), 0.09, 0.5);
    sound.add(note(wood, 65 + order.pitch, 0.05), 0.1, 0.9);
    play(sound, {bell, {72, 79, 84, 88}, 0.07, 0.35, 0.5}, 0.2, order.pitch);
    glitter(sound, 0.3, 0.5, 9, 0.3, order);
    sound.addRoom(1, 0.2);
    return sound;
}

Recording stamp(const Order& order)
{
    Recording sound;
    sound.add(air(0.12, 400, 1800, 1500, order.variety), 0, 0.5);
    sound.add(drum(36 + order.pitch, 0.4), 0.1, 1.1);
    sound.add(note(wood, 53 + order.pitch, 0.06), 0.1, 0.8);
    // A gap of 0 makes both bell notes sound together, just after the blow at 0.1. The air before
    // it lasts 0.12 and so runs into the blow without a pause.
    play(sound, {bell, {79, 84}, 0, 0.3, 0.3}, 0.12, order.pitch);
    sound.addRoom(0.7, 0.18);
    return sound;
}

} // namespace

std::vector<Recipe> recipes::buttons()
{
    // The functions are stored here by address, so each must keep the same signature, taking an
    // Order and returning a Recording.
    return {
        {"click", 0, -5, click}, {"press", 0, -3, press},   {"tick", 0, -6, tick},
        {"open", 0, -4, open},   {"close", 0, -5, close},   {"notify", 0, -3, notify},
        {"card", 0, -5, card},   {"tear", 0, -4, tear},     {"pop", 0, -4, pop},
        {"merge", 0, -3, merge}, {"unlock", 0, -3, unlock}, {"stamp", 0, -2, stamp},
    };
}

} // namespace sounds

/*
 * Makes the sounds of reels, wheels and counters. Each recipe function layers tones and phrases on
 * a fresh recording at times derived from the order, and most of them add a room at the end so
 * that it covers all layers. The table at the bottom ties names to these functions and gives the
 * default length and loudness that `make` uses. Functions that read `order.seconds` have a default
 * length there, since they divide by it or fill it. Loops may ring past their end, because `make`
 * folds the tail over the start.
 */
#include "art/sound/Phrases.h"

#include <cmath>

namespace sounds {

using namespace phrases;
using namespace timbres;
using namespace tones;

namespace {

Recording reelStart(const Order& order)
{
    Recording sound;
    sound.add(note(wood, 60 + order.pitch, 0.06), 0, 0.8);
    sound.add(drum(50 + order.pitch, 0.2), 0, 0.6);
    sound.add(air(0.4, 250, 1800, 900, order.variety), 0.02, 0.7);
    play(sound, {marimba, {67, 72, 76}, 0.06, 0.06, 0.35}, 0.05, order.pitch);
    return sound;
}

Recording reelRoll(const Order& order)
{
    Recording sound;
    // Rounded to a whole number of ticks and then spread evenly, so that the gap across the loop's
    // seam is as long as the others.
    int ticks = static_cast<int>(std::lround(order.seconds * 14));
    for (int i = 0; i < ticks; ++i) {
        double at = order.seconds * i / ticks;
        // Pitch repeats every three ticks, the accent every four and the side every two, so the
        // pattern takes 12 ticks to come round.
        sound.add(note(wood, 67 + (i % 3) * 2 + order.pitch, 0.02), at, i % 4 ? 0.35 : 0.55,
                  i % 2 ? 0.3 : -0.3);
        sound.add(shaped(filtered(noise(0.05, i % 4), Pass::Band, {{{0, 900}}}, 1),
                         {{{0, 0}, {0.01, 1}, {0.05, 0}}}),
                  at, 0.4);
    }
    sound.addRoom(0.25, 0.1);
    return sound;
}

/// A felted hammer on wood: it is heard more often than anything else.
Recording reelStop(const Order& order)
{
    Recording sound;
    sound.add(drum(40, 0.22), 0, 0.9);
    sound.add(note(marimba, 67 + order.pitch, 0.05), 0.002, 0.6); // small speakers play only this
    sound.add(note(wood, 79 + order.pitch, 0.04), 0.004, 0.25);
    Tone felt = filtered(noise(0.06, order.variety), Pass::Band, {{{0, 1100}}}, 0.7);
    sound.add(shaped(std::move(felt), {{{0, 0}, {0.006, 1}, {0.06, 0}}}), 0, 0.4);
    sound.addRoom(0.25, 0.08);
    return sound;
}

Recording land(const Order& order)
{
    // The stop brings its own small room; the larger one below then covers both the stop and the
    // bells.
    Recording sound = reelStop(order);
    play(sound, {bell, {72, 79, 84}, 0.05, 0.3, 0.5}, 0.02, order.pitch);
    sound.addRoom(0.8, 0.2);
    return sound;
}

Recording anticipation(const Order& order)
{
    Recording sound;
    double length = order.seconds;
    for (double key : {57.0, 64.0, 69.0, 72.0}) {
        // The bend lifts each string by an octave over the whole length.
        Tone tremolo = note(strings, key + order.pitch, length, {{{0, 0}, {length, 12}}});
        for (size_t i = 0; i < tremolo.size(); ++i) {
            double time = static_cast<double>(i) / kRate;
            // The trembling speeds up, because time also stands inside the bracket: the phase
            // grows by 40 + 24 * time radians a second, from about 6 swings a second at the start
            // to about 18 after 3 seconds. The level moves between 0.4 and 1.
            tremolo[i] *= static_cast<float>(0.7 + 0.3 * std::sin(time * (40 + 12 * time)));
        }
        sound.add(shaped(std::move(tremolo), {{{0, 0.3}, {length, 1}}}), 0, 0.45, key > 66 ? 0.4 : -0.4);
    }
    double gap = 0.4;
    // Each gap is a tenth shorter than the one before: 0.4, 0.36, 0.324. Without the floor of 0.09
    // the gaps would add up to no more than 4 seconds, and a longer sound would never finish.
    for (double at = 0; at < length; at += gap, gap = std::max(0.09, gap * 0.9))
        sound.add(drum(36 + order.pitch, 0.25), at, 0.4 + 0.5 * at / length);
    sound.add(shaped(filtered(noise(length, order.variety), Pass::Band, {{{0, 400}, {length, 6000}}}, 2),
                     {{{0, 0}, {length * 0.95, 0.8}, {length, 0}}}),
              0, 0.5);
    sound.addRoom(0.8, 0.2);
    return sound;
}

Recording suspense(const Order& order)
{
    Recording sound;
    // At the default 2.4 seconds a beat lasts 0.3.
    double beat = order.seconds / 8;
    for (int i = 0; i < 8; ++i) {
        sound.add(drum(36 + order.pitch, 0.22), i * beat, i % 2 ? 0.45 : 0.8);
        for (int part = 0; part < 4; ++part)
            sound.add(note(pluck, (part % 2 ? 69 : 76) + (i % 4 == 3) + order.pitch, 0.08),
                      (i + part / 4.0) * beat, part ? 0.35 : 0.55, part % 2 ? 0.5 : -0.5);
        sound.add(hat(static_cast<uint64_t>(i)), (i + 0.5) * beat, 0.25, 0.2);
    }
    sound.addRoom(0.6, 0.15);
    return sound;
}

/// Pegs that pass a tongue: the wheel gathers speed, runs, and comes to rest at the end.
Recording wheel(const Order& order)
{
    constexpr double kPerSecond = 22, kSlowest = 0.07;
    Recording sound;
    Tone peg = note(wood, 81 + order.pitch, 0.02);
    // In 4 seconds with no slowing given, the wheel ends at 3.75 and slows down for 3, so it runs
    // at full speed only from 0.4 to 0.75.
    double end = order.seconds - 0.25, slowing = order.slowing ? order.slowing : order.seconds * 0.75;
    double start = std::min(0.4, order.seconds * 0.1);
    // Time moves in steps of 2 ms while `pegs` gathers the share of a peg that has passed. It
    // begins at 1 so that the first click comes at once.
    for (double at = 0, pegs = 1, step = 0.002; at < end; at += step) {
        // The slower of speeding up and slowing down wins. The lower limit keeps the wheel from
        // standing still at either end, where both would give 0.
        double speed = std::clamp(std::min(at / start, (end - at) / slowing), kSlowest, 1.0);
        pegs += kPerSecond * speed * step;
        if (pegs < 1) continue;
        // The remainder is kept, or rounding to steps would make the wheel run slow.
        pegs -= 1;
        // Slow pegs click louder: 0.6 at full speed, nearly 1 at the end.
        sound.add(peg, at, 1 - 0.4 * speed, 0.2);
    }
    sound.add(air(order.seconds * 0.8, 300, 700, 200, order.variety), 0, 0.35);
    sound.addRoom(0.4, 0.12);
    return sound;
}

/// A lamp that runs from cell to cell, slowly, fast and slowly again, and stays on one.
Recording marquee(const Order& order)
{
    Recording sound;
    double end = order.seconds - 0.45, gap = 0;
    int cell = 0;
    for (double at = 0; at < end; at += gap, ++cell) {
        double middle = 2 * at / end - 1;
        // From 0.3 seconds at both ends to 0.07 in the middle. The fourth power keeps the fast
        // part long: halfway to either end the gap is still only about 0.08.
        gap = 0.07 + 0.23 * middle * middle * middle * middle;
        sound.add(note(vibraphone, pentatonic(72 + order.pitch, cell % 4), 0.05), at, 0.6,
                  cell % 2 ? 0.4 : -0.4);
        sound.add(note(wood, 84 + order.pitch, 0.02), at, 0.35);
    }
    // With no gap, both bells ring together on the last cell.
    play(sound, {bell, {79, 84}, 0, 0.3, 0.5}, end, order.pitch);
    sound.addRoom(0.4, 0.12);
    return sound;
}

Recording coinPing(const Order& order)
{
    Recording sound;
    sound.add(note(coin, 83 + order.pitch, 0.06), 0, 0.7, -0.1);
    sound.add(note(coin, 88 + order.pitch, 0.35), 0.07, 0.8, 0.1);
    sound.addRoom(0.4, 0.12);
    return sound;
}

/// Coins that set off together, and land one after the other.
Recording coinsFly(const Order& order)
{
    constexpr int kCoins = 8;
    Recording sound;
    sound.add(air(0.8, 500, 2200, 1200, order.variety), 0, 0.3);
    // Landings fill the second half up to 0.2 seconds before the end: in 1.6 seconds, from 0.8 to
    // 1.4.
    double land = order.seconds / 2, gap = (order.seconds - 0.2 - land) / (kCoins - 1);
    for (int i = 0; i < kCoins; ++i)
        sound.add(note(coin, pentatonic(84 + order.pitch, i), 0.08), land + i * gap, 0.4 + 0.03 * i,
                  i % 2 ? 0.3 : -0.3);
    sound.addRoom(0.5, 0.15);
    return sound;
}

Recording coins(const Order& order)
{
    Recording sound;
    coinRain(sound, 0, order.seconds, 17, 0.6, order);
    sound.addRoom(0.6, 0.15);
    return sound;
}

/// Steps that climb and fall back, so that a count may run as long as the number does.
constexpr int kSteps[] = {0, 2, 4, 5, 2, 4, 5, 7, 4, 5, 7, 9, 7, 5, 4, 2};

/// Each level adds players: a bass and a drum, strings and a higher octave, brass.
Recording count(const Order& order)
{
    Recording sound;
    double gap = order.seconds / 16;
    for (int i = 0; i < 16; ++i) {
        double key = pentatonic(72 + order.pitch, kSteps[i]), at = i * gap;
        sound.add(note(marimba, key, 0.05), at, 0.8, i % 2 ? 0.25 : -0.25);
        sound.add(note(coin, key + 12, 0.05), at, 0.22, i % 2 ? -0.4 : 0.4);
        // The pluck alternates between the root and the fifth above it, on every fourth step.
        if (i % 4 == 0) sound.add(note(pluck, 48 + order.pitch + (i % 8 ? 7 : 0), 0.15), at, 0.5);
        if (i % 4 == 2) sound.add(shaker(order.variety), at, 0.3, 0.3);
        if (order.level > 0 && i % 4 == 0) sound.add(kick(), at, 0.8);
        if (order.level > 0 && i % 2 == 0)
            sound.add(note(bass, 36 + order.pitch + (i % 8 == 6 ? 7 : 0), gap * 1.5), at, 0.7);
        if (order.level > 1) sound.add(note(vibraphone, key + 12, 0.08), at, 0.3, i % 2 ? -0.6 : 0.6);
        // Steps 0, 3 and 6 of each eight, which sets the brass against the even beat.
        if (order.level > 2 && i % 8 % 3 == 0)
            chord(sound, brass, {60 + order.pitch, 64 + order.pitch, 67 + order.pitch}, at, gap * 1.2, 0.6);
    }
    if (order.level > 1)
        chord(sound, strings, {60 + order.pitch, 67 + order.pitch, 72 + order.pitch}, 0, order.seconds - 0.25,
              0.45);
    sound.addRoom(0.5, 0.12);
    return sound;
}

/// A count that is over before it could repeat.
Recording countOnce(const Order& order)
{
    Recording sound;
    std::vector<double> keys;
    // Twelve notes a second with one at each end: 0.4 seconds give 5. The pitch is left out here
    // because `play` adds it.
    for (int i = 0; i <= order.seconds * 12; ++i) keys.push_back(pentatonic(72, kSteps[i % 16]));
    play(sound, {marimba, keys, 1 / 12.0, 0.05, 0.8}, 0, order.pitch);
    play(sound, {coin, keys, 1 / 12.0, 0.05, 0.25}, 0, order.pitch + 12);
    sound.addRoom(0.4, 0.12);
    return sound;
}

Recording countEnd(const Order& order)
{
    Recording sound;
    play(sound, {vibraphone, {72, 76, 79, 84, 88}, 0.04, 0.6, 0.5}, 0, order.pitch);
    // The chord falls together with the last vibraphone note, at 4 * 0.04 seconds. It is too short
    // for `fanfare` to add a cymbal, so one follows here.
    fanfare(sound, {{0.16, 0.35, {60, 64, 67, 72}}}, order.pitch, order.variety);
    sound.add(cymbal(order.variety, 1.2), 0.16, 0.25, 0.2);
    coinRain(sound, 0.2, 0.6, 16, 0.25, order);
    sound.addRoom(0.9, 0.2);
    return sound;
}

} // namespace

// The sounds that loop all have a default length, without which `make` could not close them.
std::vector<Recipe> recipes::reels()
{
    return {
        {"reel start", 0, -8, reelStart},
        {"reel roll", 1, -11, reelRoll, true},
        {"reel stop", 0, -6, reelStop},
        {"land", 0, -2, land},
        {"anticipation", 3, -2, anticipation},
        {"suspense", 2.4, -5, suspense, true},
        {"wheel", 4, -2, wheel},
        {"marquee", 5, -2, marquee},
        {"coin", 0, -4, coinPing},
        {"coins fly", 1.6, -9, coinsFly},
        {"coins", 1.8, -3, coins},
        {"count", 1.28, -2, count, true},
        {"count once", 0.4, -2, countOnce},
        {"count end", 0, -2, countEnd},
    };
}

} // namespace sounds

/*
 * Mixes phrases of many tones into the recording that the caller passes in, by working out when,
 * how loud and on which side each tone comes. Times are in seconds and keys in semitones. `chord`
 * goes through `play` and `fanfare` through `chord`, while `whooshOver` pans what `air` makes. The
 * random phrases start their own generator from a seed or from the order's variety, so nothing is
 * carried over from one call to the next.
 */
#include "art/sound/Phrases.h"
#include "engine/core/Random.h"

#include <cmath>

namespace sounds::phrases {

using namespace timbres;
using namespace tones;

constexpr double kPentatonic[] = {0, 2, 4, 7, 9};

// Rounding down and the double modulo let steps go below the base: step -1 gives base - 12 + 9,
// three semitones under it, and step 7 gives base + 12 + 4.
double pentatonic(double base, int step)
{
    return base + 12 * std::floor(step / 5.0) + kPentatonic[((step % 5) + 5) % 5];
}

void play(Recording& sound, const Run& run, double at, double pitch)
{
    double side = -0.3;
    for (double key : run.keys) {
        sound.add(note(run.timbre, key + pitch, run.length), at, run.loudness, side);
        at += run.gap;
        // Three keys sit at -0.3, -0.1 and 0.1. Without keys the loop never gets to this division.
        side += 0.6 / static_cast<double>(run.keys.size());
    }
}

void chord(Recording& sound, const Timbre& timbre, const std::vector<double>& keys, double at, double length,
           double loudness)
{
    // With a gap of 0 the keys sound together, yet still spread from left to right. The root keeps
    // the power level: four keys play at half the loudness each.
    play(sound, {timbre, keys, 0, length, loudness / std::sqrt(static_cast<double>(keys.size()))}, at, 0);
}

Tone air(double seconds, double from, double top, double to, uint64_t seed)
{
    Tone wind =
        filtered(noise(seconds, seed), Pass::Band, {{{0, from}, {seconds * 0.6, top}, {seconds, to}}}, 1.4);
    return shaped(std::move(wind), {{{0, 0}, {seconds * 0.55, 1}, {seconds, 0}}});
}

void whooshOver(Recording& sound, double at, double seconds, double loudness, uint64_t seed)
{
    Tone wind = air(seconds, 350, 2600, 700, seed);
    // This takes a copy, so it has to come before the move below. Both sides carry the same noise,
    // and only their opposite fades make it travel.
    sound.add(shaped(wind, {{{0, 1}, {seconds, 0.2}}}), at, loudness, -0.7);
    sound.add(shaped(std::move(wind), {{{0, 0.2}, {seconds, 1}}}), at, loudness, 0.7);
}

void coinRain(Recording& sound, double at, double seconds, double perSecond, double loudness,
              const Order& order)
{
    Random random(order.variety + 11);
    for (double time = 0; time < seconds; time += random.between(0.4, 1.6) / perSecond) {
        // Full loudness for the first 60% of the time, then a straight fall to nothing: at 80% it
        // is 2.5 * 0.2 = 0.5.
        double fading = std::min(1.0, 2.5 * (1 - time / seconds));
        double key = pentatonic(96 + order.pitch, static_cast<int>(random.whole(-4, 4)));
        sound.add(note(coin, key, 0.12), at + time, loudness * fading * random.between(0.35, 1),
                  random.between(-0.8, 0.8));
    }
}

void glitter(Recording& sound, double at, double seconds, int notes, double loudness, const Order& order)
{
    Random random(order.variety + 5);
    for (int i = 0; i < notes; ++i) {
        double place = static_cast<double>(i) / notes;
        // The whole division climbs from 0 to at most 8 steps, and the random part blurs the climb
        // by up to 2.
        double key = pentatonic(84 + order.pitch, i * 9 / notes + static_cast<int>(random.whole(0, 2)));
        sound.add(note(glass, key, 0.3), at + seconds * place + random.between(0, 0.02),
                  loudness * (0.55 + 0.45 * place) * random.between(0.7, 1), random.between(-0.8, 0.8));
    }
}

void applause(Recording& sound, double at, double seconds, double loudness, uint64_t seed)
{
    Random random(seed);
    std::vector<Tone> hands;
    // Six claps are made once and reused below, since filtering noise for each of the many claps
    // would be slow. The random index there must stay within this count.
    for (uint64_t i = 0; i < 6; ++i)
        hands.push_back(
            shaped(filtered(noise(0.05, seed + i), Pass::Band, {{{0, random.between(1100, 2800)}}}, 1.5),
                   {{{0, 0}, {0.002, 1}, {0.015, 0.25}, {0.05, 0}}}));
    for (double time = 0; time < seconds; time += random.between(0.002, 0.018)) {
        // Swells for half a second and dies away over the second half: 4 seconds are at their
        // fullest from 0.5 to 2.
        double swell = std::min({1.0, time / 0.5, (seconds - time) / (seconds * 0.5)});
        sound.add(hands[static_cast<size_t>(random.whole(0, 5))], at + time,
                  loudness * swell * random.between(0.7, 2), random.between(-0.9, 0.9));
    }
    for (int i = 0; i < 9; ++i) {
        double length = seconds * random.between(0.4, 0.7), key = random.between(62, 76);
        Tone voice = note(choir, key, length, {{{0, -3}, {length * 0.3, 1}, {length, -2}}});
        sound.add(filtered(std::move(voice), Pass::Band, {{{0, 900}}}, 0.6),
                  at + random.between(0, seconds * 0.3), loudness * 0.2, random.between(-0.8, 0.8));
    }
}

void drumRoll(Recording& sound, double at, double seconds, double loudness, uint64_t seed)
{
    Tone strokes[] = {mixed(snare(seed), drum(45, 0.15), 0.5), mixed(snare(seed + 1), drum(45, 0.15), 0.5)};
    int count = 0;
    for (double time = 0; time < seconds; time += 0.052, ++count)
        sound.add(strokes[count % 2], at + time, loudness * (0.2 + 0.8 * time / seconds),
                  count % 2 ? 0.2 : -0.2);
}

void fanfare(Recording& sound, const std::vector<Stab>& stabs, double pitch, uint64_t seed)
{
    for (const Stab& stab : stabs) {
        std::vector<double> keys;
        for (double key : stab.keys) keys.push_back(key + pitch);
        chord(sound, brass, keys, stab.at, stab.length, 0.9);
        // Two octaves below the first key, so a stab needs at least one key.
        sound.add(drum(keys[0] - 24, 0.5), stab.at, 0.5);
        if (stab.length > 0.5) sound.add(cymbal(seed), stab.at, 0.28, 0.3);
    }
}

} // namespace sounds::phrases

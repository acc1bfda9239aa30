#pragma once

#include "art/sound/Recipes.h"

/// What many effects have in common: runs of notes, coins, applause.
namespace sounds::phrases {

/// A note of the pentatonic scale, counted upwards from the C at `base`.
double pentatonic(double base, int step);

/// Notes one after another, from left to right.
struct Run {
    const Timbre& timbre;
    std::vector<double> keys;
    double gap;    // seconds from note to note
    double length; // of each note
    double loudness = 1;
};
void play(Recording& sound, const Run& run, double at, double pitch);
void chord(Recording& sound, const Timbre& timbre, const std::vector<double>& keys, double at, double length,
           double loudness);

/// Brass chords one after another, with drums below.
struct Stab {
    double at, length;
    std::vector<double> keys;
};
void fanfare(Recording& sound, const std::vector<Stab>& stabs, double pitch, uint64_t seed);

/// A breath of air whose pitch (hertz) rises to the top and falls.
Tone air(double seconds, double from, double top, double to, uint64_t seed);
/// A rush of air that crosses from one side to the other.
void whooshOver(Recording& sound, double at, double seconds, double loudness, uint64_t seed);
void coinRain(Recording& sound, double at, double seconds, double perSecond, double loudness,
              const Order& order);
void glitter(Recording& sound, double at, double seconds, int notes, double loudness, const Order& order);
/// Many hands that clap, and voices behind them.
void applause(Recording& sound, double at, double seconds, double loudness, uint64_t seed);
void drumRoll(Recording& sound, double at, double seconds, double loudness, uint64_t seed);

} // namespace sounds::phrases

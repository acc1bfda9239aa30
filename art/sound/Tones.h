#pragma once

#include <cstdint>
#include <utility>
#include <vector>

namespace sounds {

/// Single tones and noises: one channel, kRate samples a second, strongest at about 1.
using Tone = std::vector<float>;

constexpr int kRate = 44100;

/// Values over time, with straight lines between the points: {{0, 1}, {0.5, 0}}.
struct Curve {
    std::vector<std::pair<double, double>> points;

    double at(double seconds) const;
};

/// What an instrument's tone is made of: partials that each grow and fade in their own time.
struct Timbre {
    struct Partial {
        double ratio, level;
        double decay = 0; // seconds until little is left; 0 holds as long as the tone
    };
    std::vector<Partial> partials;
    double attack = 0.004, release = 0.06;
    double bloom = 0;   // seconds by which each partial comes later than the one below: brass, strings
    double detune = 0;  // cents between the voices of a choir; 0 for a single one
    double vibrato = 0; // cents
};

namespace timbres {

extern const Timbre accordion, bass, bell, brass, choir, clarinet, coin, flute, glass, harp, marimba, organ,
    piano, pluck, saw, sine, strings, vibraphone, whistle, wood;

} // namespace timbres

namespace tones {

double hertz(double key); // 60 is the middle c, 69 is 440 Hz

/// Pitches are keys, as on a piano; `bend` is in keys too.
Tone note(const Timbre& timbre, double key, double seconds, const Curve& bend = {});

Tone noise(double seconds, uint64_t seed);
enum class Pass { Low, High, Band };
/// A filter that moves along the curve (hertz); `ring` from 0.5 (mild) to 20 (whistling).
Tone filtered(Tone tone, Pass pass, const Curve& hertz, double ring = 0.7);
Tone shaped(Tone tone, const Curve& loudness);
Tone mixed(Tone first, const Tone& second, double loudness = 1, double at = 0);

Tone kick();
Tone snare(uint64_t seed);
Tone brush(uint64_t seed);
Tone hat(uint64_t seed, double seconds = 0.05);
Tone cymbal(uint64_t seed, double seconds = 1.6);
Tone shaker(uint64_t seed);
Tone clap(uint64_t seed);
Tone drum(double key, double seconds = 0.5);
Tone sleigh(uint64_t seed);

} // namespace tones

} // namespace sounds

/*
 * Synthesizes single tones as plain samples, in two ways. `note` adds up the partials of a timbre,
 * each with its own attack and decay, while the noise instruments filter random samples and shape
 * their loudness. Curves steer both: they bend pitch, move filters and draw envelopes over time in
 * seconds. The functions that rework a tone take it by value, so callers can move one through a
 * chain of them without copies. Nothing here clips or pans; that is left to whoever mixes the
 * tones.
 */
#include "art/sound/Tones.h"
#include "engine/core/Random.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

namespace sounds {

namespace {

constexpr double kTwoPi = 2 * std::numbers::pi;
constexpr double kHighest = 15000; // partials above it are left out
constexpr size_t kSteady = 32;     // samples for which a tone's pitch stays the same

size_t frames(double seconds)
{
    return static_cast<size_t>(std::max(0.0, seconds) * kRate);
}

/// A sine by table: `phase` counts in whole turns.
float sine(double phase)
{
    static const auto table = [] {
        // One entry more than the steps of a turn, so that the last step also has a neighbour to
        // interpolate towards.
        std::array<float, 4097> values;
        for (size_t i = 0; i < values.size(); ++i)
            values[i] = static_cast<float>(std::sin(kTwoPi * static_cast<double>(i) / 4096));
        return values;
    }();
    // Taking away the floor wraps negative phases too: -0.25 becomes 0.75.
    double place = (phase - std::floor(phase)) * 4096;
    auto index = static_cast<size_t>(place);
    auto share = static_cast<float>(place - static_cast<double>(index));
    return table[index] + (table[index + 1] - table[index]) * share;
}

/// Partials 1..count whose levels fall by the given power.
std::vector<Timbre::Partial> harmonics(int count, double power, double decay = 0, double evens = 1)
{
    std::vector<Timbre::Partial> partials;
    for (int i = 1; i <= count; ++i)
        partials.push_back({static_cast<double>(i), std::pow(i, -power) * (i % 2 ? 1 : evens),
                            decay / std::sqrt(static_cast<double>(i))});
    return partials;
}

/// Where a tone's pitch is at each sample, as a factor: bends and vibrato.
std::vector<float> wander(const Timbre& timbre, size_t length, const Curve& bend)
{
    std::vector<float> factors(length, 1);
    // Most notes neither bend nor waver, and keep a factor of 1 throughout.
    if (bend.points.empty() && !timbre.vibrato) return factors;
    double factor = 1;
    for (size_t i = 0; i < length; ++i) {
        double time = static_cast<double>(i) / kRate;
        if (i % kSteady == 0) {
            // Vibrato is given in hundredths of a semitone and grows in over the first 0.4
            // seconds, as a player would let it.
            double depth = timbre.vibrato / 100 * std::min(1.0, time / 0.4);
            // Twelve semitones double the frequency, so a bend of 12 gives a factor of 2.
            factor = std::exp2((bend.at(time) + depth * sine(time * 5.3)) / 12);
        }
        factors[i] = static_cast<float>(factor);
    }
    return factors;
}

/// Most of the time that music takes is spent here, so it goes in steps of eight samples that compilers turn
/// into a few instructions each. A sine goes on by itself: x[n+8] = 2cos(8w) x[n] - x[n-8].
void addPartial(Tone& tone, const Timbre::Partial& partial, double hertz, double attack, double phase,
                const std::vector<float>& pitch)
{
    constexpr size_t kLanes = 8;
    // `rise` shrinks from 1 towards 0, and 1 - rise is the attack: about 63% is reached after
    // `attack` seconds. The minimum prevents a division by zero.
    double riseBy = std::exp(-1 / (std::max(0.0005, attack) * kRate));
    // After `decay` seconds a partial is down to e^-4, about 2% of its level.
    double fallBy = partial.decay ? std::exp(-4 / (partial.decay * kRate)) : 1;
    std::array<float, kLanes> rise, fall, now, before;
    // Each lane starts one sample later than the one before, and from then on all of them advance
    // by eight samples at a time.
    for (size_t lane = 0; lane < kLanes; ++lane) {
        rise[lane] = static_cast<float>(std::pow(riseBy, lane));
        fall[lane] = static_cast<float>(partial.level * std::pow(fallBy, lane));
    }
    auto riseStep = static_cast<float>(std::pow(riseBy, kLanes)),
         fallStep = static_cast<float>(std::pow(fallBy, kLanes));
    // Stops early once the partial has faded to almost nothing, which saves much of the work for
    // short decays. Each round covers one block of steady pitch, so the step must match the one in
    // `wander`.
    for (size_t start = 0; start < tone.size() && fall[0] > 1e-4f; start += kSteady) {
        double turn = hertz / kRate * pitch[start];
        for (size_t lane = 0; lane < kLanes; ++lane) {
            // Both ends of the recurrence are read afresh from the table for each block. This
            // takes up the new pitch and keeps rounding errors from building up.
            now[lane] = sine(phase + turn * static_cast<double>(lane));
            before[lane] = sine(phase + turn * (static_cast<double>(lane) - kLanes));
        }
        auto swing = static_cast<float>(2 * std::cos(kTwoPi * turn * kLanes));
        std::array<float, kSteady> samples;
        for (size_t i = 0; i < kSteady; i += kLanes)
            for (size_t lane = 0; lane < kLanes; ++lane) {
                samples[i + lane] = (1 - rise[lane]) * fall[lane] * now[lane];
                float next = swing * now[lane] - before[lane];
                before[lane] = now[lane];
                now[lane] = next;
                rise[lane] = rise[lane] * riseStep + 1e-12f; // numbers that are almost nothing take long
                fall[lane] *= fallStep;
            }
        // The last block is computed in full but copied only as far as the tone reaches.
        size_t count = std::min(kSteady, tone.size() - start);
        for (size_t i = 0; i < count; ++i) tone[start + i] += samples[i];
        // The phase carries on from where the block ended, so a change of pitch makes no click.
        phase += turn * kSteady;
    }
}

} // namespace

// Straight lines between points, which must be in order of time. Before the first point its value
// holds, after the last point that one's, and an empty curve is 0. From {0.009, 0.2} to {0.011, 1}
// the value at 0.01 is 0.6.
double Curve::at(double seconds) const
{
    if (points.empty()) return 0;
    for (size_t i = 0; i < points.size(); ++i) {
        // Two points at the same time make a jump: no time falls between them, so the division
        // below never meets a zero.
        if (seconds >= points[i].first) continue;
        if (i == 0) return points[0].second;
        auto [from, low] = points[i - 1];
        auto [to, high] = points[i];
        return low + (high - low) * (seconds - from) / (to - from);
    }
    return points.back().second;
}

namespace timbres {

const Timbre accordion = {harmonics(14, 1.1, 0, 0.8), 0.03, 0.05, 0.0005, 7, 3};
const Timbre bass = {harmonics(8, 1.5, 1.1), 0.004, 0.07};
// A partial is its ratio to the key's frequency, its level and its decay. Ratios such as 2.4 and
// 5.4 that are not whole give metal its clang, and the lowest partial hums an octave below the
// key.
const Timbre bell = {{{0.5, 0.25, 3},
                      {1, 1, 2.6},
                      {2, 0.5, 1.8},
                      {2.4, 0.3, 1.3},
                      {3, 0.2, 1},
                      {4.1, 0.2, 0.7},
                      {5.4, 0.12, 0.45},
                      {6.8, 0.06, 0.3}},
                     0.002,
                     0.4};
const Timbre brass = {harmonics(18, 0.85), 0.018, 0.09, 0.0035, 5, 4};
const Timbre choir = {
    {{1, 1}, {2, 0.55}, {3, 0.32}, {4, 0.1}, {5, 0.08}, {6, 0.05}}, 0.18, 0.35, 0.01, 11, 14};
// Even partials at 12% of their level give the hollow sound of a clarinet.
const Timbre clarinet = {harmonics(13, 1.05, 0, 0.12), 0.025, 0.06, 0.001, 0, 6};
const Timbre coin = {
    {{1, 1, 0.5}, {1.51, 0.5, 0.4}, {2.76, 0.6, 0.3}, {3.9, 0.25, 0.18}, {5.4, 0.3, 0.12}}, 0.001, 0.08};
const Timbre flute = {{{1, 1}, {2, 0.28}, {3, 0.12}, {4, 0.03}}, 0.05, 0.1, 0.01, 0, 16};
const Timbre glass = {{{1, 1, 1.4}, {2.0, 0.15, 0.8}, {4.0, 0.35, 0.5}, {8.1, 0.07, 0.15}}, 0.002, 0.3};
const Timbre harp = {harmonics(12, 1.2, 1.6), 0.003, 0.25};
const Timbre marimba = {{{1, 1, 0.5}, {3.95, 0.35, 0.16}, {9.8, 0.1, 0.05}}, 0.002, 0.08};
const Timbre organ = {
    {{0.5, 0.4}, {1, 1}, {2, 0.6}, {3, 0.35}, {4, 0.3}, {6, 0.12}, {8, 0.1}}, 0.015, 0.05, 0, 4, 5};
const Timbre piano = {harmonics(14, 1.15, 1.5), 0.003, 0.12, 0, 1.5};
const Timbre pluck = {harmonics(16, 1.15, 0.42), 0.002, 0.05};
const Timbre saw = {harmonics(24, 1), 0.01, 0.08, 0, 9};
const Timbre sine = {{{1, 1}}, 0.006, 0.04};
const Timbre strings = {harmonics(14, 1.25), 0.14, 0.3, 0.006, 10, 6};
const Timbre vibraphone = {{{1, 1, 1.6}, {4, 0.3, 0.6}, {10, 0.06, 0.12}}, 0.003, 0.2, 0, 0, 0};
const Timbre whistle = {{{1, 1}, {2, 0.06}, {3, 0.03}}, 0.04, 0.08, 0, 0, 25};
const Timbre wood = {{{1, 1, 0.11}, {2.6, 0.4, 0.07}, {4.7, 0.2, 0.04}}, 0.001, 0.03};

} // namespace timbres

namespace tones {

// Key 69 is 440 Hz, and 12 keys more double it: 81 is 880 Hz.
double hertz(double key)
{
    return 440 * std::exp2((key - 69) / 12);
}

Tone note(const Timbre& timbre, double key, double seconds, const Curve& bend)
{
    // The release comes on top of the asked length, so a tone lasts longer than `seconds`.
    Tone tone(frames(seconds + timbre.release));
    std::vector<float> pitch = wander(timbre, tone.size(), bend);
    int voices = timbre.detune ? 3 : 1;
    double sum = 0;
    for (const auto& partial : timbre.partials) sum += partial.level * partial.level;
    for (int voice = 0; voice < voices; ++voice) {
        // Three voices, one below, one on and one above the key: a detune of 7 shifts the outer
        // ones by 0.07 semitones, and they beat against each other.
        double base = hertz(key + (voices > 1 ? (voice - 1) * timbre.detune / 100 : 0));
        double attack = timbre.attack;
        // The attack grows with each partial, so that bright ones come in later. Partials that are
        // skipped still count, as the step is in the loop's head.
        for (size_t i = 0; i < timbre.partials.size(); ++i, attack += timbre.bloom) {
            const auto& partial = timbre.partials[i];
            // Tested before bends. For `coin` at key 105, 3520 Hz, the partial at 3.9 stays with
            // 13728 Hz and the one at 5.4 is dropped.
            if (base * partial.ratio > kHighest) continue;
            // Scattered phases keep many partials from meeting in one sharp peak.
            double phase = voice || timbre.attack > 0.01 ? 0.37 * static_cast<double>(i * (voice + 1)) : 0;
            addPartial(tone, partial, base * partial.ratio, attack, phase, pitch);
        }
    }
    // Divides by the combined power of all partials and voices, so that timbres rich in partials
    // are no louder than a plain sine, whose peak is 0.7.
    auto scale = static_cast<float>(0.7 / std::sqrt(sum * voices));
    size_t release = std::min(tone.size(), frames(timbre.release));
    for (size_t i = 0; i < tone.size(); ++i) {
        size_t left = tone.size() - i;
        // Half a cosine from 1 down to nearly 0 over the release; halfway the factor is 0.5. With
        // a release of 0 this branch is never taken.
        tone[i] *= left < release ? scale * 0.5f *
                                        (1 - std::cos(std::numbers::pi_v<float> * static_cast<float>(left) /
                                                      static_cast<float>(release)))
                                  : scale;
    }
    return tone;
}

Tone noise(double seconds, uint64_t seed)
{
    Random random(seed);
    Tone tone(frames(seconds));
    for (float& sample : tone) sample = static_cast<float>(random.between(-0.6, 0.6));
    return tone;
}

Tone filtered(Tone tone, Pass pass, const Curve& hertz, double ring)
{
    // A state variable filter in its trapezoidal form, which stays calm when it is moved.
    double low = 0, band = 0, g = 0, k = 1 / ring;
    for (size_t i = 0; i < tone.size(); ++i) {
        // The tangent is costly, so the filter moves only every 16 samples. The limits keep it
        // away from 0 and from the steep rise near half the sample rate.
        if (i % 16 == 0)
            g = std::tan(std::numbers::pi *
                         std::clamp(hertz.at(static_cast<double>(i) / kRate), 20.0, 18000.0) / kRate);
        // Solves for the high part from the two stored states, so that all three outputs belong to
        // the same sample. The states are updated only after that.
        double high = (tone[i] - (g + k) * band - low) / (1 + g * (g + k));
        double middle = band + g * high;
        double bottom = low + g * middle;
        band = middle + g * high;
        low = bottom + g * middle;
        // The factor k takes back the gain of a strong ring: the middle of the band passes at
        // level 1 however narrow it is.
        tone[i] = static_cast<float>(pass == Pass::Low ? bottom : pass == Pass::High ? high : middle * k);
    }
    return tone;
}

Tone shaped(Tone tone, const Curve& loudness)
{
    // Past its last point a curve holds its value, so one that ends at 0 silences whatever is left
    // of the tone.
    for (size_t i = 0; i < tone.size(); ++i)
        tone[i] *= static_cast<float>(loudness.at(static_cast<double>(i) / kRate));
    return tone;
}

Tone mixed(Tone first, const Tone& second, double loudness, double at)
{
    size_t start = frames(at);
    // Grows when the second tone ends later, so the first may even be empty, as in `sleigh`.
    first.resize(std::max(first.size(), start + second.size()));
    for (size_t i = 0; i < second.size(); ++i) first[start + i] += static_cast<float>(second[i] * loudness);
    return first;
}

Tone kick()
{
    // Falls from 22 semitones above, about 175 Hz, to 49 Hz within 0.12 seconds. The quick drop is
    // heard as the beater's knock.
    Tone body = note(timbres::sine, 31, 0.22, {{{0, 22}, {0.03, 7}, {0.12, 0}}});
    return shaped(std::move(body), {{{0, 1}, {0.08, 0.7}, {0.25, 0}}});
}

Tone snare(uint64_t seed)
{
    Tone rattle = filtered(noise(0.18, seed), Pass::Band, {{{0, 2600}}}, 0.6);
    rattle = shaped(std::move(rattle), {{{0, 0}, {0.002, 1}, {0.05, 0.4}, {0.18, 0}}});
    return mixed(std::move(rattle), note(timbres::wood, 55, 0.08), 0.5);
}

Tone brush(uint64_t seed)
{
    Tone sweep = filtered(noise(0.16, seed), Pass::Band, {{{0, 3200}, {0.16, 5200}}}, 0.7);
    // Takes 30 ms to reach its peak, where the snare takes 2, so it sweeps rather than strikes.
    return shaped(std::move(sweep), {{{0, 0}, {0.03, 0.8}, {0.16, 0}}});
}

Tone hat(uint64_t seed, double seconds)
{
    Tone tick = filtered(noise(seconds, seed), Pass::High, {{{0, 7500}}}, 0.8);
    // The points keep their order only when `seconds` is above 0.005.
    return shaped(std::move(tick), {{{0, 0}, {0.002, 0.8}, {seconds * 0.4, 0.25}, {seconds, 0}}});
}

Tone cymbal(uint64_t seed, double seconds)
{
    Tone crash = filtered(noise(seconds, seed), Pass::High, {{{0, 5200}, {seconds, 7000}}}, 0.7);
    return shaped(std::move(crash),
                  {{{0, 0}, {0.006, 0.8}, {seconds * 0.2, 0.32}, {seconds * 0.5, 0.1}, {seconds, 0}}});
}

Tone shaker(uint64_t seed)
{
    Tone beads = filtered(noise(0.09, seed), Pass::Band, {{{0, 6500}}}, 1.2);
    return shaped(std::move(beads), {{{0, 0}, {0.025, 1}, {0.09, 0}}});
}

Tone clap(uint64_t seed)
{
    // One piece of noise is opened three times, at 2, 11 and 22 ms, so that it sounds like several
    // hands that don't quite meet.
    Tone hands = filtered(noise(0.16, seed), Pass::Band, {{{0, 1500}}}, 1.1);
    return shaped(
        std::move(hands),
        {{{0, 0}, {0.002, 1}, {0.009, 0.2}, {0.011, 1}, {0.02, 0.2}, {0.022, 1}, {0.06, 0.3}, {0.16, 0}}});
}

Tone drum(double key, double seconds)
{
    Tone skin = note(timbres::sine, key, seconds, {{{0, 5}, {0.05, 1}, {0.2, 0}}});
    // Reaches 0 at `seconds`, so the release that `note` appends is silent.
    return shaped(std::move(skin), {{{0, 1}, {seconds * 0.25, 0.45}, {seconds, 0}}});
}

Tone sleigh(uint64_t seed)
{
    Random random(seed);
    Tone bells;
    for (int i = 0; i < 5; ++i)
        bells = mixed(std::move(bells), note(timbres::coin, 103 + random.between(0, 9), 0.09), 0.3,
                      random.between(0, 0.03));
    return bells;
}

} // namespace tones

} // namespace sounds

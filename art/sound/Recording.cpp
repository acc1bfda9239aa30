/*
 * Mixes tones into two sides of samples and finishes the result for a file. Tones are added first,
 * at any time and in any order, and the sides grow together so that they keep the same length, on
 * which the loops over both rely. Room, fades and loop closing then rework the whole mix, `settle`
 * brings it to a common loudness, and `save` interleaves and encodes it.
 */
#include "art/sound/Recording.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <numeric>
#include <sndfile.h>
#include <stdexcept>

namespace sounds {

namespace {

constexpr double kLoudness = 0.1; // of all sounds, as the root of the mean square
constexpr float kBend = 0.55f, kCeiling = 0.82f;

/// Echoes of one side of a room: combs one beside the other, then all-pass filters in a row.
std::vector<float> echo(const std::vector<float>& dry, double seconds, int spread)
{
    std::vector<float> wet(dry.size());
    for (int length : {1557, 1617, 1491, 1422, 1277, 1356, 1188, 1116}) {
        std::vector<float> line(static_cast<size_t>(length + spread));
        // The share kept on each pass, chosen so that the echo is down to a thousandth after
        // `seconds`. A line of 0.05 s in a room of 0.5 s is passed ten times, so it keeps
        // 0.001^0.1, about 0.5.
        auto keep = static_cast<float>(std::pow(0.001, static_cast<double>(line.size()) / kRate / seconds));
        float dull = 0;
        for (size_t i = 0, place = 0; i < dry.size(); ++i) {
            float out = line[place];
            dull = out * 0.75f + dull * 0.25f; // walls swallow the high tones first
            line[place] = dry[i] + dull * keep;
            // An eighth for each of the eight combs, so that their sum is an average.
            wet[i] += out * 0.125f;
            if (++place == line.size()) place = 0;
        }
    }
    for (int length : {225, 556, 441, 341}) {
        std::vector<float> line(static_cast<size_t>(length + spread));
        for (size_t i = 0, place = 0; i < wet.size(); ++i) {
            float old = line[place];
            // The line takes the input before the next statement overwrites it with the output.
            line[place] = wet[i] + old * 0.5f;
            wet[i] = old - wet[i];
            if (++place == line.size()) place = 0;
        }
    }
    return wet;
}

} // namespace

Recording::Recording(double seconds)
{
    for (auto& side : sides) side.resize(static_cast<size_t>(seconds * kRate));
}

void Recording::add(const Tone& tone, double at, double loudness, double pan)
{
    // A time before the start is moved to the start.
    auto start = static_cast<size_t>(std::max(0.0, at) * kRate);
    for (size_t side = 0; side < 2; ++side) {
        auto& samples = sides[side];
        samples.resize(std::max(samples.size(), start + tone.size()));
        // The squares of both scales add up to 1, so a tone keeps its power wherever it stands:
        // 0.71 on each side at pan 0, 1 and 0 at pan -1. Beyond -1 or 1 the root would be of a
        // negative number.
        auto scale = static_cast<float>(loudness * std::sqrt((side ? 1 + pan : 1 - pan) / 2));
        for (size_t i = 0; i < tone.size(); ++i) samples[start + i] += tone[i] * scale;
    }
}

void Recording::add(const Recording& other, double at, double loudness)
{
    // The outermost pans keep the sides apart, as each has a scale of 0 on the opposite side.
    add(other.sides[0], at, loudness * std::sqrt(2.0), -1);
    add(other.sides[1], at, loudness * std::sqrt(2.0), 1);
}

void Recording::addRoom(double seconds, double share)
{
    // Room for the echo to ring out. Each call lengthens the recording again.
    size_t length = sides[0].size() + static_cast<size_t>(seconds * kRate);
    for (auto& side : sides) side.resize(length);
    std::vector<float> middle(length);
    // Mixed down before either side changes, or the right echo would contain the left one.
    for (size_t i = 0; i < length; ++i) middle[i] = (sides[0][i] + sides[1][i]) * 0.5f;
    for (size_t side = 0; side < 2; ++side) {
        // Longer lines on the right make its echoes differ from the left, which gives the room
        // width.
        std::vector<float> wet = echo(middle, seconds, side ? 23 : 0);
        for (size_t i = 0; i < length; ++i) sides[side][i] += wet[i] * static_cast<float>(share);
    }
}

void Recording::fade(double in, double out)
{
    for (auto& side : sides) {
        size_t length = side.size();
        auto rise = std::min(length, static_cast<size_t>(in * kRate));
        auto fall = std::min(length, static_cast<size_t>(out * kRate));
        for (size_t i = 0; i < rise; ++i) side[i] *= static_cast<float>(i) / static_cast<float>(rise);
        for (size_t i = 0; i < fall; ++i) {
            float left = static_cast<float>(i) / static_cast<float>(fall);
            // An S-curve that leaves and arrives gently: 0.5 halfway, 0.16 a quarter from the end,
            // 0 on the last sample.
            side[length - 1 - i] *= left * left * (3 - 2 * left);
        }
    }
}

void Recording::closeLoop(double seconds)
{
    auto length = static_cast<size_t>(seconds * kRate);
    for (auto& side : sides) {
        // The remainder lets a tail longer than the loop wrap several times: with a length of 100,
        // sample 250 goes to 50. The length must be at least one sample.
        for (size_t i = length; i < side.size(); ++i) side[i % length] += side[i];
        side.resize(length);
    }
}

double Recording::loudness() const
{
    // Ears hear low tones as weaker, and judge by the loud moments: silence counts for nothing.
    constexpr size_t kMoment = kRate / 5;
    std::vector<double> moments;
    double sum = 0, low = 0;
    size_t length = sides[0].size();
    for (size_t i = 0; i < length; ++i) {
        double sample = (sides[0][i] + sides[1][i]) * 0.5;
        // Follows the low tones slowly; taking it away leaves the higher ones to be measured.
        low += (sample - low) * 0.025;
        sum += (sample - low) * (sample - low);
        if ((i + 1) % kMoment && i + 1 < length) continue;
        // A short last moment is divided as if it were full, so it weighs less. A recording
        // shorter than one moment is divided by its own length.
        moments.push_back(sum / static_cast<double>(std::min(length, kMoment)));
        sum = 0;
    }
    std::sort(moments.rbegin(), moments.rend());
    // Only the louder half counts, rounded up: 3 of 5 moments.
    moments.resize((moments.size() + 1) / 2);
    return std::sqrt(std::accumulate(moments.begin(), moments.end(), 0.0) /
                     std::max<double>(1, static_cast<double>(moments.size())));
}

void Recording::settle(double decibels)
{
    double now = loudness();
    // Silence has no loudness to scale from, and would lead to a division by zero.
    if (now <= 0) return;
    auto scale = static_cast<float>(kLoudness * std::pow(10, decibels / 20) / now);
    for (auto& side : sides)
        for (float& sample : side) {
            float size = std::abs(sample) * scale, room = kCeiling - kBend;
            // Up to the bend samples pass unchanged; above it they approach the ceiling without
            // crossing it. A size of 1 becomes 0.55 + 0.27 * tanh(0.45 / 0.27), about 0.80.
            if (size > kBend) size = kBend + room * std::tanh((size - kBend) / room);
            sample = std::copysign(size, sample);
        }
}

void Recording::save(const std::string& path) const
{
    std::filesystem::create_directories(std::filesystem::path(path).parent_path());
    SF_INFO info{};
    info.samplerate = kRate;
    info.channels = 2;
    info.format = SF_FORMAT_MPEG | SF_FORMAT_MPEG_LAYER_III;
    SNDFILE* file = sf_open(path.c_str(), SFM_WRITE, &info);
    if (!file) throw std::runtime_error("cannot write " + path + ": " + sf_strerror(nullptr));
    // Music is most of what packages weigh; this is where it still sounds like the original.
    double compression = 0.6;
    sf_command(file, SFC_SET_COMPRESSION_LEVEL, &compression, sizeof compression);
    std::vector<float> both;
    both.reserve(sides[0].size() * 2);
    for (size_t i = 0; i < sides[0].size(); ++i) {
        both.push_back(sides[0][i]);
        both.push_back(sides[1][i]);
    }
    auto length = static_cast<sf_count_t>(sides[0].size());
    // Counted in frames, a left and a right sample each, not in single samples.
    bool whole = sf_writef_float(file, both.data(), length) == length;
    // Closing comes first in the condition, so the file is closed even when writing fell short.
    if (sf_close(file) || !whole) throw std::runtime_error("cannot write " + path);
}

} // namespace sounds

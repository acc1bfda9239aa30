#pragma once

#include "art/sound/Tones.h"

#include <array>
#include <string>

namespace sounds {

/// A stereo mix, to which tones are added at given times.
class Recording {
public:
    explicit Recording(double seconds = 0);

    double seconds() const { return static_cast<double>(sides[0].size()) / kRate; }
    /// Extends the recording when the tone ends after it. `pan` goes from -1 (left) to 1.
    void add(const Tone& tone, double at, double loudness = 1, double pan = 0);
    void add(const Recording& other, double at, double loudness = 1);

    /// Adds reverb of this length.
    void addRoom(double seconds, double share);
    void fade(double in, double out);
    /// Makes it repeat without a seam: what rings on after the end goes over the start.
    void closeLoop(double seconds);
    /// Normalizes the loudness, offset by `decibels`; peaks are limited softly.
    void settle(double decibels = 0);

    /// MPEG layer III. Throws when the file cannot be written.
    void save(const std::string& path) const;

    std::array<std::vector<float>, 2> sides;

private:
    double loudness() const;
};

} // namespace sounds

#pragma once

#include "art/sound/Tones.h"

#include <array>
#include <string>

namespace sounds {

/// A sound in the making, with a left and a right side. Tones are laid on it at their times.
class Recording {
public:
    explicit Recording(double seconds = 0);

    double seconds() const { return static_cast<double>(sides[0].size()) / kRate; }
    /// Makes room when the tone ends later than the sound. `pan` goes from -1 (left) to 1.
    void add(const Tone& tone, double at, double loudness = 1, double pan = 0);
    void add(const Recording& other, double at, double loudness = 1);

    /// A room of that many seconds around it.
    void addRoom(double seconds, double share);
    void fade(double in, double out);
    /// Makes it repeat without a seam: what rings on after the end goes over the start.
    void closeLoop(double seconds);
    /// As loud as the others, give or take `decibels`; peaks are bent down softly.
    void settle(double decibels = 0);

    /// MPEG layer III. Throws when the file cannot be written.
    void save(const std::string& path) const;

    std::array<std::vector<float>, 2> sides;

private:
    double loudness() const;
};

} // namespace sounds

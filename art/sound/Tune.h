#pragma once

#include "art/sound/Recipes.h"

namespace sounds {

/// An instrument that follows the chords in a rhythm of its own.
struct Track {
    /// Steps of the bar, over and over: '.' is silence, 'x' the whole chord or a stroke, a digit one tone of
    /// the chord, counted upwards from its root in the bass and from its lowest tone elsewhere.
    const char* steps;
    const Timbre* timbre;        // null for a drum
    Tone (*drum)(uint64_t seed); // null for an instrument
    double loudness;
    double pan = 0;
    double length = 1;  // of each tone, in steps
    double middle = 60; // the key that chords lie around; below 48 it is a bass
};

/// A piece of music as its composer writes it down.
struct Tune {
    const char* name;
    double tempo;                     // beats a minute
    int beats;                        // in a bar; two steps each
    double swing;                     // how much later every second step comes, in steps
    const char* chords;               // one a bar: "C Am Dm7 G7"
    const char* melody;               // keys with their beats: "e5 g5:1.5 r:.5 | f#5:3"
    std::vector<const Timbre*> leads; // the melody's instruments, a new one each time round
    std::vector<Track> tracks;
};

/// All music of the game.
const std::vector<Tune>& tunes();
/// Plays the tune twice, each time with another lead, and closes the loop. Throws when a bar is too long or
/// short.
Recording perform(const Tune& tune, const Order& order);

} // namespace sounds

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
    double length = 1;      // of each tone, in steps
    double middle = 60;     // the key that chords lie around; below 48 it is a bass
    const char* parts = ""; // in which it plays, "13" for the first and the third; all when empty
};

struct Part {
    const char* chords; // one a bar: "C Am Dm7 G7/B"; the key after the stroke is the bass
    const char* melody; // keys with their beats: "e5 g5:1.5 r:.5 | f#5:3"
};

/// A piece of music as its composer writes it down.
struct Tune {
    const char* name;
    double tempo; // beats a minute
    int beats;    // in a bar; two steps each
    double swing; // how much later every second step comes, in steps
    std::vector<Part> parts;
    std::vector<const Timbre*> leads; // the melody's instruments: a new one for each part and each time round
    std::vector<Track> tracks;
};

/// Strokes for tracks, beside those in `tones`.
namespace strokes {

Tone kick(uint64_t), softDrum(uint64_t), block(uint64_t), triangle(uint64_t);
Tone hat(uint64_t seed), ride(uint64_t seed), wind(uint64_t seed), cricket(uint64_t);

} // namespace strokes

/// The tunes of the lobby and the slot games, and those of the events.
std::vector<Tune> houseTunes();
std::vector<Tune> eventTunes();
/// All music of the game.
const std::vector<Tune>& tunes();
/// Plays the tune once for each of its leads, and closes the loop. Throws when a bar is too long or short.
Recording perform(const Tune& tune, const Order& order);

} // namespace sounds

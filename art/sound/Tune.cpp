/*
 * Turns a tune written as text into one Recording. A Player takes the parts in order: it reads the
 * chords, sings the melody, lays the tracks on top, then moves its start time on by the part's
 * length. The chords must come first, since they set how many steps a part has and which tones the
 * second voice and the tracks can take. Tones are kept once made, because tunes repeat themselves.
 */
#include "art/sound/Tune.h"
#include "engine/core/Random.h"
#include "engine/core/Text.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <map>
#include <sstream>
#include <stdexcept>

namespace sounds {

namespace {

/// Half steps above c, by the letter's place in the alphabet.
constexpr int kLetters[] = {9, 11, 0, 2, 4, 5, 7};

/// Reads "f#" off the front of a word.
int takeLetter(std::string& word)
{
    // The word must begin with a letter from a to g, large or small. b# gives 12 and not 0, so
    // that b#4 lands on 72, the same key as c5.
    int key = kLetters[(word[0] | 32) - 'a'];
    size_t used = 1;
    if (word.size() > 1 && word[1] == '#') {
        ++key;
        ++used;
    }
    word.erase(0, used);
    return key;
}

// root must stay declared before bass: takeLetter cuts the letter off the word, then bass copies
// the result. G7/B ends with root 7, bass 11 and steps 0, 4, 7, 10.
struct Chord {
    int root, bass;
    std::vector<int> steps;

    explicit Chord(std::string word) : root(takeLetter(word)), bass(root)
    {
        static const std::map<std::string, std::vector<int>> kinds = {
            {"", {0, 4, 7}},      {"m", {0, 3, 7}},     {"6", {0, 4, 7, 9}},
            {"m6", {0, 3, 7, 9}}, {"7", {0, 4, 7, 10}}, {"m7", {0, 3, 7, 10}},
        };
        if (size_t stroke = word.find('/'); stroke != std::string::npos) {
            std::string low = word.substr(stroke + 1);
            bass = takeLetter(low);
            word.erase(stroke);
        }
        auto kind = kinds.find(word);
        if (kind == kinds.end()) throw std::runtime_error("no such chord: " + word);
        steps = kind->second;
    }

    /// The chord's keys from low to high, as close to the middle as they can lie.
    std::vector<double> around(double middle) const
    {
        std::vector<double> keys;
        for (int step : steps) {
            double key = (root + step) % 12;
            // Shifts by whole octaves to within six keys of the middle: G7 around 60 gives 55, 59,
            // 62, 65. They are sorted because tone() counts digits from the lowest key, not from
            // the root.
            keys.push_back(key + 12 * std::round((middle - key) / 12));
        }
        std::sort(keys.begin(), keys.end());
        return keys;
    }

    /// The tone that a track's digit means.
    double tone(int number, double middle) const
    {
        auto index = static_cast<size_t>(number - 1);
        // Digits start at 1, and those past the chord's last tone go on an octave higher: 4 in a
        // triad is the first tone plus 12.
        double octave = 12.0 * static_cast<double>(index / steps.size());
        if (middle >= 48) return around(middle)[index % steps.size()] + octave;
        int above = index % steps.size() == 0 ? bass : root + steps[index % steps.size()];
        // The other tones are set within the octave above the bass. For G7/B around 40, low is 35,
        // and digit 3 gives 14 - 11 + 24 = 27, remainder 3, so 38.
        double low = bass + 12 * std::round((middle - bass) / 12);
        return low + (above - bass + 24) % 12 + octave;
    }
};

struct Note {
    double key; // below 0: silence
    double beats;
};

std::vector<Note> readMelody(const char* text)
{
    std::vector<Note> notes;
    std::istringstream words(replaceAll(text, "|", " "));
    for (std::string word; words >> word;) {
        Note note{-1, 1};
        if (size_t colon = word.find(':'); colon != std::string::npos) {
            note.beats = std::stod(word.substr(colon + 1));
            word.erase(colon);
        }
        if (word != "r") {
            int letter = takeLetter(word);
            // Octave 4 starts at 60, so a4 is 9 + 12 * 5 = 69.
            note.key = letter + 12 * (std::stoi(word) + 1);
        }
        notes.push_back(note);
    }
    return notes;
}

/// Plays a tune part by part, and keeps tones that come again.
class Player {
public:
    Player(const Tune& tune, const Order& order)
        : tune_(tune), order_(order), random_(order.variety + 3), step_(30 / tune.tempo)
    {
    }

    void play(size_t index, const Timbre& lead)
    {
        const Part& part = tune_.parts[index];
        chords_.clear();
        std::istringstream words(part.chords);
        for (std::string word; words >> word;) chords_.emplace_back(word);
        playMelody(part, lead);
        for (const Track& track : tune_.tracks)
            if (!*track.parts || std::strchr(track.parts, static_cast<char>('1' + index))) playTrack(track);
        // Moves on only after melody and tracks, as timeOf counts from begin_.
        begin_ += steps() * step_;
    }

    Recording finish()
    {
        sound_.addRoom(1.5, 0.2);
        sound_.closeLoop(begin_);
        return std::move(sound_);
    }

private:
    void playMelody(const Part& part, const Timbre& lead)
    {
        double beat = 0;
        for (const Note& note : readMelody(part.melody)) {
            if (note.key >= 0) sing(lead, note, beat);
            beat += note.beats;
        }
        // Compared in steps, with some room for rounding: four bars of three beats are 24 steps,
        // so the melody must add up to 12 beats.
        if (std::abs(beat * 2 - steps()) > 0.01)
            throw std::runtime_error(std::string(tune_.name) + ": the melody has " + numberText(beat) +
                                     " beats, the chords " + numberText(steps() / 2.0));
    }

    void playTrack(const Track& track)
    {
        size_t length = std::strlen(track.steps);
        for (int i = 0; i < steps(); ++i) {
            char sign = track.steps[static_cast<size_t>(i) % length];
            if (sign == '.') continue;
            double at = timeOf(i), loudness = track.loudness * touch();
            if (track.drum) {
                sound_.add(track.drum(static_cast<uint64_t>(i % 7)), at, loudness * 1.8, track.pan);
                continue;
            }
            const Chord& chord = chordAt(i);
            std::vector<double> keys = sign == 'x'
                                           ? chord.around(track.middle)
                                           : std::vector<double>{chord.tone(sign - '0', track.middle)};
            for (double key : keys)
                sound_.add(tone(*track.timbre, key, track.length * step_), at,
                           loudness / std::sqrt(static_cast<double>(keys.size())), track.pan);
        }
    }

    int steps() const { return static_cast<int>(chords_.size()) * tune_.beats * 2; }
    const Chord& chordAt(int step) const { return chords_[static_cast<size_t>(step / (tune_.beats * 2))]; }
    double timeOf(double step) const
    {
        // Only odd steps are delayed: at 0.25 seconds a step and a swing of 0.3, step 1 comes at
        // 0.325 and step 2 stays at 0.5.
        bool late = static_cast<int>(std::lround(step)) % 2;
        return begin_ + (step + (late ? tune_.swing : 0)) * step_;
    }
    /// Hands never strike twice the same.
    double touch() { return random_.between(0.85, 1.05); }

    /// A tone that rings out is struck harder, so that every lead is heard as well as the others.
    static double effort(const Tone& tone)
    {
        constexpr double kHeld = 0.42; // the strength of a tone that lasts
        double sum = 0;
        for (float sample : tone) sum += sample * sample;
        double strength = std::sqrt(sum / static_cast<double>(tone.size()));
        // A tone at half of kHeld gets 2 to the power 0.7, about 1.62. The power below 1 evens out
        // only part of the difference.
        return std::clamp(std::pow(kHeld / strength, 0.7), 0.7, 1.8);
    }

    /// The note, and a softer voice below it that belongs to the chord.
    void sing(const Timbre& lead, const Note& note, double beat)
    {
        double at = timeOf(beat * 2), length = note.beats * 2 * step_ * 0.9;
        const Tone& voice = tone(lead, note.key, length);
        sound_.add(voice, at, 0.6 * touch() * effort(voice), 0.05);
        if (note.beats < 1) return;
        const Chord& chord = chordAt(static_cast<int>(beat * 2));
        for (int step : chord.steps) {
            // The highest key with this chord tone's name that is at least 3 below the note; the
            // 120 keeps fmod from going negative. The first step that lands no more than 9 below
            // is sung: for 72 over C the root gives 60, too far, so the next step's 64 is taken.
            double key = note.key - 3 - std::fmod(note.key - 3 - chord.root - step + 120, 12);
            if (note.key - key > 9) continue;
            sound_.add(tone(lead, key, length), at + 0.012, 0.22, -0.35);
            break;
        }
    }

    const Tone& tone(const Timbre& timbre, double key, double seconds)
    {
        // The pitch is left out of the map's key because it is the same for the whole player. The
        // returned reference stays good while other tones are added, since a std::map does not
        // move its entries.
        Tone& kept = tones_[{&timbre, key, seconds}];
        if (kept.empty()) kept = tones::note(timbre, key + order_.pitch, seconds);
        return kept;
    }

    const Tune& tune_;
    const Order& order_;
    Random random_;
    std::vector<Chord> chords_; // of the part
    double step_;               // seconds
    double begin_ = 0;          // of the part
    Recording sound_;
    std::map<std::tuple<const Timbre*, double, double>, Tone> tones_;
};

} // namespace

Recording perform(const Tune& tune, const Order& order)
{
    // There are as many turns as leads, and each turn shifts the lead by one, so each part is
    // heard once with each lead. order.variety only chooses which lead begins.
    Player player(tune, order);
    for (size_t turn = 0; turn < tune.leads.size(); ++turn)
        for (size_t part = 0; part < tune.parts.size(); ++part)
            player.play(part, *tune.leads[(order.variety + turn + part) % tune.leads.size()]);
    return player.finish();
}

std::vector<Recipe> recipes::music()
{
    // The lambdas hold references into the list from tunes(), which lives until the program ends.
    // Looping over copies would leave them dangling.
    std::vector<Recipe> recipes;
    for (const Tune& tune : tunes())
        recipes.push_back(
            {tune.name, 0, -4, [&tune](const Order& order) { return perform(tune, order); }, true});
    return recipes;
}

} // namespace sounds

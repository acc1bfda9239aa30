/*
 * Builds the sounds for wins, announcements and the moments around them. Each function starts an
 * empty Recording, lays phrases and single tones into it at times in seconds, and calls addRoom
 * last, so that the room covers the whole. order.pitch moves the keys, and order.variety serves as
 * the seed for the parts that vary. The functions are reached from outside through the list in
 * recipes::wins, by name.
 */
#include "art/sound/Phrases.h"

#include <algorithm>

namespace sounds {

using namespace phrases;
using namespace timbres;
using namespace tones;

namespace {

// The harp doubles the vibraphone an octave lower, 60 under 72 and so on. Both runs need the same
// spacing of 0.085 to stay together.
Recording winSmall(const Order& order)
{
    Recording sound;
    play(sound, {vibraphone, {72, 76, 79, 84}, 0.085, 0.3, 0.6}, 0, order.pitch);
    play(sound, {harp, {60, 64, 67, 72}, 0.085, 0.4, 0.4}, 0, order.pitch);
    coinRain(sound, 0.2, 0.5, 12, 0.2, order);
    sound.addRoom(0.8, 0.2);
    return sound;
}

Recording winMedium(const Order& order)
{
    Recording sound;
    fanfare(sound,
            {{0, 0.13, {60, 64, 67}},
             {0.18, 0.13, {60, 64, 67}},
             {0.36, 0.3, {62, 65, 69, 74}},
             {0.72, 0.9, {64, 67, 72, 76}}},
            order.pitch, order.variety);
    // Starts with the last stab at 0.72; move the two together.
    play(sound, {glass, {84, 88, 91, 96, 100, 103}, 0.06, 0.3, 0.35}, 0.72, order.pitch);
    coinRain(sound, 0.7, 1.1, 16, 0.25, order);
    sound.addRoom(1.2, 0.22);
    return sound;
}

Recording winBig(const Order& order)
{
    Recording sound;
    drumRoll(sound, 0, 0.5, 0.3, order.variety);
    fanfare(sound,
            {{0.5, 0.14, {60, 64, 67, 72}},
             {0.7, 0.14, {60, 64, 67, 72}},
             {0.9, 0.14, {60, 64, 67, 72}},
             {1.1, 0.55, {65, 69, 72, 77}},
             {1.75, 0.22, {62, 67, 71, 74}},
             {2.05, 0.22, {64, 67, 72, 76}},
             {2.35, 1.5, {67, 72, 76, 79}}},
            order.pitch, order.variety);
    // play and fanfare are handed the pitch, but chord takes finished keys, so it is added to each
    // one here. The strings share the start and length of the fanfare's last stab.
    chord(sound, strings, {60 + order.pitch, 64 + order.pitch, 67 + order.pitch, 72 + order.pitch}, 2.35, 1.5,
          0.5);
    glitter(sound, 2.35, 1.2, 22, 0.35, order);
    coinRain(sound, 2.2, 2, 18, 0.25, order);
    applause(sound, 1.6, 2.8, 0.3, order.variety);
    sound.addRoom(1.6, 0.22);
    return sound;
}

Recording jackpot(const Order& order)
{
    Recording sound;
    // The last of the 26 strokes falls at 1.875, so the bells still ring when the big win sets in
    // at 1.5.
    for (int i = 0; i < 26; ++i)
        sound.add(note(bell, (i % 2 ? 84 : 88) + order.pitch, 0.2), i * 0.075, 0.4, i % 2 ? 0.5 : -0.5);
    Recording triumph = winBig(order);
    // Shifted by 1.5, the big win's last chord runs from 3.85 to 5.35, and the extra fanfare
    // follows at 5.4. A change to the timing in winBig has to be carried over to the times below.
    sound.add(triumph, 1.5);
    fanfare(sound,
            {{5.4, 0.16, {65, 69, 72, 77}}, {5.65, 0.16, {67, 71, 74, 79}}, {5.9, 1.6, {67, 72, 76, 84}}},
            order.pitch, order.variety);
    coinRain(sound, 4, 4, 20, 0.35, order);
    // This overlaps the applause inside winBig, which uses order.variety itself; the + 1 gives the
    // second crowd a seed of its own.
    applause(sound, 5, 3.4, 0.4, order.variety + 1);
    sound.addRoom(1.4, 0.12);
    return sound;
}

Recording levelUp(const Order& order)
{
    Recording sound;
    // Eleven keys 0.045 apart: the last starts at 0.45, just ahead of the first stab at 0.55.
    play(sound, {harp, {60, 62, 64, 67, 69, 72, 74, 76, 79, 81, 84}, 0.045, 0.3, 0.5}, 0, order.pitch);
    fanfare(sound, {{0.55, 0.16, {65, 69, 72}}, {0.77, 0.16, {67, 71, 74}}, {1.0, 1.0, {67, 72, 76, 79}}},
            order.pitch, order.variety);
    glitter(sound, 1.0, 0.8, 14, 0.35, order);
    sound.addRoom(1.3, 0.22);
    return sound;
}

Recording trigger(const Order& order)
{
    Recording sound;
    // The bells swell from 0.3 to about 0.49 and stop at 1.68, before the chord at 1.8. The
    // divisor must stay 55.0, as a whole number would round each i / 55 down to 0. Below them the
    // strings climb from F to G, which the fanfare resolves to C.
    for (int i = 0; i < 22; ++i)
        sound.add(note(bell, (i % 2 ? 79 : 84) + order.pitch, 0.25), i * 0.08, 0.5 * (0.6 + i / 55.0),
                  i % 2 ? 0.4 : -0.4);
    chord(sound, strings, {57 + order.pitch, 60 + order.pitch, 65 + order.pitch, 69 + order.pitch}, 0, 0.8,
          0.5);
    chord(sound, strings, {59 + order.pitch, 62 + order.pitch, 67 + order.pitch, 71 + order.pitch}, 0.9, 0.8,
          0.6);
    fanfare(sound, {{1.8, 1.0, {60, 64, 67, 72}}}, order.pitch, order.variety);
    glitter(sound, 1.8, 0.9, 18, 0.35, order);
    sound.addRoom(1.4, 0.22);
    return sound;
}

/// An announcement without words: the crowd sings out and claps, longer for each level.
Recording announce(const Order& order)
{
    Recording sound;
    // Level 3 holds the chord for 2.1 seconds. The applause lasts 1.2 longer than the chord, so it
    // is the clapping that ends the sound.
    double length = 0.9 + order.level * 0.4;
    std::vector<double> keys = {60 + order.pitch, 67 + order.pitch, 72 + order.pitch, 76 + order.pitch};
    if (order.level > 1) keys.push_back(79 + order.pitch);
    chord(sound, choir, keys, 0, length, 0.9);
    applause(sound, 0.1, length + 1.2, 0.4, order.variety);
    sound.addRoom(1.2, 0.22);
    return sound;
}

/// A big win's next tier is reached while the number goes on counting. All four are one climb: each starts
/// with one more pick-up, and ends on a higher and fuller C major.
Recording tier(const Order& order)
{
    static const std::vector<double> kChords[] = {
        {60, 64, 67}, {60, 64, 67, 72}, {64, 67, 72, 76}, {67, 72, 76, 79, 84}};
    constexpr double kGap = 0.11;
    // Keeps the index within the four entries of kChords; a further tier needs a new chord and a
    // higher limit here.
    int level = std::clamp(order.level, 0, 3);
    // top is when the main chord lands, after one pick-up for each level. Level 2 has pick-ups at
    // 0 and 0.11 and its chord at 0.22, held for 0.95.
    double top = level * kGap, length = 0.55 + level * 0.2;
    Recording sound;
    std::vector<Stab> stabs;
    for (int i = 0; i < level; ++i) stabs.push_back({i * kGap, 0.08, {55, 59, 62}});
    stabs.push_back({top, length, kChords[level]});
    // The top tier goes on with F, G and a higher C. Its main chord lasts 1.15, so the first of
    // these, 1.0 after it, comes in while it still sounds.
    if (level == 3) {
        stabs.push_back({top + 1.0, 0.14, {65, 69, 72, 77}});
        stabs.push_back({top + 1.2, 0.14, {67, 71, 74, 79}});
        stabs.push_back({top + 1.4, 1.1, {67, 72, 76, 84}});
    }
    fanfare(sound, stabs, order.pitch, order.variety);
    // A burst that darkens as it fades, placed under the main chord. The noise and both curves end
    // at 0.9, so change these together; the 0.004 rise keeps the start from clicking.
    Tone boom = filtered(noise(0.9, order.variety), Pass::Low, {{{0, 4000}, {0.15, 800}, {0.9, 150}}});
    sound.add(shaped(std::move(boom), {{{0, 0}, {0.004, 1}, {0.12, 0.4}, {0.9, 0}}}), top, 0.5 + level * 0.1);
    glitter(sound, top, 0.6 + level * 0.3, 10 + level * 7, 0.3, order);
    if (level > 0) chord(sound, strings, {60, 67, 72, 76}, top, length + 0.3, 0.5);
    // Layers add up with the level: choir and coins from 2, applause at 3 only.
    if (level > 1) {
        chord(sound, choir, {67, 72, 76, 79}, top, length + 0.4, 0.5);
        coinRain(sound, top + 0.1, 1 + level * 0.3, 16, 0.25, order);
    }
    if (level > 2) applause(sound, top + 0.3, 2.4, 0.3, order.variety);
    sound.addRoom(1.1, 0.2);
    return sound;
}

/// What free games or a bonus brought in all: a full close, and the harp's flourish over it.
Recording total(const Order& order)
{
    Recording sound;
    // Seven keys 0.04 apart: the last starts at 0.24, before the fanfare enters at 0.3.
    play(sound, {harp, {60, 64, 67, 72, 76, 79, 84}, 0.04, 0.3, 0.5}, 0, order.pitch);
    fanfare(sound,
            {{0.3, 0.32, {65, 69, 72}},
             {0.66, 0.16, {65, 69, 74}},
             {0.84, 0.16, {67, 71, 74}},
             {1.02, 1.4, {67, 72, 76}}},
            order.pitch, order.variety);
    chord(sound, strings, {60 + order.pitch, 64 + order.pitch, 67 + order.pitch, 72 + order.pitch}, 1.02, 1.4,
          0.5);
    glitter(sound, 1.02, 1, 16, 0.35, order);
    coinRain(sound, 1, 1.3, 14, 0.22, order);
    sound.addRoom(1.2, 0.22);
    return sound;
}

/// A short call before free games begin.
Recording call(const Order& order)
{
    Recording sound;
    fanfare(sound,
            {{0, 0.1, {60, 64, 67}},
             {0.14, 0.1, {60, 64, 67}},
             {0.28, 0.1, {62, 67, 71}},
             {0.42, 0.6, {64, 67, 72}}},
            order.pitch, order.variety);
    glitter(sound, 0.42, 0.5, 10, 0.35, order);
    sound.addRoom(0.7, 0.2);
    return sound;
}

/// The carnival's waltz from afar, as it is heard at the gate.
Recording welcome(const Order& order)
{
    constexpr double kBeat = 0.34;
    Recording sound;
    // Times are whole beats, three to a bar. The glass sings on beats 0, 1, 2, 3, 5 and 6, while
    // the harp climbs one key a beat beneath it; the quick harp run, choir and glitter all wait
    // for beat 6, at 2.04 seconds.
    play(sound, {glass, {79, 76, 72}, kBeat, 0.4, 0.6}, 0, order.pitch);
    sound.add(note(glass, 76 + order.pitch, 0.6), 3 * kBeat, 0.6, 0.1);
    sound.add(note(glass, 79 + order.pitch, 0.4), 5 * kBeat, 0.6, 0.2);
    sound.add(note(glass, 84 + order.pitch, 1.2), 6 * kBeat, 0.7, 0);
    play(sound, {harp, {48, 55, 60, 64, 67, 72}, kBeat, 0.6, 0.45}, 0, order.pitch);
    play(sound, {harp, {60, 64, 67, 72, 76, 79, 84}, 0.05, 0.5, 0.35}, 6 * kBeat, order.pitch);
    chord(sound, strings, {60 + order.pitch, 64 + order.pitch, 67 + order.pitch}, 3 * kBeat, 2.2, 0.5);
    chord(sound, choir, {67 + order.pitch, 72 + order.pitch, 76 + order.pitch}, 6 * kBeat, 1.2, 0.4);
    glitter(sound, 6 * kBeat, 0.8, 12, 0.3, order);
    sound.addRoom(1.6, 0.3);
    return sound;
}

Recording chest(const Order& order)
{
    Recording sound;
    // Lock, drum and brass start within 0.05 seconds, so they are heard almost as one blow.
    sound.add(note(wood, 65 + order.pitch, 0.05), 0, 0.7); // the lock
    sound.add(drum(43, 0.3), 0.04, 0.8);
    chord(sound, brass, {60 + order.pitch, 64 + order.pitch, 67 + order.pitch, 72 + order.pitch}, 0.05, 0.8,
          0.7);
    glitter(sound, 0.05, 1, 18, 0.45, order);
    coinRain(sound, 0.1, 1, 15, 0.3, order);
    sound.addRoom(1.2, 0.22);
    return sound;
}

Recording roll(const Order& order)
{
    Recording sound;
    // order.seconds must be more than 0.5, as the strike and its ringing take up the end. With 1.8
    // the roll lasts 1.3, and cymbal and drum strike at 1.32.
    drumRoll(sound, 0, order.seconds - 0.5, 0.8, order.variety);
    sound.add(cymbal(order.variety), order.seconds - 0.48, 0.5);
    sound.add(drum(38, 0.5), order.seconds - 0.48, 0.9);
    sound.addRoom(0.8, 0.15);
    return sound;
}

Recording lose(const Order& order)
{
    Recording sound;
    const double keys[] = {67, 66, 65, 64};
    for (int i = 0; i < 4; ++i) {
        double length = i == 3 ? 0.8 : 0.24;
        // Four brass tones fall by half steps, from 60 to 57 before the pitch is added. Each sags
        // by 0.3 of a key, the long last one by 1.2. The filter opens until 40 percent of the tone
        // and closes again, which makes the "wah"; its times follow length, so it fits both
        // lengths.
        Tone wah = note(brass, keys[i] - 7 + order.pitch, length, {{{0, 0}, {length, i == 3 ? -1.2 : -0.3}}});
        wah = filtered(std::move(wah), Pass::Low, {{{0, 350}, {length * 0.4, 1700}, {length, 400}}}, 1.5);
        sound.add(wah, i * 0.32, 0.9);
    }
    sound.addRoom(0.7, 0.15);
    return sound;
}

} // namespace

// Of these, only roll reads order.seconds, and only announce and tier read order.level.
std::vector<Recipe> recipes::wins()
{
    return {
        {"win small", 0, -2, winSmall}, {"win medium", 0, 0, winMedium}, {"win big", 0, 1, winBig},
        {"jackpot", 0, 1, jackpot},     {"level up", 0, 0, levelUp},     {"trigger", 0, 0, trigger},
        {"announce", 0, -5, announce},  {"chest", 0, -1, chest},         {"roll", 1.8, -3, roll},
        {"lose", 0, -3, lose},          {"tier", 0, -2, tier},           {"total", 0, 0, total},
        {"call", 0, -1, call},          {"welcome", 0, -4, welcome},
    };
}

} // namespace sounds

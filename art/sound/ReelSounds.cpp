#include "art/sound/Phrases.h"

#include <cmath>

namespace sounds {

using namespace phrases;
using namespace timbres;
using namespace tones;

namespace {

Recording reelStart(const Order& order)
{
    Recording sound;
    sound.add(note(wood, 60 + order.pitch, 0.06), 0, 0.8);
    sound.add(drum(50 + order.pitch, 0.2), 0, 0.6);
    sound.add(air(0.4, 250, 1800, 900, order.variety), 0.02, 0.7);
    play(sound, {marimba, {67, 72, 76}, 0.06, 0.06, 0.35}, 0.05, order.pitch);
    return sound;
}

Recording reelRoll(const Order& order)
{
    Recording sound;
    int ticks = static_cast<int>(std::lround(order.seconds * 14));
    for (int i = 0; i < ticks; ++i) {
        double at = order.seconds * i / ticks;
        sound.add(note(wood, 67 + (i % 3) * 2 + order.pitch, 0.02), at, i % 4 ? 0.35 : 0.55,
                  i % 2 ? 0.3 : -0.3);
        sound.add(shaped(filtered(noise(0.05, i % 4), Pass::Band, {{{0, 900}}}, 1),
                         {{{0, 0}, {0.01, 1}, {0.05, 0}}}),
                  at, 0.4);
    }
    sound.addRoom(0.25, 0.1);
    return sound;
}

Recording reelStop(const Order& order)
{
    Recording sound;
    double pitch = order.pitch + static_cast<double>(order.variety % 5) * 0.7;
    sound.add(drum(40 + pitch, 0.24), 0, 0.8);
    sound.add(note(wood, 69 + pitch, 0.05), 0.002, 1.1); // small speakers play only this
    Tone clack = filtered(noise(0.05, order.variety), Pass::Band, {{{0, 2200}}}, 0.8);
    sound.add(shaped(std::move(clack), {{{0, 0}, {0.003, 1}, {0.05, 0}}}), 0, 0.7);
    sound.addRoom(0.25, 0.08);
    return sound;
}

Recording land(const Order& order)
{
    Recording sound = reelStop(order);
    play(sound, {bell, {72, 79, 84}, 0.05, 0.3, 0.5}, 0.02, order.pitch);
    sound.addRoom(0.8, 0.2);
    return sound;
}

Recording anticipation(const Order& order)
{
    Recording sound;
    double length = order.seconds;
    for (double key : {57.0, 64.0, 69.0, 72.0}) {
        Tone tremolo = note(strings, key + order.pitch, length, {{{0, 0}, {length, 12}}});
        for (size_t i = 0; i < tremolo.size(); ++i) {
            double time = static_cast<double>(i) / kRate;
            tremolo[i] *= static_cast<float>(0.7 + 0.3 * std::sin(time * (40 + 12 * time)));
        }
        sound.add(shaped(std::move(tremolo), {{{0, 0.3}, {length, 1}}}), 0, 0.45, key > 66 ? 0.4 : -0.4);
    }
    double gap = 0.4;
    for (double at = 0; at < length; at += gap, gap = std::max(0.09, gap * 0.9))
        sound.add(drum(36 + order.pitch, 0.25), at, 0.4 + 0.5 * at / length);
    sound.add(shaped(filtered(noise(length, order.variety), Pass::Band, {{{0, 400}, {length, 6000}}}, 2),
                     {{{0, 0}, {length * 0.95, 0.8}, {length, 0}}}),
              0, 0.5);
    sound.addRoom(0.8, 0.2);
    return sound;
}

Recording suspense(const Order& order)
{
    Recording sound;
    double beat = order.seconds / 8;
    for (int i = 0; i < 8; ++i) {
        sound.add(drum(36 + order.pitch, 0.22), i * beat, i % 2 ? 0.45 : 0.8);
        for (int part = 0; part < 4; ++part)
            sound.add(note(pluck, (part % 2 ? 69 : 76) + (i % 4 == 3) + order.pitch, 0.08),
                      (i + part / 4.0) * beat, part ? 0.35 : 0.55, part % 2 ? 0.5 : -0.5);
        sound.add(hat(static_cast<uint64_t>(i)), (i + 0.5) * beat, 0.25, 0.2);
    }
    sound.addRoom(0.6, 0.15);
    return sound;
}

Recording wheel(const Order& order)
{
    Recording sound;
    Tone peg = note(wood, 81 + order.pitch, 0.02);
    double gap = 0.05;
    for (double at = 0; at < order.seconds - 0.1; at += gap) {
        double place = at / order.seconds;
        gap = 0.05 + 0.4 * std::pow(place, 4);
        sound.add(peg, at, 0.6 + 0.4 * place, 0.2);
    }
    sound.add(air(order.seconds * 0.8, 300, 700, 200, order.variety), 0, 0.35);
    sound.addRoom(0.4, 0.12);
    return sound;
}

Recording wheelLoop(const Order& order)
{
    Recording sound;
    for (int i = 0; i < 12; ++i)
        sound.add(note(wood, 81 + order.pitch, 0.02), order.seconds * i / 12, i % 3 ? 0.5 : 0.7,
                  i % 2 ? 0.3 : -0.3);
    for (int i = 0; i < 4; ++i)
        sound.add(note(vibraphone, pentatonic(72 + order.pitch, i % 3 * 2), 0.1), order.seconds * i / 4,
                  0.25);
    sound.addRoom(0.4, 0.12);
    return sound;
}

Recording coinPing(const Order& order)
{
    Recording sound;
    sound.add(note(coin, 83 + order.pitch, 0.06), 0, 0.7, -0.1);
    sound.add(note(coin, 88 + order.pitch, 0.35), 0.07, 0.8, 0.1);
    sound.addRoom(0.4, 0.12);
    return sound;
}

Recording coins(const Order& order)
{
    Recording sound;
    coinRain(sound, 0, order.seconds, 17, 0.6, order);
    sound.addRoom(0.6, 0.15);
    return sound;
}

Recording count(const Order& order)
{
    // Sixteen steps that climb and fall back, so that it may run as long as the number does.
    constexpr int kSteps[] = {0, 2, 4, 5, 2, 4, 5, 7, 4, 5, 7, 9, 7, 5, 4, 2};
    Recording sound;
    double gap = order.seconds / 16;
    for (int i = 0; i < 16; ++i) {
        double key = pentatonic(72 + order.pitch, kSteps[i]);
        sound.add(note(marimba, key, 0.05), i * gap, 0.8, i % 2 ? 0.25 : -0.25);
        sound.add(note(coin, key + 12, 0.05), i * gap, 0.22, i % 2 ? -0.4 : 0.4);
        if (i % 4 == 0) sound.add(note(pluck, 48 + order.pitch + (i % 8 ? 7 : 0), 0.15), i * gap, 0.5);
        if (i % 4 == 2) sound.add(shaker(order.variety), i * gap, 0.3, 0.3);
    }
    sound.addRoom(0.5, 0.12);
    return sound;
}

Recording countEnd(const Order& order)
{
    Recording sound;
    play(sound, {vibraphone, {72, 76, 79, 84, 88}, 0.04, 0.6, 0.5}, 0, order.pitch);
    fanfare(sound, {{0.16, 0.35, {60, 64, 67, 72}}}, order.pitch, order.variety);
    sound.add(cymbal(order.variety, 1.2), 0.16, 0.25, 0.2);
    coinRain(sound, 0.2, 0.6, 16, 0.25, order);
    sound.addRoom(0.9, 0.2);
    return sound;
}

} // namespace

std::vector<Recipe> recipes::reels()
{
    return {
        {"reel start", 0, -4, reelStart},
        {"reel roll", 1, -11, reelRoll, true},
        {"reel stop", 0, -3, reelStop},
        {"land", 0, -2, land},
        {"anticipation", 3, -2, anticipation},
        {"suspense", 2.4, -5, suspense, true},
        {"wheel", 4, -5, wheel},
        {"wheel loop", 1, -6, wheelLoop, true},
        {"coin", 0, -4, coinPing},
        {"coins", 1.8, -3, coins},
        {"count", 1.28, -5, count, true},
        {"count end", 0, -1, countEnd},
    };
}

} // namespace sounds

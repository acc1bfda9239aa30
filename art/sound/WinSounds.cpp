#include "art/sound/Phrases.h"

namespace sounds {

using namespace phrases;
using namespace timbres;
using namespace tones;

namespace {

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
    for (int i = 0; i < 26; ++i)
        sound.add(note(bell, (i % 2 ? 84 : 88) + order.pitch, 0.2), i * 0.075, 0.4, i % 2 ? 0.5 : -0.5);
    Recording triumph = winBig(order);
    sound.add(triumph, 1.5);
    fanfare(sound,
            {{5.4, 0.16, {65, 69, 72, 77}}, {5.65, 0.16, {67, 71, 74, 79}}, {5.9, 1.6, {67, 72, 76, 84}}},
            order.pitch, order.variety);
    coinRain(sound, 4, 4, 20, 0.35, order);
    applause(sound, 5, 3.4, 0.4, order.variety + 1);
    sound.addRoom(1.4, 0.12);
    return sound;
}

Recording levelUp(const Order& order)
{
    Recording sound;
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

/// An announcement without words: a short call of brass, and the crowd's answer.
Recording announce(const Order& order)
{
    Recording sound;
    fanfare(sound, {{0, 0.12, {67, 72}}, {0.17, 0.12, {67, 72}}, {0.34, 0.8, {72, 76, 79}}}, order.pitch,
            order.variety);
    chord(sound, choir, {60 + order.pitch, 67 + order.pitch, 72 + order.pitch, 76 + order.pitch}, 0.34, 0.9,
          0.7);
    applause(sound, 0.5, 2, 0.45, order.variety);
    sound.addRoom(1.2, 0.22);
    return sound;
}

Recording chest(const Order& order)
{
    Recording sound;
    Tone hinge = note(saw, 45 + order.pitch, 0.4, {{{0, 0}, {0.15, 3}, {0.4, 7}}});
    sound.add(filtered(std::move(hinge), Pass::Band, {{{0, 700}, {0.4, 1500}}}, 4), 0, 0.5);
    sound.add(drum(43 + order.pitch, 0.3), 0.42, 0.8);
    chord(sound, brass, {60 + order.pitch, 64 + order.pitch, 67 + order.pitch, 72 + order.pitch}, 0.45, 0.7,
          0.7);
    glitter(sound, 0.45, 0.9, 18, 0.45, order);
    coinRain(sound, 0.5, 0.9, 15, 0.3, order);
    sound.addRoom(1.2, 0.22);
    return sound;
}

Recording cheer(const Order& order)
{
    Recording sound;
    applause(sound, 0, order.seconds, 0.8, order.variety);
    sound.addRoom(0.9, 0.2);
    return sound;
}

Recording roll(const Order& order)
{
    Recording sound;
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
        Tone wah = note(brass, keys[i] - 7 + order.pitch, length, {{{0, 0}, {length, i == 3 ? -1.2 : -0.3}}});
        wah = filtered(std::move(wah), Pass::Low, {{{0, 350}, {length * 0.4, 1700}, {length, 400}}}, 1.5);
        sound.add(wah, i * 0.32, 0.9);
    }
    sound.addRoom(0.7, 0.15);
    return sound;
}

} // namespace

std::vector<Recipe> recipes::wins()
{
    return {
        {"win small", 0, -2, winSmall}, {"win medium", 0, 0, winMedium}, {"win big", 0, 1, winBig},
        {"jackpot", 0, 1, jackpot},     {"level up", 0, 0, levelUp},     {"trigger", 0, 0, trigger},
        {"announce", 0, 0, announce},   {"chest", 0, -1, chest},         {"cheer", 2.6, -4, cheer},
        {"roll", 1.8, -3, roll},        {"lose", 0, -3, lose},
    };
}

} // namespace sounds

/*
 * Holds the music for the lobby, the castle and its free games, and several moods such as night,
 * swing and spooky, as scores in text. Every tune combines sections of chords and melody with lead
 * instruments and layered patterns. Where a tune has several sections, layers can be tied to some
 * of them, so the accompaniment changes as the music moves on. The function only builds and
 * returns this data, in the same notation as the event tunes.
 */
#include "art/sound/Tune.h"

namespace sounds {

using namespace timbres;
using namespace strokes;

// Chords and melody are separate strings that have to agree bar by bar, so a changed chord usually
// needs its bar changed too. In castle's first section the fourteenth chord is E7, and the
// fourteenth bar, "e5 g#5 b5 d6", is exactly its four notes. The double spaces in the chord
// strings only mark groups of eight. Some endings prepare what may follow: carnival's third
// section and swing both close on G7, which pulls back to the C chord they begin with.
std::vector<Tune> houseTunes()
{
    // Carnival shows the layering best: its accordion belongs to section 1, the choir to section 2
    // and the harp to section 3, while the brush with "12" serves the first two. A section added
    // to a tune whose layers all carry such strings would have no accompaniment until some layer
    // names it. The fourth number is 0 for straight time; only swing with 0.3 and spooky with 0.12
    // differ. Instruments are given by address, so those objects must outlive the returned tunes,
    // and the number of leads need not match the number of sections.
    return {
        // The lobby: a carnival's night. The waltz, the magician's tent, the big wheel's lights.
        {"carnival",
         168,
         3,
         0,
         {{"C C G7 G7 G7 G7 C C  C C A7 A7 Dm G7 C C  F F C C D7 D7 G7 G7  C C A7 A7 Dm G7 C C",
           "g5 e5 c5 | e5:2 g5 | f5 d5 b4 | d5:2 f5 | a5 g5 f5 | e5 d5 b4 | c5 e5 g5 | c6:2 r |"
           "g5 e5 c5 | e5:2 g5 | a5 e5 c#5 | g5:2 e5 | f5 a5 d6 | b5 g5 f5 | e5 g5 d5 | c5:2 r |"
           "a5:2 g#5 | a5 c6 a5 | g5:2 f#5 | g5 c6 g5 | f#5 a5 c6 | d6 c6 a5 | b5 g5 a5 | d6:2 b5 |"
           "g5 e5 c5 | e5:2 g5 | a5 e5 c#5 | g5:2 e5 | f5 a5 d6 | b5 g5 f5 | c6 g5 e5 | c5:2 r"},
          {"Am Am E7 E7 E7 E7 Am Am  Dm Dm Am Am F Dm E7 G7",
           "e5:2 a5 | c6 b5 a5 | g#5:2 b5 | e5:3 | g#5:2 b5 | d6 c6 b5 | a5:2 c6 | e5:3 |"
           "f5:2 a5 | d6 c6 a5 | c6:2 a5 | e5:3 | f5 a5 c6 | d6 a5 f5 | e5 g#5 b5 | d6 b5 g5"},
          {"F G Em Am Dm G7 C C  F G Em Am Dm G7 C G7",
           "a5:2 c6 | b5:2 d6 | b5:2 g5 | a5:3 | f5:2 a5 | g5:2 f5 | e5:3 | e5 f5 g5 |"
           "a5:2 c6 | b5:2 d6 | e6:2 b5 | c6:3 | d6 c6 a5 | b5 a5 g5 | c6:3 | b5:2 a5"}},
         {&clarinet, &accordion, &vibraphone},
         {{"1.....3.....", &bass, nullptr, 1.3, 0, 2, 40, "1"},
          {"..x.x.", &accordion, nullptr, 0.4, 0.3, 0.7, 64, "1"},
          {"x.....", &strings, nullptr, 0.16, -0.3, 5, 62, "1"},
          {"......3.4.5.", &glass, nullptr, 0.2, -0.5, 1, 84, "1"},
          {"x.....", nullptr, kick, 0.35, 0, 1, 60, "1"},
          {"..x.x.", nullptr, tones::brush, 0.22, 0.2, 1, 60, "12"},
          {"1.....", &pluck, nullptr, 1, 0, 1.5, 42, "2"},
          {"..x.x.", &pluck, nullptr, 0.5, 0.35, 0.8, 62, "2"},
          {"x.....", &choir, nullptr, 0.22, -0.3, 5.5, 57, "2"},
          {".....x", nullptr, triangle, 0.05, 0.6, 1, 60, "2"},
          {"1.....", &bass, nullptr, 1, 0, 5, 40, "3"},
          {"123432", &harp, nullptr, 0.45, -0.35, 1.8, 60, "3"},
          {"x.....", &strings, nullptr, 0.32, 0.3, 5.6, 60, "3"},
          {"....5.......4...", &glass, nullptr, 0.16, 0.6, 2, 84, "3"}}},

        // The haunted castle: a music box in its hall, and the ghosts' dance.
        {"castle",
         100,
         4,
         0,
         {{"Am Am F C Dm Am F E7  Am Am F C Dm E7 Am Am",
           "e5:1.5 a5:.5 c6:2 | b5:1.5 a5:.5 e5:2 | f5:1.5 a5:.5 c6:2 | g5:1.5 e5:.5 c5:2 |"
           "d5:1.5 f5:.5 a5:2 | c6:1.5 b5:.5 a5:2 | f5 a5 c6 a5 | b5:1.5 g#5:.5 e5:2 |"
           "e5:1.5 a5:.5 c6:2 | e6:1.5 c6:.5 a5:2 | c6:1.5 a5:.5 f5:2 | e5:1.5 g5:.5 c6:2 |"
           "a5 f5 d5 f5 | e5 g#5 b5 d6 | c6:1.5 b5:.5 a5:2 | a5:3 r"},
          {"F G Am Am F G Em Am  Dm Am Dm Am F Dm E7 E7",
           "c6:2 a5:2 | b5:2 g5:2 | a5 b5 c6 e6 | e6:3 r | a5:2 c6:2 | d6:2 b5:2 | b5 g5 e5 g5 | a5:3 r |"
           "f5:1.5 e5:.5 d5 f5 | e5:1.5 c5:.5 a4 c5 | d5 f5 a5 d6 | c6:3 r |"
           "a5 c6 f5 a5 | d5 f5 a5 f5 | e5 g#5 b5 g#5 | d6 b5 g#5 e5"}},
         {&glass, &organ, &flute},
         {{"1..1..3.", &bass, nullptr, 1.1, 0, 1.6, 38},
          {"..3.2.4.", &pluck, nullptr, 0.42, -0.35, 0.9, 62, "1"},
          {"12343432", &pluck, nullptr, 0.42, -0.35, 0.9, 62, "2"},
          {"x.......", &strings, nullptr, 0.26, 0.35, 7.5, 57},
          {"x.......", &choir, nullptr, 0.28, -0.1, 7.5, 62, "2"},
          {"1...............................", &bell, nullptr, 0.45, 0.5, 8, 57, "1"},
          {"x..x....", nullptr, softDrum, 0.4},
          {"....x...", nullptr, tones::brush, 0.24, 0.2},
          {"......x.......x.", nullptr, block, 0.1, -0.5},
          {"....x...........................", nullptr, wind, 0.4, -0.4, 1, 60, "1"}}},

        // The castle's free games: horns, hooves and hounds under the moon.
        {"hunt",
         207,
         3,
         0,
         {{"Am Am F G Am Am F E7  C G Am Em F G Am E7",
           "a5 e5:.5 a5 c6:.5 | b5 a5:.5 e5:1.5 | f5 a5:.5 c6 a5:.5 | b5 g5:.5 d5:1.5 |"
           "a5 e5:.5 a5 c6:.5 | e6 c6:.5 a5:1.5 | c6 a5:.5 f5 a5:.5 | b5 g#5:.5 e5:1.5 |"
           "g5 e5:.5 g5 c6:.5 | d6 b5:.5 g5:1.5 | c6 a5:.5 e5 a5:.5 | b5 g5:.5 e5:1.5 |"
           "f5 a5:.5 c6:1.5 | g5 b5:.5 d6:1.5 | c6 b5:.5 a5 e5:.5 | g#5:1.5 b5:1.5"},
          {"C G Am Em F C Dm G  C G Am F Dm Dm E7 E7",
           "g5:.5 g5:.5 g5:.5 c6:1.5 | d6 b5:.5 g5:1.5 | a5:.5 a5:.5 a5:.5 c6:1.5 | b5 g5:.5 e5:1.5 |"
           "a5:.5 a5:.5 a5:.5 c6:1.5 | e6 c6:.5 g5:1.5 | f5 a5:.5 d6 a5:.5 | b5 a5:.5 g5:1.5 |"
           "g5:.5 g5:.5 g5:.5 c6:1.5 | d6 b5:.5 g5:1.5 | c6:.5 c6:.5 c6:.5 e6:1.5 | c6 a5:.5 f5:1.5 |"
           "d5 f5:.5 a5 f5:.5 | d6 c6:.5 a5:1.5 | b5 g#5:.5 e5 g#5:.5 | b5:1.5 d6:1.5"}},
         {&brass, &clarinet, &strings},
         {{"1.13.1", &bass, nullptr, 1.3, 0, 0.9, 40},
          {"123432", &pluck, nullptr, 0.45, -0.4, 0.9, 62},
          {"x.....", &strings, nullptr, 0.32, 0.35, 5.6, 60},
          {"x..x..", &brass, nullptr, 0.2, 0.5, 1.4, 58, "2"},
          {"x.....", nullptr, kick, 0.55},
          {"...x..", nullptr, tones::snare, 0.26, 0.1},
          {"x.xx.x", nullptr, hat, 0.16, 0.3},
          {"x..x..x..x.x", nullptr, softDrum, 0.35, -0.2, 1, 60, "2"}}},

        // Free games that events pay.
        {"jubilee",
         132,
         4,
         0,
         {{"C Am F G C Am F G  C Am F G F G C C",
           "c5:.5 e5:.5 g5 a5:.5 g5:1.5 | e5:.5 g5:.5 a5 c6:.5 a5:1.5 | a5:1.5 c6:1.5 a5 | b5:1.5 a5:.5 g5:2 "
           "|"
           "c5:.5 e5:.5 g5 a5:.5 g5:1.5 | e5:.5 g5:.5 a5 c6:.5 e6:1.5 | c6:1.5 a5:1.5 f5 | g5:2 b5 d6 |"
           "c6:.5 g5:.5 e5 g5:.5 c6:1.5 | c6:.5 a5:.5 e5 a5:.5 c6:1.5 | a5:1.5 c6:1.5 a5 | b5:1.5 a5:.5 g5:2 "
           "|"
           "a5:.5 a5:.5 c6 a5 f5 | b5:.5 b5:.5 d6 b5 g5 | c6:1.5 g5:1.5 e5 | c6:3 r"},
          {"F G Em Am Dm G C C  F G Em Am Dm F G G7",
           "a5:2 c6 a5 | b5:2 d6 b5 | g5:1.5 b5:1.5 e6 | c6:3 a5 | f5:1.5 a5:.5 d6:2 | b5:1.5 a5:.5 g5:2 | "
           "e5 g5 c6 g5 | "
           "e5:3 r | a5:2 c6 a5 | b5:2 d6 b5 | g5:1.5 b5:1.5 e6 | c6:3 a5 | f5:1.5 a5:.5 d6:2 | c6:1.5 a5:.5 "
           "f5:2 |"
           "g5:.5 g5:.5 b5 g5:.5 b5:.5 d6 | d6:2 b5:2"}},
         {&marimba, &accordion, &brass},
         {{"1..1..3.", &bass, nullptr, 1.4, 0, 1.4, 40},
          {"..x..x..", &piano, nullptr, 0.4, 0.35, 0.8, 64, "1"},
          {"..x...x.", &piano, nullptr, 0.4, 0.35, 1, 64, "2"},
          {"x.......", &strings, nullptr, 0.28, -0.3, 7.5, 60},
          {"1.3.2.4.", &pluck, nullptr, 0.3, -0.5, 0.8, 74, "1"},
          {"12343234", &harp, nullptr, 0.32, -0.5, 1.4, 72, "2"},
          {"x...x...", nullptr, kick, 0.55},
          {"..x...x.", nullptr, tones::clap, 0.2, 0.1},
          {".x.x.x.x", nullptr, tones::shaker, 0.2, 0.4}}},

        {"night",
         80,
         4,
         0,
         {{"Am Am F F C G Am E Dm Am F C Dm E7 Am Am",
           "r e5 a5:2 | b5 a5 e5:2 | f5 e5 c5:2 | a4:3 r | r e5 g5:2 | a5 g5 d5:2 | e5:3 c5 | b4:3 r |"
           "r d5 f5 a5 | c6:2 b5 a5 | a5:2 g5 f5 | e5:3 r | f5 e5 d5 f5 | e5:2 g#5 b5 | a5:4 | r:4"}},
         {&flute, &choir},
         {{"12345432", &harp, nullptr, 0.4, -0.35, 1.5, 57},
          {"x.......", &strings, nullptr, 0.35, 0.35, 7.5, 55},
          {"x...............", &choir, nullptr, 0.22, 0, 7, 62},
          {"1.......", &bass, nullptr, 1.0, 0, 6, 38},
          {"x......x", nullptr, softDrum, 0.4},
          {"......5.......4.", &glass, nullptr, 0.13, 0.6, 2, 84},
          {"....x...........................", nullptr, wind, 0.5, -0.4},
          {"..............x.........x.......", nullptr, cricket, 0.05, 0.7}}},

        {"swing",
         138,
         4,
         0.3,
         {{"C6 A7 Dm7 G7 C6 A7 Dm7 G7 F6 Fm6 C6 A7 Dm7 G7 C6 G7",
           "g5:.5 a5:.5 c6:.5 a5:.5 g5 e5 | g5:1.5 e5:.5 c#5:2 | f5:.5 g5:.5 a5:.5 f5:.5 d5 f5 | e5:1.5 "
           "d5:.5 "
           "b4:2 |"
           "g5:.5 a5:.5 c6:.5 a5:.5 g5 c6 | e6:1.5 c#6:.5 a5:2 | d6:.5 c6:.5 a5:.5 f5:.5 e5 f5 | g5:3 r |"
           "c6:1.5 a5:.5 f5 a5 | c6:1.5 g#5:.5 f5:2 | g5:.5 e5:.5 g5:.5 a5:.5 c6:2 | a5:.5 g5:.5 e5:.5 "
           "c#5:.5 "
           "e5:2 |"
           "f5 a5:.5 f5:.5 d5 e5 | f5 b5:.5 g5:.5 f5 d5 | c5:1.5 e5:.5 g5 a5 | g5:3 r"}},
         {&vibraphone, &clarinet, &piano},
         {{"1.2.3.4.1.4.3.2.", &bass, nullptr, 1.4, 0, 1.7, 40},
          {"...x..x.x..x....", &piano, nullptr, 0.42, 0.35, 0.8, 62},
          {"..........................x..x..", &brass, nullptr, 0.35, -0.4, 0.6, 65},
          {"x.xxx.xx", nullptr, ride, 0.2, 0.3},
          {"..x...x.", nullptr, tones::brush, 0.3, -0.2},
          {"x...x...", nullptr, kick, 0.25}}},

        {"spooky",
         116,
         4,
         0.12,
         {{"Am Am Dm Am F C E7 E7 Dm Am Dm E7 Am F E7 Am",
           "a4:.5 r:.5 c5:.5 r:.5 e5 d#5 | e5:.5 r:.5 c5:.5 r:.5 a4:2 | d5:.5 r:.5 f5:.5 r:.5 a5 g#5 |"
           "a5:.5 r:.5 e5:.5 r:.5 c5:2 | f5 e5:.5 f5:.5 a5 f5 | e5 d#5:.5 e5:.5 g5 e5 | d5 b4:.5 d5:.5 g#5 "
           "b5 "
           "| e5:3 r |"
           "a5:1.5 f5:.5 d5:2 | a5:1.5 e5:.5 c5:2 | f5 e5 d5 f5 | e5:2 g#5:2 |"
           "a5:.5 r:.5 e5:.5 r:.5 c6 b5 | a5:.5 r:.5 f5:.5 r:.5 c5:2 | b4 d5 g#5 b5 | a5:3 r"}},
         {&clarinet, &whistle, &organ},
         {{"1...3...", &pluck, nullptr, 0.8, 0, 1.5, 42},
          {"..x...x.", &pluck, nullptr, 0.45, 0.35, 0.6, 62},
          {"x.......", &choir, nullptr, 0.25, -0.2, 7, 57},
          {".3.2.4.3", &glass, nullptr, 0.16, -0.5, 1, 81},
          {"x.....x.", nullptr, softDrum, 0.35},
          {"...x.......x..x.", nullptr, block, 0.16, 0.5}}},
    };
}

} // namespace sounds

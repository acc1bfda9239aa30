/*
 * Holds the background music for events as written scores rather than recordings. Each Tune has a
 * name, its timing, one or more sections of chords with a melody, a list of lead instruments and a
 * set of accompanying layers. The chords carry the harmony for a section, the melody is spelled
 * out note by note, and the layers are short patterns that give the rhythm beneath. Nothing is
 * played here; the function only hands over the data.
 */
#include "art/sound/Tune.h"

namespace sounds {

using namespace timbres;
using namespace strokes;

// In the melodies a note is a name and octave with an optional length in beats after the colon;
// without one it lasts 1, and r is a rest. Each bar must fill the tune's beats, the second number:
// "e5:1.5 g5:.5 a5:2" makes 4 for canvas. Each section has one chord per bar, so its eight or
// sixteen chords need as many bars. Neighbouring string literals are joined without a gap, so
// where a bar is broken between notes, the space before the closing quote must stay, or two notes
// run together.
std::vector<Tune> eventTunes()
{
    // A layer's pattern has one character per half beat: eight fill a bar of 4, six a bar of 3,
    // four a bar of 2. Longer ones span whole bars, such as garden's 18 steps over three, and
    // "1232" fills half a bar. Each layer sets either an instrument or a stroke and leaves the
    // other null. A last string such as "13" limits it to those sections. As fields go by
    // position, a drum layer with such a limit must also spell out the 1 and 60 before it.
    return {
        // Painting and bingo, all month long.
        {"canvas",
         112,
         4,
         0,
         {{"C6 Am7 Dm7 G7 C6 Am7 Dm7 G7",
           "e5:1.5 g5:.5 a5:2 | g5:1.5 e5:.5 c5:2 | f5:1.5 a5:.5 c6:2 | b5:1.5 a5:.5 g5:2 |"
           "e5:1.5 g5:.5 c6:2 | a5:1.5 g5:.5 e5:2 | d5 f5 a5 f5 | g5:3 r"},
          {"F6 Em7 Dm7 C6 F6 Em7 Dm7 G7", "a5:2 c6 d6 | b5:2 g5 e5 | a5:2 f5 d5 | g5:3 r | a5:2 c6 d6 | b5:2 "
                                          "d6 b5 | a5 f5 d5 f5 | g5 b5 d6:2"},
          {"C6 Am7 Dm7 G7 C6 Am7 Dm7 C6",
           "e5:1.5 g5:.5 a5:2 | g5:1.5 e5:.5 c5:2 | f5:1.5 a5:.5 c6:2 | b5:1.5 a5:.5 g5:2 |"
           "e5:1.5 g5:.5 c6:2 | a5:1.5 g5:.5 e5:2 | f5 a5 f5 d5 | c5:3 r"}},
         {&flute, &vibraphone, &clarinet},
         {{"1..33..1", &bass, nullptr, 1.2, 0, 1.5, 40},
          {"x..x..x...x..x..", &pluck, nullptr, 0.4, 0.35, 0.9, 62},
          {"x.......", &strings, nullptr, 0.3, -0.3, 7.5, 60},
          {"....4...5...4.3.", &glass, nullptr, 0.14, -0.5, 1.5, 81, "2"},
          {"x..x..x...x..x..", nullptr, block, 0.1, -0.5},
          {"xxxxxxxx", nullptr, tones::shaker, 0.12, 0.4},
          {"x..xx..x", nullptr, softDrum, 0.22}}},

        // Games of thinking: words, blocks, tiles.
        {"puzzle",
         108,
         4,
         0,
         {{"C Am F G C Am Dm G",
           "c5:.5 e5:.5 g5 e5:.5 g5:.5 c6 | a5:1.5 e5:.5 c5:2 | f5:.5 a5:.5 c6 a5:.5 f5:.5 a5 | g5:1.5 d5:.5 "
           "b4:2 |"
           "c5:.5 e5:.5 g5 e5:.5 g5:.5 c6 | e6:1.5 c6:.5 a5:2 | d5:.5 f5:.5 a5 f5:.5 a5:.5 d6 | b5:3 r"},
          {"Em Am Dm G Em Am F G", "g5 b5 g5 e5 | a5:2 e5:2 | f5 a5 f5 d5 | g5:2 d5:2 | b5 g5 e5 g5 | c6:2 "
                                   "a5:2 | a5 c6 a5 f5 | g5 a5 b5 d6"},
          {"C Am F G C Am G C",
           "c5:.5 e5:.5 g5 e5:.5 g5:.5 c6 | a5:1.5 e5:.5 c5:2 | f5:.5 a5:.5 c6 a5:.5 f5:.5 a5 | g5:1.5 d5:.5 "
           "b4:2 |"
           "c5:.5 e5:.5 g5 e5:.5 g5:.5 c6 | e6:1.5 c6:.5 a5:2 | g5:.5 b5:.5 d6 b5 g5 | c6:3 r"}},
         {&marimba, &vibraphone, &glass},
         {{"1...3...", &bass, nullptr, 1.2, 0, 2, 40},
          {"..x...x.", &pluck, nullptr, 0.45, 0.35, 0.6, 62, "13"},
          {"1232", &harp, nullptr, 0.4, 0.35, 1.4, 62, "2"},
          {"x.......", &strings, nullptr, 0.24, -0.3, 7.5, 60},
          {"x.....x.", nullptr, kick, 0.3},
          {"..x...x.", nullptr, tones::brush, 0.22, 0.2},
          {"...x.x..", nullptr, block, 0.1, -0.5}}},

        {"jig",
         168,
         3,
         0,
         {{"C Am F G C Am G C",
           "g5 e5:.5 c5 g5:.5 | a5 e5:.5 c6 a5:.5 | f5:.5 a5:.5 c6:.5 a5 f5:.5 | g5:.5 b5:.5 d6:.5 b5 g5:.5 |"
           "g5 e5:.5 c5 g5:.5 | a5:.5 c6:.5 e6:.5 c6 a5:.5 | b5:.5 a5:.5 g5:.5 d5:.5 g5:.5 b5:.5 | c6:1.5 c6 "
           "r:.5"},
          {"Am Em F C Am Em G C",
           "e6 c6:.5 a5 c6:.5 | b5 g5:.5 e5 g5:.5 | a5:.5 c6:.5 a5:.5 f5 a5:.5 | g5:.5 c6:.5 g5:.5 e5:1.5 |"
           "e6 c6:.5 a5 c6:.5 | b5:.5 e6:.5 b5:.5 g5 b5:.5 | b5:.5 a5:.5 g5:.5 d5:.5 g5:.5 b5:.5 | c6:1.5 "
           "c5:1.5"}},
         {&whistle, &accordion, &harp, &flute},
         {{"1..3..", &bass, nullptr, 1.3, 0, 2, 40},
          {"x.xx.x", &pluck, nullptr, 0.36, 0.35, 0.7, 64},
          {"x.....", &accordion, nullptr, 0.16, -0.35, 5.5, 60},
          {"x..x..", nullptr, softDrum, 0.45},
          {"..x..x", nullptr, tones::brush, 0.2, 0.2},
          {"...x..", nullptr, tones::clap, 0.1, -0.2, 1, 60, "2"}}},

        {"polka",
         120,
         2,
         0,
         {{"C C C G7 G7 G7 G7 C  C C C F Dm G7 C C",
           "g5:.5 e5:.5 g5:.5 e5:.5 | c6 g5 | e5:.5 g5:.5 c6:.5 e6:.5 | d6 b5 |"
           "f5:.5 d5:.5 f5:.5 d5:.5 | b5 g5 | d5:.5 f5:.5 b5:.5 d6:.5 | c6 g5 |"
           "g5:.5 e5:.5 g5:.5 e5:.5 | c6 g5 | e5:.5 g5:.5 c6:.5 e6:.5 | a5:2 |"
           "d6:.5 c6:.5 a5:.5 f5:.5 | b5:.5 a5:.5 g5:.5 d5:.5 | c5:.5 e5:.5 g5:.5 e5:.5 | c6 r"},
          {"F F C C G7 G7 C C  F F C A7 Dm G7 C C", "a5 a5:.5 c6:.5 | a5 f5 | g5 g5:.5 c6:.5 | g5 e5 | f5 "
                                                    "f5:.5 b5:.5 | d6 b5 | c6:.5 b5:.5 c6:.5 d6:.5 | e6:2 |"
                                                    "a5 a5:.5 c6:.5 | a5 f5 | g5 g5:.5 c6:.5 | a5:.5 g5:.5 "
                                                    "e5:.5 c#5:.5 | d5:.5 f5:.5 a5:.5 d6:.5 | b5 g5 |"
                                                    "c6 g5 | c6 r"}},
         {&accordion, &clarinet, &whistle},
         {{"1.3.", &bass, nullptr, 1.5, 0, 1.4, 40},
          {".x.x", &accordion, nullptr, 0.4, 0.35, 0.6, 64},
          {"x...", &brass, nullptr, 0.16, -0.4, 3.4, 55, "2"},
          {"x.x.", nullptr, kick, 0.4},
          {".x.x", nullptr, tones::brush, 0.28, 0.2},
          {"...x", nullptr, triangle, 0.05, 0.5, 1, 60, "2"}}},

        {"chase",
         152,
         4,
         0,
         {{"Am Am F G Am Am F E Dm Dm Am Am F G E E7",
           "a5:1.5 e5:.5 a5 b5 | c6:1.5 b5:.5 a5:2 | a5 c6:.5 a5:.5 f5:2 | g5 b5:.5 g5:.5 d5:2 |"
           "a5:1.5 e5:.5 a5 b5 | c6:1.5 d6:.5 e6:2 | c6 a5:.5 c6:.5 f5:2 | e5 g#5:.5 b5:.5 e6:2 |"
           "d6:1.5 a5:.5 f5:2 | f5:.5 a5:.5 d6:.5 a5:.5 f5:2 | c6:1.5 a5:.5 e5:2 | e5:.5 a5:.5 c6:.5 a5:.5 "
           "e5:2 |"
           "a5 f5 c6 a5 | b5 g5 d6 b5 | e6:2 b5:2 | g#5 b5 d6 b5"}},
         {&brass, &saw, &strings},
         {{"12321232", &pluck, nullptr, 0.5, -0.35, 0.9, 64},
          {"1.11.11.", &bass, nullptr, 1.4, 0, 0.9, 40},
          {"x.......", &strings, nullptr, 0.35, 0.35, 7.5, 60},
          {"x...x...", nullptr, kick, 0.6},
          {"..x...x.", nullptr, tones::snare, 0.32, 0.1},
          {".x.x.x.x", nullptr, hat, 0.2, 0.3}}},

        {"festive",
         126,
         4,
         0,
         {{"C F C G Am F G C F C Dm G F C G C",
           "e5 g5 c6:2 | a5 c6 a5:2 | g5 e5 g5 c6 | b5:3 g5 | a5 c6 e6:2 | c6 a5 f5 a5 | g5 a5 b5 d6 | c6:3 "
           "r |"
           "a5:1.5 g5:.5 a5 c6 | g5:1.5 f5:.5 e5 g5 | f5:1.5 e5:.5 d5 f5 | g5:2 b5:2 |"
           "a5 c6 f5 a5 | g5 c6 e5 g5 | f5 e5 d5 b4 | c5:3 r"}},
         {&glass, &flute, &choir},
         {{"1...3...", &bass, nullptr, 1.1, 0, 3, 40},
          {"..x...x.", &piano, nullptr, 0.38, 0.3, 1, 64},
          {"x.......", &strings, nullptr, 0.35, -0.3, 7.5, 60},
          {"1.2.3.2.", &harp, nullptr, 0.28, -0.5, 1.5, 72},
          {"x.x.x.x.", nullptr, tones::sleigh, 0.16, 0.2},
          {"x.......", nullptr, softDrum, 0.35}}},

        {"island",
         176,
         4,
         0,
         {{"C F G C C F G C F C G C F C G C",
           "g5 e5 g5:.5 c6:1.5 | a5 f5 a5:.5 c6:1.5 | b5 g5 b5:.5 d6:1.5 | c6:.5 b5:.5 a5:.5 g5:.5 e5:2 |"
           "e5 c5 e5:.5 g5:1.5 | f5 a5 c6:2 | b5:.5 a5:.5 g5 f5 d5 | c5:3 r |"
           "a5:1.5 a5:.5 c6 a5 | g5:1.5 g5:.5 c6 g5 | f5:1.5 f5:.5 b5 d5 | e5:1.5 g5:.5 c6:2 |"
           "a5:1.5 a5:.5 c6 a5 | g5:1.5 e5:.5 g5 c6 | b5 d6 b5 g5 | c6:3 r"}},
         {&marimba, &flute, &vibraphone},
         {{"1..3..1.", &bass, nullptr, 1.4, 0, 1.6, 40},
          {"..xx..xx", &pluck, nullptr, 0.42, 0.35, 0.7, 64},
          {"..x.x...x..x..x.", nullptr, block, 0.22, -0.5},
          {"xxxxxxxx", nullptr, tones::shaker, 0.2, 0.4},
          {"x...x...", nullptr, kick, 0.45},
          {"x.......", &strings, nullptr, 0.18, -0.3, 7.5, 60}}},

        {"garden",
         112,
         3,
         0,
         {{"C G Am Em F C F G C G Am Em F G C C",
           "e5 g5 c6 | b5:2 g5 | c6 a5 e5 | g5:2 e5 | a5 c6 f5 | g5:2 e5 | f5 a5 c6 | b5:3 |"
           "e6 c6 g5 | d6:2 b5 | c6 e6 a5 | b5:2 g5 | a5 f5 c6 | d6 b5 g5 | c6:3 | c6:2 r"}},
         {&glass, &flute, &clarinet},
         {{"123432", &harp, nullptr, 0.42, -0.3, 1.8, 60},
          {"x.....", &strings, nullptr, 0.38, 0.3, 5.6, 60},
          {"1.....", &bass, nullptr, 0.9, 0, 5, 40},
          {"....3.......4..5..", &vibraphone, nullptr, 0.2, 0.5, 2, 76}}},
    };
}

} // namespace sounds

#include "art/sound/Tune.h"

namespace sounds {

using namespace timbres;

namespace {

Tone drumSoft(uint64_t)
{
    return tones::drum(38, 0.4);
}

Tone hat(uint64_t seed)
{
    return tones::hat(seed);
}

Tone ride(uint64_t seed)
{
    return tones::cymbal(seed % 3, 0.45);
}

Tone kick(uint64_t)
{
    return tones::kick();
}

Tone block(uint64_t)
{
    return tones::note(wood, 76, 0.02);
}

Tone wind(uint64_t seed)
{
    Tone gust =
        tones::filtered(tones::noise(7, seed), tones::Pass::Band, {{{0, 250}, {3, 620}, {7, 280}}}, 3);
    return tones::shaped(std::move(gust), {{{0, 0}, {3, 1}, {7, 0}}});
}

Tone cricket(uint64_t)
{
    Tone chirp;
    for (int i = 0; i < 4; ++i)
        chirp = tones::mixed(std::move(chirp), tones::note(sine, 111, 0.012), 1, i * 0.045);
    return chirp;
}

} // namespace

const std::vector<Tune>& tunes()
{
    static const std::vector<Tune> list = {
        {"carnival",
         176,
         3,
         0,
         "C C G7 G7 G7 G7 C C  C C A7 A7 Dm G7 C C  F F C C D7 D7 G7 G7  C C A7 A7 Dm G7 C C",
         "g5 e5 c5 | e5:2 g5 | f5 d5 b4 | d5:2 f5 | a5 g5 f5 | e5 d5 b4 | c5 e5 g5 | c6:2 r |"
         "g5 e5 c5 | e5:2 g5 | a5 e5 c#5 | g5:2 e5 | f5 a5 d6 | b5 g5 f5 | e5 g5 d5 | c5:2 r |"
         "a5:2 g#5 | a5 c6 a5 | g5:2 f#5 | g5 c6 g5 | f#5 a5 c6 | d6 c6 a5 | b5 g5 a5 | d6:2 b5 |"
         "g5 e5 c5 | e5:2 g5 | a5 e5 c#5 | g5:2 e5 | f5 a5 d6 | b5 g5 f5 | c6 g5 e5 | c5:2 r",
         {&clarinet, &whistle, &accordion, &vibraphone},
         {{"1.....3.....", &bass, nullptr, 1.3, 0, 2, 40},
          {"..x.x.", &accordion, nullptr, 0.4, 0.3, 0.7, 64},
          {"x.....", &strings, nullptr, 0.16, -0.3, 5, 62},
          {"......3.4.5.", &glass, nullptr, 0.2, -0.5, 1, 84},
          {"x.....", nullptr, kick, 0.35},
          {"..x.x.", nullptr, tones::brush, 0.22, 0.2}}},

        {"night",
         80,
         4,
         0,
         "Am Am F F C G Am E Dm Am F C Dm E7 Am Am",
         "r e5 a5:2 | b5 a5 e5:2 | f5 e5 c5:2 | a4:3 r | r e5 g5:2 | a5 g5 d5:2 | e5:3 c5 | b4:3 r |"
         "r d5 f5 a5 | c6:2 b5 a5 | a5:2 g5 f5 | e5:3 r | f5 e5 d5 f5 | e5:2 g#5 b5 | a5:4 | r:4",
         {&flute, &choir},
         {{"12345432", &harp, nullptr, 0.4, -0.35, 1.5, 57},
          {"x.......", &strings, nullptr, 0.35, 0.35, 7.5, 55},
          {"x...............", &choir, nullptr, 0.22, 0, 7, 62},
          {"1.......", &bass, nullptr, 1.0, 0, 6, 38},
          {"x......x", nullptr, drumSoft, 0.4},
          {"......5.......4.", &glass, nullptr, 0.13, 0.6, 2, 84},
          {"....x...........................", nullptr, wind, 0.5, -0.4},
          {"..............x.........x.......", nullptr, cricket, 0.05, 0.7}}},

        {"swing",
         138,
         4,
         0.3,
         "C6 A7 Dm7 G7 C6 A7 Dm7 G7 F6 Fm6 C6 A7 Dm7 G7 C6 G7",
         "g5:.5 a5:.5 c6:.5 a5:.5 g5 e5 | g5:1.5 e5:.5 c#5:2 | f5:.5 g5:.5 a5:.5 f5:.5 d5 f5 | e5:1.5 d5:.5 "
         "b4:2 |"
         "g5:.5 a5:.5 c6:.5 a5:.5 g5 c6 | e6:1.5 c#6:.5 a5:2 | d6:.5 c6:.5 a5:.5 f5:.5 e5 f5 | g5:3 r |"
         "c6:1.5 a5:.5 f5 a5 | c6:1.5 g#5:.5 f5:2 | g5:.5 e5:.5 g5:.5 a5:.5 c6:2 | a5:.5 g5:.5 e5:.5 c#5:.5 "
         "e5:2 |"
         "f5 a5:.5 f5:.5 d5 e5 | f5 b5:.5 g5:.5 f5 d5 | c5:1.5 e5:.5 g5 a5 | g5:3 r",
         {&vibraphone, &clarinet, &piano},
         {{"1.2.3.4.1.4.3.2.", &bass, nullptr, 1.4, 0, 1.7, 40},
          {"...x..x.x..x....", &piano, nullptr, 0.42, 0.35, 0.8, 62},
          {"..........................x..x..", &brass, nullptr, 0.35, -0.4, 0.6, 65},
          {"x.xxx.xx", nullptr, ride, 0.2, 0.3},
          {"..x...x.", nullptr, tones::brush, 0.3, -0.2},
          {"x...x...", nullptr, kick, 0.25}}},

        {"chase",
         152,
         4,
         0,
         "Am Am F G Am Am F E Dm Dm Am Am F G E E7",
         "a5:1.5 e5:.5 a5 b5 | c6:1.5 b5:.5 a5:2 | a5 c6:.5 a5:.5 f5:2 | g5 b5:.5 g5:.5 d5:2 |"
         "a5:1.5 e5:.5 a5 b5 | c6:1.5 d6:.5 e6:2 | c6 a5:.5 c6:.5 f5:2 | e5 g#5:.5 b5:.5 e6:2 |"
         "d6:1.5 a5:.5 f5:2 | f5:.5 a5:.5 d6:.5 a5:.5 f5:2 | c6:1.5 a5:.5 e5:2 | e5:.5 a5:.5 c6:.5 a5:.5 "
         "e5:2 |"
         "a5 f5 c6 a5 | b5 g5 d6 b5 | e6:2 b5:2 | g#5 b5 d6 b5",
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
         "C F C G Am F G C F C Dm G F C G C",
         "e5 g5 c6:2 | a5 c6 a5:2 | g5 e5 g5 c6 | b5:3 g5 | a5 c6 e6:2 | c6 a5 f5 a5 | g5 a5 b5 d6 | c6:3 r |"
         "a5:1.5 g5:.5 a5 c6 | g5:1.5 f5:.5 e5 g5 | f5:1.5 e5:.5 d5 f5 | g5:2 b5:2 |"
         "a5 c6 f5 a5 | g5 c6 e5 g5 | f5 e5 d5 b4 | c5:3 r",
         {&glass, &flute, &choir},
         {{"1...3...", &bass, nullptr, 1.1, 0, 3, 40},
          {"..x...x.", &piano, nullptr, 0.38, 0.3, 1, 64},
          {"x.......", &strings, nullptr, 0.35, -0.3, 7.5, 60},
          {"1.2.3.2.", &harp, nullptr, 0.28, -0.5, 1.5, 72},
          {"x.x.x.x.", nullptr, tones::sleigh, 0.16, 0.2},
          {"x.......", nullptr, drumSoft, 0.35}}},

        {"island",
         176,
         4,
         0,
         "C F G C C F G C F C G C F C G C",
         "g5 e5 g5:.5 c6:1.5 | a5 f5 a5:.5 c6:1.5 | b5 g5 b5:.5 d6:1.5 | c6:.5 b5:.5 a5:.5 g5:.5 e5:2 |"
         "e5 c5 e5:.5 g5:1.5 | f5 a5 c6:2 | b5:.5 a5:.5 g5 f5 d5 | c5:3 r |"
         "a5:1.5 a5:.5 c6 a5 | g5:1.5 g5:.5 c6 g5 | f5:1.5 f5:.5 b5 d5 | e5:1.5 g5:.5 c6:2 |"
         "a5:1.5 a5:.5 c6 a5 | g5:1.5 e5:.5 g5 c6 | b5 d6 b5 g5 | c6:3 r",
         {&marimba, &flute, &vibraphone},
         {{"1..3..1.", &bass, nullptr, 1.4, 0, 1.6, 40},
          {"..xx..xx", &pluck, nullptr, 0.42, 0.35, 0.7, 64},
          {"..x.x...x..x..x.", nullptr, block, 0.22, -0.5},
          {"xxxxxxxx", nullptr, tones::shaker, 0.2, 0.4},
          {"x...x...", nullptr, kick, 0.45},
          {"x.......", &strings, nullptr, 0.18, -0.3, 7.5, 60}}},

        {"spooky",
         116,
         4,
         0.12,
         "Am Am Dm Am F C E7 E7 Dm Am Dm E7 Am F E7 Am",
         "a4:.5 r:.5 c5:.5 r:.5 e5 d#5 | e5:.5 r:.5 c5:.5 r:.5 a4:2 | d5:.5 r:.5 f5:.5 r:.5 a5 g#5 |"
         "a5:.5 r:.5 e5:.5 r:.5 c5:2 | f5 e5:.5 f5:.5 a5 f5 | e5 d#5:.5 e5:.5 g5 e5 | d5 b4:.5 d5:.5 g#5 b5 "
         "| e5:3 r |"
         "a5:1.5 f5:.5 d5:2 | a5:1.5 e5:.5 c5:2 | f5 e5 d5 f5 | e5:2 g#5:2 |"
         "a5:.5 r:.5 e5:.5 r:.5 c6 b5 | a5:.5 r:.5 f5:.5 r:.5 c5:2 | b4 d5 g#5 b5 | a5:3 r",
         {&clarinet, &whistle, &organ},
         {{"1...3...", &pluck, nullptr, 0.8, 0, 1.5, 42},
          {"..x...x.", &pluck, nullptr, 0.45, 0.35, 0.6, 62},
          {"x.......", &choir, nullptr, 0.25, -0.2, 7, 57},
          {".3.2.4.3", &glass, nullptr, 0.16, -0.5, 1, 81},
          {"x.....x.", nullptr, drumSoft, 0.35},
          {"...x.......x..x.", nullptr, block, 0.16, 0.5}}},

        {"garden",
         112,
         3,
         0,
         "C G Am Em F C F G C G Am Em F G C C",
         "e5 g5 c6 | b5:2 g5 | c6 a5 e5 | g5:2 e5 | a5 c6 f5 | g5:2 e5 | f5 a5 c6 | b5:3 |"
         "e6 c6 g5 | d6:2 b5 | c6 e6 a5 | b5:2 g5 | a5 f5 c6 | d6 b5 g5 | c6:3 | c6:2 r",
         {&glass, &flute, &clarinet},
         {{"123432", &harp, nullptr, 0.42, -0.3, 1.8, 60},
          {"x.....", &strings, nullptr, 0.38, 0.3, 5.6, 60},
          {"1.....", &bass, nullptr, 0.9, 0, 5, 40},
          {"....3.......4..5..", &vibraphone, nullptr, 0.2, 0.5, 2, 76}}},
    };
    return list;
}

} // namespace sounds

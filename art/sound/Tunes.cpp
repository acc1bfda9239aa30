/*
 * Gives the tones used as strokes the one signature that Track::drum can point to, with a seed
 * that some of them ignore, and joins the house and event tunes into one list.
 */
#include "art/sound/Tune.h"

namespace sounds {

using namespace timbres;

namespace strokes {

Tone softDrum(uint64_t)
{
    return tones::drum(38, 0.4);
}

Tone hat(uint64_t seed)
{
    return tones::hat(seed);
}

Tone ride(uint64_t seed)
{
    // Folds the seeds into three, so a track hears at most three different cymbals.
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

Tone triangle(uint64_t)
{
    return tones::note(coin, 108, 0.5);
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

} // namespace strokes

const std::vector<Tune>& tunes()
{
    // Built on the first call and kept, so references to its tunes stay good.
    static const auto list = [] {
        std::vector<Tune> tunes = houseTunes();
        for (Tune& tune : eventTunes()) tunes.push_back(std::move(tune));
        return tunes;
    }();
    return list;
}

} // namespace sounds

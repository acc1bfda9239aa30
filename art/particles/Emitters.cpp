/*
 * Holds the table of particle emitters, chooses one from it and turns it into a property list. An
 * emitter is chosen either by its exact name, as art tables give it, or by keywords in a particle
 * file's name, where the order of the table decides between several that fit. The description then
 * flattens the chosen entry into the keys that the particle reader expects, with the name of the
 * picture it streams. The table is built once and not changed afterwards, so references into it
 * can be kept.
 */
#include "art/particles/Emitters.h"
#include "art/Sources.h"
#include "engine/io/PropertyList.h"

#include <stdexcept>

namespace emitters {

// The list is built on the first call and lives until the program ends. Callers rely on this: the
// particle jobs keep pointers to its entries and use them long after choosing.
const std::vector<Emitter>& all()
{
    // Order matters, since a guess takes the first entry that fits: words with both "coin" and
    // "burst" give the coins. Fields left out keep the defaults of Emitter, so burst, without an
    // angle, flies in all directions (90 give or take 180), and coins start white and opaque.
    // Speed and gravity belong together: a coin leaving at 900 against a gravity of 1200 climbs
    // 900 * 900 / 2400 = 337 points in 0.75 seconds, and within its life of 1.7 seconds falls back
    // below its start. The initializers must follow the order in which Emitter declares its
    // fields.
    static const std::vector<Emitter> list = {
        {.name = "confetti",
         .words = "confetti caidai party celebrate win jp jackpot grand",
         .role = "confetti",
         .picture = 28,
         .most = 90,
         .life = {4, 1},
         .size = {32, 10},
         .lastSize = {28, 10},
         .angle = {270, 30},
         .speed = {110, 60},
         .turn = {0, 180},
         .lastTurn = {0, 700},
         .gravity = {0, -90},
         .area = {380, 30},
         .first = {0.72, 0.62, 0.72, 1},
         .last = {0.72, 0.62, 0.72, 0.6},
         .colourful = 0.5},
        {.name = "coins",
         .words = "coin coins jinbi jb gold penbi",
         .motif = "coin",
         .picture = 64,
         .most = 45,
         .life = {1.7, 0.2},
         .size = {50, 14},
         .lastSize = {50, 14},
         .angle = {90, 22},
         .speed = {900, 160},
         .turn = {0, 180},
         .lastTurn = {0, 500},
         .gravity = {0, -1200},
         .area = {30, 0},
         .last = {1, 1, 1, 0.7}},
        {.name = "coin rain", // from above the screen, over its whole width
         .words = "coinrain",
         .motif = "coin",
         .picture = 112,
         .most = 90,
         .life = {2.2, 0},
         .size = {66, 30},
         .lastSize = {66, 30},
         .angle = {270, 8},
         .speed = {420, 160},
         .turn = {0, 180},
         .lastTurn = {0, 500},
         .gravity = {0, -520},
         .area = {420, 20},
         .last = {1, 1, 1, 1}},
        {.name = "coin fountain", // from below the screen, nearly to its top
         .words = "coinfountain",
         .motif = "coin",
         .picture = 112,
         .most = 100,
         .life = {2.5, 0},
         .size = {60, 20},
         .lastSize = {100, 24},
         .angle = {90, 11},
         .speed = {1850, 330},
         .turn = {0, 180},
         .lastTurn = {0, 700},
         .gravity = {0, -1700},
         .area = {30, 0},
         .last = {1, 1, 1, 1}},
        {.name = "jet",
         .words = "jet penshe fountain spray",
         .role = "spark",
         .most = 120,
         .life = {1.1, 0.3},
         .size = {34, 14},
         .lastSize = {6, 4},
         .angle = {90, 12},
         .speed = {1100, 250},
         .lastTurn = {0, 200},
         .gravity = {0, -900},
         .area = {10, 0},
         .first = {1, 0.85, 0.45, 1},
         .last = {1, 0.45, 0.2, 0},
         .adds = true},
        {.name = "burst",
         .words = "burst zha bao baozha explode boom firework yanhua hit",
         .role = "spark",
         .most = 70,
         .duration = 0.12,
         .life = {0.8, 0.3},
         .size = {44, 18},
         .lastSize = {4, 4},
         .speed = {420, 200},
         .lastTurn = {0, 200},
         .gravity = {0, -260},
         .first = {1, 0.9, 0.6, 1},
         .last = {1, 0.5, 0.3, 0},
         .adds = true},
        {.name = "trail",
         .words = "fly fei trail tuowei tail wei",
         .role = "spark",
         .most = 60,
         .life = {0.6, 0.25},
         .size = {36, 14},
         .lastSize = {2, 2},
         .speed = {40, 30},
         .lastTurn = {0, 180},
         .gravity = {0, -60},
         .area = {8, 8},
         .first = {1, 0.88, 0.55, 1},
         .last = {1, 0.6, 0.9, 0},
         .adds = true},
        {.name = "fire",
         .words = "fire huo flame huoyan burn",
         .role = "glow",
         .most = 70,
         .life = {0.9, 0.25},
         .size = {84, 20},
         .lastSize = {10, 8},
         .angle = {90, 8},
         .speed = {230, 50},
         .area = {30, 6},
         .first = {1, 0.5, 0.14, 0.4},
         .last = {0.9, 0.12, 0.05, 0},
         .adds = true},
        {.name = "smoke",
         .words = "smoke yan yanwu fog wu mist cloud yun",
         .role = "glow",
         .picture = 96,
         .most = 26,
         .life = {3, 0.8},
         .size = {90, 30},
         .lastSize = {220, 50},
         .angle = {90, 40},
         .speed = {40, 20},
         .area = {80, 16},
         .first = {0.78, 0.74, 0.92, 0.28},
         .last = {0.7, 0.66, 0.9, 0}},
        {.name = "leaves",
         .words = "leaf leaves ye shuye yezi yumao feather petal huaban flower hua",
         .motif = "parts/leaf",
         .picture = 44,
         .most = 22,
         .life = {6, 1.5},
         .size = {36, 10},
         .lastSize = {32, 10},
         .angle = {250, 25},
         .speed = {90, 30},
         .turn = {0, 180},
         .lastTurn = {0, 360},
         .gravity = {14, -8},
         .area = {380, 40},
         .first = {0.95, 0.85, 0.75, 1},
         .last = {0.95, 0.85, 0.75, 0.5},
         .colourful = 0.15,
         .around = 25},
        {.name = "snow",
         .words = "snow xue xuehua winter ice",
         .role = "glow",
         .picture = 32,
         .most = 80,
         .life = {7, 2},
         .size = {16, 9},
         .lastSize = {14, 8},
         .angle = {265, 20},
         .speed = {90, 35},
         .area = {400, 40},
         .last = {1, 1, 1, 0.4},
         .around = 12},
        {.name = "dust",
         .words = "dust chen light guang guangdian glow float bg background",
         .role = "glow",
         .picture = 32,
         .most = 34,
         .life = {5, 1.5},
         .size = {8, 6},
         .lastSize = {28, 14},
         .speed = {22, 14},
         .gravity = {0, 4},
         .area = {330, 420},
         .first = {1, 0.9, 0.6, 0.9},
         .last = {1, 0.8, 0.5, 0},
         .adds = true},
        {.name = "sparkles",
         .words = "lizi xing xingxing star spark sparkle shine particle",
         .role = "spark",
         .most = 26,
         .life = {0.9, 0.35},
         .size = {46, 20},
         .lastSize = {0, 0},
         .speed = {26, 20},
         .lastTurn = {0, 120},
         .area = {110, 70},
         .first = {1, 0.92, 0.66, 1},
         .last = {1, 0.85, 0.5, 0.6},
         .adds = true},
    };
    return list;
}

// Compares the whole name, with case and spaces, so a table has to say "coin rain" and not
// "coinrain", which is only a keyword for guessing.
const Emitter& find(std::string_view name)
{
    for (const Emitter& emitter : all())
        if (emitter.name == name) return emitter;
    throw std::runtime_error("no emitter is called " + std::string(name));
}

// Tries the entries from first to last and returns at the first whose keywords share something
// with the file's words. It expects the bare file name; a folder in front would add words of its
// own to the choice.
const Emitter& guess(const std::string& file)
{
    std::string words = sources::wordsOf(file);
    for (const Emitter& emitter : all())
        if (sources::hasAny(words, emitter.words)) return emitter;
    // The fallback is looked up by name, so renaming that entry in the table would make guessing
    // throw for each file that fits nothing.
    return find("sparkles");
}

// Collects the values in one list and writes it at the end. The picture goes in as it is given, so
// the caller decides whether a folder stands before it.
std::string describe(const Emitter& emitter, const std::string& picture)
{
    // The two blend values belong together and change as a pair: 770 with 1 for emitters that add
    // their light, 1 with 771 for the others.
    Value list{{"maxParticles", emitter.most},
               {"duration", emitter.duration},
               {"emitterType", 0},
               {"textureFileName", picture},
               {"gravityx", emitter.gravity.x},
               {"gravityy", emitter.gravity.y},
               {"sourcePositionVariancex", emitter.area.x},
               {"sourcePositionVariancey", emitter.area.y},
               {"tangentialAcceleration", 0},
               {"tangentialAccelVariance", emitter.around},
               {"blendFuncSource", emitter.adds ? 770 : 1},
               {"blendFuncDestination", emitter.adds ? 1 : 771}};
    // Only an emitter that ends gets a rate, high enough to send out its full number within its
    // duration: burst has 70 in 0.12 seconds, about 583 a second. An endless one has a duration of
    // -1, which would make the rate negative.
    if (emitter.duration > 0) list.set("emissionRate", emitter.most / emitter.duration); // all of them
    const std::tuple<const char*, const char*, Spread> spreads[] = {
        {"particleLifespan", "particleLifespanVariance", emitter.life},
        {"angle", "angleVariance", emitter.angle},
        {"speed", "speedVariance", emitter.speed},
        {"startParticleSize", "startParticleSizeVariance", emitter.size},
        {"finishParticleSize", "finishParticleSizeVariance", emitter.lastSize},
        {"rotationStart", "rotationStartVariance", emitter.turn},
        {"rotationEnd", "rotationEndVariance", emitter.lastTurn}};
    // Each spread fills two keys, the middle and how far a particle may stray from it. Coins, with
    // a life of {1.7, 0.2}, get a particleLifespan of 1.7 and a particleLifespanVariance of 0.2.
    for (const auto& [middle, around, spread] : spreads) {
        list.set(middle, spread.middle);
        list.set(around, spread.around);
    }
    // Puts the key together from its parts: "start", "Color" and "Red" make "startColorRed", and
    // its variance is "startColorVarianceRed".
    auto colour = [&](const std::string& when, const Tint& tint) {
        const std::pair<const char*, double> parts[] = {
            {"Red", tint.r}, {"Green", tint.g}, {"Blue", tint.b}, {"Alpha", tint.a}};
        for (const auto& [part, value] : parts) {
            list.set(when + "Color" + part, value);
            // Opacity gets no variance, so particles differ in colour but fade alike. The part is
            // made a string first because comparing two char pointers would compare addresses, not
            // letters.
            list.set(when + "ColorVariance" + part, std::string(part) == "Alpha" ? 0 : emitter.colourful);
        }
    };
    colour("start", emitter.first);
    colour("finish", emitter.last);
    return propertyList::write(list);
}

} // namespace emitters

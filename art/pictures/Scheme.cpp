/*
 * Holds a fixed table of colour schemes and picks one by the words that occur in a name. The table
 * is built at the first search and lives until the program ends, so the references that find()
 * returns stay valid.
 */
#include "art/pictures/Scheme.h"
#include "engine/core/Text.h"

namespace {

Ramp ramp(uint32_t low, uint32_t high)
{
    return {{{0, tint(low)}, {1, tint(high)}}};
}

Ramp ramp(uint32_t low, uint32_t middle, uint32_t high)
{
    return {{{0, tint(low)}, {0.5, tint(middle)}, {1, tint(high)}}};
}

struct Named {
    const char* words;
    Scheme scheme;
};

// The order matters: the first entry is also the default, and an earlier entry wins over a later
// one.
const std::vector<Named>& all()
{
    static const std::vector<Named> schemes = {
        {"carnival",
         {ramp(0x2F1468, 0x6234B4), ramp(0x140B2E, 0x2A1356, 0x4A2190), tint(0x8A4BFF), "red", "pink"}},
        {"winter xmas christmas snow ice new_year",
         {ramp(0x123A78, 0x2F7CC8), ramp(0x081A3E, 0x12407E, 0x3C8ED0), tint(0x9FE4FF), "red", "blue"}},
        {"autumn halloween haunt pumpkin thanksgiving harvest",
         {ramp(0x3A1450, 0x7A2E7E), ramp(0x180A26, 0x4A1A4E, 0xB0541E), tint(0xFF9A3C), "orange", "orange"}},
        {"love valentine wedding mother perfume",
         {ramp(0x6A1250, 0xC03A86), ramp(0x2A0A2E, 0x7A1A5E, 0xE0609A), tint(0xFFA0D0), "pink", "red"}},
        {"spring easter patrick garden basket st_patricks",
         {ramp(0x0E5240, 0x279A62), ramp(0x06281E, 0x14684A, 0x5CC070), tint(0xC8FF9A), "violet", "green"}},
        {"sea fishing maritime shell ocean pirate",
         {ramp(0x0B4666, 0x1C8FA8), ramp(0x04203A, 0x0C5A80, 0x2EB4C0), tint(0x8AF4F0), "orange", "teal"}},
        {"festival independence firework labor memorial beer clown spring_festival moon lantern",
         {ramp(0x5A0E24, 0xB0263C), ramp(0x220818, 0x6A1230, 0xC83A3A), tint(0xFFB45C), "violet", "red"}},
    };
    return schemes;
}

} // namespace

// A word counts wherever it stands in the name, and case matters. "snow_festival" gets the winter
// scheme, because "snow" stands in an earlier entry than "festival". A name without any of the
// words, or an empty one, gets the carnival scheme.
const Scheme& Scheme::find(const std::string& name)
{
    for (const Named& entry : all())
        for (const std::string& word : split(entry.words, ' '))
            if (name.find(word) != std::string::npos) return entry.scheme;
    return all().front().scheme;
}

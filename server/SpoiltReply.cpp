/*
 * Makes a copy of a reply and overwrites one value in it, picked by the seed. The copy is walked
 * once to group its places by path, then a path, a place under it and a wrong value are drawn in
 * that order.
 */
#include "server/SpoiltReply.h"

#include "engine/core/Json.h"
#include "engine/core/Random.h"
#include "engine/core/Text.h"

#include <map>
#include <utility>
#include <vector>

namespace {

using Place = std::pair<Value, Value>; // table and key
using Places = std::map<std::string, std::vector<Place>>;

void gatherPlaces(const Value& table, const std::string& path, Places& places)
{
    for (const auto& [key, value] : table.fields()) {
        double number;
        // Text keys that are numbers merge like list positions: {"cards": {"12": {"level": 3}}}
        // yields cards, cards.# and cards.#.level.
        bool isOneOfMany = key.isNumber() || parseNumber(key.text(), number);
        std::string field = path + (path.empty() ? "" : ".") + (isOneOfMany ? "#" : key.text());
        places[field].emplace_back(table, key);
        gatherPlaces(value, field, places);
    }
}

template <class Items>
const auto& draw(Random& random, const Items& items)
{
    return *std::next(std::begin(items), random.whole(0, std::ssize(items) - 1));
}

} // namespace

SpoiltReply::SpoiltReply(const Value& reply, uint64_t seed) : fields(reply.deepCopy())
{
    Random random(seed);
    Places places;
    gatherPlaces(fields, "", places);
    if (places.empty()) return;
    const auto& [name, same] = draw(random, places);
    // The place refers to a table inside the copy, so setting its key changes `fields`, while the
    // caller's reply stays as it was.
    const auto& [table, key] = draw(random, same);
    double number = table[key].number();
    // The empty value stands here twice, so 2 of 14 draws take the field away.
    const Value wrong[] = {
        "x", true,         1e300,      -1e12,      -1, 0,  0.5,
        2e9, 2147483648.0, number + 1, number - 1, {}, {}, Value::list({Value::list({1})})};
    Value drawn = draw(random, wrong);
    table.set(key, drawn);
    field = name;
    value = json::write(drawn);
}

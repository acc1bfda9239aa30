/*
 * Turns the sound lines of every art table into jobs for the workshop. Recipes and orders are
 * resolved while the tables are read, so a wrong name or pitch throws before that job is added,
 * and the sound itself is made only when the job runs.
 */
#include "art/sound/SoundMaker.h"
#include "art/Sources.h"
#include "art/sound/Recipes.h"
#include "engine/core/Json.h"

namespace {

sounds::Order readOrder(const std::string& name, const Value& line)
{
    sounds::Order order{.seconds = line["seconds"].number(),
                        .pitch = line["pitch"].number(),
                        .level = static_cast<int>(line["level"].integer()),
                        .slowing = line["slowing"].number(),
                        .decibels = line["decibels"].number()};
    // By other steps, an effect would leave the key of the music.
    if (int64_t step = std::abs(line["pitch"].integer()) % 12; step != 0 && step != 5 && step != 7)
        throw std::runtime_error(name + ": sounds move by fourths, fifths and octaves only");
    // Gives each name its own variety, the same on every run; overflow simply wraps.
    for (char letter : name) order.variety = order.variety * 31 + static_cast<unsigned char>(letter);
    return order;
}

} // namespace

void makeSounds(Workshop& workshop)
{
    sources::eachTable(workshop, [&](const std::string& pack, const Value& table) {
        for (const auto& [key, line] : table["sounds"].fields()) {
            std::string name = pack + "/" + key.toText() + ".mp3";
            if (!workshop.wants(name)) continue;
            // A line that is just a text names the recipe itself.
            const sounds::Recipe& recipe = sounds::recipes::find(line["recipe"].text(line.text()));
            sounds::Order order = readOrder(name, line);
            // The recipe is held by reference, which works because the list of recipes outlives
            // the job; the order and path are copied.
            workshop.add(
                {name, json::write(Value::list({line})), [&recipe, order, path = workshop.out + "/" + name] {
                     sounds::make(recipe, order).save(path);
                 }});
        }
    });
}

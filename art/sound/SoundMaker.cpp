#include "art/sound/SoundMaker.h"
#include "art/sound/Recipes.h"
#include "engine/Files.h"
#include "engine/Json.h"

#include <stdexcept>

namespace {

sounds::Order readOrder(const std::string& name, const Value& line)
{
    sounds::Order order{line["seconds"].number(), line["pitch"].number(), line["decibels"].number()};
    for (char letter : name) order.variety = order.variety * 31 + static_cast<unsigned char>(letter);
    return order;
}

} // namespace

void makeSounds(Workshop& workshop)
{
    for (const std::string& file : Files::listPath(workshop.art)) {
        if (!file.ends_with(".json")) continue;
        json::Parsed table = json::parseRelaxed(Files::readPath(workshop.art + "/" + file).value_or(""));
        if (!table.error.empty()) throw std::runtime_error(file + ": " + table.error);
        for (const auto& [key, line] : table.value["sounds"].fields()) {
            std::string name = file.substr(0, file.size() - 5) + "/" + key.toText() + ".mp3";
            if (!workshop.wants(name)) continue;
            const sounds::Recipe& recipe = sounds::recipes::find(line["recipe"].text(line.text()));
            sounds::Order order = readOrder(name, line);
            workshop.add(
                {name, json::write(Value::list({line})), [&recipe, order, path = workshop.out + "/" + name] {
                     sounds::make(recipe, order).save(path);
                 }});
        }
    }
}

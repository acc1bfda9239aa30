#include "art/pictures/Motifs.h"
#include "art/Drawing.h"
#include "engine/Files.h"

#include <map>
#include <stdexcept>

namespace {

std::map<std::string, Drawing>& drawings()
{
    static std::map<std::string, Drawing> drawings;
    return drawings;
}

const Drawing& get(const std::string& name)
{
    auto found = drawings().find(name);
    if (found == drawings().end()) throw std::runtime_error("there is no motif " + name);
    return found->second;
}

} // namespace

namespace motifs {

void load(const std::string& folder)
{
    if (!drawings().empty()) return;
    for (const std::string& file : Files::listPath(folder)) {
        if (!file.ends_with(".svg")) continue;
        try {
            drawings().emplace(file.substr(0, file.size() - 4),
                               Drawing(Files::readPath(folder + "/" + file).value_or("")));
        } catch (const std::exception& error) {
            throw std::runtime_error("motif " + file + ": " + error.what());
        }
    }
}

bool has(const std::string& name)
{
    return drawings().contains(name);
}

void paint(Paper& paper, const std::string& name, Rect box, const std::string& colour)
{
    get(name).paint(paper, box, colour);
}

Shape silhouette(const std::string& name, Rect box)
{
    const Drawing& drawing = get(name);
    double scale = std::min(box.width / drawing.size().width, box.height / drawing.size().height);
    return shapes::moved(drawing.silhouette(), {box.x, box.y}, scale);
}

} // namespace motifs
